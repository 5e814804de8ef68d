/*
 * Builds the box, the lid or both round one origin, so halves made apart fit together when drawn
 * at the same place. Half sets both the size of the box and the plane of the question marks, and
 * Lid is at once a shape and the surface that Ribbon lies on.
 */
namespace Forge;

/// <summary>A box of light with a question mark on each side, and its lid with a bow. Apart, the lid can fly.</summary>
sealed class MysteryBox : Model
{
    static readonly Vector3 Half = new(.52f, .46f, .52f);
    static readonly Func<Vector3, Material> Paper = Lacquer(0x0A5CE8, 0x10D0D8, -.5f, .6f, glow: .15f);

    public MysteryBox(bool hasBox = true, bool hasLid = true) : base(.18f, 1.2f)
    {
        if (hasBox)
            AddBox();
        if (hasLid)
            AddLid();
    }

    void AddBox()
    {
        // The hollow goes down only to y = .36, a tenth below the top edge at .46; the light lies
        // on its floor.
        Add(Paper, p => Max(Box(p, Half, .05f), -Box(p.At(0, .5f), new(.45f, .14f, .45f), .04f)));
        Add(Gilt, p => Box(p.Paired().BothSides().At(.49f, 0, .49f), new(.055f, .46f, .055f), .04f));
        Add(Gilt, p => Box(p.At(0, -.43f), new(.55f, .045f, .55f), .04f));
        Add(Lacquer(0xFFC02E, 0xFFF6C0, -.3f, .2f, glow: .4f), QuestionMarks);
        Add(InnerLight, p => Box(p.At(0, .36f), new(.45f, .04f, .45f), .02f));
    }

    void AddLid()
    {
        Add(Paper, Lid);
        Add(Lacquer(0xE3155A, 0xFF4D7D, .4f, .9f, glow: .18f), p => Min(Ribbon(p), Bow(p.At(0, .5f))));
    }

    static Material InnerLight(Vector3 p) => Shaded(0xFFFFFF, 0xFFC02E, FromAxis(p), .2f, .55f) with { Glow = 1 };

    static float QuestionMarks(Vector3 p)
    {
        // Brings the nearest side to face along z, and the sign below undoes the mirroring on the
        // opposite sides, so the mark reads the right way round on all four.
        var side = Abs(p.X) > Abs(p.Z) ? new Vector3(-p.Z, p.Y, p.X) : p;
        float mark = Question(new Vector2(side.X * MathF.Sign(side.Z), side.Y + .03f) / .56f) * .56f;
        return Piping(mark, Abs(side.Z) - Half.Z, .062f);
    }

    static float Lid(Vector3 p) => Box(p.At(0, .5f), new(.59f, .12f, .59f), .06f);

    static float Ribbon(Vector3 p) => Plate(Min(Abs(p.X), Abs(p.Z)) - .11f, Lid(p), .018f, .012f);

    static float Bow(Vector3 lid)
    {
        // The factor .894 is 1 / sqrt(1 + .5 * .5), which makes this a pure turn about the upright
        // axis without stretching; Abs then mirrors the one loop.
        var loop = new Vector3(Abs(lid.X + lid.Z * -.5f) * .894f, lid.Y - .16f, (lid.Z + lid.X * .5f) * .894f);
        loop = Vector3.Transform(loop, Turn.Z(-.55f)) - new Vector3(.26f, 0, 0);
        float band = Abs(new Vector2(loop.X * .62f, loop.Y).Length() - .125f) - .03f;
        return Min(Plate(band, loop.Z, .13f + loop.X * .2f, .028f) * .8f, Ball(lid - new Vector3(0, .19f, 0), .115f));
    }
}
