/*
 * Lists the parts of the games of chance: wheel, meter, reels, screen, cards and hat. Moving parts
 * such as pointer, needle and lever are pictures of their own, apart from their frames. Each
 * LitFrame gets a function for the distance to its outline, below 0 inside, and so takes its form
 * from that formula.
 */
namespace Forge;

// The machines of chance.
static partial class Pieces
{
    /// <summary>All but the hat from straight ahead, so that the Kit can lay its own drawing into their windows.</summary>
    static IEnumerable<Piece> Machines()
    {
        var wheel = new LitFrame(place => place.Length() - .89f, bulbs: 24, reach: .9f);
        // A circle without its part below -.40. At (0, -.6) the circle gives -.29, but the cut
        // gives .2, which is outside.
        var meter = new LitFrame(place => Cut(place.Length() - .89f, place.Y + .40f, .16f), bulbs: 22, reach: .9f);
        var needle = new Posed(new Pointer(1.5f, 0xFF4D7D, 0xD4104E), z: PI);
        var screen = new LitFrame(place => Oblong(place.X, place.Y, .95f, .62f, .2f), bulbs: 26, reach: 1.15f);
        // The frame asks the kiosk for its window and stands at its WindowMiddle, so it follows
        // when the kiosk changes.
        var window = new LitFrame(place => Kiosk.Window(place.X, place.Y, margin: .03f, .2f), bulbs: 24, reach: 1.1f);
        var kiosk = new Group(default, 1.9f) { new Kiosk(), { window, Kiosk.WindowMiddle } };

        yield return new("wheel-rim", wheel, new(0, 2), 900, 900, Samples: 2);
        yield return new("wheel-hub", new Medal(0xFFB21E, 0xC8125A, 0x3CD8FF), new(10, 1.36f), 256, 256);
        yield return new("wheel-pointer", new Pointer(.74f, 0xD4104E, 0xFF4D7D), new(0, .9f), 180, 260);
        // What is left of the meter reaches from -.40 to .89, so its middle is near .24 and not 0.
        yield return new("meter-rim", new Group(new(0, .24f, 0), 1.3f) { meter }, new(0, 2), 900, 684, Samples: 2);
        yield return new("meter-needle", new Group(new(0, .57f, 0), 1.2f) { needle }, new(0, .9f), 180, 420);
        yield return new("reel-house", kiosk, new(0, 2.4f), 840, 1050, Samples: 2);
        yield return new("reel-lever", new Lever(), new(0, .45f), 135, 360);
        yield return new("screen-frame", screen, new(0, 2.12f), 848, 584, Samples: 2);
        // Back and face share the camera and the ratio 13 : 18, so they match when a card turns
        // over; the face has 1.5 times the pixels.
        yield return new("card-back", new Card(isFaceUp: false), new(0, 1.04f), 312, 432);
        yield return new("card-face", new Card(isFaceUp: true), new(0, 1.04f), 468, 648, Samples: 2);
        yield return new("magic-hat", new Hat(), new(18, 2.2f), 560, 380);
    }
}
