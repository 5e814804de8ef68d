using System.Text;
using static System.Buffers.Binary.BinaryPrimitives;

namespace Storage;

/// <summary>A row as it lies in the file. In an index these are the indexed values and whatever leads to the row.</summary>
/// <param name="Id">0 where rows have none.</param>
sealed record StoredRow(long Id, object?[] Values)
{
    /// <summary>Null for bytes that are no row.</summary>
    public static StoredRow? Read(long id, ReadOnlySpan<byte> bytes)
    {
        int at = 0;
        if (!TryReadNumber(bytes, ref at, out long headerLength) || headerLength < at || headerLength > bytes.Length)
            return null;
        var header = bytes[..(int)headerLength];
        var rest = bytes[header.Length..];
        List<object?> values = [];
        while (at < header.Length)
        {
            if (!TryReadNumber(header, ref at, out long type) || LengthOf(type) is not { } length || length > rest.Length)
                return null;
            values.Add(ValueOf(type, rest[..(int)length]));
            rest = rest[(int)length..];
        }

        return rest.IsEmpty ? new(id, [.. values]) : null;
    }

    /// <summary>One to nine bytes, seven bits in each but the ninth.</summary>
    public static bool TryReadNumber(ReadOnlySpan<byte> bytes, ref int at, out long number)
    {
        number = 0;
        for (int count = 1; at < bytes.Length; count++)
        {
            byte next = bytes[at++];
            if (count == 9)
            {
                number = (number << 8) | next;
                return true;
            }

            number = (number << 7) | (uint)(next & 0x7F);
            if (next < 0x80)
                return true;
        }

        return false;
    }

    static long? LengthOf(long type) => type switch
    {
        >= 0 and <= 4 => type,
        5 => 6,
        6 or 7 => 8,
        8 or 9 => 0,
        >= 12 => (type - 12) / 2,
        _ => null,
    };

    static object? ValueOf(long type, ReadOnlySpan<byte> bytes) => type switch
    {
        0 => null,
        <= 6 => Integer(bytes),
        7 => ReadDoubleBigEndian(bytes),
        8 or 9 => type - 8,
        _ when type % 2 == 0 => bytes.ToArray(),
        _ => Encoding.UTF8.GetString(bytes),
    };

    static long Integer(ReadOnlySpan<byte> bytes)
    {
        long value = (sbyte)bytes[0];
        foreach (byte next in bytes[1..])
            value = (value << 8) | next;
        return value;
    }
}
