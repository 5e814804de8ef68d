/*
 * Builds foot, fork and head from the ground up. The lacquered half and the silver half are one
 * rod split at y = 1.05, so their measures must change together.
 */
namespace Forge;

/// <summary>A studio microphone in its fork.</summary>
sealed class Microphone : Model
{
    public Microphone() : base(.9f, 1.3f)
    {
        Add(Gilt, p => Join(Disc(p.At(0, .04f), .34f, .05f, .04f), Rod(p, default, new(0, .52f, 0), .07f, .05f), .12f));
        Add(Gilt, p => Max(Ring(p.At(0, .98f).Upright(), .44f, .05f), p.Y - 1.02f));
        Add(Lacquer(0xC80A50, 0xFF3F70, .6f, 1), p => Max(Rod(p, new(0, .95f, 0), new(0, 1.4f, 0), .31f, .31f), p.Y - 1.05f));
        // The sine cuts grooves about .12 apart.
        Add(Silver, p => Max(Rod(p, new(0, .95f, 0), new(0, 1.4f, 0), .31f, .31f) + Max(0, Sin(p.Y * 52)) * .014f, 1.05f - p.Y) * .8f);
        Add(Gilt, p => Min(Ring(p.At(0, 1.05f), .31f, .045f), Ball(p.Paired().At(.42f, 1.04f), .09f)));
    }
}
