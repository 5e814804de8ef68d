/*
 * Lists the pictures for winners: league medals, podiums, crown, cup, wreath, shields and the
 * like. Honours first runs through the Leagues table, which yields two rows for each league, and
 * then adds the single pieces. Most shapes take their colours as arguments, so variants differ by
 * numbers alone.
 */
namespace Forge;

// What winners stand on, wear and hold.
static partial class Pieces
{
    /// <summary>
    /// The name becomes part of two picture names, "league-" and "large-", so changing it renames
    /// both. The three colours go to Medal in this order.
    /// </summary>
    static readonly (string Name, uint Rim, uint Field, uint Stone)[] Leagues =
    [
        ("bronze", 0xE08A4A, 0x7A2E1A, 0xFF8A5A),
        ("silver", 0xD8DCF0, 0x5A5F9A, 0x9ED0FF),
        ("gold", 0xFFC24A, 0xC26A00, 0xFFE27A),
        ("platinum", 0xE4F4F2, 0x0A6A6E, 0x7DF8DE),
        ("diamond", 0xFFC24A, 0x123FA6, 0x6FD8FF),
        ("legend", 0xFFD86A, 0x4A1FA8, 0xC77BFF),
    ];

    static readonly Camera MedalCamera = new(Elevation: 10, Span: 1.36f);
    static readonly Camera PodiumCamera = new(Elevation: 15, Span: 2.1f);

    static IEnumerable<Piece> Honours()
    {
        foreach (var (name, rim, field, stone) in Leagues)
        {
            // One medal serves both rows; only the picture size and the samples differ.
            var medal = new Medal(rim, field, stone);
            yield return new($"league-{name}", medal, MedalCamera, 256, 256);
            yield return new($"large-{name}", medal, MedalCamera, 540, 540, Samples: 2);
        }

        // Day and night share camera and size and differ only in colour, so one can replace the
        // other in place.
        yield return new("podium", Podium.ForPrize(0xA80C50, 0xF5286A, top: 0xFFB0C8), PodiumCamera, 840, 350, Samples: 2);
        yield return new("podium-night", Podium.ForPrize(0x2A1490, 0x5D37E0, top: 0xD3B8FF), PodiumCamera, 840, 350, Samples: 2);
        yield return new("podium-ranks", Podium.ForWinners(), new(14, 3.5f), 1000, 400, Samples: 2);
        yield return new("vip-crown", new Crown(), new(12, 1.9f), 560, 440);
        yield return new("level-emblem", new LevelEmblem(), new(0, 3.1f), 1000, 600, Samples: 2);
        yield return new("cup", new Cup(), new(14, 2.15f), 440, 440, Samples: 4);
        yield return new("wreath", new Wreath(), new(0, 2.4f), 360, 360, Samples: 2);
        yield return new("wings", new Wings(), new(4, 3.4f), 900, 480, Samples: 2);
        // The two shields share camera and size too, so they are interchangeable in a layout.
        yield return new("shield", new Shield(Silver, 0x241478, 0x5A48E0), new(4, 1.95f), 280, 310, Samples: 2);
        yield return new("shield-gold", new Shield(Gilt, 0xA0104E, 0xFF3F78), new(4, 1.95f), 280, 310, Samples: 2);
        yield return new("arrow-up", new Arrow(), new(8, 1.55f, Yaw: -14), 160, 160);
    }
}
