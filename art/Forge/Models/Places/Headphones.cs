/*
 * Builds half a ring, cut at its middle height of 1.03, with two mirrored cups at its ends.
 */
namespace Forge;

/// <summary>They fit the head of a pawn.</summary>
sealed class Headphones : Model
{
    public Headphones() : base(1.05f, .7f)
    {
        Add(Pearl, p => Max(Ring(p.At(0, 1.03f).Upright(), .385f, .045f), 1.03f - p.Y));
        Add(Pearl, p => Ellipsoid(p.Paired().At(.35f, 1.0f), new(.10f, .18f, .16f)));
        Add(Gilt, p => Ellipsoid(p.Paired().At(.42f, 1.0f), new(.07f, .12f, .11f)));
    }
}
