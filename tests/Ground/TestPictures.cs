using System.Buffers.Binary;
using SkiaSharp;

namespace Ground;

/// <summary>Picture files, sound and hostile.</summary>
public static class TestPictures
{
    public const string HiddenPlace = "GPS 52.52N 13.40E";

    /// <summary>Red in its left half, blue in its right.</summary>
    public static byte[] TwoColours(int width, int height, SKEncodedImageFormat format = SKEncodedImageFormat.Jpeg)
    {
        using var picture = new SKBitmap(width, height);
        picture.Erase(SKColors.Blue);
        picture.Erase(SKColors.Red, SKRectI.Create(width / 2, height));
        using var file = picture.Encode(format, 95);
        return file.ToArray();
    }

    /// <summary>As a camera writes it: with a note of how it was held, and one of where.</summary>
    public static byte[] FromCamera(byte orientation)
    {
        byte[] plain = TwoColours(400, 200);
        byte[] notes =
        [
            .. "Exif\0\0MM\0*"u8, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0,
            .. System.Text.Encoding.ASCII.GetBytes(HiddenPlace),
        ];
        return [.. plain[..2], 0xFF, 0xE1, 0, (byte)(notes.Length + 2), .. notes, .. plain[2..]];
    }

    /// <summary>A few hundred bytes whose head claims gigabytes of pixels.</summary>
    public static byte[] Bomb()
    {
        const ushort Side = 60_000;
        byte[] file = TwoColours(16, 16);
        int frame = file.AsSpan().IndexOf((ReadOnlySpan<byte>)[0xFF, 0xC0]);
        BinaryPrimitives.WriteUInt16BigEndian(file.AsSpan(frame + 5), Side);
        BinaryPrimitives.WriteUInt16BigEndian(file.AsSpan(frame + 7), Side);
        return file;
    }

    public static byte[] Named(string kind) => kind switch
    {
        "bomb" => Bomb(),
        "cut off" => TwoColours(600, 600)[..1500],
        "script" => "<svg xmlns='http://www.w3.org/2000/svg'><script>alert(1)</script></svg>"u8.ToArray(),
        "endless" => new byte[40 * 1024 * 1024],
        _ => [],
    };

    /// <summary>"r" or "b" for the upper left and the upper right corner, then for the lower ones.</summary>
    public static string Corners(byte[] file)
    {
        using var picture = SKBitmap.Decode(file);
        char At(int x, int y) => picture.GetPixel(picture.Width * x / 8, picture.Height * y / 8).Red > 128 ? 'r' : 'b';
        return $"{At(1, 1)}{At(7, 1)}{At(1, 7)}{At(7, 7)}";
    }
}
