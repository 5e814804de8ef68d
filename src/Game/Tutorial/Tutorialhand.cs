using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The hand that shows where to tap. It follows its target, and comes from above where there is no room below.</summary>
public sealed class Tutorialhand(Func<Control?> target) : Component
{
    const double size = 64;

    /// <summary>The fingertip stays this far from the middle, so that what it points at can be seen.</summary>
    const double distance = 10;

    readonly PointingHand hand = new() { Width = size, Height = size, IsVisible = false };
    readonly ScaleTransform pose = new();

    public Control? pointsAt => target();

    protected override void Created()
    {
        hand.RenderTransform = pose;
        this.mount(new Canvas { Children = { hand } }, Level.Effects);
    }

    protected override void Update(float seconds)
    {
        // Across a mirrored page a point can be translated only to an ancestor.
        var tip = pointsAt is { } key ? key.TranslatePoint(new Rect(key.Bounds.Size).Center, Client.window.layers) : null;
        hand.IsVisible = tip is not null;
        if (tip is not { } at)
            return;
        bool comesFromAbove = at.Y + distance + size > Layers.PageHeight - distance;
        pose.ScaleY = comesFromAbove ? -1 : 1;
        Canvas.SetLeft(hand, at.X - size / 2);
        Canvas.SetTop(hand, comesFromAbove ? at.Y - distance - size : at.Y + distance);
    }
}
