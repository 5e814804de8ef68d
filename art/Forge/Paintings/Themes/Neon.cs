/*
 * Paints a neon night, 540 wide and 960 high, from back to front on one easel. Paint fixes the
 * order, since each step covers part of the one before: the houses hide the feet of the light
 * beams, and the floor begins at the horizon, 500, where sky and houses end. That height is
 * written out in each helper, so it has to change in all of them together.
 */
using SkiaSharp;
using static Forge.Easel;
using static Forge.Motifs;

namespace Forge;

/// <summary>A town of neon before a striped sun.</summary>
static class Neon
{
    public static void Paint(Easel easel)
    {
        PaintSky(easel);
        PaintTown(easel);
        PaintFloor(easel);
        PaintPalmsAndBall(easel);
    }

    static void PaintSky(Easel easel)
    {
        easel.Wash(0, 500, "#05021C", "#14063C", "#3A0A66", "#A0148C");
        easel.Stars(110, 330);
        easel.Glow(270, 330, 360, 320, "#A0FF2A9A");
        var sun = Oval(270, 310, 160, 160);
        // Each pass cuts a strip from the result of the last, so sun has to be reassigned. The
        // strips thicken downwards, from 2 at height 290 to 13.9 at 451.
        Repeat(8, i => sun = sun.Op(Outline($"M0 {290 + i * 23}h540v{2 + i * 1.7f}H0Z"), SKPathOp.Difference));
        easel.Fill(sun, "#FFB04A", "#F0408A", "#8A18B8");
        Repeat(
            6,
            i => easel.Light(
                Outline($"M{(i < 3 ? 30 : 510)} 500L{(i < 3 ? 60 + i * 150 : 440 - (i - 3) * 150)} -20h44Z"), 3, "#0030E8FF", "#5830E8FF"));
    }

    static void PaintTown(Easel easel)
    {
        for (float x = -10; x < 540; x += easel.Any(22, 36))
        {
            float left = x;
            // The skyline dips in the middle: near x 255 the tops lie between 410 and 460, while
            // at x -10 the square term lifts them by about 164 more.
            float top = 480 - easel.Any(20, 70) - Pow(Abs(x - 255) / 270, 2) * 170;
            easel.Fill(Outline($"M{left} 500V{top}h34V500Z"), "#1C0A48", "#0C0428");
            easel.LightLine(Outline($"M{left} {top}h34"), 1.5f, .8f, "#C030E8FF");
            // The cast comes before the division: a top of 430 gives 70 / 7 = 10 windows. Each
            // picks a random cell, 7 by 9, and two may pick the same.
            Repeat((int)(500 - top) / 7, _ =>
                easel.Fill(
                    Outline($"M{left + 4 + (int)easel.Any(0, 4) * 7} {top + 8 + (int)easel.Any(0, (490 - top) / 9) * 9}h3v4h-3Z"),
                    "#C0FFB8F0"));
        }
    }

    static void PaintFloor(Easel easel)
    {
        easel.Wash(500, 960, "#2C0858", "#10042E", "#070218");
        easel.Glow(270, 510, 220, 220, "#80FF2A9A");
        // The whole grid is drawn thick and blurred first, then thin and sharp on top, so that the
        // lines seem to glow.
        foreach (var (thickness, blur) in new[] { (5f, 4f), (1.2f, 0) })
        {
            Repeat(25, i =>
                easel.LightLine(
                    Outline($"M{270 + (i - 12) * 26} 500L{270 + (i - 12) * 150} 960"),
                    thickness,
                    blur,
                    "#90FF3CC8",
                    "#28883CFF"));
            // The gaps grow by 10 each time: 500, 510, 530, up to 950. Alpha falls from 150 to 42
            // and must stay within 0 to 255 to fill just two hex digits.
            Repeat(10, i => easel.LightLine(Outline($"M0 {500 + i * i * 5 + i * 5}H540"), thickness, blur, $"#{150 - i * 12:X2}FF3CC8"));
            easel.LightLine(Outline($"M0 500H540"), thickness * 2, blur * 2, "#FF60F0FF");
        }
    }

    static void PaintPalmsAndBall(Easel easel)
    {
        Palm(easel, -8, 640, 50, 250, 100, "#070218");
        Palm(easel, 550, 640, 496, 280, 90, "#070218");
        easel.Line(Outline($"M270 0V110"), 1.5f, "#8A7AC8");
        easel.Glow(270, 130, 90, 90, "#9080E0FF");
        easel.Put("1faa9", 270, 130, 76);
        Repeat(5, _ => easel.Glint(270 + easel.Any(-44, 44), 130 + easel.Any(-36, 36), easel.Any(6, 14)));
    }
}
