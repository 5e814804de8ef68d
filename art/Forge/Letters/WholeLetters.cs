using System.Buffers.Binary;
using SkiaSharp;

namespace Forge;

/// <summary>
/// The font draws letters in pieces that overlap, an "l" in two. Soft edges count twice there, and small letters look struck through.
/// Here they become one piece. Widths, distances and the joins of Arabic letters lie in other tables, which stay as they are.
/// </summary>
static class WholeLetters
{
    const uint Outlines = 0x676C7966; // "glyf"
    const uint Places = 0x6C6F6361; // "loca"

    public static byte[] Merge(byte[] font)
    {
        font = Change(font, (letter, _) => LetterOutlines.WithoutMark(letter));

        // Letters that are made of others come second: most have nothing more to merge then, and stay short.
        font = Change(font, (letter, shape) => LetterOutlines.AreOfOthers(letter) ? letter : InOnePiece(letter, shape));
        return Change(font, InOnePiece);
    }

    static byte[] Change(byte[] font, Func<byte[], SKPath, byte[]> change)
    {
        using var data = SKData.CreateCopy(font);
        using var face = SKTypeface.FromData(data);
        using var pen = new SKFont(face, face.UnitsPerEm) { Hinting = SKFontHinting.None, Subpixel = true };
        var tables = face.GetTableTags().ToDictionary(name => name, face.GetTableData);
        byte[] old = tables[Outlines], places = tables[Places];
        var changed = new List<byte>();
        int start = 0;
        for (ushort i = 0; i < face.GlyphCount; i++)
        {
            int end = 2 * BinaryPrimitives.ReadUInt16BigEndian(places.AsSpan(2 * i + 2));
            using var shape = pen.GetGlyphPath(i);
            if (start < end)
                changed.AddRange(change(old[start..end], shape!));
            if (changed.Count % 2 != 0)
                changed.Add(0);
            BinaryPrimitives.WriteUInt16BigEndian(places.AsSpan(2 * i + 2), checked((ushort)(changed.Count / 2)));
            start = end;
        }

        tables[Outlines] = [.. changed];
        return FontFile.Write(font, tables);
    }

    static byte[] InOnePiece(byte[] letter, SKPath shape)
    {
        // Where pieces overlap, edges lie within them, and are gone once it is one.
        const float rounding = 2;
        using var whole = shape.Simplify();
        return LengthOf(shape) - LengthOf(whole) < rounding ? letter : LetterOutlines.Write(whole, letter);
    }

    static float LengthOf(SKPath shape)
    {
        using var edges = new SKPathMeasure(shape);
        float length = edges.Length;
        while (edges.NextContour())
            length += edges.Length;
        return length;
    }
}
