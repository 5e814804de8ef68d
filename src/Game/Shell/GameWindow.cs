using System.Runtime.CompilerServices;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;

namespace Game;

/// <summary>The page in the shape of a phone, in a window of any size.</summary>
public sealed class GameWindow : Window
{
    /// <summary>With large letters a quarter of a small screen is no higher than this share of the page. All keys are still on it.</summary>
    const int leastShare = 8;

    readonly Surround surround;

    /// <summary>Of all that hears keys, what belongs to the class of the window comes first.</summary>
    static GameWindow()
    {
        KeyDownEvent.AddClassHandler<GameWindow>((window, key) => window.showToReader(key), RoutingStrategies.Tunnel);
        KeyUpEvent.AddClassHandler<GameWindow>((window, key) => window.showToReader(key), RoutingStrategies.Tunnel);
    }

    public GameWindow()
    {
        Title = "Zozi Nuzo";
        Width = Layers.PageWidth;
        Height = Layers.PageHeight;
        MinWidth = Width / leastShare;
        MinHeight = Height / leastShare;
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

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "get_Activated")]
    static extern Action? activationOf([UnsafeAccessorType("Avalonia.Platform.IWindowBaseImpl, Avalonia.Controls")] object platform);

    /// <summary>
    /// Only the active window gets keys. On a desktop without other windows the window library may miss that it is the active one, and
    /// a screen reader says nothing of a window that isn't.
    /// </summary>
    void noteActivity()
    {
        if (!IsActive)
            activationOf(PlatformImpl!)?.Invoke();
    }

    void showToReader(KeyEventArgs key)
    {
        noteActivity();
        key.Handled |= Device.Announcer.Takes(key);
    }

    protected override AutomationPeer OnCreateAutomationPeer() => new WindowPeer(this);

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e is { Key: Avalonia.Input.Key.Escape, Handled: false })
            Log.Guard(layers.Escape);
    }
}
