/*
 * Turns stem and bowl from two profiles that overlap between .76 and .80, blends them, then
 * hollows the result and adds foot, handles and star.
 */
namespace Forge;

/// <summary>A gold cup with two handles and the star.</summary>
sealed class Cup : Model
{
    static readonly (float, float)[] Stem = [(.34f, .34f), (.44f, .17f), (.58f, .10f), (.70f, .16f), (.80f, .11f)];
    static readonly (float, float)[] Bowl = [(.76f, .10f), (.90f, .36f), (1.14f, .53f), (1.48f, .60f), (1.78f, .65f)];

    public Cup() : base(.95f, 1.5f)
    {
        Add(Lacquer(0x2A1280, 0x6D47E0, 0, .34f), p => Disc(p.At(0, .17f), .50f, .15f, .06f));
        Add(Gilt, p => Min(Ring(p.At(0, .04f), .50f, .05f), Disc(p.At(0, .33f), .43f, .04f, .03f)));
        Add(Gilt, p => Max(Join(Turned(p, Stem, .6f), Turned(p, Bowl, .55f), .05f), -Ellipsoid(p.At(0, 1.85f), new(.58f, .6f, .58f))));
        Add(Gilt, p => Ring(p.At(0, 1.78f), .63f, .055f));
        // The rings would reach in to .68 - .27 = .41; dropping what is nearer than .54 keeps them
        // from running on across the hollow.
        Add(Gilt, p => Max(Ring(p.Paired().At(.68f, 1.36f).Upright(), .27f, .06f), .54f - Abs(p.X)));
        // Depth counts from radius .57, so the star bends round the bowl, and -p.Z keeps just the
        // front one.
        Add(Plastic(0xFF2F6B, .1f), p => Max(Plate(Star(p.X, p.Y - 1.30f, .18f, .025f), FromAxis(p) - .57f, .06f, .03f), -p.Z) * .8f);
        Add(Pearl, p => Ball(p.At(0, 1.30f, .60f), .075f));
    }
}
