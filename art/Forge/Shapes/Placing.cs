namespace Forge;

/// <summary>Moves, turns and repeats a shape, by changing the point that it is asked with.</summary>
static class Placing
{
    /// <summary>The point as seen from a place: a shape that is asked with it stands there.</summary>
    public static Vector3 At(this Vector3 point, float x, float y, float z = 0) => point - new Vector3(x, y, z);

    /// <summary>Gives a shape a twin on the other side.</summary>
    public static Vector3 Paired(this Vector3 point) => point with { X = Abs(point.X) };

    /// <summary>Gives a shape a twin at the back.</summary>
    public static Vector3 BothSides(this Vector3 point) => point with { Z = Abs(point.Z) };

    /// <summary>Stands a lying shape up, to face the front.</summary>
    public static Vector3 Upright(this Vector3 point) => new(point.X, point.Z, point.Y);

    /// <summary>Tilts a shape against the clock, as seen from the front.</summary>
    public static Vector3 Tilted(this Vector3 point, float angle) =>
        new(point.X * Cos(angle) + point.Y * Sin(angle), point.Y * Cos(angle) - point.X * Sin(angle), point.Z);

    /// <summary>Repeats a shape that stands in front of the axis all round it.</summary>
    public static Vector3 Round(this Vector3 point, int times)
    {
        var (outwards, along) = FoldSides(point.X, point.Z, times);
        return new Vector3(along, point.Y, outwards);
    }
}
