using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

public sealed partial class BoardView : UserControl
{
    double freeFoot;

    public BoardView() => InitializeComponent();

    /// <summary>The bar's hints stand in the strip of notices. It ends before the one at its side, and is silent for the short one.</summary>
    /// <param name="hasToast">A toast lies on that strip, and the hints wait until it has gone.</param>
    public void makeRoomForHints(GameBar bar, bool hasToast)
    {
        bar.callHint.Opacity = hasToast ? 0 : 1;
        bar.keyHint.Opacity = hasToast || bar.callHint.IsVisible ? 0 : 1;
        bar.autoHint.Opacity = bar.keyHint.Opacity;
        double room = bar.callHint.IsVisible ? bar.callHint.Width : bar.autoHint.IsVisible ? bar.autoHint.Width : 0;
        noticePlace.Padding = new Thickness(0, 0, room, 0);
        notificationPanel.Opacity = bar.keyHint.IsVisible ? 0 : 1;
    }

    /// <summary>The page shrinks to leave a strip below it. Its wall still fills the window.</summary>
    public void keepFootFree(double height)
    {
        if (height == freeFoot)
            return;

        freeFoot = height;
        double size = 1 - height / Layers.PageHeight;
        double beside = Layers.PageWidth * (1 / size - 1) / 2;
        ClipToBounds = false;
        RenderTransformOrigin = new RelativePoint(.5, 0, RelativeUnit.Relative);
        RenderTransform = new ScaleTransform(size, size);
        wall.Margin = new Thickness(-beside, 0, -beside, -height / size);
    }
}
