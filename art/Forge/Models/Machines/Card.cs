/*
 * Builds a card as a thin plate with a gold edge; a face-up card ends there, while the back also
 * gets a star, a ring and a stone. Edge serves plate and piping, MiddleStar the lacquered star and
 * its wire, so each wire stays on its shape.
 */
namespace Forge;

/// <summary>A card of the magic pick in a gold edge: its back with a net of stars and a stone, or its empty face.</summary>
sealed class Card : Model
{
    public Card(bool isFaceUp) : base(0, .95f)
    {
        Add(isFaceUp ? Face : Back, p => Plate(Edge(p), p.Z, .02f, .01f));
        Add(Gilt, p => Piping(Edge(p) + .005f, p.Z - .015f, .032f));
        // Abs on both axes folds the four corners into one, so a single star at (.365, .565) shows
        // in each.
        Add(Gilt, p => Plate(Star(Abs(p.X) - .365f, Abs(p.Y) - .565f, .036f, .008f), p.Z - .02f, .025f, .02f));
        if (isFaceUp)
            return;

        Add(Gilt, p => Min(Piping(MiddleStar(p), p.Z - .04f, .024f), Piping(Circle(p.X, p.Y, .135f), p.Z - .06f, .024f)));
        Add(Lacquer(0xC8125A, 0xFF4D7D, -.3f, .3f, glow: .2f), p => Plate(MiddleStar(p), p.Z, .04f, .01f));
        Add(Lacquer(0x00A8C0, 0x7DF8EE, -.1f, .1f, glow: .3f), p => Ellipsoid(p.At(0, 0, .05f), new(.125f, .125f, .09f)));
    }

    static float Edge(Vector3 p) => Oblong(p.X, p.Y, .48f, .68f, .11f);

    static float MiddleStar(Vector3 p) => Star(p.X, p.Y, .235f, .03f);

    static Material Face(Vector3 p) => Shaded(0xFFFFFF, 0xFFDFA8, p.Length(), .2f, .85f) with { Gloss = .2f, Glow = .3f };

    static Material Back(Vector3 p) => StarNet(p.X, p.Y, mesh: .2f) < .0042f
        ? Shaded(0x6A8CFF, 0x8FD8FF, p.Y, -.7f, .7f) with { Glow = .06f }
        : Shaded(0x1E7CFF, 0x2A1CB8, p.Length(), .2f, .8f) with { Glow = .18f };
}
