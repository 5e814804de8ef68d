/*
 * Shapes star, setting and stone in a frame where the medal lies flat round Y; Lying tips points
 * into it. One solid serves for rim and enamel, and IsField chooses between their materials by
 * position.
 */
namespace Forge;

/// <summary>The medal of a league: the star with a round stone.</summary>
sealed class Medal : Model
{
    static readonly Quaternion Upright = Turn.X(-1.35f);

    public Medal(uint rim, uint field, uint stone) : base(0, .9f)
    {
        var metal = new Material(Colour.Of(rim)) { Metal = 1, Gloss = 1 };
        var enamel = new Material(Colour.Of(field)) { Gloss = .8f, Softness = .5f };
        Add(p => IsField(Lying(p)) ? enamel : metal, p => Body(Lying(p)));
        Add(metal, p => Setting(Lying(p)));
        Add(new Material(Colour.Of(stone)) { Gloss = 1.2f, Softness = 1, Glow = .12f }, p => Stone(Lying(p)));
    }

    static Vector3 Lying(Vector3 point) => Vector3.Transform(point, Upright);

    /// <summary>
    /// The recess floor is at .11 - .05 = .06 and the face at .10, so the limit .085 colours the
    /// floor but not the face. The lower limit 0 leaves the back in metal.
    /// </summary>
    static bool IsField(Vector3 lying) => lying.Y is > 0 and < .085f && Star(lying.X, lying.Z, .385f, .04f) < 0;

    static float Body(Vector3 lying) => Cut(
        Plate(Star(lying.X, lying.Z, .46f, .05f), lying.Y, .10f, .05f),
        Plate(Star(lying.X, lying.Z, .365f, .04f), lying.Y - .11f, .05f, .03f),
        softness: .02f);

    static float Stone(Vector3 lying) => Ellipsoid(lying - new Vector3(0, .06f, 0), new Vector3(.235f, .15f, .235f));

    static float Setting(Vector3 lying) => Ring(lying - new Vector3(0, .07f, 0), .255f, .042f);
}
