/*
 * Melts body, spout and foot into one gilt shape, then sets handle, lid and stones on it as
 * separate parts.
 */
namespace Forge;

/// <summary>An oil lamp with a long spout and three stones.</summary>
sealed class WishingLamp : Model
{
    static readonly (float, float)[] Foot = [(0, .36f), (.07f, .26f), (.18f, .13f), (.30f, .20f)];

    public WishingLamp() : base(.58f, 1.5f)
    {
        Add(Gilt, p => Join(Join(Ellipsoid(p.At(0, .52f), new(.62f, .31f, .48f)), Spout(p), .12f), Turned(p, Foot, .55f), .06f));
        Add(Gilt, p => Ring(p.At(.76f, .66f).Upright(), .25f, .055f));
        Add(Lacquer(0x3A1FA8, 0x9A63FF, .75f, 1), p => Ellipsoid(p.At(0, .80f), new(.29f, .21f, .29f)));
        Add(Gilt, p => Min(Ring(p.At(0, .80f), .30f, .04f), Ball(p.At(0, 1.07f), .08f)));
        Add(Ruby, p => Ellipsoid(p.At(0, .54f, .45f), new(.12f, .12f, .08f)));
        Add(Turquoise, p => Ball(p.Paired().At(.28f, .55f, .40f), .07f));
    }

    /// <summary>
    /// The first rod starts inside the body, which hides its end. Both rods must keep sharing the
    /// point (-.78, .58), where their radii are .11 and .10, for the bend to stay closed.
    /// </summary>
    static float Spout(Vector3 p) => Join(
        Rod(p, new(-.3f, .48f, 0), new(-.78f, .58f, 0), .22f, .11f),
        Rod(p, new(-.78f, .58f, 0), new(-1.06f, .90f, 0), .10f, .06f),
        softness: .08f);
}
