/*
 * Lists the coin pictures, from a single coin to a full pot and a purse, and builds their groups.
 * Coins yields the rows, while the small factories below it compose CoinHeap, CoinStack, Pot and
 * Sack. StandingCoin also serves the grand chest.
 */
namespace Forge;

// Coins: one, spinning, in heaps, stacks and pots.
static partial class Pieces
{
    static readonly Camera CoinCamera = new(Elevation: 10, Span: 1.1f);
    /// <summary>
    /// Both pots share this camera, the picture size and the middle of their group, so the full one
    /// can take the place of the empty one without a jump.
    /// </summary>
    static readonly Camera PotCamera = new(Elevation: 27, Span: 2.2f);

    static IEnumerable<Piece> Coins()
    {
        yield return new("coin", new Coin(new(1.35f, 0, 0)), CoinCamera, 256, 256);
        // The second angle goes up by 22.5 degrees, from 0 to 157.5. The half turn itself is left
        // out, as it would be the ninth picture.
        for (int i = 0; i < 8; i++)
            yield return new($"spin-{i}", new Coin(new(1.35f, i * PI / 8, .35f)), CoinCamera, 160, 160);

        yield return new("coins-2", Heap(), new(24, 2.15f), 360, 270);
        yield return new("pot", FullPot(), PotCamera, 640, 492);
        yield return new("pot-empty", EmptyPot(), PotCamera, 640, 492);
        yield return new("stacks-1", Stacks([3]), new(16, 1.6f), 320, 260);
        yield return new("stacks-2", Stacks([5, 7, 3]), new(16, 2.3f), 400, 320);
        yield return new("stacks-3", Purse(), new(16, 2.5f), 440, 380);
    }

    static Group Heap() => new(new(0, .16f, 0), 1.4f) { new CoinHeap(30, .78f, .42f, .46f, seed: 9) };

    static Group EmptyPot() => new(new(0, .08f, 0), 1.4f) { new Pot() };

    static Group FullPot() => new(new(0, .08f, 0), 1.4f)
    {
        new Pot(),
        { new CoinHeap(54, .80f, .34f, .40f, seed: 5), new(0, .06f, 0) },
    };

    /// <summary>One stack behind a coin on its edge, or three.</summary>
    static Group Stacks(int[] heights)
    {
        // Zip stops at the shorter list: with three places a fourth height would be dropped, and
        // two heights would leave the last place empty. An empty list also takes the branch for
        // three and shows just the coin.
        Vector3[] places = heights.Length == 1 ? [new(-.24f, 0, -.3f)] : [new(-.60f, 0, -.1f), new(.08f, 0, -.8f), new(.62f, 0, -.05f)];
        var stacks = new Group(new(0, heights.Length == 1 ? .34f : .56f, 0), 1.7f);
        foreach (var (height, place) in heights.Zip(places))
            stacks.Add(new CoinStack(height), place, .95f);
        stacks.Add(StandingCoin(), new(heights.Length == 1 ? .22f : 0, .42f, .5f));
        return stacks;
    }

    /// <summary>
    /// A stack of one, tipped by 1.25 radians, about 72 degrees, so that it stands nearly on its
    /// edge.
    /// </summary>
    static Posed StandingCoin() => new(new CoinStack(1), x: 1.25f, z: -.2f);

    static Group Purse() => new(new(0, .16f, 0), 1.7f)
    {
        new Sack(),
        { new CoinHeap(9, .34f, .16f, .44f, seed: 2), new(0, .78f, 0) },
        { new CoinStack(5), new(-.82f, -.58f, .42f), .62f },
        { new CoinStack(3), new(.86f, -.58f, .2f), .62f },
        { StandingCoin(), new(.62f, -.34f, .76f), .62f },
    };
}
