/*
 * Bends one ellipsoid into a heart and lets Wings add the rest.
 */
namespace Forge;

/// <summary>A heart with white wings.</summary>
sealed class WingedHeart : Model
{
    public WingedHeart() : base(.08f, 1.5f)
    {
        Add(Lacquer(0xC80A50, 0xFF3F70, -.5f, .4f), Lobes);
        Wings.AddTo(this, Lacquer(0xC9B0FF, 0xFFFFFF, -.3f, .4f), Pearl, root: .36f, size: .62f);
    }

    /// <summary>
    /// Shifts the ellipsoid up with |x|: its middle is at -.08 for x = 0 and at .13 for x = .4. The
    /// .003 rounds the crease, and .6 shortens distances that the bend overstates.
    /// </summary>
    static float Lobes(Vector3 p) =>
        Ellipsoid(p with { Y = p.Y - Sqrt(p.X * p.X + .003f) * (.80f - Abs(p.X) * .45f) + .12f }, new(.64f, .48f, .36f)) * .6f;
}
