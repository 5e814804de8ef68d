using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>Page Up, Page Down, Home and End go through whatever scrolls, and take the keyboard along.</summary>
static class PageKeys
{
    /// <summary>The rest stays in view. By it the eye finds its place again, and so does a list, which only guesses at the heights of what it hasn't built.</summary>
    const double PartTurned = .9;

    public static void Follow() => InputElement.KeyDownEvent.AddClassHandler<ScrollViewer>(Turn, RoutingStrategies.Tunnel);

    /// <summary>In a text field Home and End are the field's own.</summary>
    public static bool Has(KeyEventArgs press) => press.Key is Avalonia.Input.Key.PageUp or Avalonia.Input.Key.PageDown
        || (press.Key is Avalonia.Input.Key.Home or Avalonia.Input.Key.End && press.Source is not TextBox);

    /// <summary>It goes up and down, and is no part of a widget such as a text field.</summary>
    public static bool CanTurn(ScrollViewer view) => view is { TemplatedParent: null, VerticalScrollBarVisibility: not ScrollBarVisibility.Disabled };

    static void Turn(ScrollViewer view, KeyEventArgs press)
    {
        if (!Has(press) || !CanTurn(view))
            return;

        press.Handled = true;
        double page = view.Viewport.Height * PartTurned;
        var step = new Vector(0, press.Key switch
        {
            Avalonia.Input.Key.PageUp => -page,
            Avalonia.Input.Key.PageDown => page,
            Avalonia.Input.Key.Home => -view.Extent.Height,
            _ => view.Extent.Height,
        });
        var keyboard = (Control)press.Source!;
        var place = MiddleOf(keyboard, view) + view.Offset + step;
        view.Offset += step;
        view.UpdateLayout();
        if (keyboard == view || keyboard is TextBox)
            return;

        // At an end the page moves less than the keyboard.
        var seen = new Rect(view.Viewport);
        place -= view.Offset;
        place = place.WithY(Math.Clamp(place.Y, 0, seen.Height));
        RowList.KeysOn(view).Where(key => seen.Contains(MiddleOf(key, view))).MinBy(key => Point.Distance(MiddleOf(key, view), place))
            ?.Focus(NavigationMethod.Tab);
    }

    static Point MiddleOf(Control key, ScrollViewer view) => key.TranslatePoint(new Rect(key.Bounds.Size).Center, view) ?? default;
}
