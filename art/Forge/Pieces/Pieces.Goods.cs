/*
 * Lists the pictures of goods: gems, boosters, credits, points and cash. Goods yields the rows;
 * TwoOf and ThreeOf arrange any solid in a small group, while the gem and cash helpers place their
 * own copies by formula or table. The number in a name is a size step and not a count of things.
 */
namespace Forge;

// What else can be won or bought, most of it in three sizes.
static partial class Pieces
{
    static IEnumerable<Piece> Goods()
    {
        var cameras = ThreeOf(new FilmCamera(0xE86A00, 0xFFC62F), aside: .66f, behind: new FilmCamera());

        yield return new("gems-1", ThreeGems(), new(10, 1.5f), 320, 260);
        yield return new("gems-2", GemHeap(new(0, .28f, 0)), new(20, 2.25f), 400, 320);
        yield return new("gems-3", GemPot(), new(24, 2.2f), 440, 400);
        yield return new("boosters-1", new Group(new(0, .18f, 0), 1.2f) { new Posed(new Flask(), z: -.2f) }, new(10, 1.5f), 280, 280);
        yield return new("boosters-2", TwoOf(new Flask(), new Flask(0x0A52E8, 0x19E0D0)), new(10, 1.9f), 340, 280);
        yield return new("boosters-3", ThreeOf(new Flask(), aside: .62f, behind: new Flask(0x0A52E8, 0x19E0D0)), new(10, 2.15f), 400, 300);
        yield return new("credits-1", new Posed(new FilmCamera(), y: -.35f, z: .1f), new(10, 1.55f), 280, 280);
        yield return new("credits-2", TwoOf(new FilmCamera(), new FilmCamera(0xC8125A, 0xFF4D7D)), new(10, 2.1f), 340, 280);
        yield return new("credits-3", cameras, new(10, 2.4f), 400, 300);
        yield return new("token", new Crystal(), new(10, 1.12f), 256, 256);
        yield return new("points-1", ThreeOf(new Crystal(), aside: .52f), new(10, 1.85f), 480, 360);
        yield return new("cash-1", Cash(1), new(32, 1.6f, Yaw: 24), 320, 240);
        yield return new("cash-2", Cash(3), new(28, 1.9f, Yaw: 24), 360, 270);
        yield return new("cash-3", Cash(6), new(26, 2.35f, Yaw: 24), 400, 300);
    }

    /// <summary>
    /// The back solid is smaller, further away and leans the other way, so that both stay visible.
    /// </summary>
    static Group TwoOf(Solid front, Solid back) => new(new(0, .14f, 0), 1.5f)
    {
        { new Posed(back, z: .28f), new(-.42f, .02f, -.45f), .82f },
        { new Posed(front, z: -.14f), new(.28f, 0, .2f) },
    };

    /// <summary>
    /// Without a solid for behind, the front one is used three times. The outer two mirror each
    /// other in place and lean.
    /// </summary>
    static Group ThreeOf(Solid solid, float aside, Solid? behind = null) => new(new(0, .06f, 0), 1.6f)
    {
        { new Posed(behind ?? solid, z: .4f), new(-aside, -.14f, -.35f), .7f },
        { new Posed(behind ?? solid, z: -.4f), new(aside, -.14f, -.35f), .7f },
        { solid, new(0, 0, .25f) },
    };

    static Group ThreeGems() => new(new(0, -.18f, 0), 1.3f)
    {
        { new Posed(new Gem(), x: .1f, z: -.1f), new(0, .08f, 0), 1.08f },
        { new Posed(new Gem(), z: .6f), new(-.47f, -.42f, .4f), .52f },
        { new Posed(new Gem(), z: -.6f), new(.47f, -.42f, .4f), .52f },
    };

    static Group GemHeap(Vector3 middle, int count = 13)
    {
        // The fixed seed gives the same heap on each run, so the picture does not change from one
        // forging to the next.
        var random = new Random(6);
        var heap = new Group(middle, 1.2f) { { new Posed(new Gem(), x: -.25f, z: -.12f), new(0, .78f, .30f), .86f } };
        for (int i = 0; i < count; i++)
        {
            // The root spreads the gems evenly over the area instead of crowding the middle. With
            // 13 gems, part goes from .196 to .981.
            float part = Sqrt((i + .5f) / count);
            // An oval dome: the first gem of 13 lies at height .346 and the last at .014.
            // Successive gems turn by the golden angle, so they form no rows.
            var place = new Vector3(.80f * part * Cos(i * GoldenAngle), .36f * (1 - part * part), .68f * part * Sin(i * GoldenAngle));
            // The draws happen from left to right, first the x angle, from -.7 to .1, then the y
            // angle, from 0 to 1; swapping them changes the heap. The last angle grows with the
            // distance to the side, so outer gems lean more.
            heap.Add(new Posed(new Gem(), random.NextSingle() * .8f - .7f, random.NextSingle(), -place.X * 1.1f), place, .56f);
        }

        return heap;
    }

    static Group GemPot() => new(new(0, .22f, 0), 1.5f) { new Pot(), { GemHeap(default, count: 20), new(0, .22f, 0), .92f } };

    static Group Cash(int bundles)
    {
        // Only 1 and 3 have a layout of their own; any other number gives the pyramid of six.
        // Layers are .23 apart.
        Vector3[] places = bundles switch
        {
            1 => [new(0, 0, 0)],
            3 => [new(0, -.1f, .37f), new(0, -.1f, -.37f), new(0, .13f, 0)],
            _ => [new(0, -.2f, .72f), new(0, -.2f, 0), new(0, -.2f, -.72f), new(0, .03f, .36f), new(0, .03f, -.36f), new(0, .26f, 0)],
        };
        var cash = new Group(default, 1.6f);
        // Only the top bundle of a pile lies above .1 and is turned by .45. The others turn
        // slightly with their depth, for example .72 * .12 = .086, and a single bundle not at all.
        foreach (var place in places)
            cash.Add(new Posed(new Banknotes(), y: place.Y > .1f ? .45f : place.Z * .12f), place);
        if (bundles > 3)
            cash.Add(new CoinHeap(9, .34f, .2f, .42f, seed: 4), new(.85f, -.24f, .45f));
        return cash;
    }
}
