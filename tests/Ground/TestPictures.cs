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

    /// <summary>A small file that keeps a decoder busy: each of many scans touches every block of a large picture.</summary>
    /// <param name="bands">Each takes two scans.</param>
    /// <param name="width">Also the height.</param>
    public static byte[] Slow(int bands = 49, int width = 2048)
    {
        int blocks = width * width / 64;
        byte[] side = [(byte)(width >> 8), (byte)width];

        // Each code is one bit long: in the first scan a block without change, in the others "nothing in the next 16,384 blocks".
        byte[] oneCode = [1, .. new byte[15]];
        byte[] nothing = new byte[blocks / 16_384 * 15 / 8 + 1];
        byte[] Scan(int band, byte precision) => [.. Segment(0xDA, [1, 1, 0x00, (byte)band, (byte)band, precision]), .. nothing];
        var numbers = Enumerable.Range(1, bands);
        return
        [
            0xFF, 0xD8,
            .. Segment(0xDB, [0, .. Enumerable.Repeat((byte)1, 64)]),
            .. Segment(0xC2, [8, .. side, .. side, 3, 1, 0x11, 0, 2, 0x11, 0, 3, 0x11, 0]),
            .. Segment(0xC4, [0x00, .. oneCode, 0]),
            .. Segment(0xC4, [0x10, .. oneCode, 0xE0]),
            .. Segment(0xDA, [3, 1, 0x00, 2, 0x00, 3, 0x00, 0, 0, 1]),
            .. new byte[3 * blocks / 8],
            .. numbers.SelectMany(band => Scan(band, precision: 0x01)),
            .. numbers.SelectMany(band => Scan(band, precision: 0x10)),
            0xFF, 0xD9,
        ];
    }

    public static byte[] Named(string kind) => kind switch
    {
        "bomb" => Bomb(),
        "slow" => Slow(),
        "cut off" => TwoColours(600, 600)[..1500],
        "script" => "<svg xmlns='http://www.w3.org/2000/svg'><script>alert(1)</script></svg>"u8.ToArray(),
        "endless" => new byte[40 * 1024 * 1024],
        _ => [],
    };

    static byte[] Segment(byte kind, byte[] data) => [0xFF, kind, 0, (byte)(data.Length + 2), .. data];

    /// <summary>"r" or "b" for the upper left and the upper right corner, then for the lower ones.</summary>
    public static string Corners(byte[] file)
    {
        using var picture = SKBitmap.Decode(file);
        char At(int x, int y) => picture.GetPixel(picture.Width * x / 8, picture.Height * y / 8).Red > 128 ? 'r' : 'b';
        return $"{At(1, 1)}{At(7, 1)}{At(1, 7)}{At(7, 7)}";
    }
}
