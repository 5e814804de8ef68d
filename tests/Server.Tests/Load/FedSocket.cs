/*
 * Stands in for the network with a queue in memory. Say and HangUp put frames in at the back
 * through Feed, and ReceiveAsync hands them out from the front, waiting on _fed while there are
 * none.
 */
using System.Net.WebSockets;
using System.Text;

namespace Server.Tests;

/// <summary>A client's end of a line that says what the test feeds it, and forgets whatever it hears.</summary>
sealed class FedSocket : WebSocket
{
    /// <summary>Null is the end.</summary>
    readonly Queue<byte[]?> _frames = [];
    TaskCompletionSource _fed = new();
    int _read;

    public override WebSocketCloseStatus? CloseStatus => null;

    public override string? CloseStatusDescription => null;

    public override WebSocketState State => WebSocketState.Open;

    public override string? SubProtocol => null;

    public void Say(string frame) => Feed(Encoding.UTF8.GetBytes(frame));

    public void HangUp() => Feed(null);

    public override async ValueTask<ValueWebSocketReceiveResult> ReceiveAsync(Memory<byte> buffer, CancellationToken stop)
    {
        while (_frames.Count == 0)
        {
            // A fresh source for each wait: a completed one would make this loop spin without ever
            // waiting.
            _fed = new();
            await _fed.Task.WaitAsync(stop);
        }

        // The null is only peeked at and stays in the queue, so each later read gets the close as
        // well.
        if (_frames.Peek() is not { } frame)
            return new(0, WebSocketMessageType.Close, endOfMessage: true);

        // A frame of 10 bytes read into a buffer of 4 comes as 4, 4 and 2 bytes, and only the last
        // piece is marked as the end.
        int count = Math.Min(buffer.Length, frame.Length - _read);
        frame.AsMemory(_read, count).CopyTo(buffer);
        _read += count;
        bool isWhole = _read == frame.Length;
        if (isWhole)
        {
            _frames.Dequeue();
            _read = 0;
        }

        return new(count, WebSocketMessageType.Text, isWhole);
    }

    public override Task<WebSocketReceiveResult> ReceiveAsync(ArraySegment<byte> buffer, CancellationToken stop) =>
        throw new NotSupportedException();

    public override Task SendAsync(ArraySegment<byte> buffer, WebSocketMessageType type, bool isWhole, CancellationToken stop)
    {
        if (buffer.AsSpan().SequenceEqual("2"u8))
            Say("3");
        return Task.CompletedTask;
    }

    public override Task CloseOutputAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) => Task.CompletedTask;

    public override Task CloseAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) => Task.CompletedTask;

    public override void Abort()
    {
    }

    public override void Dispose()
    {
    }

    void Feed(byte[]? frame)
    {
        // Enqueued before the signal, because a woken reader may look at the queue at once.
        _frames.Enqueue(frame);
        _fed.TrySetResult();
    }
}
