using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;
using SkiaSharp;

namespace Engine;

/// <summary>
/// A picture from a file or a camera, upright and no larger than a screen needs. Only its pixels are kept, so what is made from it
/// carries no place, date or device. Reading is slow: do it beside the frame.
/// </summary>
public sealed class Photo : IDisposable
{
    public const int MostBytes = 32 * 1024 * 1024;

    const long MostPixels = 52_000_000;

    /// <summary>JPEG files can be read at a fraction of their size. The other kinds take four bytes for each pixel.</summary>
    const long MostPixelsRead = 25_000_000;

    const int LongestSide = 1600;
    const int Quality = 75;
    const double Dpi = 96;

    readonly SKImage _image;

    Photo(SKImage image) => _image = image;

    public PixelSize Size => new(_image.Width, _image.Height);

    static SKSamplingOptions Smooth => new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>No photo for a file that is too large, broken or no picture.</summary>
    public static (Photo? Photo, bool IsTooLarge) Read(byte[] file)
    {
        if (file.Length > MostBytes)
            return (null, true);
        using var data = SKData.CreateCopy(file);
        using var codec = file.Length == 0 ? null : SKCodec.Create(data);
        if (codec is null || codec.EncodedFormat == SKEncodedImageFormat.Wbmp)
            return (null, false);

        var size = codec.GetScaledDimensions(Math.Min(1, (float)LongestSide / Math.Max(codec.Info.Width, codec.Info.Height)));
        if ((long)codec.Info.Width * codec.Info.Height > MostPixels || (long)size.Width * size.Height > MostPixelsRead)
            return (null, true);
        using var pixels = new SKBitmap(size.Width, size.Height);
        bool isWhole = codec.GetPixels(pixels.Info, pixels.GetPixels()) == SKCodecResult.Success;
        return (isWhole ? new Photo(Upright(pixels, codec.EncodedOrigin)) : null, false);
    }

    public Bitmap ToBitmap()
    {
        using var pixels = _image.PeekPixels();
        return new(PixelFormat.Bgra8888, AlphaFormat.Premul, pixels.GetPixels(), Size, new(Dpi, Dpi), pixels.RowBytes);
    }

    /// <summary>A part of it as a JPEG file of the given size.</summary>
    public byte[] Cut(Rect part, PixelSize size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var source = SKRect.Create((float)part.X, (float)part.Y, (float)part.Width, (float)part.Height);
        surface.Canvas.DrawImage(_image, source, SKRect.Create(size.Width, size.Height), Smooth);
        using var picture = surface.Snapshot();
        using var jpeg = picture.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return jpeg.ToArray();
    }

    /// <summary>The whole of it as a JPEG file, halved until it is no wider than this.</summary>
    public byte[] Halved(int widest)
    {
        var size = Size;
        while (size.Width > widest)
            size = new(size.Width / 2, Math.Max(1, size.Height / 2));
        return Cut(new(Size.ToSize(1)), size);
    }

    public void Dispose() => _image.Dispose();

    static SKImage Upright(SKBitmap pixels, SKEncodedOrigin origin)
    {
        float scale = Math.Min(1, (float)LongestSide / Math.Max(pixels.Width, pixels.Height));
        int width = Math.Max(1, (int)(pixels.Width * scale));
        int height = Math.Max(1, (int)(pixels.Height * scale));
        bool liesOnItsSide = origin >= SKEncodedOrigin.LeftTop;
        var size = new SKImageInfo(liesOnItsSide ? height : width, liesOnItsSide ? width : height, SKColorType.Bgra8888);
        using var surface = SKSurface.Create(size);
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.White);
        canvas.Translate(size.Width / 2f, size.Height / 2f);
        var (degrees, isMirrored) = TurnOf(origin);
        canvas.Scale(isMirrored ? -1 : 1, 1);
        canvas.RotateDegrees(degrees);
        pixels.SetImmutable();
        using var image = SKImage.FromBitmap(pixels);
        canvas.DrawImage(image, SKRect.Create(-width / 2f, -height / 2f, width, height), Smooth);
        return surface.Snapshot();
    }

    /// <summary>First the turn, clockwise, then the mirror.</summary>
    static (int Degrees, bool IsMirrored) TurnOf(SKEncodedOrigin origin) => origin switch
    {
        SKEncodedOrigin.TopRight => (0, true),
        SKEncodedOrigin.BottomRight => (180, false),
        SKEncodedOrigin.BottomLeft => (180, true),
        SKEncodedOrigin.LeftTop => (90, true),
        SKEncodedOrigin.RightTop => (90, false),
        SKEncodedOrigin.RightBottom => (270, true),
        SKEncodedOrigin.LeftBottom => (270, false),
        _ => (0, false),
    };
}
