namespace Forge;

/// <summary>The new moon in gold, with a ridge along its middle and a net of stars on it.</summary>
sealed class Crescent : Model
{
    public Crescent() : base(0, 1.1f)
    {
        Add(Skin, p => Cut(Moon(p) * .6f + Abs(p.Z) * .8f, Bite(p) * .6f - Abs(p.Z) * .8f, .05f) - .01f);
        Add(Gilt, p => Piping(Max(Moon(p), -Bite(p)), p.Z, .028f));
    }

    static float Moon(Vector3 p) => Circle(p.X, p.Y, .95f);

    static float Bite(Vector3 p) => Circle(p.X - .27f, p.Y - .20f, .80f);

    static Material Skin(Vector3 p) => StarNet(p.X, p.Y, mesh: .2f) < .005f
        ? Gilt
        : Shaded(0xFF9D0F, 0xFFE470, p.Y, -.9f, .6f) with { Glow = .28f, Metal = .25f };
}
