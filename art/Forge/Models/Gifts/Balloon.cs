/*
 * Builds the balloon from distance functions paired with materials; one angle function both
 * colours the envelope and swells it between its seams.
 */
namespace Forge;

/// <summary>A striped hot-air balloon with its flame and basket.</summary>
sealed class Balloon : Model
{
    public Balloon() : base(1.08f, 1.6f)
    {
        uint[] stripes = [0xFF2F6B, 0xFFF4E8, 0xFFB400, 0xFFF4E8, 0x14C8C8, 0xFFF4E8];
        Add(
            p => Plastic(stripes[(int)Gore(p) % stripes.Length]),
            p => Max(Hull(p) - Abs(Sin(Gore(p) * PI)) * FromAxis(p) * .035f, .56f - p.Y) * .85f);
        Add(Gilt, p => Min(Ring(p.At(0, .58f), .23f, .04f), Min(Ring(p.At(0, .24f), .22f, .04f), Ring(p.At(0, 1.12f), .765f, .028f))));
        Add(Gilt, p => Rod(p.Round(6), new(0, .24f, .20f), new(0, .58f, .22f), .014f, .014f));
        Add(Lacquer(0x3A1FA8, 0x8A63F2, 0, .25f), p => Disc(p.At(0, .11f), .22f, .13f, .07f));
        Add(Flame, p => Ellipsoid(p.At(0, .44f), new(.06f, .11f, .06f)));
    }

    /// <summary>
    /// Counts 18 gores round the axis. The + 1 keeps the value positive, from 9.5 to 27.5, and both
    /// ends pick stripe 3 (9 % 6 and 27 % 6), so the colours close up at the back.
    /// </summary>
    static float Gore(Vector3 p) => (Atan2(p.X, p.Z) / Tau + 1) * 18 + .5f;

    static float Hull(Vector3 p) => Join(Ball(p.At(0, 1.42f), .80f), Rod(p, new(0, .66f, 0), new(0, 1.2f, 0), .20f, .60f), .16f);
}
