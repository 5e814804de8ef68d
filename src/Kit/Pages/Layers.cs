using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Engine;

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

/// <summary>
/// All that is on the screen, ordered by level and within a level by arrival. Rooms and trays open from each other, so they count as
/// one level: whatever closes shows what it was opened from.
/// </summary>
public sealed partial class Layers : Panel
{
    /// <summary>For a page on which little moves: behind a tray it is blurred. Each change of a blurred page costs a whole frame.</summary>
    public static readonly AttachedProperty<bool> IsStillProperty = AvaloniaProperty.RegisterAttached<Layers, Control, bool>("IsStill");

    public const double PageWidth = 540;
    public const double PageHeight = 960;

    PointerType? _pressedBy;

    public Layers()
    {
        Width = PageWidth;
        Height = PageHeight;
        ClipToBounds = true;
    }

    /// <summary>The highest view that holds the player; null while the page is free.</summary>
    public Sheet? Top => Sheets.LastOrDefault(sheet => sheet.Holds);

    /// <summary>What Enter presses: it belongs to the highest view within reach that has such a key.</summary>
    public Button? DefaultKey => Sheets.Where(sheet => !sheet.IsCovered).Select(sheet => sheet.DefaultKey).LastOrDefault(key => key is not null);

    /// <summary>The walls and places on the screen, in the order of their coming.</summary>
    internal List<Control> Backdrops { get; } = [];

    /// <summary>The mouse or a finger has pressed since the keyboard last had its ring. False for whoever plays by keys alone.</summary>
    public bool IsPointedAt => _pressedBy is not null;

    /// <summary>A finger has pressed last. To a field that takes the keyboard by itself the system would then show one, over half the page.</summary>
    internal bool IsTouched => _pressedBy == PointerType.Touch;

    /// <summary>A room stands in front of the page, and nothing of that is seen.</summary>
    public bool HasRoom { get; private set; }

    IEnumerable<Sheet> Sheets => Children.OfType<Sheet>();

    public static bool GetIsStill(Control view) => view.GetValue(IsStillProperty);

    public static void SetIsStill(Control view, bool isStill) => view.SetValue(IsStillProperty, isStill);

    /// <summary>Puts a view on the screen, unless it is there already.</summary>
    public Sheet Show(Control view, Level level, Action? onEscape = null)
    {
        if (Sheets.FirstOrDefault(sheet => sheet.View == view) is { } shown)
            return shown;
        var sheet = new Sheet(view, level) { OnEscape = onEscape };
        Children.Insert(Sheets.Count(other => other.Level <= (level == Level.Room ? Level.Tray : level)), sheet);
        Cover();
        TakeKeyboard();
        return sheet;
    }

    public void Hide(Control view)
    {
        if (Sheets.FirstOrDefault(sheet => sheet.View == view) is not { } shown)
            return;
        Children.Remove(shown);
        shown.Release();
        Cover();
        TakeKeyboard();
    }

    /// <summary>False also for a view that a room hides.</summary>
    public bool Shows(Control view) => Sheets.Any(sheet => sheet.View == view && sheet.IsVisible);

    /// <summary>Escape belongs to the highest view within reach that wants it.</summary>
    public void Escape() => Sheets.LastOrDefault(sheet => !sheet.IsCovered && sheet.OnEscape is not null)?.OnEscape!();

