/*
 * Paints an underwater scene from far to near on one easel: water and light first, then the hazy
 * distance, then the creatures and bubbles in front. The order carries the depth, because each
 * land painted later hides the foot of what was put before it. Weed and Bubble are small brushes
 * that build their outlines from a place and a size. The pictures "palace" and "chest-open" bear
 * the names of rows in Pieces, which have to match.
 */
using static Forge.Easel;

namespace Forge;

/// <summary>Under the sea: a whale, a sunken palace and corals.</summary>
static class Reef
{
    public static void Paint(Easel easel)
    {
        PaintWater(easel);
        PaintDistance(easel);
        PaintCreatures(easel);
    }

    static void PaintWater(Easel easel)
    {
        easel.Wash(0, 960, "#22C8DC", "#0C86C8", "#0A52A8", "#082C78", "#06164A");
        easel.Glow(200, -10, 380, 260, "#E0C8FFF4");
        // The corners run top left, top right, bottom right, bottom left; the second width is
        // negative so that the outline does not cross itself. The rays fan out from a spacing of
        // 26 at the top to 112 below.
        Repeat(9, i =>
            easel.Light(
                Outline($"M{110 + i * 26} -10h{easel.Any(6, 18)}L{-130 + i * 112} 680h{-easel.Any(30, 70)}Z"),
                6,
                "#58C8FFFF",
                "#0060D0FF"));
        // Multiplying two draws crowds the ripples towards the surface: .5 and 60 give a height of
        // 30.
        Repeat(46, _ =>
            easel.LightLine(
                Outline($"M{easel.Any(-40, 540)} {easel.Any(0, 1) * easel.Any(0, 90)}q20 -7 40 0t40 0"),
                easel.Any(1, 3),
                1.2f,
                "#48FFFFFF"));
    }

    static void PaintDistance(Easel easel)
    {
        // One outline in two strings: the second goes on from (514, 138), where the first ends,
        // and returns to the start at (236, 196).
        easel.Fill(
            Outline(
                $"M236 196C250 150 340 146 410 160S486 160 500 132q-16 -14 -18 -34q20 8 30 22q14 -10 34 -8q-10 20 -32 26",
                $"C500 200 430 226 370 230q4 26 34 44q-50 -4 -66 -42C280 232 232 222 236 196Z"),
            1.2f,
            "#A00868B0",
            "#B00A58A8");
        easel.Put("palace", 290, 540, 270, -4, "#D00A4A9C", blur: 1.2f);
        // A valley: about 640 high at x 280 and 340 at x 0, give or take 14. Abs is needed, as Pow
        // of a negative number with the exponent 2.2 is not a number.
        easel.Fill(
            easel.Land(x => 640 - Pow(Abs(x - 280) / 280, 2.2f) * 300 + Sin(x * .07f) * 10 + Sin(x * .19f) * 4, 960),
            "#0A56A4",
            "#07246A",
            "#06164A");
        Repeat(30, i =>
            easel.Put(
                "1f41f",
                30 + i * 7 + easel.Any(-14, 14),
                190 - Sin(i * .13f) * 60 + easel.Any(-24, 24),
                -easel.Any(11, 19),
                -12,
                "#B0C8FFFF"));
        // Six weeds stand at each edge, each 26 shorter per step inwards, which keeps the middle
        // open. Their roots at 860 vanish behind the sea floor painted next, which lies at 842 or
        // higher there.
        Repeat(12, i => Weed(easel, i < 6 ? i * 15 : 540 - (i - 6) * 15, 860, easel.Any(240, 430) - i % 6 * 26));
        easel.Fill(easel.Land(x => 900 - Pow(Abs(x - 270) / 270, 2) * 130 + Sin(x * .05f) * 10, 960), "#0A2C74", "#040E36");
    }

    static void PaintCreatures(Easel easel)
    {
        foreach (var (x, y, size) in new[] { (478f, 420f, 66f), (58, 360, 46), (420, 520, 36) })
        {
            easel.Glow(x, y, size * 1.4f, size * 1.4f, "#B0FF7AE0");
            easel.Put("1fabc", x, y, size, 12, "#70FFA8F0");
        }

        easel.Put("1f422", 110, 520, -84, -14, "#400A52A8");
        easel.Put("1f420", 452, 690, 58, 6, "#30082C78");
        easel.Put("1fab8", 44, 770, 150, 8, "#70D0308A");
        easel.Put("1fab8", 498, 790, -160, -8, "#50402890");
        easel.Put("1fab8", 150, 858, 96, 0, "#A020C0C0");
        easel.Glow(380, 880, 110, 80, "#90FFD070");
        easel.Put("chest-open", 380, 866, 104, -8, "#30082C78");
        // The product ranges from 1.3 to 9 and favours small bubbles.
        Repeat(40, _ => Bubble(easel, easel.Any(0, 540), easel.Any(60, 860), easel.Any(1.3f, 3) * easel.Any(1, 3)));
    }

    /// <summary>
    /// The left edge climbs .55 + .45 of the height and the right edge falls .48 + .52, so both
    /// ends meet the ground. The foot is 16 wide plus the random shift of the tip, from 2 to 30.
    /// </summary>
    static void Weed(Easel easel, float x, float ground, float tall) =>
        easel.Fill(
            Outline(
                $"M{x} {ground}q-26 {-tall * .3f} 0 {-tall * .55f}t{easel.Any(-14, 14)} {-tall * .45f}",
                $"q34 {tall * .25f} 10 {tall * .48f}t6 {tall * .52f}Z"),
            "#18B8A8",
            "#083A78");

    /// <summary>
    /// The highlight sits up and to the left; its far side is about .72 of the size from the
    /// middle, within the rim.
    /// </summary>
    static void Bubble(Easel easel, float x, float y, float size)
    {
        easel.Line(Oval(x, y, size, size), .9f, "#90D0FFFF", "#30D0FFFF");
        easel.Fill(Oval(x - size * .35f, y - size * .35f, size * .22f, size * .22f), "#C0FFFFFF");
    }
}
