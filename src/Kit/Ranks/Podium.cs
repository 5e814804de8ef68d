using Avalonia.Controls;
using Avalonia.Input;

namespace Kit;

/// <summary>Three drums for three winners. Drawn at 525 × 340; it may be smaller, then with a larger FontSize.</summary>
public class Podium : ItemsControl
{
    /// <summary>It is the top of a list: the arrows go on as Tab does.</summary>
    protected override void OnKeyDown(KeyEventArgs e)
    {
        if (e.Key is Avalonia.Input.Key.Down or Avalonia.Input.Key.Up)
            e.Handled = TopLevel.GetTopLevel(this)!.FocusManager.TryMoveFocus(e.Key == Avalonia.Input.Key.Down ? NavigationDirection.Next : NavigationDirection.Previous);
    }
}
