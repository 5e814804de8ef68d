/*
 * Builds a shield whose plate and rim share one Outline, so both follow a change there.
 */
namespace Forge;

/// <summary>Carries the flag of a team.</summary>
sealed class Shield : Model
{
    public Shield(Material rim, uint below, uint above) : base(-.06f, 1.4f)
    {
        Add(Lacquer(below, above, -.9f, .8f, gloss: .5f), p => Plate(Outline(p), p.Z + Circle(p.X, p.Y, 0) * .06f, .1f, .04f) * .9f);
        Add(rim, p => Piping(Outline(p), p.Z - .06f, .085f) * .9f);
        Add(rim, p => StandingStar(p.At(0, -.66f, .08f), .085f));
    }

    /// <summary>
    /// Join works on the negated shapes, which gives their overlap: an upturned arch under a top
    /// edge that sinks sideways from .86.
    /// </summary>
    static float Outline(Vector3 p) => -Join(-Arch(p.X, .10f - p.Y, .80f, .45f), .86f - p.Y - p.X * p.X * .22f, .16f);
}
