namespace Forge;

/// <summary>The frame of a fairground machine, facing the camera: a lacquered band between gold wires, set with bulbs.</summary>
sealed class LitFrame : Model
{
    const float HalfBand = .062f;
    const float BulbRadius = .034f;

    readonly Func<Vector2, float> _outline;
    readonly Vector2[] _bulbs;

    /// <param name="outline">The middle line of the band.</param>
    /// <param name="bulbs">Number of bulbs, evenly along that line from its top.</param>
    /// <param name="reach">No part of the line lies further from the middle.</param>
    public LitFrame(Func<Vector2, float> outline, int bulbs, float reach) : base(0, reach + .15f)
    {
        _outline = outline;
        _bulbs = Spread(outline, bulbs);
        Add(p => BandSkin(p, reach), Band);
        Add(Gilt, Wires);
        Add(Gilt, p => IsNearBand(p) ? Piping(ToBulb(p) - BulbRadius, p.Z - .04f, .010f) : Far);
        Add(Bulb, p => IsNearBand(p) ? Piping(ToBulb(p), p.Z - .04f, BulbRadius) : Far);
    }

    float Band(Vector3 p) => Plate(Abs(_outline(new(p.X, p.Y))) - HalfBand, p.Z, .04f, .03f);

    /// <summary>Only there is it worth looking for the nearest bulb.</summary>
    bool IsNearBand(Vector3 p) => Band(p) <= .1f;

    float Wires(Vector3 p)
    {
        float line = _outline(new(p.X, p.Y));
        return Min(Piping(line - HalfBand - .008f, p.Z - .03f, .030f), Piping(line + HalfBand, p.Z - .03f, .022f));
    }

    Material BandSkin(Vector3 p, float reach)
    {
        float warmth = Pow(Evening.Step(.115f, .02f, ToBulb(p)), 2);
        var band = Shaded(0xB00C50, 0xF5205E, p.Y, -reach, reach);
        return band with { Tint = Vector3.Lerp(band.Tint, Colour.Of(0xFF9A3C), warmth), Glow = .1f + .6f * warmth };
    }

    float ToBulb(Vector3 p)
    {
        float nearest = Far;
        foreach (var bulb in _bulbs)
            nearest = Min(nearest, Vector2.DistanceSquared(new(p.X, p.Y), bulb));
        return Sqrt(nearest);
    }

    static Vector2[] Spread(Func<Vector2, float> outline, int count)
    {
        const int steps = 1440;
        var line = Enumerable.Range(0, steps + 1).Select(step => OnLine(outline, step * Tau / steps)).ToArray();
        float[] ways = new float[line.Length];
        for (int i = 1; i < line.Length; i++)
            ways[i] = ways[i - 1] + Vector2.Distance(line[i - 1], line[i]);
        return [.. Enumerable.Range(0, count).Select(bulb => line[Array.FindIndex(ways, way => way >= ways[^1] * bulb / count)])];
    }

    static Vector2 OnLine(Func<Vector2, float> outline, float angle)
    {
        var direction = new Vector2(Sin(angle), Cos(angle));
        float way = 0;
        for (int i = 0; i < 60; i++)
            way -= outline(direction * way);
        return direction * way;
    }
}
