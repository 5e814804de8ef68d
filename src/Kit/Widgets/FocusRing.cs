using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Media;
using Avalonia.Media.Immutable;

namespace Kit;

/// <summary>Marks where the keyboard is: a ring of lamp light on a dark one, so that it shows on every surface.</summary>
public class FocusRing : Control
{
    const double LeastRadius = 16;

    static readonly IPen Dark = new ImmutablePen(Inks.WallEdge.ToImmutable(), 6);
    static readonly IPen Light = new ImmutablePen(Inks.Lamp.ToImmutable(), 3);

    public FocusRing() => AdornerLayer.SetIsClipEnabled(this, false);

    /// <summary>The player has come here by keyboard, and not by a tap.</summary>
    public static bool IsOn(Control control) => control.Classes.Contains(":focus-visible");

    public override void Render(DrawingContext context)
    {
        double radius = (AdornerLayer.GetAdornedElement(this) as TemplatedControl)?.CornerRadius.TopLeft ?? 0;
        var ring = new RoundedRect(new Rect(Bounds.Size).Inflate(1), Math.Max(LeastRadius, radius + 1));
        context.DrawRectangle(null, Dark, ring);
        context.DrawRectangle(null, Light, ring);
    }
}
