/*
 * Tells how far a point lies from a die and what the die is made of there. Both answers first turn
 * the point into the die's own frame, where the cube stands still with half-side .5, and then work
 * from the nearest face. Without a Finish the die carves and colours round pips itself; with one,
 * it hands over the point, its distance to the pip outlines and its height above the face.
 */
namespace Forge;

/// <summary>A die with any face up. A flat one, for reading, shows pips only on top and a lilac front.</summary>
sealed class Die : Solid
{
    const float HalfSide = .5f;

    public static readonly Vector3 Plum = Colour.Of(0x3B1C74);

    static readonly Vector3 Ivory = Colour.Of(0xFFF6E8);
    static readonly Vector3 Lilac = Colour.Of(0xCDB8F5);
    static readonly Vector3 FlatFront = Colour.Of(0xA98CE8);

    static readonly Vector2[][] Pips =
    [
        [],
        [new(0, 0)],
        [new(-.2f, -.2f), new(.2f, .2f)],
        [new(-.23f, -.23f), new(0, 0), new(.23f, .23f)],
        [new(-.2f, -.2f), new(.2f, -.2f), new(-.2f, .2f), new(.2f, .2f)],
        [new(-.22f, -.22f), new(.22f, -.22f), new(0, 0), new(-.22f, .22f), new(.22f, .22f)],
        [new(-.18f, -.245f), new(-.18f, 0), new(-.18f, .245f), new(.18f, -.245f), new(.18f, 0), new(.18f, .245f)],
    ];

    readonly int _top;
    readonly Quaternion _toOwn;

    public Die(int top, Vector3 turn = default)
    {
        _top = top;
        // The rightmost factor acts first, so a point loses its turn about Y, then X, then Z, and
        // only then does FaceUp swing the top face into place. Another order would misplace a die
        // that is turned about several axes.
        _toOwn = FaceUp(top) * Turn.Z(-turn.Z) * Turn.X(-turn.X) * Turn.Y(-turn.Y);
    }

    public bool IsFlat { get; init; }

    /// <summary>Colour of a dice skin.</summary>
    public Vector3? Body { get; init; }

    public Vector3 Pip { get; init; } = Plum;

    /// <summary>A skin with patterns and shapes of its own; it takes the place of the two colours.</summary>
    public Finish? Finish { get; init; }

    public override float Radius => 1;

    public override float DistanceFrom(Vector3 point)
    {
        var own = Vector3.Transform(point, _toOwn);
        return Finish is null
            ? Max(Finish.Rounded(own), -DistanceFromPips(own))
            : Finish.DistanceFrom(own, PipOutline(own, Finish), NearestFace(own).Height - HalfSide);
    }

    public override Material MaterialAt(Vector3 point, Vector3 normal)
    {
        var own = Vector3.Transform(point, _toOwn);
        if (Finish is not null)
            return Finish.MaterialAt(own, PipOutline(own, Finish));
        if (DistanceFromPips(own) < .006f)
            return new Material(Pip) { Gloss = .5f };

        // Body * .4f is null when Body is, so a flat die without a skin falls back to FlatFront.
        // Normal and height are those of the scene, not of the own frame, so the shading stays put
        // whichever face is up.
        var colour = IsFlat
            ? Colour.Blend(Body ?? Ivory, Body * .4f ?? FlatFront, normal.Z, .19f, .96f)
            : Body ?? Colour.Blend(Lilac, Ivory, point.Y, -.62f, .23f);
        return new Material(colour) { Gloss = .7f, Softness = .3f };
    }

    /// <summary>The die as modelled has 1 above, 6 below, 2 in front, 5 behind, 3 on the right and 4 on the left.</summary>
    static Quaternion FaceUp(int face) => face switch
    {
        1 => Quaternion.Identity,
        2 => Turn.X(PI / 2),
        3 => Turn.Z(-PI / 2),
        4 => Turn.Z(PI / 2),
        5 => Turn.X(-PI / 2),
        _ => Turn.X(PI),
    };

    float DistanceFromPips(Vector3 own)
    {
        var (face, place, height) = NearestFace(own);
        if (IsFlat && face != _top)
            return 9;

        float radius = PipRadius(face);
        // Each pip is carved by a ball whose centre floats .42 radii above the face. With 1.08
        // radii it cuts a circle of about one radius, as √(1.08² - .42²) ≈ .995, and goes .66
        // radii deep.
        float above = height - HalfSide - radius * .42f;
        float nearest = 9;
        foreach (var pip in Pips[face])
            nearest = Min(nearest, Sqrt(Vector2.DistanceSquared(place, pip) + above * above) - radius * 1.08f);
        return nearest;
    }

    float PipOutline(Vector3 own, Finish finish)
    {
        var (face, place, _) = NearestFace(own);
        float radius = PipRadius(face);
        float nearest = 9;
        foreach (var pip in IsFlat && face != _top ? [] : Pips[face])
            nearest = Min(nearest, finish.PipShape((place - pip) / radius) * radius);
        return nearest;
    }

    static float PipRadius(int face) => face switch { 1 => .150f, 6 => .094f, _ => .104f };

    public static (int Face, Vector2 Place, float Height) NearestFace(Vector3 own)
    {
        var size = Vector3.Abs(own);
        // On a tie Y wins over Z, and Z over X. (.1, .5, -.2) gives face 1, place (.1, -.2) and
        // height .5.
        if (size.Y >= size.X && size.Y >= size.Z)
            return (own.Y > 0 ? 1 : 6, new Vector2(own.X, own.Z), size.Y);
        if (size.Z >= size.X)
            return (own.Z > 0 ? 2 : 5, new Vector2(own.X, own.Y), size.Z);
        return (own.X > 0 ? 3 : 4, new Vector2(own.Z, own.Y), size.X);
    }
}
