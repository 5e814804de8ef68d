using Avalonia.Controls;

namespace Game;

/// <summary>An enlarged video covers the board alone: the dice and the clock stay in sight.</summary>
public sealed partial class Largevideo : UserControl
{
    const double nameSize = 28;
    const double sDefaultOverlayTimeout = 8;

    Countdown mVideoOverlayTimeout;
    Countdown mFpsTimer;

    public Largevideo()
    {
        InitializeComponent();
        video.frame.FontSize = nameSize;
        overlayKey.onTap(ShowOverlay);
    }

    /// <summary>Whoever is being filmed sees it, also while another's video is the large one.</summary>
    public void showOwnInset(TableView table, VoiceRoom? room)
    {
        inset.IsVisible = room is { IsCameraOn: true };
        inset.showOwn(table, room);
    }

    /// <summary>Sizes and rates of both pictures, for a player who wonders about the line. They are written anew once a second.</summary>
    public void showOverlay(LivePicture? own, LivePicture? peer)
    {
        uVideoOverlay.IsVisible = mVideoOverlayTimeout.IsRunning;
        if (!uVideoOverlay.IsVisible || mFpsTimer.IsRunning)
            return;
        mFpsTimer = Countdown.Of(1);
        uOverlayInfo.FlowDirection = Callkeys.readingDirection;
        uOverlayInfo.Text = $"{Words.of("Local:")} {detailsOf(own)}\n{Words.of("Remote:")} {detailsOf(peer)}";
    }

    /// <summary>The mark keeps "320x240" together after an Arabic word.</summary>
    static string detailsOf(LivePicture? picture) => picture is { IsLive: true }
        ? $"{Words.leftToRightMark}{picture.Size.Width}x{picture.Size.Height} FPS:{picture.Rate}"
        : Words.of("no video");

    void ShowOverlay() => mVideoOverlayTimeout = mVideoOverlayTimeout.IsRunning ? default : Countdown.Of(sDefaultOverlayTimeout);
}
