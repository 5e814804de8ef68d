namespace Forge;

/// <summary>A dice skin that is more than two colours: what its body and its pips are made of, and how both are shaped.</summary>
/// <param name="Name">As in the names of its pictures.</param>
/// <param name="Coat">The material at each point of the body. The six lies at Y = -0.5.</param>
/// <param name="Pip">The material of the pips.</param>
sealed record Finish(string Name, Func<Vector3, Material> Coat, Material Pip)
{
    /// <summary>The outline of a pip of radius 1.</summary>
    public Func<Vector2, float> PipShape { get; init; } = place => place.Length() - 1;

    public Func<Vector3, float> Body { get; init; } = Rounded;

    public bool HasRaisedPips { get; init; }

    /// <summary>Bars along the twelve edges, with a ball on each corner.</summary>
    public Material? Cage { get; init; }

    /// <summary>Faces swell a little, so that they catch the light.</summary>
    public static float Rounded(Vector3 own) => Cut(Box(own, new Vector3(.5f), .13f), -Ball(own, .765f), .05f);

    /// <summary>Edges and corners ground flat, like those of a stone.</summary>
    public static float Bevelled(Vector3 own)
    {
        var size = Vector3.Abs(own);
        float edges = (Max(size.X + size.Y, Max(size.Y + size.Z, size.X + size.Z)) - .87f) * .707f;
        return Max(Max(Box(own, new Vector3(.5f), 0), edges), (size.X + size.Y + size.Z - 1.2f) * .577f);
    }

    /// <summary>The place of a point on its face.</summary>
    public static Vector2 OnFace(Vector3 own) => Die.NearestFace(own).Place;

    /// <summary>0 in the middle of a face, 0.5 on its edge.</summary>
    public static float Outwards(Vector3 own) => Max(Abs(OnFace(own).X), Abs(OnFace(own).Y));

    /// <param name="own">The point.</param>
    /// <param name="pip">Its distance to the outline of the nearest pip, along the face.</param>
    /// <param name="height">Its height above the face.</param>
    public float DistanceFrom(Vector3 own, float pip, float height)
    {
        float body = HasRaisedPips
            ? Min(Body(own), Plate(pip, height, .06f, .055f))
            : Cut(Body(own), Plate(pip, height - .06f, .085f, .025f), .015f);
        return Cage is null ? body : Min(body, Bars(own));
    }

    public Material MaterialAt(Vector3 own, float pip)
    {
        if (Cage is { } cage && Bars(own) < .004f)
            return cage;
        return pip < .003f ? Pip : Coat(own);
    }

    static float Bars(Vector3 own)
    {
        var corner = Vector3.Abs(own) - new Vector3(.445f);
        var outside = Vector3.Max(corner, Vector3.Zero);
        float bars = Min((corner with { X = outside.X }).Length(), (corner with { Y = outside.Y }).Length());
        return Min(Min(bars, (corner with { Z = outside.Z }).Length()) - .062f, corner.Length() - .095f);
    }
}
