/*
 * Lists the pictures as rows and joins five groups of them in All. A row holds its size, its scale
 * and a delegate, so making the list paints nothing; the drawing runs when a row's Paint is called
 * with an easel. Most rows point at a scene class or a small lambda, while cards and clubs go
 * through Card and ClubPicture, which turn a few values into a whole picture.
 */
using SkiaSharp;

namespace Forge;

/// <summary>All painted pictures. A new one is a new row.</summary>
static class Paintings
{
    /// <summary>
    /// Name ends up in the painting's name, Picture is pinned in the middle, and Above and Below
    /// are the ends of the background wash. These colours carry their own "#", unlike those handed
    /// to Sparks.
    /// </summary>
    static readonly (string Name, string Picture, string Above, string Below)[] Clubs =
    [
        ("tea", "gift-tea", "#FFD070", "#F0603C"),
        ("music", "1f3b8", "#40E0FF", "#5A30E0"),
        ("cricket", "1f3cf", "#A0F060", "#0C9460"),
        ("lions", "1f981", "#60C8FF", "#1B4BD0"),
        ("poets", "1f99a", "#FFD0E8", "#C060E0"),
        ("sixes", "die-hero", "#FF90B0", "#D01860"),
        ("divers", "1f419", "#90FFE8", "#1098C8"),
        ("coffee", "2615", "#FFD9A0", "#B05A30"),
        ("mango", "1f96d", "#B8F070", "#14A080"),
        ("tigers", "1f42f", "#70E8A0", "#0A7060"),
        ("falcons", "1f985", "#FFD070", "#D04870"),
        ("kites", "1fa81", "#A8E8FF", "#3080F0"),
        ("films", "1f37f", "#FFE070", "#E06020"),
        ("sails", "26f5", "#FFB890", "#7040D0"),
        ("owls", "1f989", "#9080FF", "#2A1880"),
        ("spice", "1f336-fe0f", "#FFF090", "#F09820"),
        ("camels", "1f42a", "#80D8FF", "#5060E0"),
        ("tulips", "1f337", "#C8F8E0", "#38B0C8"),
        ("football", "26bd", "#80F080", "#108840"),
        ("palms", "1f334", "#FFE890", "#F06890"),
        ("stories", "gift-lamp", "#D088FF", "#4A20B0"),
        ("peaks", "1f3d4-fe0f", "#FFC8E0", "#6878F0"),
        ("bakery", "1f950", "#A0E0FF", "#4878E8"),
        ("drums", "1f941", "#FFD860", "#18A098"),
        ("planets", "1fa90", "#A070FF", "#201060"),
        ("lotus", "1fab7", "#A0F8E0", "#109888"),
        ("horses", "1f434", "#FFB0A0", "#C02858"),
        ("parrots", "1f99c", "#FFE860", "#F07830"),
    ];

    /// <summary>
    /// Computed anew on each read, so every read also builds the card frames again. Keep the result
    /// if it is needed twice.
    /// </summary>
    public static IEnumerable<Painting> All => [.. Themes(), .. Cards(), .. Gifts(), .. Places(), .. Clubs.Select(ClubPicture)];

    /// <summary>Behind club rooms. The sight is in the upper half, behind the seats; the lower is dark and calm for the talk.</summary>
    static IEnumerable<Painting> Themes() =>
    [
        new("theme-desert", 540, 960, 1.5f, Desert.Paint),
        new("theme-reef", 540, 960, 1.5f, Reef.Paint),
        new("theme-hall", 540, 960, 1.5f, Hall.Paint),
        new("theme-neon", 540, 960, 1.5f, Neon.Paint),
        new("theme-blossom", 540, 960, 1.5f, Blossom.Paint),
        new("theme-aurora", 540, 960, 1.5f, Aurora.Paint),
    ];

    /// <summary>
    /// The ornaments of a card are picture, x, y, width and turn in page units, not pixels. They
    /// are pinned in the order given, so a later one lies over an earlier one where they meet.
    /// </summary>
    static IEnumerable<Painting> Cards() =>
    [
        Card("plain", CardFrames.Plain()) with { IsDocument = false },
        Card("royal", CardFrames.Royal(), ("gift-crown", 127, 31, 66, 0)),
        Card(
            "reef",
            CardFrames.Reef(),
            ("1fab8", 40, 176, 66, 0),
            ("1f420", 218, 50, 46, -10),
            ("1f41a", 216, 190, 40, 10),
            ("1fabc", 34, 52, 36, -14)),
        Card("neon", CardFrames.Neon(), ("1faa9", 127, 27, 50, 0), ("26a1", 226, 190, 38, 10)),
        Card(
            "blossom",
            CardFrames.Blossom(),
            ("1f338", 62, 26, 34, 20),
            ("1f338", 20, 68, 30, 50),
            ("1f338", 32, 36, 54, 0),
            ("1f338", 222, 186, 46, 10),
            ("1f98b", 216, 32, 46, 24)),
        Card("moon", CardFrames.Moon(), ("lamp", 28, 56, 38, 0), ("lamp", 226, 56, 38, 0), ("crescent", 127, 26, 50, 0)),
        Card("frost", CardFrames.Frost(), ("2744-fe0f", 32, 186, 38, 0), ("2744-fe0f", 224, 62, 30, 15), ("26c4", 220, 182, 48, 0)),
    ];

