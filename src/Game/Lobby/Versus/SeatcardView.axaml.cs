using Avalonia.Controls;

namespace Game;

/// <summary>One seat of the versus panel, in its colour: who sits there, and what they put into the pot.</summary>
public sealed partial class SeatcardView : UserControl
{
    const double usualFace = 108;
    const double faceInDuel = 164;

    public SeatcardView() => InitializeComponent();

    public Boardplayer? player { get; private set; }

    /// <summary>In an arch the seat needs no card of its own, and alone in one it has room for its pawn.</summary>
    public void fit(Lineup lineup)
    {
        card.IsVisible = lineup == Lineup.table;
        pawn.IsVisible = lineup == Lineup.duel;
        face.Width = lineup == Lineup.duel ? faceInDuel : usualFace;
    }

    public void show(int seat, Boardplayer? sitting, Func<string> bet)
    {
        if (sitting is not null && player is null && IsLoaded)
            face.Pop();
        player = sitting;
        card.Tone = Palette.ToneOf((Seat)seat);
        sign.Data = Art.Icon(SeatArt.Sign((Seat)seat));
        Shows.SetPicture(pawn, Art.Picture(SeatArt.Pawn((Seat)seat)));
        face.showPlayer(sitting);
        flag.Source = Flags.getCountryFlag(sitting?.countryId ?? -1);
        flag.IsVisible = flag.Source is not null;
        playerName.say(Lettering.TextProperty, () => sitting?.name ?? Words.of("Searching…"));
        entry.say(Chip.TextProperty, bet);
    }
}
