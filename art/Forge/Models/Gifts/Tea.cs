/*
 * Models the glass and its tea as one solid, told apart by colour: the turned profile is hollowed
 * from the top, and IsAboveTea decides which skin a point gets.
 */
namespace Forge;

/// <summary>A glass of tea on its saucer, with mint and two lumps of sugar.</summary>
sealed class Tea : Model
{
    /// <summary>
    /// Pairs of height and radius, in rising height, that Turned sweeps round the axis.
    /// </summary>
    static readonly (float, float)[] Glass = [(.08f, .24f), (.20f, .35f), (.42f, .36f), (.72f, .27f), (1.0f, .33f), (1.16f, .40f)];

    public Tea() : base(.60f, 1.3f)
    {
        Add(
            Lacquer(0x0B94A8, 0x2FE0D4, -.05f, .14f),
            p => Max(Disc(p.At(0, .04f), .74f, .06f, .05f), -Ellipsoid(p.At(0, .20f), new(.8f, .17f, .8f))));
        Add(Gilt, p => Min(Ring(p.At(0, .09f), .72f, .035f), Min(Ring(p.At(0, 1.16f), .39f, .03f), Ring(p.At(0, .96f), .315f, .018f))));
        Add(
            p => IsAboveTea(p) ? Plastic(0xE9DEFF) : Shaded(0xB01808, 0xFF8A14, p.Y, .1f, .95f) with { Glow = .22f },
            p => Max(Turned(p, Glass, .7f), -Disc(p.At(0, 1.24f), .33f, .2f, .05f)));
        Add(Gilt, p => StandingStar(p.At(0, .36f, .36f), .09f, .03f));
        Add(Plastic(0x2FC84C), p => Ellipsoid(p.At(.10f, 1.15f).Paired().Tilted(.85f).At(.20f, 0), new(.22f, .10f, .04f)));
        Add(Pearl, p => Min(Box(p.At(.45f, .17f, .32f), new(.09f), .025f), Box(p.At(.24f, .16f, .50f), new(.08f), .025f)));
    }

    /// <summary>
    /// The hollow's floor lies at 1.24 - .2 = 1.04, higher than .96, so the radius test is what
    /// keeps the tea's surface in the tea's colour: (0, 1.04, 0) gives false.
    /// </summary>
    static bool IsAboveTea(Vector3 p) => p.Y > .96f && FromAxis(p) > .30f;
}