    /// <summary>Default keys listen at the window too, covered or not. This handler is there before them and leaves them nothing.</summary>
    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        TopLevel.GetTopLevel(this)?.KeyDown += OnWindowKey;
        TopLevel.GetTopLevel(this)?.AddHandler(KeyDownEvent, OnPageKey, RoutingStrategies.Tunnel);
        AddHandler(KeyDownEvent, OnKeyForChoice, RoutingStrategies.Tunnel);
        AddHandler(PointerPressedEvent, OnPress, RoutingStrategies.Tunnel);
    }

    protected override void OnGotFocus(FocusChangedEventArgs e)
    {
        base.OnGotFocus(e);
        if (e.Source is Control focused && FocusRing.IsOn(focused))
            _pressedBy = null;
    }

    /// <summary>What was shown before there was a window could take no focus.</summary>
    protected override void OnLoaded(RoutedEventArgs e)
    {
        base.OnLoaded(e);
        TakeKeyboard();
    }

    /// <summary>A click also takes the ring from what it doesn't hit. A field keeps its own, and what is selected there.</summary>
    void OnPress(object? layers, PointerPressedEventArgs press)
    {
        _pressedBy = press.Pointer.Type;
        if (TopLevel.GetTopLevel(this)?.FocusManager.GetFocusedElement() is Control focused and not TextBox && FocusRing.IsOn(focused))
            FocusRing.Set(focused, isShown: false);
    }

    /// <summary>
    /// A choice, a tick or a switch that was clicked has the focus, but Enter then means "go on". Space still changes it.
    /// A choice that Tab has only reached is taken first, so that no game starts in another mode than the one in the ring.
    /// Readers tell that of Space alone.
    /// </summary>
    void OnKeyForChoice(object? layers, KeyEventArgs e)
    {
        if (IsSettled(e.Source))
            OnWindowKey(layers, e);
        else if (e is { Key: Avalonia.Input.Key.Enter, Source: RadioButton choice } && choice.FindAncestorOfType<Sheet>() is { } sheet)
            Device.Announcer.Say(Explanation.Joined(ControlAutomationPeer.CreatePeerForElement(choice).GetName(), SheetPeer.EnterSentence(sheet)), this);
    }

    static bool IsSettled(object? choice) => choice switch
    {
        RadioButton mode => mode.IsChecked == true,
        CheckBox => true,
        ToggleButton clicked => !FocusRing.IsOn(clicked),
        TabStripItem tab => tab.IsSelected,
        _ => false,
    };

    void OnWindowKey(object? window, KeyEventArgs e)
    {
        if (e.Key != Avalonia.Input.Key.Enter)
            return;

        e.Handled = true;
        if (DefaultKey is { } key)
            ((ButtonAutomationPeer)ControlAutomationPeer.CreatePeerForElement(key)).Invoke();
    }

    /// <summary>
    /// Outside of a list, the keys that turn pages belong to the highest view within reach that has one. It hears them as if the keyboard
    /// were there: a talk follows its end until the reader turns back.
    /// </summary>
    void OnPageKey(object? window, KeyEventArgs e)
    {
        if (!PageKeys.Has(e) || ((Visual)e.Source!).GetSelfAndVisualAncestors().OfType<ScrollViewer>().Any(PageKeys.CanTurn))
            return;

        var list = Sheets.Reverse().Where(sheet => !sheet.IsCovered).SelectMany(sheet => sheet.GetVisualDescendants().OfType<ScrollViewer>())
            .FirstOrDefault(view => PageKeys.CanTurn(view) && view.IsEffectivelyVisible && view.Extent.Height > view.Viewport.Height);
        list?.RaiseEvent(new KeyEventArgs { RoutedEvent = KeyDownEvent, Key = e.Key });
        e.Handled = list is not null;
    }

    /// <summary>
    /// To the new view, or back to the key from which the one that has gone was opened. A reader says at once what takes the keyboard,
    /// so a cover leaves it: its words are a live text.
    /// </summary>
    void TakeKeyboard()
    {
        bool isBack = Sheets.Reverse().Any(sheet => sheet.TakeKeyboardBack());
        if (!isBack && Top is { IsKeyboardFocusWithin: false, Level: not Level.Cover } holder)
            holder.Focus();
    }

    void Cover()
    {
        int top = HeightOfLast(sheet => sheet.Holds);
        int wall = HeightOfLast(sheet => sheet is { Level: Level.Room, IsInPlace: true });
        int dusk = HeightOfLast(sheet => sheet is { Holds: true, Level: not Level.Room, IsLeaving: false });
        HasRoom = wall > 0;
        foreach (var (index, sheet) in Sheets.Index())
        {
            sheet.IsCovered = index < top;
            sheet.IsVisible = index >= wall;
            sheet.IsBlurred = index >= wall && index < dusk && (sheet.Holds || GetIsStill(sheet.View));
        }

        FollowSlide();
    }

    void FollowSlide()
    {
        int slide = HeightOfLast(sheet => sheet.IsSliding);
        foreach (var (index, sheet) in Sheets.Index())
            sheet.LieUnder(index < slide ? (Sheet)Children[slide] : null);
    }

    int HeightOfLast(Func<Sheet, bool> fits) => Sheets.LastOrDefault(fits) is { } sheet ? Children.IndexOf(sheet) : 0;
}
