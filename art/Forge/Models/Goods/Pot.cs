/*
 * Joins a turned, hollowed bowl with gold trim that follows its wall.
 */
namespace Forge;

/// <summary>The lacquered bowl that holds the bets: two gold rings and ten stars round it.</summary>
sealed class Pot : Model
{
    const int Stars = 10;

    static readonly (float, float)[] Profile = [(-.52f, .50f), (-.46f, .55f), (-.36f, .60f), (-.2f, .80f), (0, .95f), (.10f, .985f)];

    public Pot() : base(0, 1.25f)
    {
        Add(p => Shaded(0xA0104E, 0xFF3F78, p.Y, -.5f, .1f) with { Softness = .5f }, Bowl);
        Add(Gold, Trim);
    }

    /// <summary>
    /// The hollow reaches down to .16 - .46 = -.30, which leaves a floor .22 thick above the foot
    /// at -.52.
    /// </summary>
    static float Bowl(Vector3 point) => Math.Max(
        Turned(point, Profile, steepness: .72f),
        -Ellipsoid(point - new Vector3(0, .16f, 0), new Vector3(.90f, .46f, .90f)));

    static float Trim(Vector3 point)
    {
        float upperRing = Ring(point - new Vector3(0, .10f, 0), .965f, .068f);
        float lowerRing = Ring(point - new Vector3(0, -.48f, 0), .52f, .055f);

        // The wall leans outwards behind the stars.
        float up = point.Y + .13f;
        // Measures outwards from a cone close to the wall: at height -.13 the profile's radius is
        // .85, and .72 nearly matches its slope there of .75.
        float fromWall = FromAxis(point) - .862f - up * .72f;
        float star = Star(FoldSides(point.X, point.Z, Stars).Along, up, .062f, .01f);
        float stars = Plate(star, fromWall, .035f, .012f) * .7f;
        return Math.Min(stars, Math.Min(upperRing, lowerRing));
    }
}
