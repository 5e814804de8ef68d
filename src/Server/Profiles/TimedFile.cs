using System.Runtime.InteropServices;
using SkiaSharp;

namespace Server;

/// <summary>A file for a decoder, which finds its end when the time is over. Nothing else makes a decoder stop.</summary>
sealed class TimedFile(byte[] file, TimeSpan time) : SKAbstractManagedStream
{
    readonly long _start = TimeProvider.System.GetTimestamp();
    int _at;

    bool IsOver => TimeProvider.System.GetElapsedTime(_start) > time;

    protected override nint OnRead(nint buffer, nint size)
    {
        int count = IsOver ? 0 : Copy(buffer, size);
        _at += count;
        return count;
    }

    protected override nint OnPeek(nint buffer, nint size) => Copy(buffer, size);

    protected override bool OnIsAtEnd() => IsOver || _at >= file.Length;

    protected override bool OnHasPosition() => true;

    protected override bool OnHasLength() => true;

    protected override nint OnGetPosition() => _at;

    protected override nint OnGetLength() => file.Length;

    protected override bool OnRewind() => OnSeek(0);

    protected override bool OnSeek(nint position)
    {
        _at = (int)Math.Clamp(position, 0, file.Length);
        return true;
    }

    protected override bool OnMove(int offset) => OnSeek(_at + offset);

    protected override nint OnCreateNew() => 0;

    /// <summary>A decoder that wants to skip bytes gives no buffer.</summary>
    int Copy(nint buffer, nint size)
    {
        int count = (int)Math.Min(size, file.Length - _at);
        if (buffer != 0)
            Marshal.Copy(file, _at, buffer, count);
        return count;
    }
}
