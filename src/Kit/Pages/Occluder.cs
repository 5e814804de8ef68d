using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Rendering.SceneGraph;
using Avalonia.Skia;
using SkiaSharp;

namespace Kit;

/// <summary>
/// Stands for something opaque that lies higher: what its later siblings would draw within its bounds is left out.
/// The parent must clip to its bounds, which is where that ends. A moving clip of their own would have them drawn anew as a whole.
/// </summary>
sealed class Occluder : Control
{
    public Occluder() => IsHitTestVisible = false;

    public override void Render(DrawingContext context) => context.Custom(new Hole(new Rect(Bounds.Size)));

    sealed class Hole(Rect bounds) : ICustomDrawOperation
    {
        /// <summary>In an enlarged window the leading edge is soft and needs its ground. A second strip would spare nothing.</summary>
        const double Edge = 2;

        public Rect Bounds => bounds;

        public void Render(ImmediateDrawingContext context)
        {
            using var lease = context.TryGetFeature<ISkiaSharpApiLeaseFeature>()?.Lease();
            lease?.SkCanvas.ClipRect(bounds.Deflate(new Thickness(Edge, 0, 0, 0)).ToSKRect(), SKClipOperation.Difference);
        }

        public bool HitTest(Point point) => false;

        public bool Equals(ICustomDrawOperation? other) => other is Hole hole && hole.Bounds == bounds;

        public void Dispose()
        {
        }
    }
}
