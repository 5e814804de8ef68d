/*
 * Joins a summit of 1.4 with a mirrored pair of .92, cuts them off at the ground and paints snow
 * above a wavy line that sinks towards the sides.
 */
namespace Forge;

/// <summary>Three summits, for maps.</summary>
sealed class Mountains : Model
{
    public Mountains() : base(.55f, 1.9f)
    {
        var rock = Lacquer(0x5A48C0, 0x9A8CF0, 0, .8f, gloss: .2f);
        Add(
            p => p.Y > .70f - Abs(p.X) * .3f + .07f * Sin(p.X * 19) ? Pearl with { Gloss = .3f } : rock(p),
            p => Cut(Join(Summit(Vector3.Transform(p, Turn.Y(.5f)), 1.4f), Summit(p.Paired().At(.66f, 0, .2f), .92f), .04f), p.Y, .06f));
    }

    static float Summit(Vector3 p, float height) => (Sqrt(Pow(p.Round(5).Z, 2) + .004f) * 1.45f + p.Y - height) * .5f;
}
