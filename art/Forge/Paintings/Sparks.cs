/*
 * Paints effects centred on 128, 128 of a page 256 units square. Rays and Firework take a colour
 * as six hex digits without "#", because they put differing alpha digits before it. Cloud has
 * fixed colours.
 */
using SkiaSharp;
using static Forge.Easel;

namespace Forge;

/// <summary>The small effects that play round a gift, each on 256 × 256 units.</summary>
static class Sparks
{
    public static void Rays(Easel easel, string colour)
    {
        using var light = new SKPaint { IsAntialias = true };
        light.Shader = SKShader.CreateRadialGradient(
            new(128, 128), 128, [SKColor.Parse($"#B0{colour}"), SKColor.Parse($"#00{colour}")], SKShaderTileMode.Clamp);
        // Wedges of 12 degrees start every 25.7, so the gaps are slightly wider than the rays. The
        // shared gradient fades them out at the rim.
        Repeat(14, i => easel.Canvas.DrawArc(new SKRect(0, 0, 256, 256), i * 360f / 14, 12, useCenter: true, light));
        easel.Glow(128, 128, 110, 110, $"#B0{colour}");
    }

    public static void Cloud(Easel easel)
    {
        (float, float, float)[] puffs =
            [(92, 116, 30), (160, 114, 33), (46, 134, 24), (208, 134, 25), (126, 132, 32), (82, 144, 24), (170, 146, 24)];
        foreach (var (x, y, size) in puffs)
            easel.Fill(Oval(x, y, size * 1.3f, size * .85f), 1, "#FFFFFF", "#F4E8FF", "#C4A8F4");
    }

    public static void Firework(Easel easel, string colour)
    {
        easel.Glow(128, 128, 110, 110, $"#80{colour}");
        Repeat(54, i =>
        {
            // Whole division makes three rings of 18 sparks. Each ring is turned .12 radians
            // further and is 32 shorter: 114, 82, then 50, before the random part.
            float angle = i * Tau / 18 + i / 18 * .12f;
            float reach = 114 - i / 18 * 32 + easel.Any(-6, 4);
            float x = Cos(angle) * reach;
            float y = Sin(angle) * reach;
            easel.LightLine(Outline($"M{128 + x * .66f} {126 + y * .66f}L{128 + x} {128 + y}"), 3.6f, .6f, $"#{colour}");
            easel.Glint(128 + x, 128 + y, 6);
        });
    }
}
