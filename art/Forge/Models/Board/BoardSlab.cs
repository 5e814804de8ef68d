/*
 * Shapes the game board as a rounded slab with a shallow bed cut into its top, and lays the drawn
 * picture on the bed's floor.
 */
namespace Forge;

/// <summary>The board as a slab with a gold rim; the drawn board lies in it.</summary>
sealed class BoardSlab(Texture board) : Solid
{
    public const float HalfSide = 4;
    public const float HalfHeight = .32f;

    const float Rim = .024f;

    static readonly Material RimMaterial = Gold with { Metal = .8f, Gloss = 1 };

    public override float Radius => HalfSide * 1.5f;

    public override float DistanceFrom(Vector3 point)
    {
        float outline = Square(point.X, point.Z, HalfSide, HalfSide * .13f);
        float slab = Plate(outline, point.Y, HalfHeight, HalfHeight * .5f);
        float bed = Plate(outline + HalfSide * .045f, point.Y - HalfHeight, HalfHeight * .22f, HalfHeight * .1f);
        return Cut(slab, bed, HalfHeight * .12f);
    }

    public override Material MaterialAt(Vector3 point, Vector3 normal)
    {
        float across = point.X / HalfSide * .5f + .5f;
        float down = point.Z / HalfSide * .5f + .5f;
        // The floor lies at about .25 and the rim's top at .32, so the limit of .288 parts them.
        // The bed starts .0225 of the side inwards; Rim is slightly more, which keeps the picture
        // off its walls.
        bool isBed = normal.Y > .6f && point.Y < HalfHeight * .9f && Max(Abs(across - .5f), Abs(down - .5f)) < .5f - Rim;
        return isBed ? new Material(board.ColourAt(across, down)) { Gloss = .35f, Softness = .3f } : RimMaterial;
    }
}
