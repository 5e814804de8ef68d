/*
 * Paints a map from the ground up: sea and land, then the road, then the pictures that stand on
 * them. The order matters, as each step covers the last. The road's course is not kept here but
 * comes from MilesMap.Route, while the outline of the land, the terraces and the sights are fixed
 * numbers that have to fit that route by eye.
 */
using Kit;
using static Forge.Easel;

namespace Forge;

/// <summary>The land of the miles: from the harbour through meadows and desert up to the palace in the snow.</summary>
static class Island
{
    public static void Paint(Easel easel)
    {
        PaintLand(easel);
        PaintRoad(easel);
        PaintSights(easel);
    }

    static void PaintLand(Easel easel)
    {
        easel.Wash(0, 960, "#2A48C0", "#1478D8", "#14B0DC");
        Repeat(70, _ => easel.Line(Outline($"M{easel.Any(-10, 540)} {easel.Any(0, 960)}q5 -5 10 0t10 0"), 1.6f, "#48FFFFFF"));
        var land = Outline(
            $"M270 120C400 110 500 150 500 250S470 340 506 430S470 560 496 650S470 800 360 812S230 850 130 836",
            $"S20 760 44 680S70 590 36 500S70 380 46 290S120 128 270 120Z");
        // The land is drawn once 20 units lower as the island's side, with its foam, and again in
        // place, which leaves a rim below. The two shifts must cancel out, or all that follows is
        // displaced.
        easel.Canvas.Translate(0, 20);
        easel.LightLine(land, 60, 16, "#A050F0E0");
        easel.Line(land, 16, "#B0FFFFFF");
        easel.Fill(land, "#5A48A8", "#B0602C", "#A05A30");
        easel.Canvas.Translate(0, -20);
        easel.Fill(land, "#FFE9B0");
        easel.Within(land, () =>
        {
            easel.Wash(100, 860, "#A8E860", "#7CD850", "#40BC54");
            // The lower terrace goes first. Its cliff colour fills up to the top of the page, and
            // only the terrace at 350 hides what is left of that above 330.
            Terrace(easel, 590, "#D8903C", "#FFC860", "#FFDC84");
            Terrace(easel, 350, "#6A58C8", "#A8B4FF", "#E4E8FF");
            Repeat(26, _ => easel.Line(Outline($"M{easel.Any(40, 480)} {easel.Any(400, 570)}q12 -8 26 0"), 2, "#50D8803C"));
            Repeat(50, i => easel.Fill(Oval(easel.Any(40, 500), easel.Any(630, 830), 2, 2), i % 2 == 0 ? "#FFFFFF" : "#FFE060"));
            easel.Line(Oval(140, 462, 44, 20), 10, "#7CD850");
            easel.Fill(Oval(140, 462, 44, 20), "#1490D8", "#50E0F0");
            // Clipped to the land, so only the inner half of this line shows.
            easel.Line(land, 7, "#80FFFFFF", "#FFE9B0");
        });
    }

    static void PaintRoad(Easel easel)
    {
        // Route is used as path data as it stands. The 30-wide line under the 22-wide one leaves a
        // border of 4 on each side.
        var road = Outline($"{MilesMap.Route}");
        easel.Line(road, 30, "#70502080");
        easel.Line(road, 22, "#FFFBF0");
    }

    static void PaintSights(Easel easel)
    {
        (string Picture, float X, float Y, float Wide)[] sights =
        [
            ("mountains", 120, 200, 150), ("mountains", 430, 210, 140), ("palace", 272, 150, 190), ("mountains", 420, 300, 110),
            ("1f332", 84, 300, 46), ("1f332", 116, 322, 52), ("1f332", 474, 330, 42), ("1f334", 98, 428, 66), ("1f334", 176, 422, 54),
            ("1f335", 474, 440, 46), ("1f42a", 300, 480, 52), ("1f42a", 256, 490, 42), ("1f3aa", 446, 570, 70), ("1f333", 270, 650, 52),
            ("1f333", 310, 664, 44), ("1f3a1", 430, 650, 88), ("1f333", 78, 690, 52), ("1f3e1", 380, 772, 54), ("1f337", 280, 806, 26),
            ("1f3e0", 86, 764, 54), ("1f333", 440, 742, 46), ("1f333", 70, 640, 40), ("1f411", 214, 666, 34),
            ("1f332", 170, 262, 40), ("1f332", 330, 322, 44), ("26c4", 296, 338, 32), ("1f335", 92, 540, 40), ("26fa", 170, 540, 54),
            ("1f334", 400, 410, 56), ("chest", 346, 404, 44), ("26f5", 468, 850, 66), ("1f42c", 70, 880, 46),
        ];
        // Each shadow is painted just before its own picture, so it may fall on earlier sights but
        // not on its own. Wide pictures get it higher: the palace, 190 wide at y 150, has it at
        // 207.
        foreach (var (picture, x, y, wide) in sights)
        {
            easel.Fill(Oval(x + 4, y + wide * (wide > 100 ? .3f : .43f), wide * .42f, wide * .1f), 3, "#50301870");
            easel.Put(picture, x, y, wide);
        }
    }

    static void Terrace(Easel easel, float edge, string cliff, params string[] ground)
    {
        // The wave strays at most 23 from the edge. Using the edge as a phase too gives each
        // terrace a different line.
        float Edge(float x) => edge + Sin(x * .016f + edge) * 18 + Sin(x * .05f) * 5;
        // Shadow, cliff and ground end 18, 12 and 0 below the wave, so painting them in this order
        // leaves a band of cliff 12 high.
        easel.Fill(easel.Land(x => Edge(x) + 18, 0), 5, "#40301870");
        easel.Fill(easel.Land(x => Edge(x) + 12, 0), cliff);
        easel.Fill(easel.Land(Edge, edge - 260), ground);
    }
}
