using Avalonia.Controls;

namespace Game;

/// <summary>A seat's share of the conference, laid out round the middle of its face: a meter, a key, and the camera's picture.</summary>
public sealed partial class Voicemark : UserControl
{
    const double tabFromFace = 42;
    const double lowestBar = 4;
    const double barGrowth = 14;
    const double loudLevel = .15;

    static readonly double[] barShares = [.5, 1, .75, .4];

    readonly SeatPanel? seat;

    public Voicemark() => InitializeComponent();

    public Voicemark(SeatPanel seat) : this()
    {
        this.seat = seat;
        ClipToBounds = false;
        Canvas.SetLeft(this, seat.faceMiddle.X);
        Canvas.SetTop(this, seat.faceMiddle.Y);
        Canvas.SetLeft(tab, seat.isRight ? -tabFromFace - tab.Width : tabFromFace);
    }

    public void showVoice(float level, bool isOff)
    {
        mutedSign.IsVisible = isOff;
        bars.IsVisible = !isOff;

        // The ring of a running clock is green too.
        seat?.voiceRing.IsVisible = !isOff && level > 0 && seat.timeLeft is null;
        for (int bar = 0; bar < barShares.Length; bar++)
            bars.Children[bar].Height = lowestBar + Math.Round(barGrowth * barShares[bar] * Math.Min(1, level / loudLevel));
    }

    public void showVideo(LivePicture? picture)
    {
        videoKey.IsVisible = picture is not null;
        if (camera.Picture != picture)
            camera.Picture = picture;
    }
}
