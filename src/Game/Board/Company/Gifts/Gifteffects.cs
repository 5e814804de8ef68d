/*
 * Draws the effects that Giftkind assigns to the gifts, one method for each. Every method works
 * out the whole picture from brush.time alone and keeps nothing between frames, so a frame can be
 * dropped or drawn again without harm. What is drawn later covers what came before, so the order
 * of calls is the order of layers. Growing and vanishing are done through sizes, and the brush
 * skips pictures smaller than 1. The phases must fit into the seconds given in Giftkind.
 */
using Avalonia.Media;
using static Game.Giftbrush;

namespace Game;

/// <summary>What each gift does on arrival, as a drawing of the time since then. Times are in seconds.</summary>
public static class Gifteffects
{
    static readonly IBrush pulp = Fill.Solid("#F5372B");
    static readonly IBrush darkPulp = Fill.Solid("#B8161C");
    static readonly IBrush pip = Fill.Solid("#FFE08A");
    static readonly IBrush eggWhite = Fill.Solid("#FFFBF0");
    static readonly IBrush eggShade = Fill.Solid("#DCCDB8");
    static readonly IBrush yolk = Fill.Glow(("#FFD93C", 0), ("#FFC21F", .6), ("#FF9A0A", 1));
    /// <summary>
    /// The leading 99 is the alpha, 60 percent, so the face stays visible through the water.
    /// </summary>
    static readonly IBrush water = Fill.Solid("#9938B6FF");
    /// <summary>
    /// The three stops share one colour and differ only in alpha, which ends at 0, so the soot has
    /// no hard edge.
    /// </summary>
    static readonly IBrush soot = Fill.Glow(("#E61B1030", 0), ("#CC1B1030", .75), ("#001B1030", 1));

    /// <summary>The rose blooms among stars; then it settles beside the face, and hearts rise.</summary>
    public static void rose(Giftbrush brush)
    {
        // Everything turns on this value between 3 and 3.5 s: the stars shrink with 1 - settled
        // while the hearts grow with settled.
        double settled = brush.rush(3, 3.5);
        brush.spray("blossom", 8, brush.between(0, 1.2), 26);
        for (int i = 0; i < 5; i++)
        {
            var (sin, cos) = Math.SinCos(Math.Tau * (i / 5.0 + brush.time / 4));
            brush.picture("sparkles", 46 * cos, 46 * sin, (22 + 7 * brush.wave(1.5, scatter(i))) * brush.pop(.3) * (1 - settled));
            double risen = brush.loop(.45, i);
            double drift = 5 * brush.wave(.8, scatter(i));
            // The sine is 0 at both ends of the climb, so the leap from the top back to the start
            // isn't seen. The puffs and laughs of other effects rely on the same trick.
            brush.picture("heart", 14 * i - 24 + drift, -14 - 62 * risen, 28 * Math.Sin(risen * Math.PI) * settled);
        }

        // Grows from 64 to 80 in the first .3 s, then shrinks to 54 as the rose moves aside.
        double size = double.Lerp(64 + 16 * brush.pop(0), 54, settled);
        brush.gift(30 * settled, 18 * settled, size, 12 * brush.wave(.7) * (1 - settled));
    }

    /// <summary>The cloud climbs over the face and rains on it, with lightning; in the end there is a rainbow.</summary>
    public static void cloud(Giftbrush brush)
    {
        double above = brush.rush(0, .5);
        double rain = brush.between(.3, .6) * (1 - brush.between(4.6, 5));
        // Drawn first, so that the cloud covers it until it drifts off.
        brush.picture("rainbow", -10, -42, 70 * brush.pop(5));
        for (int i = 0; i < 9; i++)
            brush.picture("drop", 8 * i - 32, -38 + 76 * brush.loop(1.5, i), 15 * rain);
        if (brush.time is (> 1 and < 1.35) or (> 2.6 and < 2.95))
            brush.picture("bolt", 4, -12, 56, 4 * brush.wave(9));
        double cleared = brush.rush(4.8, 5.6);
        // Swells from 64 to 98 on the way up; from 4.8 s it moves 36 aside and shrinks back to 64.
        brush.picture("cloud", 3 * brush.wave(.5) + 36 * cleared, -54 * above, 64 + 34 * (above - cleared));
    }

