using SkiaSharp;

namespace Server;

/// <summary>
/// What has come of an uploaded picture: a small JPEG file, or the sentence that says why not. The file is painted anew from the
/// pixels, upright, so nothing that was hidden in the upload reaches another player.
/// </summary>
public sealed record PictureCheck(byte[]? Jpeg, string Refusal)
{
    public const string TooLarge = "This picture is too large.";
    public const string NoPicture = "This file is not a picture that the game can read.";

    const int LongestSideTaken = 2048;
    const int LongestSideKept = 256;
    const int Quality = 88;

    static readonly TimeSpan LongestLook = TimeSpan.FromSeconds(5);

    public static PictureCheck Of(string? base64)
    {
        if (base64?.Length > Pictures.LargestEvent)
            return new(null, TooLarge);
        byte[] bytes = new byte[base64?.Length ?? 0];
        if (!Convert.TryFromBase64String(base64 ?? "", bytes, out int length) || length == 0)
            return new(null, NoPicture);

        // A small file can keep the decoder busy for many seconds.
        using var codec = SKCodec.Create(new TimedFile(bytes, length, LongestLook));
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Jpeg or SKEncodedImageFormat.Png })
            return new(null, NoPicture);

        // Read from the head alone: a small file may claim a picture that would fill the memory.
        if (Math.Max(codec.Info.Width, codec.Info.Height) > LongestSideTaken)
            return new(null, TooLarge);
        using var picture = IsWhole(codec) ? SKImage.FromEncodedData(bytes.AsSpan(0, length)) : null;
        return picture is null ? new(null, NoPicture) : new(PaintAnew(picture), "");
    }

    static bool IsWhole(SKCodec codec)
    {
        using var pixels = new SKBitmap(codec.Info.Width, codec.Info.Height);
        return codec.GetPixels(pixels.Info, pixels.GetPixels()) == SKCodecResult.Success;
    }

    static byte[] PaintAnew(SKImage picture)
    {
        float scale = Math.Min(1, (float)LongestSideKept / Math.Max(picture.Width, picture.Height));
        var size = new SKImageInfo(Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
        using var surface = SKSurface.Create(size);
        surface.Canvas.Clear(SKColors.White);
        surface.Canvas.DrawImage(picture, size.Rect, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var painted = surface.Snapshot();
        using var jpeg = painted.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return jpeg.ToArray();
    }
}
