/*
 * Paints a night scene in three steps: sky, mountains, then the shore with lake, woods and hut.
 * Sky and mountains both end at 520, where the lake's wash begins, so that height has to be
 * changed in all three together. Pine serves both the small far trees and the large near ones.
 */
using static Forge.Easel;

namespace Forge;

/// <summary>Northern lights over a lake and a hut.</summary>
static class Aurora
{
    public static void Paint(Easel easel)
    {
        PaintSky(easel);
        PaintMountains(easel);
        PaintShore(easel);
    }

    static void PaintSky(Easel easel)
    {
        easel.Wash(0, 520, "#030A28", "#06204A", "#0A4A68", "#16808A");
        easel.Stars(240, 480);
        for (int band = 0; band < 3; band++)
        {
            // Each band is a curtain of slanted strokes, 3 wide and 1.5 apart, so that they
            // overlap. The range runs past both sides of the page to leave no bare edge.
            for (float x = -10; x < 550; x += 1.5f)
            {
                float foot = 200 + band * 85 + Sin(x * .011f + band * 2.1f) * 62 + Sin(x * .034f + band) * 16;
                float tall = 150 + Sin(x * .05f + band) * 30 + easel.Any(-22, 22);
                // Stays between 24 and 160 over the three bands, so each alpha below fits in two
                // hex digits. Greater swings or more bands must keep it from 0 to 255.
                int strength = (int)(104 + 56 * Sin(x * .021f + band * 4) - band * 12);
                easel.LightLine(
                    Outline($"M{x} {foot}l10 {-tall}"),
                    3,
                    2,
                    "#00B040FF",
                    $"#{strength / 3:X2}9060FF",
                    $"#{strength / 2:X2}20E0C0",
                    $"#{strength:X2}60FF9A");
            }
        }
    }

    static void PaintMountains(Easel easel)
    {
        // Later peaks cover earlier ones, so the two lowest, listed last, stand in front. A peak's
        // width follows its height: top 400 gives a half of 126.
        foreach (var (x, top) in new[] { (300f, 400f), (470, 340), (90, 350), (200, 430), (390, 440) })
        {
            float half = (520 - top) * 1.05f;
            easel.Fill(
                Outline(
                    $"M{x - half} 520L{x - half * .4f} {top + half * .3f}L{x} {top}",
                    $"L{x + half * .5f} {top + half * .55f}L{x + half} 520Z"),
                "#C8F8F0",
                "#4A90B8",
                "#1A4A80");
            // The shaded face. It shares its right-hand corners with the outline above, so change
            // both alike.
            easel.Fill(
                Outline($"M{x} {top}l-8 {half * .3f}l22 {half * .2f}L{x - 14} 520H{x + half}L{x + half * .5f} {top + half * .55f}Z"),
                "#4A78B8",
                "#12306A");
        }
    }

    static void PaintShore(Easel easel)
    {
        easel.Wash(520, 960, "#12607A", "#08284E", "#040E2C");
        Repeat(16, i => easel.Glow(i * 36, 550 + easel.Any(0, 50), 30, easel.Any(70, 150), "#3840FFB0"));
        Repeat(44, i => Pine(easel, i * 13 + easel.Any(-4, 4), 526, easel.Any(14, 32), "#08244A"));
        // The near bank rises to the right, from 900 at the left edge to about 831 under the hut,
        // whose walls reach a little below that line.
        easel.Fill(easel.Land(x => 900 - x * .17f + Sin(x * .015f) * 20, 960), "#2A5A94", "#0C1E4C");
        // From left to right the trees shrink from 330 to 132, framing the view from the left.
        Repeat(4, i => Pine(easel, i * 30 - 4, 920, 330 - i * 66, "#041230"));
        easel.Glow(430, 820, 170, 120, "#B0FF9A3C");
        easel.Fill(Outline($"M392 846V796L440 760L488 796V842Z"), "#5A2C40", "#8A4438");
        easel.Line(Outline($"M382 800L440 756L498 800"), 13, "#F0FAFF", "#8AB0E0");
        easel.Fill(Outline($"M406 804h22v20h-22ZM448 804h22v39h-22Z"), "#FFF0A0", "#FFA83C");
        easel.Glow(440, 826, 70, 50, "#90FFB050");
        easel.Motes(60, 300, 960, 2, "#90E0F8FF");
    }

    static void Pine(Easel easel, float x, float ground, float tall, string colour) => Repeat(6, i =>
    {
        // Six tiers, each .3 of the height deep and starting .13 below the last, so they overlap
        // without gaps. For a tree of 100 the lowest starts 35 above the ground, ends 5 above it
        // and is 49 wide.
        float top = ground - tall + i * tall * .13f;
        float half = tall * (.07f + i * .035f);
        easel.Fill(
            Outline(
                $"M{x} {top}q{half * .4f} {tall * .2f} {half} {tall * .3f}h{-2 * half}",
                $"q{half * .6f} {-tall * .1f} {half} {-tall * .3f}"),
            colour);
    });
}
