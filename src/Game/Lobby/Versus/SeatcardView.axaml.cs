using Avalonia.Controls;

namespace Game;

/// <summary>One seat of the versus panel, in its colour: who sits there, and what they put into the pot.</summary>
public sealed partial class SeatcardView : UserControl
{
    public SeatcardView() => InitializeComponent();

    public Boardplayer? player { get; private set; }

    public void show(int seat, Boardplayer? sitting, Func<string> bet)
    {
        if (sitting is not null && player is null && IsLoaded)
            face.Pop();
        player = sitting;
        card.Tone = Palette.ToneOf((Seat)seat);
        sign.Data = Art.Icon(SeatArt.Sign((Seat)seat));
        face.showPlayer(sitting);
        flag.Source = Flags.getCountryFlag(sitting?.countryId ?? -1);
        flag.IsVisible = flag.Source is not null;
        playerName.say(Lettering.TextProperty, () => sitting?.name ?? Words.of("Searching…"));
        entry.say(Chip.TextProperty, bet);
    }
}
