namespace Forge;

/// <summary>Any solid, turned by radians: first about Y, then X, then Z.</summary>
sealed class Posed(Solid solid, float x = 0, float y = 0, float z = 0) : Solid
{
    readonly Quaternion _toOwn = Turn.Y(-y) * Turn.X(-x) * Turn.Z(-z);

    public override float Radius { get; } = solid.Middle.Length() + solid.Radius;

    public override float DistanceFrom(Vector3 point) => solid.DistanceFrom(Vector3.Transform(point, _toOwn));

    public override Material MaterialAt(Vector3 point, Vector3 normal) =>
        solid.MaterialAt(Vector3.Transform(point, _toOwn), Vector3.Transform(normal, _toOwn));
}
