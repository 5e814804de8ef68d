/*
 * Paints a desert night in three steps from far to near: sky and moon, dunes, then the camp.
 * Within the dunes, each one hides the foot of what was painted before it, so the calls are
 * ordered by distance and the palace and the camels sit between particular dunes.
 */
using static Forge.Easel;
using static Forge.Motifs;

namespace Forge;

/// <summary>Dunes under the full moon, with a caravan and a camp.</summary>
static class Desert
{
    public static void Paint(Easel easel)
    {
        PaintSky(easel);
        PaintDunes(easel);
        PaintCamp(easel);
    }

    static void PaintSky(Easel easel)
    {
        easel.Wash(0, 470, "#080B3C", "#1B1A70", "#4A2A90", "#B0488E", "#FF8A5C", "#FFD08A");
        easel.Light(Outline($"M-40 300L420 -40H560L20 340Z"), 34, "#505A8CFF", "#30C070FF");
        easel.Stars(260, 380);
        easel.Glow(112, 128, 230, 230, "#A0FFD9A0");
        var moon = Oval(112, 128, 52, 52);
        easel.Fill(moon, "#FFFBE6", "#FFD98E");
        easel.Within(moon, () =>
            Repeat(
                12,
                _ => easel.Fill(Oval(easel.Any(60, 160), easel.Any(80, 180), easel.Any(5, 14), easel.Any(5, 11)), 2.5f, "#30E0904A")));
    }

    static void PaintDunes(Easel easel)
    {
        easel.Put("palace", 216, 424, 120, haze: "#C0C0507E");
        Dune(easel, 440, 420, "#F58A5E", "#A03E78");
        Dune(easel, 60, 436, "#E8705A", "#7E2C72");
        Dune(easel, 380, 478, "#D85C58", "#5A2068");
        // The camels climb 9.2 for every 42 across, about 12 degrees, and are turned by nearly as
        // much to walk along the slope of the dune just painted.
        Repeat(4, i => easel.Put("1f42a", 236 + i * 42, 489 - i * 9.2f, 44, -11, "#FF2E1050"));
        Dune(easel, 110, 570, "#8E3864", "#341658");
        Dune(easel, 450, 700, "#4A2060", "#1C0E44");
        // The same colour at both ends, with alpha from 0 to E0, darkens the lower page without a
        // visible start. The camp comes later and keeps its full colours.
        easel.Wash(640, 960, "#00120836", "#E0120836");
    }

    static void PaintCamp(Easel easel)
    {
        Palm(easel, -14, 720, 30, 470, 84, "#1E0C46");
        Palm(easel, 556, 720, 500, 500, 76, "#1E0C46");
        easel.Glow(462, 880, 220, 150, "#90FF7A3A");
        easel.Put("lamp", 470, 836, 70);
        easel.Put("1fad6", 404, 868, 66, haze: "#50401040");
        easel.Motes(22, 640, 900, 2.4f, "#C0FFB060");
    }

    /// <summary>A crest with a lit side, and a shaded one behind its winding edge.</summary>
    static void Dune(Easel easel, float x, float top, string lit, string shaded)
    {
        // The outline reaches 620 to each side of the crest, so it spans the page of 540 for any x
        // from -80 to 620.
        var dune = Outline(
            $"M{x - 620} {top + 130}C{x - 260} {top + 90} {x - 110} {top + 14} {x} {top}",
            $"C{x + 120} {top + 14} {x + 260} {top + 90} {x + 620} {top + 110}V960H{x - 620}Z");
        easel.Fill(dune, lit, shaded, shaded, shaded);
        // The shade covers everything left of a winding line down from the crest, and the clip
        // trims it to the dune. Cutting off the first character to put alpha in front requires
        // shaded to be "#" and six digits.
        easel.Within(dune, () =>
            easel.Fill(
                Outline($"M{x} {top - 2}c50 40 -90 60 -30 110s-60 90 -160 160V960H-200V{top - 2}Z"),
                .6f,
                $"#D0{shaded[1..]}",
                shaded));
    }
}
