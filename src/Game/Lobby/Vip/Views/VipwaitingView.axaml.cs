/*
 * Draws the waiting room from the board it is given and holds no copy of that board. Vipboarduser
 * calls show whenever it takes a new board, and showCountdown also between boards, when the number
 * of seconds changes. The taps are wired there too, through playersParents and messages, whose
 * seat order matches the order of the player list.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The own VIP board while it fills: its seats, the countdown, and for the host of four seats the key that starts early.</summary>
public sealed partial class VipwaitingView : UserControl
{
    public VipwaitingView() => InitializeComponent();

    public VipplaceView[] playersParents => [first, second, third, fourth];

    /// <summary>The phrases travel in English, and each player reads them in their own language.</summary>
    public (Button key, string phrase)[] messages => [(helloButton, "Hello!"), (goButton, "Go!"), (byeButton, "Bye!")];

    public void show(MyListItemModelViprooms board, bool isHosting)
    {
        modePicture.Source = Gametype.pictureOf(board.modeType);
        createdBoard.say(Lettering.TextProperty, () => Words.of("Mode:{0}", Gametype.wordOf(board.modeType, "Blitz")));
        roomId.say(Lettering.TextProperty, () => Words.of("Room Id:{0}", board.code));
        enableGamestart(board, isHosting);
        foreach (var (index, place) in playersParents.Index())
        {
            place.IsVisible = index < board.playerType;
            place.show(board.playerslist.ElementAtOrDefault(index), isHostsSeat: index == 0, mayRemove: isHosting);
        }
    }

    /// <param name="seconds">None while the countdown idles.</param>
    public void showCountdown(int? seconds)
    {
        // Zero still shows the countdown; only null brings back the waiting text.
        countdown.IsVisible = seconds is not null;
        waitingText.IsVisible = seconds is null;
        gameStartTimer.say(Lettering.TextProperty, () => Words.of("Ready to Start in ({0}) secs", seconds));
    }

    public void onChatButtonClick(VipplaceView speaker)
    {
        var strip = playersInWaitingContainer.Bounds;
        // The tail's place is a fraction of the full width, with the strip's left margin counted
        // again on the right. A strip at 20, 400 wide, with the speaker's centre at 100 gives 120
        // / 440, about 0.27.
        chatMessages.TailAt = (strip.X + speaker.Bounds.Center.X) / (2 * strip.X + strip.Width);
        chatMessages.IsVisible = !chatMessages.IsVisible;
    }

    public void onCloseChatButtonClick() => chatMessages.IsVisible = false;

    /// <summary>
    /// Passing null to a place also closes its bubble, because the player it held changes.
    /// </summary>
    public void clear()
    {
        onCloseChatButtonClick();
        foreach (var place in playersParents)
            place.show(null, isHostsSeat: false, mayRemove: false);
    }

    void enableGamestart(MyListItemModelViprooms board, bool isHosting)
    {
        entryText.say("Entry:{0}", Matchmaking.getBetAmuntInKM(board.betAmount));
        // The host gets the key from the second player on, and only at a board with
        // Rules.Seats.Count seats.
        startButton.IsVisible = isHosting && board is { playerType: Rules.Seats.Count, playerslist.Count: > 1 };
    }
}
