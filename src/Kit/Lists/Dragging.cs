using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>Lets the mouse pull a list as a finger would. The key under it is let go, so a pull is never a tap.</summary>
public sealed class Dragging
{
    public static readonly AttachedProperty<bool> IsAllowedProperty =
        AvaloniaProperty.RegisterAttached<Dragging, ScrollViewer, bool>("IsAllowed");

    /// <summary>A hand that only means to tap still moves this far.</summary>
    const double Tremble = 10;

    readonly ScrollViewer _view;
    Point? _last;

    static Dragging() => IsAllowedProperty.Changed.AddClassHandler<ScrollViewer>((view, change) =>
    {
        if (change.NewValue is true)
            _ = new Dragging(view);
    });

    Dragging(ScrollViewer view)
    {
        _view = view;
        view.AddHandler(InputElement.PointerPressedEvent, OnPressed, RoutingStrategies.Tunnel);
        view.AddHandler(InputElement.PointerMovedEvent, OnMoved, RoutingStrategies.Tunnel);
    }

    public static bool GetIsAllowed(ScrollViewer view) => view.GetValue(IsAllowedProperty);

    public static void SetIsAllowed(ScrollViewer view, bool isAllowed) => view.SetValue(IsAllowedProperty, isAllowed);

    void OnPressed(object? sender, PointerPressedEventArgs e)
    {
        bool isTaken = e.Source is Visual source && source.GetSelfAndVisualAncestors().Any(part => part is TextBox or RangeBase);
        bool canScroll = Along(_view.ScrollBarMaximum) != default;
        _last = e.Pointer.Type == PointerType.Mouse && canScroll && !isTaken ? e.GetPosition(_view) : null;
    }

    /// <summary>Of a row within a list only one is pulled at a time.</summary>
    void OnMoved(object? sender, PointerEventArgs e)
    {
        if (!e.Properties.IsLeftButtonPressed)
            _last = null;
        if (_last is not { } last)
            return;

        var place = e.GetPosition(_view);
        var way = Along(place - last);
        if (e.Pointer.Captured is ScrollViewer pulled ? pulled != _view : way.Length < Tremble)
            return;

        _last = place;
        e.Pointer.Capture(_view);
        _view.Offset -= way;
    }

    /// <summary>What of a way leads through the list.</summary>
    Vector Along(Vector way) => _view.VerticalScrollBarVisibility == ScrollBarVisibility.Disabled ? way.WithY(0) : way.WithX(0);
}