    /// <summary>It bursts over the whole face and runs down.</summary>
    public static void tomato(Giftbrush brush)
    {
        // Opens in .15 s and closes again by 3.4 s, just before the gift's 3.5 s are over.
        double spread = brush.rush(0, .15) * (1 - brush.between(3, 3.4));
        double sunk = 6 * brush.between(.3, 3);
        // The same shape 3 lower and darker, drawn underneath, leaves a shaded lower edge.
        splat(brush, darkPulp, spread, sunk + 3);
        splat(brush, pulp, spread, sunk);
        for (int i = 0; i < 7; i++)
            brush.blob(pip, (scatter(i + 1) - .5) * 44 * spread, (5 * i - 16) * spread + sunk, 4 * spread, 6 * spread);
        brush.blob(Glass.Shine, -10, sunk - 16, 14 * spread, 6 * spread);
        // The square makes the tomato slip slowly and then faster: halfway, at 1.8 s, it has slid
        // only 8.5 of 34.
        brush.gift(8, sunk - 8 + 34 * Math.Pow(brush.between(.6, 3), 2), 34 * spread, 25 + 40 * brush.between(.6, 3));
    }

    /// <summary>The shell cracks, white and yolk slide over the face, and a chick looks out.</summary>
    public static void egg(Giftbrush brush)
    {
        if (brush.time < .1)
        {
            brush.picture("burst", 0, 0, 76);
            brush.gift(0, 0, 64, 20);
            return;
        }

        double spread = .9 * brush.rush(.1, .25);
        double sunk = 12 * brush.between(.4, 3);
        // The white sinks half as far as the yolk, so the yolk slides over it.
        splat(brush, eggShade, spread, sunk / 2 + 3);
        splat(brush, eggWhite, spread, sunk / 2);
        // Width and height wobble in opposite directions, so the yolk quivers without seeming to
        // grow.
        brush.blob(yolk, 2, sunk - 2, (30 + brush.wave(3)) * spread, (30 - brush.wave(3)) * spread);
        brush.blob(Glass.Shine, -3, sunk - 9, 9 * spread, 5 * spread);
        brush.picture("chick", 8, -46 - 3 * Math.Abs(brush.wave(1.5)), 44 * brush.pop(1), 10 * brush.wave(1.5));
    }

    /// <summary>A second of explosion, a second of smoke, and then a skull in the soot.</summary>
    public static void bomb(Giftbrush brush)
    {
        brush.blob(soot, 0, 0, 84);
        for (int i = 0; i < 6; i++)
        {
            // Each puff starts .1 s after the one before; the last ends at 2 s, just when the
            // skull springs up.
            double risen = brush.between(.5 + .1 * i, 1.5 + .1 * i);
            brush.picture("puff", (scatter(i + 1) - .5) * 64, 14 - 70 * risen, 54 * Math.Sin(risen * Math.PI), -90);
        }

        brush.spray("fire", 7, brush.between(0, 1), 36, reach: 84);
        brush.picture("burst", 0, 0, 150 * brush.rush(0, .2) * (1 - Math.Pow(brush.between(.5, 1), 2)), 4 * brush.wave(8));
        brush.picture("skull", 0, -2 * Math.Abs(brush.wave(2)), 56 * brush.pop(2), 9 * brush.wave(1));
    }

    /// <summary>Three slaps of 0.3 s on a dizzy face; half a second later the slipper is gone and stars circle.</summary>
    public static void chapal(Giftbrush brush)
    {
        const double beat = .3;
        bool beats = brush.time < 3 * beat;
        // During the slaps this is 0 at both ends of a beat, where the slipper touches the face,
        // and 1 in the middle. At .45 s, for example, the second beat is half over and the slipper
        // is fully raised. Afterwards it rises once more and stays up.
        double raised = beats ? Math.Sin(brush.time % beat / beat * Math.PI) : brush.rush(3 * beat, 1.2);
        brush.picture("dizzy", beats ? -6 * (1 - raised) : 0, 0, 68, beats ? -14 * (1 - raised) : 10 * brush.wave(1.2));
        // The first .1 s of each beat, while the slipper is still close to the face.
        if (beats && brush.time % beat < .1)
            brush.picture("burst", 14, -12, 58);
        brush.gift(24 + 26 * raised, -10 - 22 * raised, 64 * (1 - brush.between(1.2, 1.4)), -60 + 85 * raised);
        for (int i = 0; i < 4; i++)
        {
            var (sin, cos) = Math.SinCos(Math.Tau * (i / 4.0 + brush.time * .9));
            // Stars lower on the flat ring are larger, up to 26 against 16 at the top, which makes
            // them seem nearer.
            brush.picture("star", 36 * cos, -36 + 10 * sin, (21 + 5 * sin) * brush.pop(1.4), brush.time * 200);
        }
    }

