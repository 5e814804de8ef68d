/*
 * Paints a filled bottle: the glass is one solid, and its skin chooses between empty glass,
 * bubbles and liquid by position. Belly serves both as the bottle's shape and as the surface on
 * which the bolt is laid.
 */
namespace Forge;

/// <summary>An XP booster: a round bottle of something that glows, with the bolt on its belly.</summary>
sealed class Flask : Model
{
    const float Level = .24f;

    static readonly Material Cork = new(Colour.Of(0xC8783C)) { Softness = .3f };

    public Flask(uint below = 0x7A14D8, uint above = 0xFF3FB4) : base(0, .98f)
    {
        Add(p => Glass(p, below, above), p => Join(Belly(p), Disc(p.At(0, .52f), .16f, .16f, .03f), .1f));
        Add(Gilt, p => Ring(p.At(0, .66f), .17f, .058f));
        Add(Cork, p => Disc(p.At(0, .77f), .15f, .10f, .05f));
        Add(Lacquer(0xFF9A10, 0xFFEA4A, -.3f, .2f, glow: .35f), RaisedBolt);
    }

    static float Belly(Vector3 p) => Ball(p, .5f);

    static float RaisedBolt(Vector3 p)
    {
        float bolt = Bolt(new Vector2(p.X, p.Y + .01f) / .56f) * .56f - .025f;
        // With Belly as its depth the bolt curves with the glass and stands out by .06; -p.Z drops
        // the copy that would appear on the back.
        return Max(Plate(bolt, Belly(p), .06f, .035f), -p.Z) * .8f;
    }

    static Material Glass(Vector3 p, uint below, uint above)
    {
        bool isEmpty = p.Y > Level + .025f * Sin(p.X * 9);
        if (isEmpty)
            return Shaded(0xF0C8FF, 0xC9B8FF, p.Y, Level, .7f) with { Gloss = 1.5f, Glow = .06f };

        // Points are scaled by 6, so a bubble's radius is .2 / 6, about .033.
        bool isBubble = Grain.Cells(p * 6).ToSeed < .2f;
        return isBubble
            ? Shaded(0xFF9BE8, 0xFFD6F6, p.Y, -.5f, Level) with { Glow = .3f }
            : Shaded(below, above, p.Y, -.5f, Level) with { Gloss = 1.5f, Glow = .25f };
    }
}
