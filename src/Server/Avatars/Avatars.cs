using SkiaSharp;

namespace Server;

/// <summary>Ready-made pictures: a head on a colour, as a JPEG file or as the base64 text in which players' pictures travel.</summary>
public sealed class Avatars
{
    const string Folder = "/avatars/";
    const string ResourcePrefix = "Heads/";
    const int Side = 256;
    const float DrawnSide = 192;
    const int Quality = 90;

    static readonly SKRect HeadPlace = SKRect.Create(20, 22, 152, 152);

    /// <summary>The scarf comes with shoulders, which must reach the lower edge.</summary>
    static readonly SKRect BustPlace = SKRect.Create(-14, 4, 220, 220);

    static readonly uint[] Backdrops = [0xFF8FD3FF, 0xFFFFB3C7, 0xFF9BE8B5, 0xFFFFDC85, 0xFFC9B3FF, 0xFFFFC09A, 0xFF8BE6DD];

    static readonly string[] Heads =
    [
        .. typeof(Avatars).Assembly.GetManifestResourceNames()
            .Where(name => name.StartsWith(ResourcePrefix, StringComparison.Ordinal))
            .Select(name => name[ResourcePrefix.Length..]),
    ];

    public Avatars(GameServer server) => server.Web.GetFile(Folder + "*", Serve);

    public static IEnumerable<string> PicturePaths => Heads.Select(head => $"{Folder}{head}.jpg");

    public static string AnyAnimal(Random chance) =>
        chance.GetItems([.. PicturePaths.Where(path => path.StartsWith(Folder + "animal", StringComparison.Ordinal))], 1)[0];

    /// <param name="shift">Sets people apart who share a head: how much further their colour lies.</param>
    public static string TextPath(string head, int shift = 0) =>
        shift % Backdrops.Length is > 0 and var colour ? $"{Folder}{head}.{colour}.txt" : $"{Folder}{head}.txt";

    /// <summary>At the size of a seat, heads that differ only in their shade are hard to tell apart.</summary>
    public static bool LookAlike(string onePath, string otherPath) => KindOf(onePath) == KindOf(otherPath);

    /// <summary>The head without its shade.</summary>
    public static string KindOf(string path) => path.Split('-')[0];

    static WebAnswer Serve(WebCall call) => call.File.Split('.') switch
    {
        [var head, "jpg"] when Heads.Contains(head) => new(WebAnswer.Ok, "image/jpeg", Paint(head)),
        [var head, "txt"] when Heads.Contains(head) => WebAnswer.Text(Convert.ToBase64String(Paint(head))),
        [var head, [>= '1' and <= '6' and var colour], "txt"] when Heads.Contains(head) =>
            WebAnswer.Text(Convert.ToBase64String(Paint(head, colour - '0'))),
        _ => WebAnswer.NotFound,
    };

    static byte[] Paint(string head, int shift = 0)
    {
        using var file = typeof(Avatars).Assembly.GetManifestResourceStream(ResourcePrefix + head);
        using var face = SKImage.FromEncodedData(file);
        using var surface = SKSurface.Create(new SKImageInfo(Side, Side));
        surface.Canvas.Clear(Backdrops[(Array.IndexOf(Heads, head) + shift) % Backdrops.Length]);
        surface.Canvas.Scale(Side / DrawnSide);
        var place = head.StartsWith("scarf", StringComparison.Ordinal) ? BustPlace : HeadPlace;
        surface.Canvas.DrawImage(face, place, new SKSamplingOptions(SKCubicResampler.Mitchell));
        using var picture = surface.Snapshot();
        using var jpeg = picture.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return jpeg.ToArray();
    }
}
