/*
 * Forms the chest from a box and a half cylinder: the trunk is measured at the point itself, the
 * lid at the point that ToLid returns. The lid, its straps, rim and lock therefore turn together.
 * When open, trunk, lid and gold are hollowed; when closed, they stay solid.
 */
namespace Forge;

/// <summary>A wooden chest with gold straps and a star for a lock; closed, or with the lid thrown back.</summary>
sealed class Chest : Model
{
    const float OpenAngle = 1.75f;
    const float Flatter = 1.12f;

    /// <summary>Half width, half height of the box, half depth.</summary>
    static readonly Vector3 Half = new(.78f, .30f, .50f);

    static readonly Material Lock = new(Colour.Of(0xFF2F6B)) { Gloss = 1, Softness = 1, Glow = .15f };

    readonly bool _isOpen;
    readonly Quaternion _toLid;

    public Chest(uint below, uint above, bool isOpen = false) : base(.08f, 1.35f)
    {
        _isOpen = isOpen;
        _toLid = Turn.X(isOpen ? OpenAngle : 0);
        Add(p => Planks(below, above, p.Y), p => Min(Trunk(p), Lid(ToLid(p))) * .9f);
        Add(Gold, p => Fittings(p, ToLid(p)) * .9f);
        Add(Lock, p => LockStar(ToLid(p)) * .9f);
    }

    static Material Planks(uint below, uint above, float height)
    {
        // Adding 9, which is 60 planks of .15, keeps the remainder positive below zero without
        // shifting the pattern. Gaps fall at heights 0 and ±.15, each .08 * .15 = .012 high.
        bool isGap = Abs((height + 9) / .15f % 1 - .5f) > .46f && Abs(height) < Half.Y;
        var colour = Colour.Blend(Colour.Of(below), Colour.Of(above), height, -.3f, .6f) * (isGap ? .78f : 1);
        return new Material(colour) { Gloss = .9f, Softness = .5f };
    }

    /// <summary>The lid turns about the upper edge of the back.</summary>
    Vector3 ToLid(Vector3 point)
    {
        // Carries a point back into the closed lid's frame, whose origin is the middle of the
        // box's top: with no turn, (0, .30, 0) becomes zero.
        var hinge = new Vector3(0, Half.Y, -Half.Z);
        return Vector3.Transform(point - hinge, _toLid) - new Vector3(0, 0, Half.Z);
    }

    float Trunk(Vector3 point)
    {
        float box = Box(point, Half, .07f);
        // The hollow runs from .22 - .30 = -.08 up to .52, so it leaves a floor and opens through
        // the top at .30.
        return _isOpen ? Max(box, -Box(point - new Vector3(0, .22f, 0), Half - new Vector3(.09f, 0, .09f), .05f)) : box;
    }

    float Lid(Vector3 lid)
    {
        // The parameter is a copy, so callers keep the unflattened lid. Stretching Y lowers the
        // vault to .50 / 1.12 = .45, and the factor .88 makes up for the distances this
        // overstates.
        lid.Y *= Flatter;
        float outside = HalfCylinder(lid, Half.Z, Half.X, .06f) * .88f;
        return _isOpen ? Max(outside, -HalfCylinder(lid + new Vector3(0, .01f, 0), Half.Z - .09f, Half.X - .09f, .04f)) : outside;
    }

    float Fittings(Vector3 point, Vector3 lid)
    {
        float gold = Min(Min(Straps(point, lid), Rims(point, lid)), LockPlate(lid));
        if (!_isOpen)
            return gold;

        // Nothing of it stands inside.
        gold = Max(gold, -Box(point - new Vector3(0, .22f, 0), Half + new Vector3(-.09f, .2f, -.09f), .05f));
        return Max(gold, -HalfCylinder(lid + new Vector3(0, .02f, 0), Half.Z - .08f, Half.X - .08f, .04f));
    }

    static float Straps(Vector3 point, Vector3 lid)
    {
        float onBox = Max(Abs(Abs(point.X) - .47f) - .075f, Box(point, Half + new Vector3(0, .02f, .028f), .07f));
        float onLid = HalfCylinder(lid with { Y = lid.Y * Flatter }, Half.Z + .03f, Half.X, .02f) * .88f;
        return Min(onBox, Max(Abs(Abs(lid.X) - .47f) - .075f, onLid));
    }

    static float Rims(Vector3 point, Vector3 lid)
    {
        float upper = Max(Abs(point.Y - Half.Y + .045f) - .045f, Box(point, Half + new Vector3(.025f, .1f, .025f), .07f));
        float lower = Max(Abs(point.Y + Half.Y - .05f) - .05f, Box(point, Half + new Vector3(.025f, .02f, .025f), .07f));
        // Squeezing Y by .3 makes the curve nearly upright over the rim's height of .085, so the
        // rim is a straight band.
        float lidRim = HalfCylinder(lid with { Y = lid.Y * .3f }, Half.Z + .025f, Half.X + .025f, .03f);
        return Min(Min(upper, lower), Max(Max(lid.Y - .085f, -lid.Y), lidRim));
    }

    static float LockPlate(Vector3 lid) => Box(lid - new Vector3(0, 0, Half.Z + .03f), new Vector3(.155f, .17f, .05f), .045f);

    static float LockStar(Vector3 lid) => Plate(Star(lid.X, lid.Y, .062f, .012f), lid.Z - Half.Z - .085f, .025f, .01f);

    /// <summary>
    /// The axis runs along X, and the last Max drops what is below Y = 0. Callers that raise the
    /// point by .01 or .02 put the flat face just below the lid's opening, so the hollow cuts right
    /// through it.
    /// </summary>
    static float HalfCylinder(Vector3 point, float radius, float halfLength, float round)
    {
        float outline = new Vector2(point.Y, point.Z).Length() - radius;
        return Max(Plate(outline, point.X, halfLength, round), -point.Y);
    }
}