    /// <summary>
    /// Sparks puts its own alpha digits before a colour, so its colours come without "#"; Glint is
    /// given a full one. The Sparks effects are laid out round 128, 128 and need the 256 by 256
    /// page.
    /// </summary>
    static IEnumerable<Painting> Gifts() =>
    [
        new("gift-rose", 256, 256, 1, easel => easel.Put("1f339", 128, 128, 224, 12)),
        new("gift-teddy", 256, 256, 1, easel => easel.Put("1f9f8", 128, 128, 224, -6)),
        new("spark-glint", 64, 64, 1.5f, easel => easel.Glint(32, 32, 24, "#FFF2B0")),
        new("spark-rays", 256, 256, 1.5f, easel => Sparks.Rays(easel, "FFA8F0")),
        new("spark-cloud", 256, 256, 1.5f, Sparks.Cloud),
        new("spark-gold", 256, 256, 1.25f, easel => Sparks.Firework(easel, "FFD040")),
        new("spark-rose", 256, 256, 1.25f, easel => Sparks.Firework(easel, "FF5CB0")),
        new("spark-teal", 256, 256, 1.25f, easel => Sparks.Firework(easel, "40F0E0")),
    ];

    /// <summary>
    /// Each row here turns IsDocument off, which the record otherwise leaves on.
    /// </summary>
    static IEnumerable<Painting> Places() =>
    [
        new("nook", 400, 400, 2, Nook.Paint, IsDocument: false),
        new("two-friends", 470, 230, 2, TwoFriends.Paint, IsDocument: false),
        new("festival", 540, 960, 1.5f, Festival.Paint, IsDocument: false),
        new("stadium", 540, 960, 1.5f, Stadium.Paint, IsDocument: false),
        new("miles-map", 540, 960, 1.5f, Island.Paint, IsDocument: false),
        new("miles-clouds", 540, 170, 1.5f, CloudBank.Paint, IsDocument: false),
    ];

    /// <summary>
    /// Draws the frame model to a bitmap first, then lays the ornaments over it. The frame is built
    /// by the caller when the row is made, but it is rendered only when the painting is painted.
    /// </summary>
    static Painting Card(string name, Model frame, params (string Picture, float X, float Y, float Wide, float Turn)[] ornaments) =>
        new($"card-{name}", CardFrames.Width, CardFrames.Height, 2, easel =>
        {
            var camera = new Camera(0, CardFrames.Width / 100f);
            // The factor 2 repeats the painting's scale of 2, so that one rendered pixel meets one
            // pixel of the page. Change both together, or the plate is resampled. The bitmap is
            // released when the delegate ends.
            using var plate = Renderer.Draw(new Piece(name, frame, camera, CardFrames.Width * 2, CardFrames.Height * 2, Samples: 2));
            easel.Canvas.DrawBitmap(plate, new SKRect(0, 0, CardFrames.Width, CardFrames.Height));
            // The bloom comes after the plate and before the ornaments, so it does not cover them.
            if (name == "neon")
                easel.Bloom(plate, CardFrames.Height);
            foreach (var (picture, x, y, wide, turn) in ornaments)
                easel.Pin(picture, x, y, wide, turn);
        });

    /// <summary>
    /// Paints from back to front: wash, rays, motes, then the club's picture. The page must stay
    /// 256 units square, because Rays draws to that size whatever the painting's own is.
    /// </summary>
    static Painting ClubPicture((string Name, string Picture, string Above, string Below) club) =>
        new($"club-{club.Name}", 256, 256, 1.5f, easel =>
        {
            easel.Wash(0, 256, club.Above, club.Below);
            Sparks.Rays(easel, "FFF0C0");
            easel.Motes(14, 0, 256, 12, "#38FFFFFF");
            easel.Pin(club.Picture, 128, 126, 158);
        });
}
