using static System.Buffers.Binary.BinaryPrimitives;

namespace Storage;

/// <summary>The running sum over a write-ahead log, by which SQLite knows how far that is sound.</summary>
sealed class LogChecksum
{
    const int SummedInHeader = 24;

    readonly bool _isBigEndian;
    uint _first;
    uint _second;

    public LogChecksum(ReadOnlySpan<byte> header)
    {
        _isBigEndian = (header[3] & 1) == 1;
        Add(header[..SummedInHeader]);
        Compare(header[SummedInHeader..]);
    }

    /// <summary>False from the first wrong byte on.</summary>
    public bool IsRight { get; private set; } = true;

    public void Add(ReadOnlySpan<byte> bytes)
    {
        for (int at = 0; at < bytes.Length; at += 2 * sizeof(uint))
        {
            _first += Word(bytes[at..]) + _second;
            _second += Word(bytes[(at + sizeof(uint))..]) + _first;
        }
    }

    public void Compare(ReadOnlySpan<byte> stored) =>
        IsRight &= ReadUInt32BigEndian(stored) == _first && ReadUInt32BigEndian(stored[sizeof(uint)..]) == _second;

    uint Word(ReadOnlySpan<byte> bytes) => _isBigEndian ? ReadUInt32BigEndian(bytes) : ReadUInt32LittleEndian(bytes);
}
