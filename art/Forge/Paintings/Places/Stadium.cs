/*
 * Paints a stadium in three layers: stands with their crowd, the pitch over the lower edge of the
 * stands, and the floodlights over both. The order must stay, since the beams fall across the
 * pitch and the pitch hides where the stands end.
 */
using static Forge.Easel;

namespace Forge;

/// <summary>Where teams meet: full stands round a floodlit pitch.</summary>
static class Stadium
{
    public static void Paint(Easel easel)
    {
        PaintStands(easel);
        PaintPitch(easel);
        PaintFloodlights(easel);
    }

    static void PaintStands(Easel easel)
    {
        easel.Wash(0, 330, "#080C3C", "#14288A", "#2A5AD0");
        easel.Stars(60, 160);
        var stands = Outline($"M0 150Q270 250 540 150V340H0Z");
        easel.Fill(stands, "#18186A", "#28289A");
        string[] shirts = ["FF4D7D", "FFD23C", "5CB8FF", "5FE37C", "FFFFFF", "A78BFF"];
        // The crowd is scattered over a rectangle, and the clip cuts it to the curved stands. The
        // cast to int is needed because X2 does not accept a float.
        easel.Within(stands, () =>
            Repeat(2600, i =>
                easel.Fill(Oval(easel.Any(0, 540), easel.Any(150, 330), 1.7f, 2), .6f, $"#{(int)easel.Any(40, 170):X2}{shirts[i % 6]}")));
        Repeat(3, i => easel.Line(Outline($"M0 {150 + i * 58}Q270 {250 + i * 30} 540 {150 + i * 58}"), 6 - i, "#101050"));
        easel.LightLine(Outline($"M0 147Q270 247 540 147"), 2, 1.5f, "#9FE0FF");
    }

    static void PaintPitch(Easel easel)
    {
        var pitch = Outline($"M0 326Q270 306 540 326V960H0Z");
        easel.Fill(pitch, "#2FC060", "#0C7A4C", "#07483C", "#042830");
        // Stripes in perspective: 38 wide every 76 at the top, 150 wide every 300 at the bottom.
        // Stripe 4 runs from 251–289 down to 195–345, so it is centred on 270.
        easel.Within(
            pitch,
            () => Repeat(9, i =>
                easel.Fill(Outline($"M{270 + (i - 4.25f) * 76} 300h38L{270 + (i - 3.75f) * 300} 960h-150Z"), "#20FFFFFF", "#04FFFFFF")));
        easel.Line(Oval(270, 362, 200, 30), 2.5f, "#80FFFFFF");
    }

    static void PaintFloodlights(Easel easel)
    {
        foreach (float x in new[] { 46f, 494 })
        {
            easel.Line(Outline($"M{x} 110V170"), 5, "#101050");
            easel.Light(Outline($"M{x - 22} 104h44L{270 + 130} 380H{270 - 130}Z"), 9, "#80D0F0FF", "#10D0F0FF");
            easel.Glow(x, 104, 130, 110, "#E0B0E0FF");
            // Two rows of four bulbs, from x - 21 to x + 21, centred on the mast.
            Repeat(8, i => easel.Fill(Oval(x - 21 + i % 4 * 14, 97 + i / 4 * 14, 5.5f, 5.5f), .8f, "#FFFFFF"));
        }

        Repeat(12, _ => easel.Glint(easel.Any(0, 540), easel.Any(210, 310), easel.Any(3, 8)));
    }
}
