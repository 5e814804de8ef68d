/*
 * Makes the card frames, each a new Model from Frame, which takes the lacquer colours, the rims
 * and a window. A window is a distance round its own middle, negative inside; Frame moves it up by
 * WindowMiddle, cuts it out of the plate and lays a rim along it. Royal, Reef and Frost then add
 * ornaments in the coordinates of the whole card.
 */
namespace Forge;

/// <summary>The frames of club cards: a lacquered plate with a window for the club's picture. A unit is 100 of the page.</summary>
static class CardFrames
{
    /// <summary>
    /// The rim reaches 1.21 + .045 = 1.255 to each side, so 2.51 of these 2.54 units are filled.
    /// </summary>
    public const int Width = 254;
    public const int Height = 300;

    const float WindowMiddle = .29f;

    public static Model Plain() => Frame(0x38208C, 0x7C55F0, Plastic(0xB9A2FF), (x, y) => Oblong(x, y, 1.06f, .84f, .20f));

    public static Model Royal()
    {
        var frame = Frame(0x6A062E, 0xE01C50, Gilt, (x, y) => Max(Arch(x * .86f, y + .16f, .88f, .16f), -y - .84f));
        frame.Add(Gilt, p => StandingStar(p.Paired().At(.95f, 1.0f, .1f), .10f));
        return frame;
    }

    public static Model Reef()
    {
        var frame = Frame(0x06407E, 0x10B4D0, Plastic(0x8FF5EA), (x, y) => Circle(x, y, .84f));
        // The pearls run on a circle of .87, just outside the window's .84, and share its middle.
        frame.Add(Pearl, p => Ball(p.At(0, WindowMiddle, .13f).Upright().Round(26).At(0, 0, .87f), .075f));
        return frame;
    }

    public static Model Neon()
    {
        // The second term cuts the corners: they lie at 1.02 + .80 = 1.82, beyond the limit of
        // 1.52. The factor .707 turns that sum into a distance.
        static float Window(float x, float y) => Max(Oblong(x, y, 1.02f, .80f, .05f), (Abs(x) + Abs(y) - 1.52f) * .707f);
        return Frame(0x0C0428, 0x24104E, Plastic(0xFF3CC8, .9f), Window, Plastic(0x3CF0FF, .9f));
    }

    public static Model Blossom()
    {
        static float Petals(float x, float y)
        {
            // Folding into ten sides lets one circle, set .60 out, make ten petals; the flat side
            // at .6 fills the space between them.
            var (outwards, along) = FoldSides(x * .86f, y, 10);
            return Min(Circle(outwards - .60f, along, .25f), outwards - .6f);
        }

        return Frame(0x9A1868, 0xFF78B4, Plastic(0xFFE0EE), Petals);
    }

    public static Model Moon() => Frame(0x10104E, 0x3438B8, Gilt, (x, y) => Star(x * .88f, y, .655f, .06f));

    public static Model Frost()
    {
        var ice = Plastic(0xBFEFFF, .15f);
        var frame = Frame(0x1A44A8, 0x58B8FF, ice, (x, y) => Max(FoldSides(x * .92f, y, 6).Out - .82f, Abs(x) - 1.04f));
        for (int i = 0; i < 4; i++)
        {
            // The shard of step 0 stands on the mirror line, so four steps give seven shards,
            // which lean further and get shorter towards the sides.
            float angle = -.42f * i;
            float length = .30f - i * .025f;
            float aside = i * .11f;
            frame.Add(ice, p => Shard(p.Paired().At(aside, 1.14f, .16f - aside * .2f).Tilted(angle), length));
        }

        // The snow is a slightly larger plate, kept only above a wavy line round y = 1.17.
        frame.Add(Pearl, p =>
            Max(Plate(Oblong(p.X, p.Y + .08f, 1.25f, 1.40f, .28f), p.Z, .15f, .08f), 1.17f + Sin(p.X * 11) * .04f - p.Y) * .8f);
        return frame;
    }

    static float Shard(Vector3 p, float length) =>
        Max((Abs(p.X) + Abs(p.Z)) * .707f - .06f, Max(-p.Y, (Abs(p.X) + Abs(p.Z)) * .6f + (p.Y - length - .05f) * .5f));

    static Model Frame(uint below, uint above, Material rim, Func<float, float, float> window, Material? windowRim = null)
    {
        static float Edge(Vector3 p) => Oblong(p.X, p.Y + .08f, 1.21f, 1.36f, .26f);
        float Window(Vector3 p) => window(p.X, p.Y - WindowMiddle);
        var lacquer = Lacquer(below, above, -1.2f, 1.2f, gloss: .25f);
        Material Inlaid(Vector3 p)
        {
            bool isLine = p.Y > -.62f && StarNet(p.X - .15f, p.Y - .15f, mesh: .3f) < .007f;
            return lacquer(p) with { Glow = isLine ? .4f : 0 };
        }

        // The initialiser calls Add for each pair. Without a windowRim the window gets the rim of
        // the card.
        return new(0, 2.1f)
        {
            { Inlaid, p => Plate(Max(Edge(p), -Window(p)), p.Z, .08f, .03f) },
            { rim, p => Piping(Edge(p), p.Z - .07f, .045f) },
            { windowRim ?? rim, p => Piping(Window(p), p.Z - .08f, .05f) * .9f },
        };
    }
}
