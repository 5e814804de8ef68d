using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>The page in the shape of a phone, in a window of any size.</summary>
public sealed class GameWindow : Window
{
    const double sideWallOpacity = .3;

    /// <summary>In a wide window the house goes on beside the page. Nothing moves there, so the two cost no frame anything.</summary>
    readonly Wall leftWall = sideWall(HorizontalAlignment.Left), rightWall = sideWall(HorizontalAlignment.Right);

    public GameWindow()
    {
        Title = "Zozi Nuzo";
        (Width, Height) = (Layers.PageWidth, Layers.PageHeight);
        (MinWidth, MinHeight) = (Width / 2, Height / 2);
        Background = Fill.Solid("#12053A");
        Content = new Panel { Children = { leftWall, rightWall, new Viewbox { Stretch = Stretch.Uniform, Child = layers } } };
    }

    public Layers layers { get; } = new();

    protected override Type StyleKeyOverride => typeof(Window);

    /// <summary>Steps the loop before each frame is drawn, from now until the window closes.</summary>
    public void drive(Action step)
    {
        void frame(TimeSpan _)
        {
            Log.Guard(step);
            if (PlatformImpl is not null)
                RequestAnimationFrame(frame);
        }

        RequestAnimationFrame(frame);
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e is { Key: Avalonia.Input.Key.Escape, Handled: false })
            Log.Guard(layers.Escape);
    }

    protected override void OnSizeChanged(SizeChangedEventArgs e)
    {
        base.OnSizeChanged(e);
        double room = Math.Max(0, e.NewSize.Width - Layers.PageWidth * Sharp.ScaleOf(this)) / 2;
        leftWall.Width = rightWall.Width = room;
        leftWall.IsVisible = rightWall.IsVisible = room >= 1;
    }

    static Wall sideWall(HorizontalAlignment side) =>
        new() { HorizontalAlignment = side, IsVisible = false, Opacity = sideWallOpacity, [Sharp.IsCachedProperty] = false };
}
