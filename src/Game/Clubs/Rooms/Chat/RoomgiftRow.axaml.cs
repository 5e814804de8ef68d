using Avalonia.Controls;

namespace Game;

/// <summary>A gift in the talk of a room. The longer its film, the larger its stage.</summary>
public sealed partial class RoomgiftRow : UserControl
{
    const double secondsOfAGreatFilm = 3;
    const double largeSide = 200;
    const double cloudsAside = 12;
    const double narrowNames = 110;

    public RoomgiftRow() => InitializeComponent();

    public void fitTo(Film? film)
    {
        if (film is not { Seconds: >= secondsOfAGreatFilm })
            return;

        stage.Width = largeSide;
        stage.Height = largeSide;
        gap.Width = largeSide + cloudsAside;
        names.MaxWidth = narrowNames;
        band.Tone = Tone.Violet;
        stageKey.Margin += new Avalonia.Thickness(0, largeSide / 5, 0, 0);
    }
}
