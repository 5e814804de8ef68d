/*
 * Draws the bundle as one rounded box whose Paper skin paints both the print and the edges of the
 * notes; band and star are sized from the same Half.
 */
namespace Forge;

/// <summary>A bundle of notes of no country, with a band round it.</summary>
sealed class Banknotes : Model
{
    static readonly Vector3 Half = new(.62f, .10f, .33f);

    public Banknotes() : base(0, .76f)
    {
        Add(Paper, p => Box(p, Half, .035f));
        Add(Enamel with { Glow = 0 }, p => Box(p, new(.14f, Half.Y + .016f, Half.Z + .016f), .03f));
        Add(Gilt, p => Plate(Star(p.X, p.Z, .075f, .012f), p.Y - Half.Y - .016f, .022f, .016f));
    }

    static Material Paper(Vector3 p)
    {
        bool isBorder = Abs(Oblong(p.X, p.Z, .53f, .245f, .07f)) < .016f;
        bool isSeal = Circle(Abs(p.X) - .34f, p.Z, .085f) < 0;
        bool isTop = p.Y > Half.Y - .02f;
        // The top gets the border and two seals. Lower down, bands repeat Tau / 110 = .057 apart
        // in height and look like stacked sheets.
        bool isPale = isTop ? (isBorder || isSeal) : Sin(p.Y * 110) > .2f;
        return new Material(Colour.Of(isPale ? 0xA8F0A0u : 0x14A844u)) { Gloss = .3f, Softness = .4f };
    }
}
