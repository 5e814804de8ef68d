using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;

namespace Game;

/// <summary>The page in the shape of a phone, in a window of any size.</summary>
public sealed class GameWindow : Window
{
    readonly Surround surround;

    public GameWindow()
    {
        Title = "Zozi Nuzo";
        Width = Layers.PageWidth;
        Height = Layers.PageHeight;
        MinWidth = Width / 2;
        MinHeight = Height / 2;
        Background = Fill.Solid("#12053A");
        surround = new Surround(layers);
        Content = new Panel { Children = { surround, new Viewbox { Stretch = Stretch.Uniform, Child = layers } } };
    }

    public Layers layers { get; } = new();

    protected override Type StyleKeyOverride => typeof(Window);

    /// <summary>Steps the loop before each frame is drawn, from now until the window closes.</summary>
    public FrameDriver drive(Action step)
    {
        var driver = new FrameDriver(this, () =>
        {
            Log.Guard(step);
            surround.Follow();
        });
        driver.Start();
        return driver;
    }

    protected override AutomationPeer OnCreateAutomationPeer() => new WindowPeer(this);

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e is { Key: Avalonia.Input.Key.Escape, Handled: false })
            Log.Guard(layers.Escape);
    }
}
