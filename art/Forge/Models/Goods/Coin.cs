/*
 * Gives the distance and material of one coin, worked out for a coin lying flat round the Y axis.
 * The overrides turn a point into that frame first; the static methods take such a point directly,
 * so other models can place coins themselves.
 */
namespace Forge;

/// <summary>A coin with a sunk field and the raised star.</summary>
sealed class Coin(Vector3 turn = default) : Solid
{
    static readonly Material Rim = new(Colour.Of(0xFFBA14)) { Metal = .6f, Gloss = .8f, Softness = .4f };
    static readonly Material Field = Rim with { Tint = Colour.Of(0xF27A00) };

    /// <summary>
    /// Undoes the turn: the negated angles apply as Z, Y, X, the reverse of a turn made about X
    /// first, then Y, then Z.
    /// </summary>
    readonly Quaternion _toOwn = Turn.X(-turn.X) * Turn.Y(-turn.Y) * Turn.Z(-turn.Z);

    public override float Radius => .9f;

    public override float DistanceFrom(Vector3 point) => DistanceFromLying(Vector3.Transform(point, _toOwn)) * .95f;

    public override Material MaterialAt(Vector3 point, Vector3 normal) => MaterialOfLying(Vector3.Transform(point, _toOwn));

    public static float DistanceFromLying(Vector3 point)
    {
        // Both sides are alike.
        float height = Math.Abs(point.Y);
        var above = point with { Y = height - .075f };

        // The field's floor is at .075 - .035 = .040, below the face at .062; the star's top, .03
        // + .032, comes level with the face.
        float coin = Cut(Disc(point, .5f, .062f, .03f), Disc(above, .395f, .035f, .02f), .02f);
        float star = Plate(Star(point.X, point.Z, .195f, .03f), height - .03f, .032f, .018f);
        float eye = Disc(above, .085f, .03f, .015f);
        return Math.Min(coin, Cut(star, eye, .012f));
    }

    public static Material MaterialOfLying(Vector3 point) => IsField(point) ? Field : Rim;

    public static bool IsField(Vector3 lying) =>
        FromAxis(lying) < .40f && Math.Abs(lying.Y) < .05f && Star(lying.X, lying.Z, .20f, .03f) > 0;
}
