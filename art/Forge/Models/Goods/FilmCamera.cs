/*
 * Builds the camera in two frames: InBody centres the box, and AlongLens swaps X and Y so that
 * Turned and Ring, which work round Y, lie along the barrel. The reels use the model's own
 * coordinates and dip .02 into the box, whose top is at .15.
 */
namespace Forge;

/// <summary>Video credit: a toy camera with two reels, seen from its side.</summary>
sealed class FilmCamera : Model
{
    /// <summary>
    /// Starts at .36, inside the body's half width of .46, so the joint is hidden.
    /// </summary>
    static readonly (float, float)[] Lens = [(.36f, .12f), (.50f, .14f), (.62f, .21f), (.70f, .25f)];

    public FilmCamera(uint below = 0x1246D8, uint above = 0x2FA8FF) : base(0, 1)
    {
        Add(Lacquer(below, above, -.5f, .15f, glow: .06f), p => Box(InBody(p), new(.46f, .33f, .24f), .13f));
        Add(Gilt, p => Min(Reel(p, new(-.33f, .36f), .23f), Reel(p, new(.14f, .41f), .28f)));
        Add(Gilt, p => Ring(AlongLens(InBody(p)).At(0, .70f), .24f, .045f));
        Add(Lacquer(0x2A1566, 0x5B38C6, -.4f, 0, glow: .06f), p => Turned(AlongLens(InBody(p)), Lens, .8f));
        Add(Enamel, p => PlaySign(InBody(p)));
    }

    static Vector3 InBody(Vector3 p) => p.At(-.08f, -.18f);

    static Vector3 AlongLens(Vector3 body) => new(body.Y, body.X, body.Z);

    /// <summary>
    /// Dividing by .3 sizes the sign, and multiplying by .3 brings the distance back to scale.
    /// </summary>
    static float PlaySign(Vector3 body) => Plate(Play(new Vector2(body.X, body.Y) / .3f) * .3f - .035f, body.Z - .24f, .04f, .03f);

    static float Reel(Vector3 point, Vector2 middle, float radius)
    {
        var place = new Vector2(point.X, point.Y) - middle;
        var (outwards, along) = FoldSides(place.X, place.Y, sides: 5);
        float hole = new Vector2(outwards - radius * .56f, along).Length() - radius * .2f;
        return Plate(Max(place.Length() - radius, -hole), point.Z, .09f, .035f);
    }
}
