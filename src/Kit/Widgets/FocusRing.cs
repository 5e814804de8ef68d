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

    /// <summary>A word or picture without a surface has nothing round it on which the ring could lie.</summary>
    static readonly Thickness RoomRoundWord = new(8, 2);

    static readonly IPen Dark = new ImmutablePen(Inks.WallEdge.ToImmutable(), 6);
    static readonly IPen Light = new ImmutablePen(Inks.Lamp.ToImmutable(), 3);

    public FocusRing() => AdornerLayer.SetIsClipEnabled(this, false);

    /// <summary>The player has come here by keyboard, and not by a tap.</summary>
    public static bool IsOn(Control control) => control.Classes.Contains(":focus-visible");

    public override void Render(DrawingContext context)
    {
        double radius = (AdornerLayer.GetAdornedElement(this) as TemplatedControl)?.CornerRadius.TopLeft ?? 0;
        var around = new Rect(Bounds.Size).Inflate(radius > 0 ? new Thickness(1) : RoomRoundWord);
        var ring = new RoundedRect(around, Math.Max(LeastRadius, radius + 1));
        context.DrawRectangle(null, Dark, ring);
        context.DrawRectangle(null, Light, ring);
    }
}
