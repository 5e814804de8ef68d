/*
 * Builds the slot machine's house from walls, domes, towers and gold trim. Tower and Foot turn a
 * point into the place of those parts and are used by shapes, trim and skins alike, so the three
 * stay aligned. WindowMiddle and Window are public, so that other models can be fitted to the
 * opening.
 */
namespace Forge;

/// <summary>The house of the slot reel: a dome, two towers and a foot, round a window that is left open.</summary>
sealed class Kiosk : Model
{
    public static readonly Vector3 WindowMiddle = new(0, -.16f, .30f);

    static readonly (float, float)[] Onion = [(0, .80f), (.16f, .97f), (.36f, 1), (.60f, .80f), (.80f, .44f), (.96f, .15f), (1.14f, .03f)];

    public Kiosk() : base(0, 1.9f)
    {
        // Window knows no depth, so the opening goes right through the wall; only the height of
        // WindowMiddle matters to the cut.
        Add(WallSkin, p => Max(Box(p.At(0, -.16f), new(.90f, .93f, .26f), .1f), -Window(p.X, p.Y - WindowMiddle.Y, margin: 0, .16f)));
        Add(WallSkin, p => Cut(Box(Foot(p), new(1.16f, .22f, .42f), .12f), Plate(Plaque(p), p.Z - .42f, .06f, 0), .02f));
        Add(DomeSkin, p => Min(Dome(p.At(0, .80f, -.2f), .54f), Dome(Tower(p).At(0, .68f), .19f)));
        Add(TowerSkin, p => Disc(Tower(p).At(0, -.2f), .125f, .88f, .02f));
        Add(Gilt, Trim);
    }

    /// <summary>The outline of the window, round its own middle.</summary>
    public static float Window(float x, float y, float margin, float round) => Oblong(x, y, .70f + margin, .78f + margin, round);

    static Vector3 Tower(Vector3 p) => p.Paired().At(.98f, 0);

    static Vector3 Foot(Vector3 p) => p.At(0, -1.25f);

    static float Plaque(Vector3 p) => Oblong(p.X, Foot(p).Y, .56f, .15f, .14f);

    static float Trim(Vector3 p)
    {
        float rings = Min(Ring(Tower(p).At(0, .66f), .14f, .045f), Ring(Tower(p).At(0, -1), .14f, .05f));
        float knobs = Min(Ball(p.At(0, 1.43f, -.2f), .058f), Ball(Tower(p).At(0, .92f), .035f));
        float cornice = Box(p.At(0, .79f), new(.74f, .05f, .36f), .05f);
        float stars = Plate(Star(Abs(p.X) - .86f, Foot(p).Y, .085f, .015f), p.Z - .42f, .04f, .035f);
        return Union(rings, knobs, cornice, stars, Piping(Plaque(p), p.Z - .42f, .028f));
    }

    /// <summary>
    /// The dome is worked out at unit size and its distance scaled back. The steepness falls from
    /// .9 to .52 between .4 and .7 of the size, where Onion begins to narrow fast.
    /// </summary>
    static float Dome(Vector3 point, float size) =>
        Turned(point / size, Onion, steepness: .9f - .38f * Evening.Step(.4f, .7f, point.Y / size)) * size;

    static Material WallSkin(Vector3 p)
    {
        // The plaque is sunk by .06 from the foot's front at z = .42, so its floor at .36 passes
        // the test for .38 and the front round it does not.
        bool isPlaque = p.Z < .38f && Abs(p.X) < .56f && Abs(Foot(p).Y) < .15f;
        return isPlaque ? new(Colour.Of(0x22104F)) : Shaded(0xA80C50, 0xFF3F78, p.Y, -1.6f, -.9f) with { Glow = .06f };
    }

    static Material DomeSkin(Vector3 p)
    {
        // The first test keeps ribs off the tower domes, which begin near .98 - .19 = .79. The
        // shift of -.2 puts the folding on the axis of the big dome.
        bool isRib = Abs(p.X) < .7f && Abs(p.At(0, 0, -.2f).Round(12).X) < .014f;
        return isRib ? Gilt : Shaded(0x008CA8, 0x2CF0D8, p.Y, .65f, 1.3f) with { Glow = .25f };
    }

    static Material TowerSkin(Vector3 p)
    {
        // The factor of the angle must stay whole: Atan2 jumps by a full turn at the back, and
        // twice that is two whole periods of the sine, so the stripes meet.
        bool isStripe = Sin(p.Y * 22 + Atan2(Tower(p).X, p.Z) * 2) > 0;
        return isStripe ? Shaded(0xE3256A, 0xFF4D7D, p.Y, -1, .6f) with { Glow = .06f } : Enamel;
    }
}
