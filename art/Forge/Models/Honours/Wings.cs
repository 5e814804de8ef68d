/*
 * Builds mirrored wings from one long and one short ellipsoid per feather, each pair turned and
 * sunk a step further than the last. AddTo is static, so another model can take the same wings
 * with its own materials, root and size.
 */
namespace Forge;

/// <summary>A pair of wings: long feathers, and short ones over their roots. Alone they go behind a medal.</summary>
sealed class Wings : Model
{
    const int Feathers = 6;

    public Wings() : base(.16f, 1.9f)
    {
        AddTo(this, Lacquer(0xC9B0FF, 0xFFFFFF, -.4f, .5f), Gilt, root: .30f, size: 1);
    }

    public static void AddTo(Model model, Func<Vector3, Material> longOnes, Material shortOnes, float root, float size)
    {
        for (int i = 0; i < Feathers; i++)
        {
            // Over the six steps the angle goes from .62 to -.605 and the length from .72 to .36.
            float angle = .62f - i * .245f;
            float length = .72f - i * .072f;
            float depth = -.1f - i * .022f;
            Vector3 Along(Vector3 p)
            {
                var own = (p.Paired().At(root, -.1f * size) / size).Tilted(angle);
                return own with { Y = own.Y - own.X * own.X * .09f };
            }

            model.Add(longOnes, p => Ellipsoid(Along(p).At(length, 0, depth), new(length, .135f, .06f)) * size * .85f);
            model.Add(shortOnes, p =>
                Ellipsoid(Along(p).At(length * .58f, 0, depth + .09f), new(length * .58f, .11f, .06f)) * size * .85f);
        }
    }
}
