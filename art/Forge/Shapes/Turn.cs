namespace Forge;

/// <summary>Rotations by radians about one axis. In a product the last one comes first.</summary>
static class Turn
{
    public static Quaternion X(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle);

    public static Quaternion Y(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);

    public static Quaternion Z(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
}
