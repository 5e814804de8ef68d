namespace Forge;

/// <summary>Distances from a point to the few shapes that all pieces are made of, round their own middle.</summary>
static class Shape
{
    /// <summary>Further away than anything.</summary>
    public const float Far = 1e9f;

    /// <summary>Things that follow each other by this angle never line up, like the seeds of a sunflower.</summary>
    public const float GoldenAngle = 2.39996f;

    public static float Ball(Vector3 point, float radius) => point.Length() - radius;

    public static float Ellipsoid(Vector3 point, Vector3 radii)
    {
        float scaled = (point / radii).Length();
        float slope = (point / (radii * radii)).Length();
        return slope < 1e-6f ? -Min(radii.X, radii.Y) : scaled * (scaled - 1) / slope;
    }

    public static float Box(Vector3 point, Vector3 halfSize, float round)
    {
        var outside = Vector3.Abs(point) - halfSize + new Vector3(round);
        float inside = Min(Max(outside.X, Max(outside.Y, outside.Z)), 0);
        return Vector3.Max(outside, Vector3.Zero).Length() + inside - round;
    }

    /// <summary>A lying ring.</summary>
    public static float Ring(Vector3 point, float radius, float thickness) => Piping(FromAxis(point) - radius, point.Y, thickness);

    /// <summary>A lying disc.</summary>
    public static float Disc(Vector3 point, float radius, float halfHeight, float round) =>
        Plate(FromAxis(point) - radius, point.Y, halfHeight, round);

    /// <summary>A flat figure with a thickness: the distance to its outline, and the height above its middle.</summary>
    public static float Plate(float outline, float height, float halfHeight, float round) =>
        Corner(outline + round, Abs(height) - halfHeight + round) - round;

    /// <summary>A round wire that follows the outline of a flat figure.</summary>
    public static float Piping(float outline, float height, float thickness) => new Vector2(outline, height).Length() - thickness;

    /// <summary>A rod with round ends, which may differ in thickness.</summary>
    public static float Rod(Vector3 point, Vector3 start, Vector3 end, float thickness, float endThickness)
    {
        var way = end - start;
        float part = Math.Clamp(Vector3.Dot(point - start, way) / way.LengthSquared(), 0, 1);
        return ((point - start - way * part).Length() - float.Lerp(thickness, endThickness, part)) * .9f;
    }

    /// <summary>The star, standing up and facing the front.</summary>
    public static float StandingStar(Vector3 point, float halfSide, float halfDepth = .04f) =>
        Plate(Star(point.X, point.Y, halfSide, halfSide * .14f), point.Z, halfDepth, halfDepth * .6f);

    /// <summary>Turned on a lathe: the radius at each height, with a smooth curve between them.</summary>
    public static float Turned(Vector3 point, (float Height, float Radius)[] profile, float steepness)
    {
        float height = point.Y;
        float fromAxis = FromAxis(point);
        if (height <= profile[0].Height)
            return new Vector2(Max(fromAxis - profile[0].Radius, 0), profile[0].Height - height).Length();
        if (height >= profile[^1].Height)
            return new Vector2(Max(fromAxis - profile[^1].Radius, 0), height - profile[^1].Height).Length();

        float side = (fromAxis - RadiusAt(height, profile)) * steepness;
        return Max(side, Max(profile[0].Height - height, height - profile[^1].Height));
    }

    /// <summary>Several shapes as one.</summary>
    public static float Union(params ReadOnlySpan<float> shapes)
    {
        float nearest = Far;
        foreach (float shape in shapes)
            nearest = Min(nearest, shape);
        return nearest;
    }

    /// <summary>Two shapes that flow into each other.</summary>
    public static float Join(float one, float other, float softness)
    {
        float overlap = Max(softness - Abs(one - other), 0) / softness;
        return Min(one, other) - overlap * overlap * softness * .25f;
    }

    /// <summary>One shape without the other, with soft edges.</summary>
    public static float Cut(float shape, float hole, float softness) => -Join(-shape, hole, softness);

    public static float FromAxis(Vector3 point) => new Vector2(point.X, point.Z).Length();

    /// <summary>Folds all sides of an upright prism on to one: distance from the axis square to the side, and place along it.</summary>
    public static (float Out, float Along) FoldSides(float x, float z, int sides)
    {
        float side = 2 * PI / sides;
        float angle = Atan2(x, z);
        angle -= Floor(angle / side + .5f) * side;
        float distance = new Vector2(x, z).Length();
        return (distance * Cos(angle), distance * Sin(angle));
    }

    static float RadiusAt(float height, (float Height, float Radius)[] profile)
    {
        int i = 0;
        while (height > profile[i + 1].Height)
            i++;

        var before = profile[Math.Max(i - 1, 0)];
        var start = profile[i];
        var end = profile[i + 1];
        var after = profile[Math.Min(i + 2, profile.Length - 1)];
        float length = end.Height - start.Height;
        float startSlope = (end.Radius - before.Radius) / Max(1e-3f, end.Height - before.Height) * length;
        float endSlope = (after.Radius - start.Radius) / Max(1e-3f, after.Height - start.Height) * length;

        float t = (height - start.Height) / length;
        float t2 = t * t;
        float t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * start.Radius + (t3 - 2 * t2 + t) * startSlope
            + (-2 * t3 + 3 * t2) * end.Radius + (t3 - t2) * endSlope;
    }
}