    /// <summary>The bucket tips and pours for a second; the face stands under water, and a fish swims past.</summary>
    public static void bucket(Giftbrush brush)
    {
        double tipped = brush.rush(0, .3);
        // Full at .86, which puts the surface at 31 * (1 - 1.72), about 22 above the middle of the
        // face. It drains from 5.6 s on.
        double level = .86 * brush.between(.2, 1) * (1 - brush.between(5.6, 6.8));
        double pouring = brush.between(.15, .3) * (1 - brush.between(1, 1.3));
        brush.drip(water, 0, -52, 22 * pouring, 76 * brush.between(.15, .35));
        brush.flood(water, level, 9 * brush.wave(.9));
        brush.spray("drop", 9, brush.between(.3, 1.3), 20);
        for (int i = 0; i < 4; i++)
            brush.blob(Glass.Shine, 11 * i - 17, 24 - 44 * level * brush.loop(.6, i), (4 + 3 * scatter(i)) * level);
        // The fish crosses only between the end of the filling and the start of the draining, so
        // it is never left dry.
        double swum = brush.between(1.4, 5.6);
        // Five times the sine, cut at 1, gives the fish its full size for nearly the whole way and
        // hides it at both ends.
        double fishSize = 34 * Math.Min(1, 5 * Math.Sin(swum * Math.PI));
        brush.picture("fish", 20 - 40 * swum, 10 + 4 * brush.wave(.8), fishSize, 10 * brush.wave(1.6));
        brush.gift(24 * tipped, -58 * tipped, 64 * (1 - brush.between(1.3, 1.6)), -115 * tipped);
    }

    /// <summary>The donkey bucks beside the face, kicking up dust, and laughs at it.</summary>
    public static void donkey(Giftbrush brush)
    {
        double beside = brush.rush(0, .4);
        // Three bucks a second at first, and half as many from 3 s on.
        double jump = Math.Abs(brush.wave(brush.time < 3 ? 1.5 : .75));
        for (int i = 0; i < 3; i++)
        {
            double blown = brush.loop(1.2, i);
            brush.picture("puff", 56 + 30 * blown, 30 - 16 * blown, 30 * Math.Sin(blown * Math.PI) * beside);
            double risen = brush.loop(.5, i);
            brush.picture("laugh", 20 * i - 14, -30 - 52 * risen, 28 * Math.Sin(risen * Math.PI) * beside, 15 * brush.wave(2));
        }

        brush.gift(48 * beside, 6 - 18 * jump, 64 + 36 * beside, 10 - 30 * jump);
    }

    /// <summary>
    /// A blot of a body, nine lobes with a loose drop beyond each, and three drips that lengthen
    /// until 3 s. The whole shape scales with spread, so 0 leaves nothing to see. The
    /// irregularities come from scatter, so the blot keeps its outline from frame to frame and two
    /// calls in different colours match.
    /// </summary>
    static void splat(Giftbrush brush, IBrush paint, double spread, double y)
    {
        const int lobes = 9;
        brush.blob(paint, 0, y, 56 * spread, 52 * spread);
        for (int i = 0; i < lobes; i++)
        {
            var (sin, cos) = Math.SinCos(Math.Tau * i / lobes + scatter(i) * .3);
            double way = (23 + 7 * scatter(i)) * spread;
            brush.blob(paint, cos * way, y + sin * way, (24 - 11 * scatter(i)) * spread);
            brush.blob(paint, cos * way * 1.65, y + sin * way * 1.65, (3 + 6 * scatter(i + 3)) * spread);
        }

        for (int i = 0; i < 3; i++)
            brush.drip(paint, 17 * i - 16, y + 14, (10 - i) * spread, (16 + (18 + 24 * scatter(i + 1)) * brush.between(.2, 3)) * spread);
    }
}
