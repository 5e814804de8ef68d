/*
 * Wraps another solid and leaves its shape alone: middle, radius and distance pass straight
 * through. Just the material changes, by how the surface faces the light and how near it is.
 */
namespace Forge;

/// <summary>Any solid with a golden light in it: all that faces the light shines, the nearer the brighter.</summary>
sealed class Glowing(Solid solid, Vector3 light, float reach) : Solid
{
    static readonly Vector3 Warm = Colour.Of(0xFF7A18);
    static readonly Vector3 Hot = Colour.Of(0xFFE060);

    public override Vector3 Middle => solid.Middle;

    public override float Radius => solid.Radius;

    public override float DistanceFrom(Vector3 point) => solid.DistanceFrom(point);

    public override Material MaterialAt(Vector3 point, Vector3 normal)
    {
        var material = solid.MaterialAt(point, normal);
        float facing = Evening.Step(-.05f, .45f, Vector3.Dot(normal, Vector3.Normalize(light - point)));
        // The far edge comes first, so heat rises as the distance falls from reach to 15% of it.
        float heat = facing * Evening.Step(reach, reach * .15f, Vector3.Distance(light, point));
        var tint = Vector3.Lerp(material.Tint, Vector3.Lerp(Warm, Hot, heat * heat), heat);
        return material with { Tint = tint, Glow = material.Glow + .12f + .2f * facing + heat * .8f };
    }
}
