/*
 * Lays a gold twig, open at the top, and leaves along it; OnTwig mirrors the point, so one angle
 * serves both sides.
 */
namespace Forge;

/// <summary>Gold leaves that go round a face.</summary>
sealed class Wreath : Model
{
    const int PairsOfLeaves = 7;

    public Wreath() : base(0, 1.4f)
    {
        Add(Gilt, p => Max(Ring(p.Upright(), .86f, .028f), p.Y - .55f));
        for (int i = 0; i < PairsOfLeaves; i++)
        {
            // The steps run from -1.32 to .66, while size falls from 1 to .76.
            float angle = -1.32f + i * .33f;
            float size = 1 - i * .04f;
            Add(Gilt, p => Ellipsoid(OnTwig(p, angle).Tilted(-.62f).At(0, .19f), new Vector3(.085f, .21f, .05f) * size));
            Add(Gilt, p => Ellipsoid(OnTwig(p, angle).Tilted(.30f).At(0, .17f, .05f), new Vector3(.075f, .19f, .05f) * size));
        }
    }

    static Vector3 OnTwig(Vector3 p, float angle) => p.Paired().Tilted(angle).At(.86f, 0);
}
