using System.Net.WebSockets;

namespace Wire;

/// <summary>Puts the pieces that a socket delivers together to whole frames.</summary>
public sealed class FrameReader(WebSocket socket)
{
    /// <summary>Room for a profile picture as base64 text; a peer that sends more is cut off.</summary>
    public const int LargestFrame = 8 * 1024 * 1024;

    const int UsualBuffer = 4096;
    const int LargestKeptBuffer = 64 * 1024;

    byte[] _buffer = new byte[UsualBuffer];

    /// <summary>A peer whose frame reaches this size is cut off.</summary>
    public int Limit { get; set; } = LargestFrame;

    /// <summary>Awaited before each frame, by whoever can't always take more.</summary>
    public Func<ValueTask>? Pause { get; set; }

    /// <summary>Told once of each frame that takes more room than is kept for the next.</summary>
    public Action? LargeFrameBegun { get; set; }

    public bool IsBinary { get; private set; }

    /// <summary>The next frame, valid until the next read; null when the other side has closed.</summary>
    public async Task<ReadOnlyMemory<byte>?> ReadAsync(CancellationToken stop)
    {
        if (_buffer.Length > LargestKeptBuffer)
            _buffer = new byte[UsualBuffer];

        if (Pause is not null)
            await Pause();
        for (int length = 0; length < Limit;)
        {
            if (length == LargestKeptBuffer)
                LargeFrameBegun?.Invoke();
            if (length == _buffer.Length)
                Array.Resize(ref _buffer, length * 2);
            var piece = await socket.ReceiveAsync(_buffer.AsMemory(length), stop);
            if (piece.MessageType == WebSocketMessageType.Close)
                return null;
            IsBinary = piece.MessageType == WebSocketMessageType.Binary;
            length += piece.Count;
            if (piece.EndOfMessage)
                return _buffer.AsMemory(0, length);
        }

        throw new WebSocketException("The frame is too large.");
    }
}
