/*
 * Arranges points, pearls and stones round one flaring wall: WallAt gives its radius at a height,
 * and Round(Sides) repeats a single part eight times, so they keep in line.
 */
namespace Forge;

/// <summary>The crown: eight points with pearls, stones round the band, a velvet cap with the star on top.</summary>
sealed class Crown : Model
{
    /// <summary>
    /// Changing it also means changing .383 in Points, the sine of half a sector, 22.5 degrees.
    /// </summary>
    const int Sides = 8;

    static readonly Func<Vector3, Material> Sapphire = Lacquer(0x0A62E8, 0x3CD8FF, .08f, .22f, glow: .3f);
    static readonly Func<Vector3, Material> Garnet = Lacquer(0xD4104E, 0xFF4D7D, .36f, .5f, glow: .3f);

    public Crown() : base(.48f, 1.15f)
    {
        Add(Gilt, Points);
        Add(Gilt, p => Min(Ring(p, .63f, .07f), Ring(p.At(0, .27f), .675f, .032f)));
        Add(Gilt, p => Min(Plate(Star(p.X, p.Y - 1, .105f, .02f), p.Z, .05f, .045f), Ball(p.At(0, .82f), .07f)));
        Add(Velvet, p => Max(Ellipsoid(p.At(0, .36f), new(.59f, .45f, .59f)), -p.Y));
        Add(Enamel, p => Ball(p.Round(Sides).At(0, .76f, WallAt(.76f)), .068f));
        Add(Sapphire, p => Ellipsoid(p.Round(Sides).At(0, .15f, .66f), new(.095f, .078f, .06f)));
        Add(Garnet, p => Ellipsoid(p.Round(Sides).At(0, .43f, WallAt(.43f) + .025f), new(.055f, .075f, .045f)));
    }

    static Material Velvet(Vector3 p) => Shaded(0x8C0838, 0xF0205A, p.Y, .3f, .8f) with { Gloss = .15f, Softness = 1, Glow = .06f };

    static float Points(Vector3 p)
    {
        float wall = FromAxis(p) - WallAt(p.Y);
        // Runs from 1 in the middle of a sector to 0 at its edges, so the rim climbs from .38 to
        // .74; halfway it is .38 + .36 * .25 = .47. The .01 prevents a division by zero on the
        // axis.
        float peak = 1 - Min(1, Abs(p.Round(Sides).X) / Max(.01f, FromAxis(p) * .383f));
        return Plate(Max((p.Y - .38f - .36f * peak * peak) * .4f, -p.Y), wall * .85f, .032f, .02f);
    }

    /// <summary>
    /// Multiplying by Abs(height) keeps the sign, so the wall narrows below zero instead of flaring
    /// again.
    /// </summary>
    static float WallAt(float height) => .61f + .08f * height + .26f * height * Abs(height);
}
