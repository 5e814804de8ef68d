using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Game;

// What the table hears from the whole window: Space and Enter roll, and a tap beside the bubble closes it.
public sealed partial class TableView
{
    TopLevel? window;

    bool isCovered => this.FindAncestorOfType<Layers.Sheet>() is { IsCovered: true };

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        window = TopLevel.GetTopLevel(this);
        window?.AddHandler(KeyDownEvent, rollByKey, RoutingStrategies.Tunnel);
        window?.AddHandler(PointerPressedEvent, closeBubbleByTap, RoutingStrategies.Tunnel);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        window?.RemoveHandler(KeyDownEvent, rollByKey);
        window?.RemoveHandler(PointerPressedEvent, closeBubbleByTap);
    }

    static bool isSteeredByKeys(Control control) => control.IsEffectivelyEnabled && control.Classes.Contains(":focus-visible");

    /// <summary>A text field keeps its keys, and so does a key that was reached by Tab; one that was only clicked does not.</summary>
    void rollByKey(object? sender, KeyEventArgs e)
    {
        var die = seat(ownSeat).die;
        bool isTaken = e.Source is TextBox || (e.Source is Button focused && isSteeredByKeys(focused));
        if (e.Key is not (Avalonia.Input.Key.Space or Avalonia.Input.Key.Enter) || isTaken || isCovered)
            return;
        if (die is not { canRoll: true, IsEffectivelyVisible: true })
            return;
        e.Handled = true;
        die.press();
    }

    void closeBubbleByTap(object? sender, PointerPressedEventArgs e)
    {
        if (e.Source != bubble && !bubble.IsVisualAncestorOf(e.Source as Visual))
            closeBubble();
    }
}
