/*
 * Cuts the stone out of planes and colours it by direction. DistanceFrom keeps what a crown and a
 * pavilion have in common, and MaterialAt turns the normal into a shade between the three colours.
 */
namespace Forge;

/// <summary>A cut stone, point down. No ray enters it: each facet gets a shade of its own, and that reads as fire.</summary>
sealed class Gem(uint deep = 0x0A50F0, uint main = 0x10BCFF, uint light = 0xD8FCFF) : Solid
{
    readonly Vector3 _deep = Colour.Of(deep);
    readonly Vector3 _main = Colour.Of(main);
    readonly Vector3 _light = Colour.Of(light);

    public override float Radius => .66f;

    public override float DistanceFrom(Vector3 point)
    {
        float x = Abs(point.X);
        float y = point.Y;
        float z = Abs(point.Z);
        // Distances out to two octagons, the second turned by 22.5 degrees (.9239 and .3827 are
        // its cosine and sine). Taking Abs of x and z lets one quarter serve for four.
        float side = Max(Max(x, z), (x + z) * .7071f);
        float corner = Max(x * .9239f + z * .3827f, x * .3827f + z * .9239f);
        float crown = Max(Max(side * .77f + y * .64f - .385f, corner * .64f + y * .77f - .375f), y - .22f);
        float pavilion = Max(side * .77f - y * .64f - .385f, corner * .82f - y * .57f - .425f);
        // Cutting away the negative of the pavilion keeps the overlap of both, with a slightly
        // softened edge. The point lies at -.385 / .64 = -.60, within Radius.
        return Cut(crown, -pavilion, .02f);
    }

    public override Material MaterialAt(Vector3 point, Vector3 normal)
    {
        // Rounding gives points on a flat facet the same key, so they share one value.
        var facet = new Vector3(Round(normal.X * 3.3f), Round(normal.Y * 3.3f), Round(normal.Z * 3.3f));
        float inner = Floor(Atan2(point.X - normal.Z * .2f, point.Z + normal.X * .2f - normal.Z * .3f) * 4 / PI);
        float lift = point.Y > 0 ? .2f : -point.Y * .5f - .08f;
        float fire = Grain.Chance(facet) * .75f + Grain.Chance(facet + new Vector3(inner)) * .2f + lift;
        var tint = fire < .5f ? Colour.Blend(_deep, _main, fire, .05f, .5f) : Colour.Blend(_main, _light, fire, .5f, 1.15f);
        return new Material(tint) { Gloss = .7f, Softness = .4f, Glow = .46f };
    }
}
