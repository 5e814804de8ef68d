/*
 * Reads just the head of a picture asset for its size; the pixels are decoded later, from a newly
 * opened stream for each width asked for.
 */
using System.Buffers.Binary;
using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;

namespace Kit;

/// <summary>The Kit's own picture files.</summary>
static class Webp
{
    public static SizedPicture Open(Uri address)
    {
        var size = ReadSize(address);
        return new(size, width =>
        {
            using var stream = AssetLoader.Open(address);
            return width < size.Width ? Bitmap.DecodeToWidth(stream, width) : new Bitmap(stream);
        });
    }

    /// <summary>The three kinds of WebP keep their size in different ways, all within the first 30 bytes.</summary>
    static Size ReadSize(Uri address)
    {
        const int FourteenBits = 0x3FFF;
        const int ThreeBytes = 0xFFFFFF;
        // At takes four bytes at a time, so At(28) needs all 32.
        byte[] head = new byte[32];
        using (var stream = AssetLoader.Open(address))
            stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false);

        int At(int place) => BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(place));
        // Byte 15 is the last letter of the first chunk's name. X and L store each side less one,
        // so 99 means 100; the other kind stores it as it is.
        return (char)head[15] switch
        {
            'X' => new Size((At(24) & ThreeBytes) + 1, (At(27) & ThreeBytes) + 1),
            'L' => new Size((At(21) & FourteenBits) + 1, ((At(21) >> 14) & FourteenBits) + 1),
            _ => new Size(At(26) & FourteenBits, At(28) & FourteenBits),
        };
    }
}
