/*
 * Extrudes a flat arrow, a triangle and a bar merged before both are widened by .08, so that the
 * outline grows as one.
 */
namespace Forge;

/// <summary>The green arrow of a promotion.</summary>
sealed class Arrow : Model
{
    public Arrow() : base(0, 1.1f)
    {
        Add(Lacquer(0x0FA048, 0x7CEC48, -.6f, .5f), p => Plate(Min(Head(p), Shaft(p)) - .08f, p.Z, .17f, .12f));
    }

    static float Head(Vector3 p) => Max((Abs(p.X) + p.Y - .62f) * .707f, .02f - p.Y);

    static float Shaft(Vector3 p) => Oblong(p.X, p.Y + .26f, .20f, .34f, 0);
}
