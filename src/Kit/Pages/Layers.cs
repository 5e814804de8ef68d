using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;

namespace Kit;

/// <summary>How high a view lies. From Room to Alert, a view keeps pointer, keys and screen readers from all below it.</summary>
public enum Level
{
    Page,

    /// <summary>On the page and part of it: bubbles, a strip, a card that asks for nothing.</summary>
    OnPage,

    /// <summary>Fills the window with a wall of its own.</summary>
    Room,
    Tray,
    Question,
    Cover,

    /// <summary>What must be read even while the game waits: maintenance, a message from the server.</summary>
    Alert,

    /// <summary>Things in flight. They take no taps.</summary>
    Effects,
    Banner,
}

/// <summary>All that is on the screen, ordered by level and within a level by arrival.</summary>
public sealed class Layers : Panel
{
    public const double PageWidth = 540;
    public const double PageHeight = 960;

    public Layers()
    {
        (Width, Height) = (PageWidth, PageHeight);
        ClipToBounds = true;
    }

    /// <summary>The highest view that holds the player; null while the page is free.</summary>
    public Sheet? Top => Sheets.LastOrDefault(sheet => sheet.Holds);

    IEnumerable<Sheet> Sheets => Children.OfType<Sheet>();

    /// <summary>Puts a view on the screen, unless it is there already.</summary>
    public Sheet Show(Control view, Level level, Action? onEscape = null)
    {
        if (Sheets.FirstOrDefault(sheet => sheet.View == view) is { } shown)
            return shown;
        var sheet = new Sheet(view, level) { OnEscape = onEscape };
        Children.Insert(Sheets.Count(other => other.Level <= level), sheet);
        Cover();
        return sheet;
    }

    public void Hide(Control view)
    {
        if (Sheets.FirstOrDefault(sheet => sheet.View == view) is not { } shown)
            return;
        Children.Remove(shown);
        shown.Release();
        Cover();
    }

    /// <summary>Escape belongs to the highest view within reach that wants it.</summary>
    public void Escape() => Sheets.LastOrDefault(sheet => !sheet.IsCovered && sheet.OnEscape is not null)?.OnEscape!();

    void Cover()
    {
        int top = Top is { } holder ? Children.IndexOf(holder) : 0;
        int wall = Sheets.LastOrDefault(sheet => sheet is { Level: Level.Room, IsInPlace: true }) is { } room ? Children.IndexOf(room) : 0;
        foreach (var (index, sheet) in Sheets.Index())
        {
            sheet.IsCovered = index < top;
            sheet.IsVisible = index >= wall;
        }
    }

    /// <summary>One view in its place, with the scrim that it lays over all below.</summary>
    public sealed class Sheet : Panel
    {
        static readonly IBrush Dusk = Fill.Solid("#B812053A");

        internal Sheet(Control view, Level level)
        {
            (View, Level) = (view, level);
            IsHitTestVisible = level != Level.Effects;
            if (Holds)
                Scrim.Background = level == Level.Room ? Brushes.Transparent : Dusk;
            Children.AddRange([Scrim, view]);
        }

        public Control View { get; }

        public Level Level { get; }

        public Border Scrim { get; } = new();

        public Action? OnEscape { get; set; }

        public bool Holds => Level is >= Level.Room and <= Level.Alert;

        /// <summary>False while the view moves in or out. What lies behind a room that stands is not drawn.</summary>
        public bool IsInPlace
        {
            get;
            set
            {
                field = value;
                (Parent as Layers)?.Cover();
            }
        }

        public bool IsCovered
        {
            get;
            internal set
            {
                if (field == value)
                    return;
                field = value;
                KeyboardNavigation.SetTabNavigation(this, value ? KeyboardNavigationMode.None : KeyboardNavigationMode.Continue);
                Idle.SetIsPaused(this, value);
                if (value && IsKeyboardFocusWithin)
                    TopLevel.GetTopLevel(this)?.FocusManager?.Focus(null);
                (ControlAutomationPeer.FromElement(this) as SheetPeer)?.Refresh();
            }
        }

        internal void Release() => Children.Clear();

        protected override AutomationPeer OnCreateAutomationPeer() => new SheetPeer(this);
    }

    sealed class SheetPeer(Sheet sheet) : NoneAutomationPeer(sheet)
    {
        public void Refresh() => InvalidateChildren();

        protected override IReadOnlyList<AutomationPeer>? GetChildrenCore() => sheet.IsCovered ? null : base.GetChildrenCore();
    }
}
