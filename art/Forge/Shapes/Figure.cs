namespace Forge;

/// <summary>Distances to the outlines of flat figures, below 0 inside. <see cref="Shape.Plate"/> gives them a thickness.</summary>
static class Figure
{
    static readonly Vector2[] BoltCorners =
        [new(.17f, .60f), new(-.36f, -.07f), new(-.03f, -.07f), new(-.17f, -.60f), new(.36f, .10f), new(.04f, .10f)];

    static readonly Vector2[] PlayCorners = [new(-.35f, .5f), new(-.35f, -.5f), new(.52f, 0)];

    public static float Bolt(Vector2 place) => Polygon(place, BoltCorners);

    public static float Play(Vector2 place) => Polygon(place, PlayCorners);

    public static float Circle(float x, float y, float radius) => Sqrt(x * x + y * y) - radius;

    public static float Oblong(float x, float y, float halfWidth, float halfHeight, float round) =>
        Corner(Abs(x) - halfWidth + round, Abs(y) - halfHeight + round) - round;

    public static float Square(float x, float y, float halfSide, float round) => Oblong(x, y, halfSide, halfSide, round);

    /// <summary>The eight-pointed star: two squares, one of them turned.</summary>
    public static float Star(float x, float y, float halfSide, float round)
    {
        const float diagonal = .70710678f;
        return Min(Square(x, y, halfSide, round), Square((x + y) * diagonal, (x - y) * diagonal, halfSide, round));
    }

    /// <summary>The lines of endless rows of stars that touch each other. Never below 0.</summary>
    public static float StarNet(float x, float y, float mesh) =>
        Abs(Star(IEEERemainder(x, mesh), IEEERemainder(y, mesh), mesh * .354f, .004f));

    /// <summary>A pointed arch that springs at the height 0 and is open below.</summary>
    public static float Arch(float x, float y, float halfWidth, float pointedness = .35f) =>
        Circle(Abs(x) + halfWidth * pointedness, Max(y, 0), halfWidth * (1 + pointedness));

    public static float Line(Vector2 place, Vector2 from, Vector2 to)
    {
        float along = Math.Clamp(Vector2.Dot(place - from, to - from) / (to - from).LengthSquared(), 0, 1);
        return Vector2.Distance(place, Vector2.Lerp(from, to, along));
    }

    /// <summary>About as large as a circle of radius 1.</summary>
    public static float Heart(Vector2 place)
    {
        var half = place with { X = Abs(place.X) };
        float tip = Square((half.X + half.Y + .1f) * .707f, (half.X - half.Y - .1f) * .707f, .66f, .15f);
        return Min(Vector2.Distance(half, new(.46f, .34f)) - .62f, Max(tip, half.Y - .3f));
    }

    /// <summary>The middle line of a question mark that is 1 high.</summary>
    public static float Question(Vector2 place)
    {
        var round = place - new Vector2(0, .26f);
        float hook = round is { X: < 0, Y: < 0 } ? Vector2.Distance(round, new(-.22f, 0)) : Abs(round.Length() - .22f);
        float stem = Line(place, new(0, .04f), new(0, -.12f));
        return Min(Min(hook, stem), Vector2.Distance(place, new(0, -.42f)) - .015f);
    }

    /// <summary>The quarter of the plane in which both values are below 0.</summary>
    public static float Corner(float x, float y) => new Vector2(Max(x, 0), Max(y, 0)).Length() + Min(Max(x, y), 0);

    static float Polygon(Vector2 place, Vector2[] corners)
    {
        float nearest = Far;
        bool isInside = false;
        for (int i = 0; i < corners.Length; i++)
        {
            var from = corners[i];
            var to = corners[(i + 1) % corners.Length];
            nearest = Min(nearest, Line(place, from, to));
            bool crossesHeight = (from.Y > place.Y) != (to.Y > place.Y);
            if (crossesHeight && place.X < float.Lerp(from.X, to.X, (place.Y - from.Y) / (to.Y - from.Y)))
                isInside = !isInside;
        }

        return isInside ? -nearest : nearest;
    }
}
