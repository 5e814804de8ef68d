/*
 * Lists the chest and box pictures, each row with a name, a solid, a camera and a size in pixels.
 * Chests yields the rows lazily, and Pieces.All gathers them. The helpers build groups from a
 * chest and its treasure, where an entry in braces adds a solid with its place and, if given, its
 * scale. Pictures that replace or overlay each other share camera and size.
 */
namespace Forge;

// Chests and boxes, shut and open.
static partial class Pieces
{
    static IEnumerable<Piece> Chests()
    {
        // Whole box, open box and lid alone share this camera and one picture size, so the lid can
        // be laid over the open box without shifting. Change all three rows together.
        var box = new Camera(22, 1.8f, Yaw: 32);
        var chest = new Camera(20, 2.15f, Yaw: 16);

        yield return new("chest", new Chest(0xB0125A, 0xFF4D7D), new(24, 2.15f, Yaw: 28), 400, 340);
        yield return new("chest-open", OpenChest(), new(26, 2.3f, Yaw: 28), 440, 500);
        yield return new("vault", Vault(), new(26, 2.6f, Yaw: 28), 460, 530);
        yield return new("mystery-box", new MysteryBox(), box, 600, 620, Samples: 2);
        yield return new("mystery-box-open", new MysteryBox(hasLid: false), box, 600, 620, Samples: 2);
        yield return new("mystery-lid", new MysteryBox(hasBox: false), box, 600, 620, Samples: 2);
        yield return new("grand-chest", GrandChest(isOpen: false), chest, 680, 720, Samples: 2);
        yield return new("grand-chest-open", GrandChest(isOpen: true), chest, 680, 720, Samples: 2);
        yield return new("grand-vault", GrandChest(isOpen: true, 0x4A14C0, 0xA82CF0), chest, 680, 720, Samples: 2);
    }

    static Group OpenChest() => new(new(0, .36f, -.2f), 1.6f)
    {
        new Chest(0xB0125A, 0xFF4D7D, isOpen: true),
        { new CoinHeap(34, .66f, .16f, .34f, seed: 3, depth: .62f), new(0, .20f, 0) },
    };

    static Group Vault() => new(new(.1f, .50f, 0), 2)
    {
        { new Chest(0x3A1FA8, 0x8A63F2, isOpen: true), new(0, .05f, -.1f), 1.08f },
        { new CoinHeap(40, .74f, .34f, .36f, seed: 3, depth: .62f), new(0, .26f, -.08f) },
        { new CoinHeap(26, .85f, .20f, .36f, seed: 8, depth: .62f), new(.35f, -.24f, .72f) },
    };

    /// <summary>Shut and open from the same place, so that one picture can follow the other.</summary>
    static Group GrandChest(bool isOpen, uint below = 0xB0125A, uint above = 0xFF4D7D)
    {
        // A shut chest keeps the same wrapper with a reach of only .01 instead of 1.45, so it
        // shows next to no glow.
        var lit = new Glowing(new Chest(below, above, isOpen), new(0, .55f, -.2f), reach: isOpen ? 1.45f : .01f);
        var chest = new Group(new(0, .46f, -.2f), 1.7f) { lit };
        if (!isOpen)
            return chest;

        // The treasure goes into the outer group, not into the glowing chest. The two gems lean
        // opposite ways, .4 and -.4, on either side of the standing coin.
        chest.Add(new CoinHeap(38, .62f, .22f, .32f, seed: 3, depth: .6f), new(0, .22f, 0));
        chest.Add(StandingCoin(), new(0, .56f, .16f), .42f);
        chest.Add(new Posed(new Gem(), x: -.1f, z: .4f), new(-.36f, .54f, .24f), .34f);
        chest.Add(new Posed(new Gem(0xB00848, 0xFF3B78, 0xFFD0E0), x: -.1f, z: -.4f), new(.38f, .52f, .26f), .30f);
        return chest;
    }
}
