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
    double? _lastHeight;
    bool _isPulling;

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
        bool canScroll = _view.Extent.Height > _view.Viewport.Height;
        _isPulling = false;
        _lastHeight = e.Pointer.Type == PointerType.Mouse && canScroll && !isTaken ? e.GetPosition(_view).Y : null;
    }

    void OnMoved(object? sender, PointerEventArgs e)
    {
        if (!e.Properties.IsLeftButtonPressed)
            _lastHeight = null;
        double height = e.GetPosition(_view).Y;
        if (_lastHeight is not { } last || (!_isPulling && Math.Abs(height - last) < Tremble))
            return;

        _isPulling = true;
        _lastHeight = height;
        e.Pointer.Capture(_view);
        _view.Offset += new Vector(0, last - height);
    }
}
