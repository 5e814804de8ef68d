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

    const int LargestFile = Pictures.LargestEvent / 4 * 3;
    const int LongestSideTaken = 2048;
    const int LongestSideKept = 256;
    const int Quality = 88;

    /// <summary>A JPEG file says how often the decoder goes over all of its pixels. Cameras and programs write a dozen scans at most.</summary>
    const int MostScans = 32;

    static readonly byte[] StartOfJpeg = [0xFF, 0xD8];
    static readonly byte[] StartOfScan = [0xFF, 0xDA];
    static readonly TimeSpan LongestLook = TimeSpan.FromSeconds(5);

    /// <summary>How long the look at a file may take, in scans. Known beforehand; a PNG file takes as long as the slowest JPEG.</summary>
    public static int CostOf(ReadOnlySpan<byte> file) => file.StartsWith(StartOfJpeg) ? file.Count(StartOfScan) : MostScans;

    public static PictureCheck Of(byte[] file)
    {
        if (file.Length > LargestFile || CostOf(file) > MostScans)
            return new(null, TooLarge);
        if (file.Length == 0)
            return new(null, NoPicture);

        // A small file can keep the decoder busy for many seconds.
        using var codec = SKCodec.Create(new TimedFile(file, LongestLook));
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Jpeg or SKEncodedImageFormat.Png })
            return new(null, NoPicture);

        // Read from the head alone: a small file may claim a picture that would fill the memory.
        if (Math.Max(codec.Info.Width, codec.Info.Height) > LongestSideTaken)
            return new(null, TooLarge);
        using var pixels = Decode(codec);
        return pixels is null ? new(null, NoPicture) : new(PaintUpright(pixels, codec.EncodedOrigin), "");
    }

    /// <summary>At a fraction of its size if that is large enough. Null unless the picture is whole.</summary>
    static SKBitmap? Decode(SKCodec codec)
    {
        float scale = 2f * LongestSideKept / Math.Max(codec.Info.Width, codec.Info.Height);
        var size = codec.GetScaledDimensions(Math.Min(1, scale));
        var pixels = new SKBitmap(size.Width, size.Height);
        if (codec.GetPixels(pixels.Info, pixels.GetPixels()) == SKCodecResult.Success)
            return pixels;
        pixels.Dispose();
        return null;
    }

    /// <param name="origin">How the camera was held: whether the sides are swapped, and which of them run backwards.</param>
    static byte[] PaintUpright(SKBitmap pixels, SKEncodedOrigin origin)
    {
        bool areSwapped = origin >= SKEncodedOrigin.LeftTop;
        bool isMirrored = origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        bool isUpsideDown = origin is SKEncodedOrigin.BottomLeft or SKEncodedOrigin.BottomRight or SKEncodedOrigin.LeftBottom or SKEncodedOrigin.RightBottom;
        var (width, height) = areSwapped ? (pixels.Height, pixels.Width) : (pixels.Width, pixels.Height);
        float scale = Math.Min(1, (float)LongestSideKept / Math.Max(width, height));
        var size = new SKImageInfo(Math.Max(1, (int)(width * scale)), Math.Max(1, (int)(height * scale)));
        using var surface = SKSurface.Create(size);
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.White);
        canvas.Scale(isMirrored ? -1 : 1, isUpsideDown ? -1 : 1, size.Width / 2f, size.Height / 2f);
        canvas.Scale((float)size.Width / width, (float)size.Height / height);
        if (areSwapped)
            canvas.Concat(new SKMatrix { SkewX = 1, SkewY = 1, Persp2 = 1 });
        pixels.SetImmutable();
        using var picture = SKImage.FromBitmap(pixels);
        canvas.DrawImage(picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var painted = surface.Snapshot();
        using var jpeg = painted.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return jpeg.ToArray();
    }
}
