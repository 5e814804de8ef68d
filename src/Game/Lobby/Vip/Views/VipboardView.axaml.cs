/*
 * Fills one list row from a board record. The show method keeps the record, sets tones and texts
 * by whether the board still waits, and hands each seat control its player by index.
 * VipBoardsListAdapter compares the kept record by reference to decide whether a row needs filling
 * again, and its tap handlers read the room code from it.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>One row of the VIP list. The own board is light, and one whose game has begun has its lamp out and offers no seat.</summary>
public sealed partial class VipboardView : UserControl
{
    public VipboardView() => InitializeComponent();

    public MyListItemModelViprooms? board { get; private set; }

    public VipseatView[] seats => [first, second, third, fourth];

    public void show(MyListItemModelViprooms shown)
    {
        board = shown;
        card.Tone = shown.isWaiting && shown.seatsOwnPlayer ? Tone.Violet : Tone.Deep;
        rim.Tone = shown.isWaiting ? Tone.Gold : Tone.Night;
        niche.Tone = shown.isWaiting ? Gametype.toneOf(shown.modeType) : Tone.Deep;
        modePicture.Source = Gametype.pictureOf(shown.modeType);
        modeText.say(Lettering.TextProperty, () => Gametype.wordOf(shown.modeType, "blitz"));
        codeText.say(TextBlock.TextProperty, () => shown.isWaiting ? $"{shown.code}" : Words.of("Game under way"));
        entryText.say("Entry:{0}", Matchmaking.getBetAmuntInKM(shown.betAmount));
        foreach (var (index, seat) in seats.Index())
        {
            var player = shown.playerslist.ElementAtOrDefault(index);
            // With playerType 2 the third and fourth seats stay hidden; once waiting is over, an
            // empty seat goes too, and its key with it.
            seat.IsVisible = index < shown.playerType && (shown.isWaiting || player is not null);
            seat.show(player, isHost: index == 0, player?.name);
            seat.freeSeatButton.sayName("Take a seat in room {0}", shown.code);
        }
    }
}
