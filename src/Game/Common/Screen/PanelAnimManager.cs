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
    const double opaqueAt = .45;

    static readonly Easing spring = new BackEaseOut();
    static readonly Easing glide = new CubicEaseOut();
    static readonly Easing sink = new CubicEaseIn();

    readonly Component owner;
    readonly Level level;
    readonly Func<TView> build;
    TView? built;
    Routine? motion, hiding;

    /// <summary>A new motion starts from here, so closing an opening panel never jumps.</summary>
    Pose pose = Pose.coming;

    public PanelAnimManager(Component owner, Level level, Func<TView> build)
    {
        this.owner = owner;
        this.level = level;
        this.build = build;
        owner.WhenDestroyed(hideAtOnce);
    }

    /// <summary>What Escape, a tray's close key and a room's back key do. Without it or <see cref="closesOnDismiss"/> they do nothing.</summary>
    public Action? onDismiss { get; init; }

    /// <summary>For a panel that has nothing else to do then.</summary>
    public bool closesOnDismiss
    {
        init => onDismiss = value ? close : null;
    }

    public bool isOpen { get; private set; }

    public TView view => built ??= buildView();

    public void open() => OnAnchorPositionAnim(false, 0);

    public void close() => OnAnchorPositionAnim(true, 1);

    public void show(bool isWanted) => OnAnchorPositionAnim(!isWanted, isWanted ? 0 : 1);

    /// <summary>Opens, and is over when the panel was closed. If the routine that awaits it ends first, the panel closes.</summary>
    public async Task showUntilClosed()
    {
        var closing = Routine.AtEnd(close);
        open();
        await owner.Until(() => !isOpen);
        closing.RunNow();
    }

    /// <summary>Closes by itself. Opened again meanwhile, it gets its full time anew.</summary>
    public void openFor(double seconds)
    {
        open();
        hiding?.Stop();
        hiding = owner.After(seconds, close);
    }

    public void openAtOnce()
    {
        open();
        motion?.Stop();
        var sheet = Client.window.layers.Show(view, level);
        place(sheet, Pose.open);
        sheet.IsInPlace = true;
    }

    public void hideAtOnce()
    {
        motion?.Stop();
        isOpen = false;
        pose = Pose.coming;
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
            var from = pose;
            double seconds = opens || level == Level.Room ? timeToPlay : timeToClose;
            await owner.Tween(seconds, part => place(sheet, opens ? opening(from, part) : closing(from, part)));
            sheet.IsInPlace = opens;
            if (disableParent)
                hideAtOnce();
        });
    }

    TView buildView()
    {
        var made = build();
        made.AddHandler(Tray.ClosedEvent, (_, _) => dismiss());
        made.AddHandler(Head.BackEvent, (_, _) => dismiss());
        return made;
    }

    void dismiss()
    {
        if (isOpen)
            onDismiss?.Invoke();
    }

    static Pose opening(Pose from, double part) => new(
        scrim: double.Lerp(from.scrim, 1, part),
        opacity: double.Lerp(from.opacity, 1, Math.Min(1, part / opaqueAt)),
        size: double.Lerp(from.size, 1, spring.Ease(part)),
        away: double.Lerp(from.away, 0, glide.Ease(part)));

    static Pose closing(Pose from, double part) => new(
        scrim: double.Lerp(from.scrim, 0, part),
        opacity: double.Lerp(from.opacity, 0, sink.Ease(part)),
        size: double.Lerp(from.size, Pose.gone.size, sink.Ease(part)),
        away: double.Lerp(from.away, 1, glide.Ease(part)));

    void place(Layers.Sheet sheet, Pose next)
    {
        pose = next;
        sheet.Scrim.Opacity = pose.scrim;
        if (level == Level.Room)
        {
            sheet.Slide(pose.scrim >= 1 ? null : new TranslateTransform(Math.Round(pose.away * Layers.PageWidth), 0));
            return;
        }

        bool springs = level is Level.Tray or Level.Question or Level.Alert;
        view.Opacity = pose.opacity;
        view.RenderTransform = springs && pose.scrim < 1 ? new ScaleTransform(pose.size, pose.size) : null;
    }

    /// <summary>A panel at one moment of its motion. <c>away</c> is the share of the page by which a room stands aside.</summary>
    readonly record struct Pose(double scrim, double opacity, double size, double away)
    {
        public static Pose coming => new(scrim: 0, opacity: 0, size: .82, away: 1);

        public static Pose open => new(scrim: 1, opacity: 1, size: 1, away: 0);

        public static Pose gone => coming with { size = .92 };
    }
}

public static class Views
{
    /// <summary>Puts a view on the screen without motion, for as long as the component lives.</summary>
    /// <param name="onEscape">What Escape and a room's back key do.</param>
    public static TView mount<TView>(this Component owner, TView view, Level level = Level.Page, Action? onEscape = null)
        where TView : Control
    {
        var layers = Client.window.layers;
        layers.Show(view, level, onEscape);
        if (onEscape is not null)
            view.AddHandler(Head.BackEvent, (_, _) => onEscape());
        owner.WhenDestroyed(() => layers.Hide(view));
        return view;
    }

    /// <summary>Also for a control that has only just been shown, and could not take the focus before it is laid out.</summary>
    public static void takeKeyboard(this Control control)
    {
        Client.window.UpdateLayout();
        control.Focus();
    }

    /// <summary>For a page that opens to be written on, and says more than its field does.</summary>
    public static void openForWriting(this Field field)
    {
        Client.window.UpdateLayout();
        field.WriteOn(isNewPage: true);
    }

    /// <summary>Runs with the change itself; the field's own event comes some time later.</summary>
    public static void onTyped(this Field field, Action changed) => field.PropertyChanged += (_, change) =>
    {
        if (change.Property == TextBox.TextProperty)
            Log.Guard(changed);
    };

    /// <summary>What a key does. It clicks, and a fault in the action is logged and leaves the screen as it was.</summary>
    public static void onTap(this Button key, Action action, bool clicks = true) => key.Click += (_, _) => Log.Guard(() =>
    {
        if (clicks)
            Sounds.sounds.playButtonClickSound();
        action();
    });
}
