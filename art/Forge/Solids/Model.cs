using System.Collections;

namespace Forge;

/// <summary>
/// A solid put together from parts. A part is what it is made of and its shape: the distance from a point <c>p</c> to it.
/// Each point of the surface is made of the part that is nearest.
/// </summary>
/// <param name="middleHeight">The height that the camera looks at.</param>
/// <param name="radius">The whole model lies within this distance of its middle.</param>
class Model(float middleHeight, float radius) : Solid, IEnumerable
{
    readonly List<Part> _parts = [];

    public override Vector3 Middle => new(0, middleHeight, 0);

    public override float Radius => radius;

    public void Add(Material material, Func<Vector3, float> shape) => Add(_ => material, shape);

    /// <summary>A part whose material differs from point to point.</summary>
    public void Add(Func<Vector3, Material> skin, Func<Vector3, float> shape) => _parts.Add(new Part(skin, shape));

    public sealed override float DistanceFrom(Vector3 point)
    {
        float nearest = Far;
        foreach (var part in _parts)
            nearest = Min(nearest, part.Shape(point));
        return nearest;
    }

    public sealed override Material MaterialAt(Vector3 point, Vector3 normal) => _parts.MinBy(part => part.Shape(point))!.Skin(point);

    IEnumerator IEnumerable.GetEnumerator() => _parts.GetEnumerator();

    sealed record Part(Func<Vector3, Material> Skin, Func<Vector3, float> Shape);
}
