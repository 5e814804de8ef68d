/*
 * Lists the pawns, the busts and the scenery, and composes the two large scenes. Pawns and Places
 * yield the rows; Table and ClubTable build the groups behind "hero" and "club-table". TableYaw
 * ties the hero camera to its pawns, while SeatArt names the pawn pictures.
 */
using Kit;

namespace Forge;

// Pawns, and what stands in the sceneries.
static partial class Pieces
{
    /// <summary>
    /// Shared by the hero camera and the pawns on the board, so they turn along with the view.
    /// Changing only one of them would turn the pawns away from the viewer.
    /// </summary>
    const float TableYaw = 38;

    static readonly Camera PawnCamera = new(Elevation: 28, Span: 1.16f);

    static IEnumerable<Piece> Pawns()
    {
        // A row for each value of Seat, so a new seat gets its pawn here without a new line;
        // SeatArt and Pawn have to know it.
        foreach (var seat in Enum.GetValues<Seat>())
            yield return new(SeatArt.Pawn(seat), new Pawn(seat), PawnCamera, 232, 320);

        yield return new("bust-blue", new Bust(0x3A3CE8, 0x1E86FF), new(12, 2.05f), 640, 300, Samples: 2);
        yield return new("bust-green", new Bust(0x00907A, 0x18B84E), new(12, 2.05f), 640, 300, Samples: 2);
    }

    static IEnumerable<Piece> Places()
    {
        yield return new("lamp", new Lamp(), new(2, 1.36f, Yaw: 22.5f), 280, 480);
        yield return new("crescent", new Crescent(), new(0, 2.05f), 600, 600, Samples: 2);
        yield return new("balloon", new Balloon(), new(8, 1.8f), 240, 320);
        yield return new("palace", new Palace(), new(12, 3.05f, Yaw: 14), 480, 420, Samples: 2);
        yield return new("club-table", ClubTable(), new(14, 4.1f), 680, 380, Samples: 2);
        yield return new("mountains", new Mountains(), new(20, 2.9f), 360, 240, Samples: 2);

        // The camera stands far off with a narrow field of view, which keeps perspective weak
        // across the board. In Table the pawns stand at height .26, and the ground lies at the
        // underside of the slab.
        var camera = new Camera(33, 11.42f, TableYaw, FieldOfView: 26, Distance: 27);
        yield return new("hero", Table(), camera, 1080, 720, Samples: 2);
    }

    /// <summary>The key picture: the board with its pawns, dice and coins.</summary>
    static Group Table() => new(new(0, .35f, 0), 6.2f, ground: -BoardSlab.HalfHeight)
    {
        new BoardSlab(new Texture(new BoardPlate { HasLip = false }, side: 1080)),
        { new Pawn(Seat.Blue, TableYaw), new(-2.35f, .26f, 2.45f), 1.75f },
        { new Pawn(Seat.Red, TableYaw), new(-2.4f, .26f, -2.35f), 1.6f },
        { new Pawn(Seat.Green, TableYaw), new(2.4f, .26f, -2.4f), 1.6f },
        { new Pawn(Seat.Yellow, TableYaw), new(2.45f, .26f, 2.3f), 1.75f },
        { new Pawn(Seat.Blue, TableYaw), new(.55f, .26f, 3.1f), 1.1f },
        { new Die(6, new(0, .5f, 0)), new(.55f, .88f, .55f), 1.24f },
        { new Die(5, new(.5f, -.5f, .45f)), new(1.1f, 2.75f, -1.5f), 1.1f },
        { new Coin(new(0, .3f, 0)), new(3, .40f, .2f), 1.2f },
        { new Coin(new(0, 1.3f, 0)), new(3.08f, .56f, .28f), 1.2f },
    };

    /// <summary>Four pawns round a microphone.</summary>
    static Group ClubTable()
    {
        // The local function below adds to this group, so it has to exist before the first call.
        var table = new Group(new(0, 1, 0), 2.4f) { new Dais(), { new Microphone(), new(0, .30f, -.1f), 1.05f } };
        // Left and right mirror each other. The inner pair stands higher, further back and
        // smaller: .28, -.6 and .95 against 0, .3 and 1.05.
        AddListener(Seat.Blue, new(-1.48f, 0, .3f), 1.05f);
        AddListener(Seat.Yellow, new(-.84f, .28f, -.6f), .95f);
        AddListener(Seat.Green, new(.84f, .28f, -.6f), .95f);
        AddListener(Seat.Red, new(1.48f, 0, .3f), 1.05f);
        return table;

        void AddListener(Seat seat, Vector3 place, float size)
        {
            table.Add(new Pawn(seat), place, size);
            // The headphones get the place and size of the pawn, which is what keeps them on its
            // head. Move or scale both together.
            table.Add(new Headphones(), place, size);
        }
    }
}
