/*
 * Builds the palace from boxes, discs and domes, with Wing and Minaret mirroring the point so that
 * one description serves both sides. Windows has two uses: it is carved out of Walls, and it tells
 * the skin where to paint flame, so light and openings stay together.
 */
namespace Forge;

/// <summary>A marble palace: a gold dome, two wings and two slim towers, with light in its windows.</summary>
sealed class Palace : Model
{
    /// <summary>
    /// Height and radius in units of the dome's size. The big dome ends at 1.28 + 1.55 * .52 =
    /// 2.09, just where its star begins.
    /// </summary>
    static readonly (float, float)[] Onion = [(0, .74f), (.25f, .96f), (.55f, .98f), (.95f, .62f), (1.25f, .20f), (1.55f, .03f)];

    public Palace() : base(1.06f, 1.9f)
    {
        var marble = Lacquer(0xE0A8E8, 0xFFF6EE, 0, .9f, gloss: .5f);
        Add(p => Windows(p) < .012f ? Flame : marble(p), p => Max(Walls(p), -Windows(p)));
        Add(
            Lacquer(0x3A1FA8, 0x8A63F2, -.1f, .14f),
            p => Min(Box(p.At(0, .04f), new(1.38f, .09f, .58f), .07f), Box(p.At(0, 0, .6f), new(.36f, .05f, .18f), .04f)));
        Add(Gilt, p => Dome(p.At(0, 1.28f), .52f));
        Add(Lacquer(0x0080A8, 0x24E6D8, .72f, 1.1f), p => Dome(Wing(p).At(0, .74f), .28f));
        Add(Lacquer(0xC80A50, 0xFF4D7D, 1.35f, 1.6f), p => Dome(Minaret(p).At(0, 1.35f), .19f));
        Add(Gilt, p => Min(Box(p.At(0, .98f), new(.46f, .03f, .51f), .025f), Box(Wing(p).At(0, .71f), new(.36f, .028f, .36f), .025f)));
        Add(Gilt, p => Min(Disc(Minaret(p).At(0, .98f), .18f, .035f, .03f), Disc(Minaret(p).At(0, 1.34f), .17f, .028f, .025f)));
        // The arch is centred at .48, which is the .14 + .34 where the round top of the middle
        // window starts.
        Add(Gilt, p => Max(Piping(Arch(p.X, p.Y - .48f, .215f), p.Z - .47f, .03f), .12f - p.Y));
        Add(
            Gilt,
            p => Union(StandingStar(p.At(0, 2.16f), .075f, .03f), Ball(Minaret(p).At(0, 1.67f), .035f), Ball(Wing(p).At(0, 1.2f), .04f)));
    }

    static float Dome(Vector3 p, float size) => Turned(p / size, Onion, .55f) * size;

    static float Window(Vector3 p, float halfWidth, float height) =>
        Max(Max(Arch(p.X, p.Y - height, halfWidth), -p.Y), Abs(p.Z) - .05f);

    static Vector3 Minaret(Vector3 p) => p.Paired().At(1.16f, 0, .22f);

    static Vector3 Wing(Vector3 p) => p.Paired().At(.70f, 0);

    /// <summary>
    /// One opening in the middle, two on each wing, ten round the drum and four round each minaret.
    /// Their depths follow the wall faces in Walls, such as .47 for the middle, so a moved wall
    /// needs its windows moved too.
    /// </summary>
    static float Windows(Vector3 p) => Min(
        Min(Window(p.At(0, .14f, .47f), .19f, .34f), Window(Wing(p).Paired().At(.125f, .26f, .33f), .07f, .20f)),
        Min(Window(p.Round(10).At(0, 1.05f, .39f), .05f, .09f), Window(Minaret(p).Round(4).At(0, 1.06f, .11f), .04f, .12f)));

    static float Walls(Vector3 p) => Min(
        Min(Box(p.At(0, .55f), new(.42f, .44f, .47f), .04f), Box(Wing(p).At(0, .40f), new(.33f, .30f, .33f), .04f)),
        Min(Disc(p.At(0, 1.1f), .39f, .18f, .02f), Disc(Minaret(p).At(0, .72f), .12f, .62f, .02f)));
}
