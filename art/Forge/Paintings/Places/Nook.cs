/*
 * Paints an evening terrace from the sky forwards; the floor wash at 356 comes after the palm to
 * hide its foot at 370, and the bulbs follow the string they hang on.
 */
using static Forge.Easel;
using static Forge.Motifs;

namespace Forge;

/// <summary>Behind a living portrait: the terrace, out of focus.</summary>
static class Nook
{
    public static void Paint(Easel easel)
    {
        easel.Wash(0, 400, "#2E1478", "#5A2AA8", "#B04AA4", "#FF8A78", "#FFC084");
        easel.Stars(50, 200);
        easel.Put("palace", 62, 300, 210, haze: "#A06A2CA0", blur: 2.2f);
        Palm(easel, 392, 370, 358, 230, 60, "#5A2A98");
        easel.Wash(356, 400, "#5A2AA0", "#2E1478");
        easel.LightLine(Outline($"M0 356H400"), 5, 2, "#FFC084");
        easel.Line(Outline($"M-10 24Q200 120 410 24"), 2, "#2A1060");
        string[] bulbs = ["FFD86A", "FF8AC0", "7DF5DE"];
        Repeat(9, i =>
        {
            float x = 16 + i * 46f;
            // A parabola that keeps the bulbs about 8 below the string: y is 80 in the middle,
            // where the string is at 72, and 43 at the ends, where it is at 35.
            float y = 80 - Pow((i - 4) / 4.55f, 2) * 48;
            easel.Glow(x, y, 34, 34, $"#E0{bulbs[i % 3]}");
            easel.Fill(Oval(x, y, 6, 7.5f), 1, "#FFFFFF", $"#{bulbs[i % 3]}");
        });
        easel.Motes(16, 200, 360, 13, "#50FFD98A");
    }
}
