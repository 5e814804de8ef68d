/*
 * Assembles the car from parts that share two local frames, Wheel and Windscreen, so tyres, hubs,
 * fenders and wheel wells move together when one constant changes. Body makes the painted shape,
 * and IsStripe picks its colour by position.
 */
namespace Forge;

/// <summary>A red open car with two white stripes.</summary>
sealed class Roadster : Model
{
    public Roadster() : base(.36f, 1.5f)
    {
        Add(p => IsStripe(p) ? Pearl : Shaded(0xC00A40, 0xFF2F4B, p.Y, .2f, .55f), Body);
        Add(Plastic(0x24124E) with { Gloss = .3f }, p => Ring(Wheel(p).Upright(), .17f, .09f));
        Add(Gilt, p => Min(Disc(Wheel(p).Upright(), .13f, .06f, .03f), StandingStar(Wheel(p).At(0, 0, .06f), .085f, .03f)));
        Add(Plastic(0x7FDCFF, .2f), p => Box(Windscreen(p), new(.018f, .17f, .35f), .018f));
        Add(Gilt, p => Piping(Oblong(p.Z, Windscreen(p).Y, .36f, .18f, .08f), Windscreen(p).X, .026f));
        Add(Plastic(0xFFE2B8), p => Box(p.BothSides().At(.42f, .58f, .17f).Tilted(-.2f), new(.07f, .17f, .135f), .065f));
        Add(Plastic(0xFFF2B0, .8f), p => Ball(p.BothSides().At(-1.0f, .42f, .33f), .095f));
        Add(Gilt, p => Box(p.At(-1.09f, .27f), new(.04f, .055f, .28f), .04f));
    }

    /// <summary>
    /// True where |z| lies between .025 and .115, which gives two stripes with a gap down the
    /// middle.
    /// </summary>
    static bool IsStripe(Vector3 p) => Abs(Abs(p.Z) - .07f) < .045f;

    static Vector3 Wheel(Vector3 p) => p.Paired().BothSides().At(.66f, .25f, .45f);

    static Vector3 Windscreen(Vector3 p) => p.At(-.20f, .66f).Tilted(-.55f);

    static float Body(Vector3 p)
    {
        float hull = Box(p.Tilted(.05f).At(0, .36f), new(1.10f, .19f, .46f), .18f);
        float shell = Join(hull, Ellipsoid(Wheel(p).At(0, .13f, -.09f), new(.42f, .27f, .19f)), .12f);
        float open = Cut(shell, Box(p.At(.16f, .66f), new(.36f, .22f, .32f), .12f), .04f);
        // Cut after the fenders are joined, or their blend would fill the wells again. The radius
        // .285 clears the tyre, which reaches .17 + .09 = .26.
        return Cut(open, Disc(Wheel(p).Upright(), .285f, .16f, .02f), .03f);
    }
}
