using Kit;

namespace Forge;

/// <summary>A pawn: turned foot, ball, gold ring, and the sign of its seat on the foot, towards a camera with the same yaw.</summary>
sealed class Pawn : Model
{
    const float RingHeight = .705f;
    const float BallHeight = 1.02f;

    static readonly (float, float)[] Profile =
        [(0, .40f), (.05f, .445f), (.12f, .452f), (.19f, .425f), (.30f, .335f), (.45f, .255f), (.60f, .215f), (.78f, .21f)];

    /// <summary>Each colour turns towards a warmer or cooler neighbour near the table.</summary>
    static readonly (Vector3 Foot, Vector3 Top)[] Colours =
    [
        (Colour.Of(0x3A3CE8), Colour.Of(0x1E86FF)),
        (Colour.Of(0xD4106E), Colour.Of(0xFF2F4B)),
        (Colour.Of(0x00907A), Colour.Of(0x18B84E)),
        (Colour.Of(0xFF7A00), Colour.Of(0xFFB400)),
    ];

    public Pawn(Seat seat, float yaw = 0) : base(.66f, 1.1f)
    {
        var sign = new Sign(seat);
        var toFront = Turn.Y(-yaw * PI / 180);
        Add(p => Skin(seat, p.Y, sign, Vector3.Transform(p, toFront)), Body);
        Add(Gold, p => Ring(p.At(0, RingHeight), .235f, .058f));
    }

    static Material Skin(Seat seat, float height, Sign sign, Vector3 front)
    {
        var (foot, top) = Colours[(int)seat];
        var colour = height < RingHeight
            ? Colour.Blend(foot, top, height, -.05f, .55f)
            : Colour.Blend(foot, top, height, .62f, .96f);
        bool isSign = front.Z > 0 && sign.Covers(front.X, front.Y);
        return new Material(isSign ? Vector3.Lerp(colour, Vector3.One, .88f) : colour) { Gloss = 1, Softness = .6f };
    }

    static float Body(Vector3 point) => Join(
        Turned(point, Profile, steepness: .74f),
        Ball(point - new Vector3(0, BallHeight, 0), .345f),
        softness: .06f);
}
