/*
 * Paints a hall from the back wall forwards: wall and arches, floor, then curtains, lamps and
 * motes. The wall ends and the floor begins at 540, which is also the foot of the arches. Curtains
 * are drawn for one side only and mirrored by the canvas.
 */
using SkiaSharp;
using static Forge.Easel;
using static Forge.Motifs;

namespace Forge;

/// <summary>A red hall with three arches that look out on the night.</summary>
static class Hall
{
    public static void Paint(Easel easel)
    {
        PaintWall(easel);
        PaintFloor(easel);
        PaintCurtainsAndLamps(easel);
    }

    static void PaintWall(Easel easel)
    {
        easel.Wash(0, 540, "#3A0420", "#8A0C3A", "#6A0830");
        Repeat(130, i => easel.Line(StarOutline(i % 13 * 45, i / 13 * 45 + 20, 22.5f), 1, "#30FFC24A"));
        foreach (var (x, half, top) in new[] { (84f, 62f, 210f), (456, 62, 210), (270, 98, 110) })
        {
            var arch = Archway(x, half, top, 540);
            easel.Fill(arch, "#0C1058", "#28289A", "#7A3CA8", "#F07A8A");
            // The clip confines the night to the opening. The frame is lined afterwards because
            // its strokes straddle the outline and cover the cut edge.
            easel.Within(arch, () =>
            {
                easel.Stars(130, 440);
                easel.Put("palace", 270, 462, 200, haze: "#485A2A98");
                // Only the left arch takes the first palm. The middle one gets the same palm as
                // the right, which lies outside its opening of 172 to 368 and so does not show
                // there.
                Palm(easel, x < 270 ? 70 : 470, 545, x < 270 ? 92 : 448, 440, 42, "#301868");
            });
            easel.Line(arch, 17, "#7A3A08");
            easel.Line(arch, 12, "#FFE9A0", "#F4A93A", "#B86A14");
            easel.Line(arch, 2, "#A0FFFBE0", "#20FFFBE0");
        }
    }

    static void PaintFloor(Easel easel)
    {
        easel.Wash(540, 960, "#5A1038", "#2C0624", "#180216");
        // Floor lines fan out from 44 apart at the wall to 170 at the bottom edge, to give depth.
        Repeat(15, i => easel.Line(Outline($"M{270 + (i - 7) * 44} 540L{270 + (i - 7) * 170} 960"), 1, "#38FFC24A", "#10FFC24A"));
        // The gaps grow by 16 each time: lines at 540, 556, 588, 636 and so on. The eighth, at
        // 988, is off the page.
        Repeat(8, i => easel.Line(Outline($"M0 {540 + i * i * 8 + i * 8}H540"), 1, "#22FFC24A"));
        Repeat(3, i => easel.Glow(84 + i * 186, 570, 80, 150, "#50C060C0"));
        var carpet = Outline($"M196 540H344L470 970H70Z");
        easel.Fill(carpet, "#B01444", "#5A0828", "#38041C");
        easel.Line(Outline($"M206 542L96 970M334 542L444 970"), 4, "#F4A93A", "#60B86A14");
        // Painted last to cover the seam between wall, floor and carpet.
        easel.Wash(534, 544, "#FFE9A0", "#B86A14");
    }

    static void PaintCurtainsAndLamps(Easel easel)
    {
        foreach (float side in new[] { 1f, -1 })
        {
            // Undoes the mirroring at the end of each pass; otherwise the lamps below would be
            // drawn mirrored as well. A side of -1 maps x to 540 - x, so the fold hung at 150
            // appears at 390.
            using var place = new SKAutoCanvasRestore(easel.Canvas);
            easel.Canvas.Scale(side, 1, 270, 0);
            // Folds hang 24 apart but are gathered only 5 apart at the tie, which is drawn after
            // them to cover the bunch.
            Repeat(7, i => Fold(easel, 150 - i * 24, 26 - i * 5));
            easel.Line(Outline($"M-4 356Q18 366 34 350"), 8, "#FFE9A0", "#D98A1C");
        }

        easel.Lamp(168, 150, 50);
        easel.Lamp(372, 150, 50);
        easel.Motes(50, 80, 800, 2, "#90FFD080");
    }

    static void Fold(Easel easel, float hangsAt, float tiedAt)
    {
        var fold = Outline($"M{hangsAt} -10Q{hangsAt - 10} 220 {tiedAt} 350Q{tiedAt + hangsAt * .2f} 460 {tiedAt + hangsAt * .16f} 590");
        // One path is stroked three times, ever narrower: a dark edge, the cloth and a highlight.
        // At 27 wide, neighbouring folds overlap at the top.
        easel.Line(fold, 27, "#4A0424");
        easel.Line(fold, 19, "#B01040", "#D81C50", "#7A0830");
        easel.LightLine(fold, 5, 3, "#40FF7A96", "#80FF7A96", "#00FF7A96");
    }
}
