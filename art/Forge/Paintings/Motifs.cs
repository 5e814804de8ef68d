/*
 * Builds shapes that more than one picture needs. Archway and StarOutline only return a path, so
 * the caller chooses whether to fill, line or clip with it, while Palm paints straight on the
 * easel.
 */
using SkiaSharp;
using static Forge.Easel;

namespace Forge;

/// <summary>What several paintings show.</summary>
static class Motifs
{
    public static SKPath Archway(float x, float half, float top, float floor)
    {
        // The sides are straight up to here, then two mirrored curves meet at the top: half 98 and
        // top 110 give 242.3. The path stays open along the floor, so a line round it has no sill.
        float spring = top + half * 1.35f;
        return Outline(
            $"M{x - half} {floor}V{spring}C{x - half} {top + half * .5f} {x - half * .25f} {top + half * .45f} {x} {top}",
            $"C{x + half * .25f} {top + half * .45f} {x + half} {top + half * .5f} {x + half} {spring}V{floor}");
    }

    public static SKPath StarOutline(float x, float y, float radius)
    {
        var star = new SKPath();
        star.AddPoly([.. Enumerable.Range(0, 16).Select(Corner)]);
        return star;

        // Sixteen corners, 22.5 degrees apart, alternate between the full and the shorter reach,
        // which makes eight points.
        SKPoint Corner(int i) => new(x + Cos(i * PI / 8) * Reach(i), y + Sin(i * PI / 8) * Reach(i));
        float Reach(int i) => i % 2 == 0 ? radius : radius * .765f;
    }

    public static void Palm(Easel easel, float footX, float footY, float x, float y, float reach, string colour)
    {
        easel.Fill(
            Outline(
                $"M{footX - reach * .1f} {footY}Q{footX} {(y + footY) / 2} {x - 3} {y}h6",
                $"Q{footX + reach * .13f} {(y + footY) / 2} {footX + reach * .1f} {footY}Z"),
            colour);
        Repeat(9, frond => Repeat(22, leaf =>
        {
            // Frond 0 points about 11 degrees below the right horizon and frond 8 about 9 below
            // the left.
            float angle = -PI * (frond / 7.2f - .06f);
            float part = leaf / 22f;
            float atX = x + Cos(angle) * reach * part;
            float atY = y + Sin(angle) * reach * part * .9f + reach * .5f * part * part;
            float length = reach * .24f * Sin(.4f + part * 2.5f);
            easel.Fill(Outline($"M{atX - reach * .035f} {atY}l{reach * .07f} -1.5l{Cos(angle) * length * .5f} {length}Z"), colour);
        }));
    }
}
