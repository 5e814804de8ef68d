/*
 * Paints two pawns, mirrored 159 units either side of x 235, with gems and a gift between them;
 * the gems are pinned before the gift so that it lies in front, and the glints go over everything.
 */
using static Forge.Easel;

namespace Forge;

/// <summary>Two pawns and what an invitation brings them.</summary>
static class TwoFriends
{
    public static void Paint(Easel easel)
    {
        easel.Glow(235, 130, 200, 130, "#C0C8E8FF");
        easel.Pin("pawn-yellow", 76, 136, 136, -9);
        easel.Pin("pawn-red", 394, 136, 136, 9);
        (float, float, float, float)[] gems =
            [(170, 60, 46, -24), (304, 56, 52, 20), (238, 40, 66, 0), (146, 122, 34, -40), (328, 116, 36, 36)];
        foreach (var (x, y, wide, turn) in gems)
            easel.Pin("1f48e", x, y, wide, turn);
        easel.Pin("1f381", 236, 152, 160, -4);
        Repeat(9, _ => easel.Glint(easel.Any(120, 350), easel.Any(16, 130), easel.Any(4, 10)));
    }
}
