using Avalonia;
using Avalonia.Media;

namespace Kit;

/// <summary>Places round a middle. Angles are in whole turns from the top, clockwise.</summary>
static class Circle
{
    /// <summary>Things that follow each other by this angle never line up, like the seeds of a sunflower.</summary>
    public const double GoldenAngle = .381966;

    /// <summary>The way from the middle to the edge of a circle with the radius 1.</summary>
    public static Vector Towards(double angle) => new(Math.Sin(angle * Math.Tau), -Math.Cos(angle * Math.Tau));

    /// <summary>Beams at even distances: each is as wide as the angle <paramref name="width"/>.</summary>
    public static StreamGeometry Beams(Point middle, double radius, int count, double firstAt, double width)
    {
        var geometry = new StreamGeometry();
        using var path = geometry.Open();
        for (int beam = 0; beam < count; beam++)
        {
            double angle = firstAt + beam / (double)count;
            path.BeginFigure(middle, isFilled: true);
            path.LineTo(middle + Towards(angle - width / 2) * radius);
            path.LineTo(middle + Towards(angle + width / 2) * radius);
            path.EndFigure(isClosed: true);
        }

        return geometry;
    }
}
