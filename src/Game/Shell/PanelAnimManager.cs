using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>
/// Opens and closes one panel over the page. The view is built when it is first needed and leaves the screen with its owner.
/// Trays and questions spring up, rooms slide in from the far side, everything else fades.
/// </summary>
public sealed class PanelAnimManager<TView> where TView : Control
{
    const double timeToPlay = .3;
    const double timeToClose = .18;
    const double smallest = .82;

    static readonly Easing spring = new BackEaseOut();
    static readonly Easing glide = new CubicEaseOut();

    readonly Component owner;
    readonly Level level;
    readonly Func<TView> build;
    TView? built;
    Routine? motion;

    /// <summary>How far the panel is open, 0 to 1. A new motion starts from here, so closing an opening panel never jumps.</summary>
    double shown;

    public PanelAnimManager(Component owner, Level level, Func<TView> build)
    {
        (this.owner, this.level, this.build) = (owner, level, build);
        owner.WhenDestroyed(hideAtOnce);
    }

    /// <summary>What Escape and a tray's close key do. Without it the panel can't be dismissed.</summary>
    public Action? onDismiss { get; init; }

    public bool isOpen { get; private set; }

    public TView view => built ??= buildView();

    public void open() => OnAnchorPositionAnim(false, 0);

    public void close() => OnAnchorPositionAnim(true, 1);

    public void show(bool isWanted) => OnAnchorPositionAnim(!isWanted, isWanted ? 0 : 1);

    public void openAtOnce()
    {
        open();
        motion?.Stop();
        var sheet = Client.window.layers.Show(view, level);
        place(sheet, 1);
        sheet.IsInPlace = true;
    }

    public void hideAtOnce()
    {
        motion?.Stop();
        (isOpen, shown) = (false, 0);
        if (built is not null)
            Client.window.layers.Hide(built);
    }

    /// <summary>Moves to target 0 (open) or 1 (closed), and takes the panel off the screen afterwards if asked to.</summary>
    public void OnAnchorPositionAnim(bool disableParent, int targetCounter)
    {
        bool opens = targetCounter <= 0;
        if (opens == isOpen || !owner.IsAlive)
            return;
        isOpen = opens;
        var sheet = Client.window.layers.Show(view, level, onDismiss is null ? null : dismiss);
        sheet.IsInPlace = false;
        view.IsHitTestVisible = opens;
        motion?.Stop();
        motion = owner.Run(async () =>
        {
            double from = shown;
            await owner.Tween(opens ? timeToPlay : timeToClose, part => place(sheet, from + ((opens ? 1 : 0) - from) * part));
            sheet.IsInPlace = opens;
            if (disableParent)
                Client.window.layers.Hide(view);
        });
    }

    TView buildView()
    {
        var made = build();
        made.AddHandler(Tray.ClosedEvent, (_, _) => dismiss());
        return made;
    }

    void dismiss()
    {
        if (isOpen)
            onDismiss?.Invoke();
    }

    void place(Layers.Sheet sheet, double part)
    {
        shown = part;
        sheet.Scrim.Opacity = part;
        view.Opacity = level == Level.Room ? 1 : Math.Min(1, part / .45);
        double size = smallest + (1 - smallest) * spring.Ease(part);
        view.RenderTransform = part >= 1 ? null : level switch
        {
            Level.Room => new MatrixTransform(Matrix.CreateTranslation((1 - glide.Ease(part)) * Layers.PageWidth, 0)),
            Level.Tray or Level.Question or Level.Alert => new ScaleTransform(size, size),
            _ => null,
        };
    }
}

public static class Views
{
    /// <summary>Puts a view on the screen without motion, for as long as the component lives.</summary>
    public static TView mount<TView>(this Component owner, TView view, Level level = Level.Page, Action? onEscape = null)
        where TView : Control
    {
        var layers = Client.window.layers;
        layers.Show(view, level, onEscape);
        owner.WhenDestroyed(() => layers.Hide(view));
        return view;
    }

    /// <summary>What a key does. It clicks, and a fault in the action is logged and leaves the screen as it was.</summary>
    public static void onTap(this Button key, Action action, bool clicks = true) => key.Click += (_, _) => Log.Guard(() =>
    {
        if (clicks)
            Sounds.sounds.playButtonClickSound();
        action();
    });
}
