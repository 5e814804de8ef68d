/*
 * Paints a lake view from far to near: mountain and far shore, then the lake with bridge and
 * lanterns, then the boughs and loose petals in front. The lake's wash starts at 470 and covers
 * the foot of the shore, so it has to come after it. Bough calls itself to grow a branching tree
 * and hangs blossoms on every fork.
 */
using static Forge.Easel;

namespace Forge;

/// <summary>A lake with lanterns below a mountain, seen through blossoms.</summary>
static class Blossom
{
    public static void Paint(Easel easel)
    {
        PaintMountain(easel);
        PaintLake(easel);
        PaintBlossoms(easel);
    }

    static void PaintMountain(Easel easel)
    {
        easel.Wash(0, 470, "#5A48B8", "#A868CC", "#F08CC0", "#FFC4B0");
        easel.Glow(400, 330, 260, 220, "#D0FFE8C0");
        easel.Fill(Oval(400, 330, 44, 44), "#FFFBEA", "#FFE0B8");
        var mountain = Outline($"M-60 470C80 430 150 320 190 246q26 -12 54 0C290 330 380 440 520 470Z");
        easel.Fill(mountain, "#6A50B8", "#9A68C0", "#E898BC");
        // The snow is a rough block with a jagged lower edge, wider than the summit; the clip
        // gives it the mountain's slopes.
        easel.Within(mountain, () =>
            easel.Fill(
                Outline($"M100 230H340V330l-62 16 -14 -28 -20 38 -18 -40 -22 34 -12 -36 -30 30 -4 -24 -58 10Z"),
                "#FFFFFF",
                "#F4D0F0"));
        Repeat(7, _ => easel.Fill(Oval(easel.Any(0, 540), easel.Any(370, 440), easel.Any(60, 120), easel.Any(6, 12)), 6, "#80FFE0E8"));
        // The shore is lowest at x 280, at 466, and climbs by 60 to the left edge, with bumps of
        // up to 9. It reaches down to 480 so that no gap shows above the lake.
        easel.Fill(easel.Land(x => 466 - Pow(Abs(x - 280) / 280, 2) * 60 - Abs(Sin(x * .09f)) * 9, 480), "#A0489C", "#6A3490");
    }

    static void PaintLake(Easel easel)
    {
        easel.Wash(470, 960, "#D878B0", "#6A3490", "#381C68", "#20104A");
        Repeat(60, i =>
            easel.LightLine(
                Outline($"M{380 + easel.Any(-1, 1) * (16 + i)} {474 + i * 3}h{easel.Any(10, 44)}"),
                1.5f,
                .7f,
                $"#{140 - i * 2:X2}FFE0C0"));
        var bridge = Outline($"M-20 520Q90 430 210 506");
        // The sine roughly follows the curve of the deck, and the posts rise 22 towards a rail 24
        // above it. Deck and rail are painted later to cover the post ends.
        Repeat(9, i => easel.Line(Outline($"M{i * 24} {506 - Sin((i + .7f) / 9.2f * PI) * 37}v-22"), 4, "#A01850"));
        easel.Line(bridge, 12, "#E8386C", "#8A1448");
        easel.Line(Outline($"M-20 496Q90 406 210 482"), 4, "#F0507C");
        // All offsets are multiples of size, so small lanterns look far away. The reflection is
        // painted first and the lantern last.
        foreach (var (x, y, size) in new[] { (470f, 860f, 100f), (60, 800, 76), (400, 680, 44), (150, 620, 32), (290, 570, 22) })
        {
            easel.Glow(x, y + size * .8f, size * .5f, size * 1.1f, "#90FF9A50");
            easel.Line(Oval(x, y + size * .34f, size * .8f, size * .14f), 1.2f, "#50FFC8E4");
            easel.Fill(Oval(x, y + size * .32f, size * .46f, size * .1f), "#4A1C4E");
            easel.Glow(x, y, size * 1.2f, size, "#A0FF9A70");
            easel.Put("1f3ee", x, y - size * .06f, size * .85f, haze: "#40FFD070");
        }
    }

    static void PaintBlossoms(Easel easel)
    {
        Bough(easel, -20, 130, -.16f, 96, 5);
        Bough(easel, 560, 110, PI + .05f, 76, 5);
        Repeat(34, _ =>
            easel.Fill(Oval(easel.Any(0, 540), easel.Any(160, 900), easel.Any(2, 4.5f), easel.Any(1.5f, 2.5f)), .4f, "#C0FFC8E4"));
    }

    /// <summary>
    /// Draws one branch, then two shorter ones from its end, one turned each way. Forks counts down
    /// to 1, which ends the recursion: 5 gives 31 branches, from 11 wide down to 3.
    /// </summary>
    static void Bough(Easel easel, float x, float y, float angle, float length, int forks)
    {
        float endX = x + Cos(angle) * length;
        float endY = y + Sin(angle) * length;
        easel.Line(Outline($"M{x} {y}Q{(x + endX) / 2} {(y + endY) / 2 + 8} {endX} {endY}"), forks * 2 + 1, "#4A1C4E");
        if (forks > 1)
        {
            Bough(easel, endX, endY, angle + easel.Any(.25f, .7f), length * .66f, forks - 1);
            Bough(easel, endX, endY, angle - easel.Any(.25f, .7f), length * .70f, forks - 1);
        }

        // Painted after the smaller branches, so that the blossoms hide the joint where those
        // begin.
        easel.Fill(Oval(endX, endY, 20, 16), 9, "#70FF8CC0");
        Repeat(3, _ =>
            easel.Put(
                "1f338",
                endX + easel.Any(-22, 22),
                endY + easel.Any(-18, 18),
                easel.Any(13, 29),
                easel.Any(0, 70),
                $"#{(int)easel.Any(0, 110):X2}FFFFFF"));
    }
}
