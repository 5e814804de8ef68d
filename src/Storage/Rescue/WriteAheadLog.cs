using Microsoft.Win32.SafeHandles;
using static System.Buffers.Binary.BinaryPrimitives;

namespace Storage;

/// <summary>
/// The latest changes, which SQLite has not moved into the database file yet. It forgets all that follows a wrong byte here; this doesn't.
/// </summary>
sealed class WriteAheadLog
{
    const int HeaderLength = 32;
    const int FrameHeaderLength = 24;
    const int FrameLength = FrameHeaderLength + Pages.Size;

    /// <summary>The same in the header and in all frames, except those that an earlier round of the log has left behind.</summary>
    const int MarkInHeader = 16;
    const int MarkInFrame = 8;

    public WriteAheadLog(SafeFileHandle file)
    {
        long length = RandomAccess.GetLength(file);
        if (length < HeaderLength)
            return;

        byte[] header = new byte[HeaderLength];
        Pages.Read(file, header, 0);
        var sum = new LogChecksum(header);
        ulong mark = MarkOf(file, header);
        byte[] frame = new byte[FrameLength];
        var uncommitted = new Dictionary<int, long>();
        bool isTorn = false;
        for (long at = HeaderLength; at + FrameLength <= length; at += FrameLength)
        {
            Pages.Read(file, frame, at);
            sum.Add(frame.AsSpan(0, MarkInFrame));
            sum.Add(frame.AsSpan(FrameHeaderLength));
            sum.Compare(frame.AsSpan(MarkInFrame + sizeof(ulong)));
            bool hasMark = ReadUInt64BigEndian(frame.AsSpan(MarkInFrame)) == mark;
            isTorn |= !hasMark;

            // The sum runs on from the frames before, and leaves the mark out: where it is right, only the mark is damaged.
            if (!hasMark && !sum.IsRight)
                continue;

            uncommitted[ReadInt32BigEndian(frame)] = at + FrameHeaderLength;
            if (ReadInt32BigEndian(frame.AsSpan(sizeof(int))) is not (> 0 and var pageCount))
                continue;

            foreach (var (page, place) in uncommitted)
                Places[page] = place;
            uncommitted.Clear();
            PageCount = pageCount;
            IsSound = sum.IsRight && !isTorn;
        }
    }

    /// <summary>Where the newest version of each changed page begins.</summary>
    public Dictionary<int, long> Places { get; } = [];

    /// <summary>The length of the database after the last change; 0 without any.</summary>
    public int PageCount { get; }

    /// <summary>False if SQLite would forget some of the changes.</summary>
    public bool IsSound { get; } = true;

    /// <summary>One of the three may be damaged.</summary>
    static ulong MarkOf(SafeFileHandle file, byte[] header)
    {
        byte[] inFrames = new byte[FrameLength + FrameHeaderLength];
        Pages.Read(file, inFrames, HeaderLength);
        ulong[] marks =
        [
            ReadUInt64BigEndian(header.AsSpan(MarkInHeader)),
            ReadUInt64BigEndian(inFrames.AsSpan(MarkInFrame)),
            ReadUInt64BigEndian(inFrames.AsSpan(FrameLength + MarkInFrame)),
        ];
        return marks.CountBy(mark => mark).MaxBy(mark => mark.Value).Key;
    }
}
