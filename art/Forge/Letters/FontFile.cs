/*
 * Puts a font file together from its tables. The header is copied unchanged, table count included,
 * so there must be as many tables as before. Rows are filled in while tables are appended behind
 * them.
 */
using System.Buffers.Binary;

namespace Forge;

/// <summary>A directory, and behind it the tables that it names.</summary>
static class FontFile
{
    const int HeaderLength = 12, RowLength = 16;

    /// <param name="old">A font with as many tables.</param>
    public static byte[] Write(byte[] old, Dictionary<uint, byte[]> tables)
    {
        byte[] file = [.. old[..HeaderLength], .. new byte[tables.Count * RowLength]];
        int at = HeaderLength;
        foreach ((uint name, byte[] table) in tables)
        {
            // Pads to a multiple of four, 5 bytes by 3 and 8 by none. SumOf needs whole numbers to
            // read, while the row keeps the unpadded length.
            byte[] whole = [.. table, .. new byte[-table.Length & 3]];
            foreach (uint number in (uint[])[name, SumOf(whole), (uint)file.Length, (uint)table.Length])
            {
                BinaryPrimitives.WriteUInt32BigEndian(file.AsSpan(at), number);
                at += sizeof(uint);
            }

            file = [.. file, .. whole];
        }

        return file;
    }

    static uint SumOf(byte[] table)
    {
        uint sum = 0;
        for (int at = 0; at < table.Length; at += sizeof(uint))
            sum += BinaryPrimitives.ReadUInt32BigEndian(table.AsSpan(at));
        return sum;
    }
}
