namespace Forge;

/// <summary>A full velvet purse with a gold cord and the star on its belly. Its mouth is open, for coins to lie in.</summary>
sealed class Sack : Model
{
    static readonly (float, float)[] Profile =
        [(-.62f, .46f), (-.48f, .68f), (-.18f, .76f), (.16f, .62f), (.42f, .36f), (.54f, .38f), (.74f, .56f)];

    public Sack() : base(0, 1.05f)
    {
        Add(Lacquer(0x2418C0, 0x3C78FF, -.6f, .6f, gloss: .3f, glow: .15f), p => Cloth(p) + Folds(p) * .6f - .02f);
        Add(Gilt, p => Ring(p.At(0, .45f), .41f, .055f));
        Add(Gilt, p => Max(Plate(Star(p.X, p.Y + .14f, .21f, .03f), Cloth(p), .065f, .035f), -p.Z));
    }

    static float Cloth(Vector3 p) => Turned(p, Profile, .65f);

    static float Folds(Vector3 p) => Sin(Atan2(p.X, p.Z) * 9) * .035f * Evening.Step(-.1f, .6f, p.Y);
}
