/*
 * Shapes an eight-sided stone, its band and its star in a frame where the stone lies flat round Y;
 * Lying tips points into that frame. Colour is taken from the untipped height, so the shade runs
 * up the standing stone.
 */
namespace Forge;

/// <summary>A programme point: a bevelled crystal with eight sides in a gold band, marked with the star.</summary>
sealed class Crystal : Model
{
    static readonly Quaternion Upright = Turn.X(-1.32f);
    static readonly Material Mark = new(Vector3.One) { Gloss = .6f, Glow = .15f };

    public Crystal() : base(0, .9f)
    {
        Add(p => Shaded(0x00857A, 0x3CF0C8, p.Y, -.55f, .45f) with { Gloss = 1.3f, Softness = 1, Glow = .08f }, p => Gem(Lying(p)));
        Add(Gold, p => Band(Lying(p)));
        Add(Mark, p => RaisedStar(Lying(p)));
    }

    static Vector3 Lying(Vector3 point) => Vector3.Transform(point, Upright);

    static float Gem(Vector3 lying)
    {
        float side = SideOf(lying);
        float height = Abs(lying.Y);
        // Slants the edge between side and top: the bevel begins at height .12 where side is .42,
        // and ends at side .35 where the height is .155.
        float bevel = side * .5f + height - .33f;
        return Max(Max(side - .42f, bevel), height - .155f) * .85f - .02f;
    }

    static float Band(Vector3 lying) => (Max(Abs(SideOf(lying) - .46f) - .035f, Abs(lying.Y) - .075f) - .015f) * .9f;

    static float RaisedStar(Vector3 lying) => Plate(Star(lying.X, lying.Z, .115f, .015f), lying.Y - .165f, .03f, .015f);

    static float SideOf(Vector3 lying) => FoldSides(lying.Z, lying.X, sides: 8).Out;
}
