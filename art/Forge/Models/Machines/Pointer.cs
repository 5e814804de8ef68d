namespace Forge;

/// <summary>A gold drop with a stone in its head. It hangs from its pivot: short for the wheel, long as the needle of the meter.</summary>
sealed class Pointer : Model
{
    const float Head = .36f;

    public Pointer(float length, uint below, uint above) : base((Head - length) / 2, (Head + length) / 2 + .2f)
    {
        Add(Gilt, p => Min(Piping(Drop(p, length) + .03f, p.Z - .04f, .06f), Piping(Circle(p.X, p.Y, .17f), p.Z - .12f, .04f)));
        Add(Enamel with { Glow = .35f }, p => Plate(Drop(p, length) + .03f, p.Z, .07f, .05f));
        Add(Lacquer(below, above, -.15f, .15f, glow: .2f), p => Ellipsoid(p.At(0, 0, .1f), new(.16f, .16f, .12f)));
    }

    static float Drop(Vector3 p, float length)
    {
        float slope = (Head - .05f) / length;
        float upright = Sqrt(1 - slope * slope);
        var place = new Vector2(Abs(p.X), -p.Y);
        float along = Vector2.Dot(place, new(-slope, upright));
        if (along < 0)
            return place.Length() - Head;
        if (along > upright * length)
            return Vector2.Distance(place, new(0, length)) - .05f;
        return Vector2.Dot(place, new(upright, slope)) - Head;
    }
}
