/*
 * Lists the gifts, all through Gift, which gives them a square picture, two samples, the document
 * flag and a common prefix. DiamondRing joins a ring and a gem for one of them.
 */
namespace Forge;

// The gifts of the clubs. The server hands them out.
static partial class Pieces
{
    static IEnumerable<Piece> Gifts()
    {
        yield return Gift("tea", new Tea(), new(18, 1.75f));
        yield return Gift("heart", new WingedHeart(), new(6, 2.4f));
        yield return Gift("ring", DiamondRing(), new(14, 2, Yaw: 22));
        yield return Gift("lamp", new WishingLamp(), new(14, 2.35f));
        yield return Gift("crown", new Crown(), new(14, 1.95f));
        yield return Gift("roadster", new Roadster(), new(20, 2.45f, Yaw: -36), side: 512);
        yield return Gift("balloon", new Balloon(), new(8, 2.45f), side: 512);
        yield return Gift("palace", new Palace(), new(12, 3.05f, Yaw: 14), side: 640);
    }

    /// <summary>
    /// The prefix keeps names apart: Places also yields a "balloon" and a "palace", with other
    /// picture sizes.
    /// </summary>
    static Piece Gift(string name, Solid solid, Camera camera, int side = 320) =>
        new($"gift-{name}", solid, camera, side, side, Samples: 2) { IsDocument = true };

    static Group DiamondRing() => new(new(0, .26f, 0), 1.4f) { new FingerRing(), { new Gem(), new(0, .98f, 0), .9f } };
}
