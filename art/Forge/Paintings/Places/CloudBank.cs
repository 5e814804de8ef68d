using static Forge.Easel;

namespace Forge;

/// <summary>The edge of the cover over the map: clouds, with clear sky below them.</summary>
static class CloudBank
{
    public static void Paint(Easel easel)
    {
        Repeat(3, row => Repeat(12, i =>
        {
            float x = i * 52 - row * 20 + easel.Any(-10, 10);
            float size = easel.Any(26, 42);
            var puff = Oval(x, 112 - row * 30 + easel.Any(-10, 10), size * 1.15f, size * .8f);
            easel.Fill(puff, row * 3 + 1, $"#{255 - row * 70:X2}FFFFFF", $"#{255 - row * 70:X2}C4B0F4");
        }));
    }
}
