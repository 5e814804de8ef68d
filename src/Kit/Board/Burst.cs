using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;

namespace Kit;

/// <summary>A ring and stars that fly apart from one point: an arrival, a capture, a lock that opens, a six.</summary>
public sealed class Burst(Tone tone, double reach) : Control
{
    const int Sparks = 10;

    static readonly Easing Out = new CubicEaseOut();
    static readonly Geometry Spark = Star.Geometry(default, 1);

    /// <summary>How far it has come, 0 to 1.</summary>
    public double Part
    {
        get;
        set
        {
            field = value;
            InvalidateVisual();
        }
    }

    public override void Render(DrawingContext context)
    {
        double radius = reach * Out.Ease(Part);
        double left = 1 - Part;
        context.DrawEllipse(null, new Pen(Fill.White(left), reach * .22 * left * left), default, radius * .7, radius * .7);
        for (int i = 0; i < Sparks; i++)
        {
            bool isLarge = i % 2 == 0;
            double size = reach * (isLarge ? .16 : .11) * Math.Min(1, left * 2.2);
            var place = Matrix.CreateScale(size, size)
                * Matrix.CreateTranslation(radius * (isLarge ? 1 : .8), 0)
                * Matrix.CreateRotation(Math.Tau * i / Sparks + Part * .5);
            using (context.PushTransform(place))
                context.DrawGeometry(Palette.Of(isLarge ? Tone.Gold : tone).Face, new Pen(Inks.White, .14), Spark);
        }
    }
}
