using System.Buffers.Binary;
using Avalonia;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Avalonia.Platform;

namespace Kit;

/// <summary>A WebP picture of the Kit that is decoded when it is first drawn, and no larger than it is shown.</summary>
sealed class SizedPicture(Uri address) : IImage
{
    /// <summary>Pixels for each unit shown: room for an enlarged window and a fine display.</summary>
    const double Reserve = 2;

    const int SmallestWidth = 64;

    /// <summary>Small pictures flicker without the fine filter. Large ones are hardly shrunk, and would pay most for it.</summary>
    const double LargeWidth = 240;

    readonly Dictionary<int, Bitmap> _byWidth = [];
    Task<Bitmap>? _whole;

    public Size Size { get; } = ReadSize(address);

    public void Draw(DrawingContext context, Rect sourceRect, Rect destRect)
    {
        if (sourceRect.Width <= 0)
            return;

        var pixels = AtLeast(Reserve * destRect.Width * Size.Width / sourceRect.Width);
        var filter = destRect.Width > LargeWidth ? BitmapInterpolationMode.LowQuality : BitmapInterpolationMode.HighQuality;
        using var options = context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = filter });
        context.DrawImage(pixels, sourceRect * new Vector(pixels.Size.Width / Size.Width, pixels.Size.Height / Size.Height), destRect);
    }

    public void DecodeAhead() => _whole ??= Task.Run(() => new Bitmap(AssetLoader.Open(address)));

    /// <summary>The three kinds of WebP keep their size in different ways, all within the first 30 bytes.</summary>
    static Size ReadSize(Uri address)
    {
        const int FourteenBits = 0x3FFF;
        const int ThreeBytes = 0xFFFFFF;
        byte[] head = new byte[32];
        using (var stream = AssetLoader.Open(address))
            stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false);

        int At(int place) => BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(place));
        return (char)head[15] switch
        {
            'X' => new Size((At(24) & ThreeBytes) + 1, (At(27) & ThreeBytes) + 1),
            'L' => new Size((At(21) & FourteenBits) + 1, ((At(21) >> 14) & FourteenBits) + 1),
            _ => new Size(At(26) & FourteenBits, At(28) & FourteenBits),
        };
    }

    Bitmap AtLeast(double wanted)
    {
        if (_whole is not null && wanted > Size.Width / 2)
            return _whole.Result;

        int width = SmallestWidth;
        while (width < wanted && width < Size.Width)
            width *= 2;
        if (_byWidth.TryGetValue(width, out var kept))
            return kept;

        using var stream = AssetLoader.Open(address);
        return _byWidth[width] = width < Size.Width ? Bitmap.DecodeToWidth(stream, width) : new Bitmap(stream);
    }
}
