namespace Forge;

/// <summary>The star of a new level, with wings. Its round field is left empty for the number.</summary>
sealed class LevelEmblem : Model
{
    public LevelEmblem() : base(0, 1.7f)
    {
        Add(Gilt, p => Min(Piping(Outline(p), p.Z - .06f, .055f), Piping(Circle(p.X, p.Y, .45f), p.Z - .12f, .05f)));
        Add(Lacquer(0xC8125A, 0xFF4D7D, -.7f, .7f, glow: .2f), p => Plate(Outline(p), p.Z, .07f, .03f));
        Add(Lacquer(0x1A2CC8, 0x2F9CFF, -.4f, .4f, gloss: .6f, glow: .15f), p => Ellipsoid(p.At(0, 0, .06f), new(.45f, .45f, .16f)));
        Add(Bulb, p => Ball(p.Upright().Round(8).At(0, .08f, .585f), .04f));
        Wings.AddTo(this, Lacquer(0xCDB8F5, 0xFFFFFF, -.4f, .4f, glow: .22f), Gilt, root: .40f, size: .84f);
    }

    static float Outline(Vector3 p) => Star(p.X, p.Y, .55f, .07f) + .03f;
}
