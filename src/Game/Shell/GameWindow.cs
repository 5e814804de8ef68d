using System.Runtime.CompilerServices;
using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Game;

/// <summary>The page in the shape of a phone, in a window of any size.</summary>
public sealed class GameWindow : Window
{
    /// <summary>With large letters a quarter of a small screen is no higher than this share of the page. All keys are still on it.</summary>
    const int leastShare = 8;

    /// <summary>As long as most desktops wait for the second half of a double click.</summary>
    const double secondsOfDoublePress = .5;

    readonly Surround surround;

    /// <summary>The press of the key that is still down.</summary>
    KeyEventArgs? held;

    /// <summary>The last press of Enter or Space that counted, the view that it has hit, and what Enter presses there if nothing has the ring.</summary>
    (Avalonia.Input.Key by, WeakReference view, string? key, Countdown time) pressed = (default, new(null), null, default);

    /// <summary>The view that the mouse has clicked last, and what the key was called there. A closed page is not kept in memory for it.</summary>
    (WeakReference view, string? key) clicked = (new(null), null);

    /// <summary>Of all that hears keys and clicks, what belongs to the class of the window comes first.</summary>
    static GameWindow()
    {
        KeyDownEvent.AddClassHandler<GameWindow>((window, key) => window.showToReader(key), RoutingStrategies.Tunnel);
        KeyUpEvent.AddClassHandler<GameWindow>((window, key) => window.showToReader(key), RoutingStrategies.Tunnel);
        KeyDownEvent.AddClassHandler<GameWindow>((window, press) => window.takeOnce(press), RoutingStrategies.Tunnel);
        KeyUpEvent.AddClassHandler<GameWindow>((window, key) => window.letGo(key), RoutingStrategies.Tunnel, handledEventsToo: true);
        PointerPressedEvent.AddClassHandler<GameWindow>((window, press) => window.leaveOutSecondClick(press), RoutingStrategies.Tunnel);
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
        Deactivated += (_, _) => held = null; // Another window hears it go up.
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

    /// <summary>
    /// A double click means one thing, and not what has appeared there since. A key that is called otherwise by now does something else,
    /// and one that a list has built anew has the same name. A key may count its clicks. Whose first click has hit no key was only too early.
    /// </summary>
    void leaveOutSecondClick(PointerPressedEventArgs press)
    {
        if (press.Pointer.Type != PointerType.Mouse)
            return;

        var hit = press.Source as Visual;
        var view = hit.FindAncestorOfType<Layers.Sheet>();
        string? name = nameOf(hit.FindAncestorOfType<Button>(includeSelf: true));
        press.Handled |= press.ClickCount == 2 && (view != clicked.view.Target || (clicked.key is not null && clicked.key != name));
        clicked = (new(view), name);
    }

    /// <summary>Without its amounts, which may just have changed.</summary>
    static string? nameOf(Button? key) =>
        key is null ? null : string.Concat(ControlAutomationPeer.CreatePeerForElement(key).GetName().Where(letter => !char.IsDigit(letter)));

    /// <summary>
    /// The desktop repeats the press of a key that is held, and another page may have come since. So it presses or closes one thing. Only
    /// blanks, new lines and steps go on, where it went down.
    /// </summary>
    void takeOnce(KeyEventArgs press)
    {
        if (press.Key is not (Avalonia.Input.Key.Enter or Avalonia.Input.Key.Space or Avalonia.Input.Key.Escape))
            return;
        if (press.Key != held?.Key)
        {
            held = press;
            press.Handled = press.Key != Avalonia.Input.Key.Escape && isForOthers(press);
            return;
        }

        object? place = press.Source == held.Source ? press.Source : null;
        press.Handled = press.Key switch
        {
            Avalonia.Input.Key.Space => place is not TextBox,
            Avalonia.Input.Key.Enter => place is not (TextBox { AcceptsReturn: true } or Control { TemplatedParent: Stepper }),
            _ => true,
        };
    }

    /// <summary>
    /// With Alt, Ctrl or Super a key is the desktop's. And of two quick presses the second means what the first has hit, as with a double click.
    /// </summary>
    bool isForOthers(KeyEventArgs press)
    {
        bool isWritten = press.Source is TextBox;
        if (isWritten && press.Key == Avalonia.Input.Key.Space)
            return false;
        if (!isWritten && (press.KeyModifiers & ~KeyModifiers.Shift) != 0)
            return true;
        string? key = press.Key == Avalonia.Input.Key.Enter && !FocusRing.IsShownIn(this) ? nameOf(layers.DefaultKey) : null;
        object view = layers.Top ?? (object)layers;
        if (press.Key == pressed.by && pressed.time.IsRunning && (view != pressed.view.Target || key != pressed.key))
            return true;
        pressed = (press.Key, new(view), key, Countdown.Of(secondsOfDoublePress));
        return false;
    }

    void letGo(KeyEventArgs key)
    {
        if (key.Key == held?.Key)
            held = null;
    }

    protected override AutomationPeer OnCreateAutomationPeer() => new WindowPeer(this);

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e is { Key: Avalonia.Input.Key.Escape, Handled: false })
            Log.Guard(layers.Escape);
    }
}
