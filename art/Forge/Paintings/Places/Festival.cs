/*
 * Paints a night scene in one pass from back to front. The second wash starts at 490 and covers
 * what the palaces leave below it, so it must follow them, and the lamps and motes come last.
 */
using static Forge.Easel;
using static Forge.Motifs;

namespace Forge;

/// <summary>The night of a seasonal event.</summary>
static class Festival
{
    public static void Paint(Easel easel)
    {
        easel.Wash(0, 520, "#061A44", "#083C64", "#0A7480", "#3CC0A0");
        // Thirteen columns, 45 apart, which is twice the radius, so the points touch. Alpha falls
        // by 6 a row, from 34 to 4 in the sixth; a seventh row would go negative and break the
        // colour string.
        Repeat(78, i => easel.Line(StarOutline(i % 13 * 45, i / 13 * 45, 22.5f), 1, $"#{34 - i / 13 * 6:X2}9FFFE8"));
        easel.Stars(130, 420);
        easel.Glow(270, 320, 300, 260, "#90A0FFD8");
        easel.Put("palace", 70, 420, 230, haze: "#D0085068", blur: .6f);
        easel.Put("palace", 480, 430, -210, haze: "#D0085068", blur: .6f);
        easel.Wash(490, 960, "#0A5468", "#07304E", "#051C3A", "#04142E");
        easel.Glow(270, 500, 330, 60, "#9070F0C8");
        easel.Glow(410, 186, 110, 110, "#90C8FFD0");
        easel.Put("crescent", 410, 186, 84, -8);
        easel.Lamp(34, 196, 40);
        easel.Lamp(506, 196, 40);
        easel.Motes(40, 160, 500, 2.2f, "#B0FFE090");
    }
}
