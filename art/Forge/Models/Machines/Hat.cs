/*
 * Builds the upturned hat from felt, gold wires, a band, a glowing disc in the opening and a wand
 * in front. The brim and its two wires measure their height from AboveBrim, and Band clings to the
 * wall that Tube gives, so they follow a change in those helpers.
 */
namespace Forge;

/// <summary>The conjurer's hat, upside down and full of light, with his wand leaning on it.</summary>
sealed class Hat : Model
{
    static readonly (float, float)[] Profile = [(-.50f, .52f), (-.44f, .54f), (-.1f, .48f), (.30f, .47f)];
    static readonly Vector2 Grip = new(.98f, -.48f);
    static readonly Vector2 Tip = new(.70f, .62f);

    public Hat() : base(0, 1.3f)
    {
        Add(Lacquer(0x1A1CA8, 0x2F6CFF, -.5f, .35f, glow: .12f), Felt);
        Add(Gilt, p => Piping(FromAxis(p) - .78f, AboveBrim(p), .036f) * .9f);
        Add(Gilt, p => Piping(FromAxis(p) - .43f, AboveBrim(p) - .02f, .03f) * .9f);
        Add(Gilt, p => Plate(Star(p.X, p.Y + .1f, .12f, .02f), p.Z - .52f, .05f, .04f));
        Add(Lacquer(0xD4104E, 0xFF4D7D, -.2f, .1f, glow: .25f), Band);
        Add(Bulb with { Glow = 2 }, p => Disc(p.At(0, .2f), .42f, .04f, .01f));
        Add(WandSkin, p => Piping(Line(new(p.X, p.Y), Grip, Tip), p.Z - .42f, .045f));
    }

    static float Tube(Vector3 p) => Turned(p, Profile, .95f);

    /// <summary>
    /// Zero at y = .30 in the middle and at about .20 where x is .78, so the brim droops at the
    /// sides.
    /// </summary>
    static float AboveBrim(Vector3 p) => p.Y - .30f + p.X * p.X * .16f;

    static float Felt(Vector3 p)
    {
        float brim = Plate(FromAxis(p) - .78f, AboveBrim(p), .025f, .02f) * .9f;
        // The hollow starts at y = .1, under the light at .2, and is cut last so that it opens
        // tube and brim alike.
        float hollow = Max(FromAxis(p) - .41f, .1f - p.Y);
        return Max(Min(Tube(p), brim), -hollow);
    }

    static float Band(Vector3 p) => Max(Plate(Abs(p.Y + .06f) - .14f, Tube(p), .02f, .015f), .3f - FromAxis(p));

    static Material WandSkin(Vector3 p) => p.Y is > .42f or < -.34f ? Enamel : Shaded(0x150A3C, 0x3B1C74, p.Y, -.4f, .4f);
}
