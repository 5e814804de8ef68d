using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>
/// The rows as the keyboard goes through them. Scrolling reuses them, so as controls they lie in any order, and most are not built:
/// within the list Tab and the arrows are followed here, and the window library only leads into it and out.
/// </summary>
sealed class RowList : ItemsControl, ICustomKeyboardNavigation
{
    protected override Type StyleKeyOverride => typeof(ItemsControl);

    /// <summary>Where the keyboard is: the line, and which of its keys. Null if the keyboard isn't in use here.</summary>
    public (int Line, int Place)? KeyboardPlace()
    {
        var row = GetRealizedContainers().FirstOrDefault(built => built.IsKeyboardFocusWithin);
        int place = row is null ? -1 : KeysOn(row).FindIndex(FocusRing.IsOn);
        return place < 0 ? null : (IndexFromContainer(row!), place);
    }

    /// <summary>After the rows were built anew.</summary>
    public bool ReturnTo((int Line, int Place) keyboard)
    {
        UpdateLayout();
        return ItemCount > 0 && ContainerFromIndex(Math.Min(keyboard.Line, ItemCount - 1)) is { } row && FocusOn(row, keyboard.Place);
    }

    (bool handled, IInputElement? next) ICustomKeyboardNavigation.GetNext(IInputElement element, NavigationDirection direction)
    {
        if (this.IsVisualAncestorOf(element as Visual))
            return (false, null);
        var keys = GetRealizedContainers().OrderBy(IndexFromContainer).SelectMany(KeysOn);
        var next = direction == NavigationDirection.Previous ? keys.LastOrDefault() : keys.FirstOrDefault();
        return (next is not null, next);
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        var row = RowOf(e.Source);
        if (e.Handled || row is null)
            return;

        var keys = KeysOn(row);
        int place = keys.IndexOf((Control)e.Source!);
        int step = e.KeyModifiers == KeyModifiers.Shift ? -1 : 1;
        switch (e.Key)
        {
            case Avalonia.Input.Key.Down or Avalonia.Input.Key.Up when e.Source is not TextBox:
                GoTo(IndexFromContainer(row), e.Key == Avalonia.Input.Key.Up ? -1 : 1, place);
                e.Handled = true;
                break;
            case Avalonia.Input.Key.Left or Avalonia.Input.Key.Right when e.Source is not TextBox:
                bool isOn = e.Key == Avalonia.Input.Key.Right == (FlowDirection == FlowDirection.LeftToRight);
                e.Handled = FocusOn(row, place + (isOn ? 1 : -1));
                break;
            case Avalonia.Input.Key.Tab when place + step >= 0 && place + step < keys.Count:
                e.Handled = keys[place + step].Focus(NavigationMethod.Tab);
                break;
            case Avalonia.Input.Key.Tab:
                e.Handled = GoTo(IndexFromContainer(row), step, step < 0 ? int.MaxValue : 0);

                // The library then leaves the list as a whole.
                if (!e.Handled)
                    KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Once);
                break;
        }
    }

    /// <summary>The library keeps the row that is named here, wherever the view goes. By itself it names the key, and drops the row with the focus.</summary>
    protected override void OnGotFocus(FocusChangedEventArgs e)
    {
        base.OnGotFocus(e);
        KeyboardNavigation.SetTabOnceActiveElement(this, RowOf(e.Source));
    }

    protected override void OnLostFocus(FocusChangedEventArgs e)
    {
        base.OnLostFocus(e);
        KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Continue);
    }

    internal static List<Control> KeysOn(Control row) =>
    [
        .. row.GetVisualDescendants().OfType<Control>()
            .Where(part => part is { Focusable: true, IsTabStop: true, IsEffectivelyEnabled: true, IsEffectivelyVisible: true }),
    ];

    /// <summary>On the key at this place, or the nearest. False if the row has none.</summary>
    static bool FocusOn(Control row, int place) =>
        KeysOn(row) is { Count: > 0 } keys && keys[Math.Clamp(place, 0, keys.Count - 1)].Focus(NavigationMethod.Tab);

    /// <summary>Also where the view has left the keyboard behind.</summary>
    Control? RowOf(object? part) =>
        (part as Visual)?.GetSelfAndVisualAncestors().OfType<Control>().FirstOrDefault(above => IndexFromContainer(above) >= 0);

    /// <summary>
    /// As far as the next line, if it isn't built yet. To leap there builds every row anew, and a screen reader is then busy
    /// with all that came and went instead of the one that it should say.
    /// </summary>
    void MoveTowards(int line, int step)
    {
        if (ContainerFromIndex(line) is not null || ContainerFromIndex(line - step) is not { } row)
            return;
        row.BringIntoView(new Rect(row.Bounds.Size).Translate(new Vector(0, step * row.Bounds.Height)));
        UpdateLayout();
    }

    /// <summary>To the next line that has a key. False if there is none.</summary>
    bool GoTo(int line, int step, int place)
    {
        for (line += step; line >= 0 && line < ItemCount; line += step)
        {
            MoveTowards(line, step);
            ScrollIntoView(line);
            UpdateLayout();
            if (ContainerFromIndex(line) is { } row && FocusOn(row, place))
                return true;
        }

        return false;
    }
}
