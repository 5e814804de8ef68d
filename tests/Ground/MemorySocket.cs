/*
 * Carries WebSocket traffic in memory, for code that expects a real socket. Sending passes a frame
 * to the delegate, while Deliver queues a frame for this end and wakes a waiting receive.
 * ReceiveAsync hands out the front frame in pieces as large as the buffer allows. A loss is queued
 * like data, so frames that arrived before it are still read first.
 */
using System.Net.WebSockets;

namespace Ground;

/// <summary>What a socket carries. Without a type it is the loss of the connection.</summary>
readonly record struct Frame(byte[] Bytes, WebSocketMessageType? Type)
{
    public static Frame Loss => new([], null);
}

/// <summary>One end of a <see cref="Link"/>.</summary>
sealed class MemorySocket(Action<Frame> send) : WebSocket
{
    readonly Queue<Frame> _arrived = [];
    /// <summary>
    /// Made anew for each receive that has to wait. It stays here once completed, which is why
    /// Deliver only tries to complete it.
    /// </summary>
    TaskCompletionSource? _reader;
    WebSocketState _state = WebSocketState.Open;
    /// <summary>
    /// Bytes of the front frame already handed out; zero whenever a new frame comes to the front.
    /// </summary>
    int _read;

    public override WebSocketCloseStatus? CloseStatus => null;

    public override string? CloseStatusDescription => null;

    public override WebSocketState State => _state;

    public override string? SubProtocol => null;

    public void Deliver(Frame frame)
    {
        // Queued before the wake-up, because the woken receive peeks at the queue without checking
        // it again.
        _arrived.Enqueue(frame);
        Inline.Complete(() => _reader?.TrySetResult());
    }

    public override async ValueTask<ValueWebSocketReceiveResult> ReceiveAsync(Memory<byte> buffer, CancellationToken stop)
    {
        stop.ThrowIfCancellationRequested();
        if (_arrived.Count == 0)
        {
            var reader = _reader = new();
            using var stopping = stop.Register(() => Inline.Complete(() => reader.TrySetCanceled(stop)));
            await reader.Task;
        }

        // The loss is peeked at and not removed, so each later receive throws as well instead of
        // waiting for ever.
        if (_arrived.Peek() is not (var bytes, { } type))
        {
            _state = WebSocketState.Aborted;
            throw new WebSocketException(WebSocketError.ConnectionClosedPrematurely);
        }

        // A frame of 10 bytes read with a buffer of 4 gives 4, 4 and 2, and only the last piece is
        // marked as the end. An empty frame, such as a close, is whole at once.
        int count = Math.Min(buffer.Length, bytes.Length - _read);
        bytes.AsMemory(_read, count).CopyTo(buffer);
        _read += count;
        bool isWhole = _read == bytes.Length;
        if (isWhole)
        {
            _arrived.Dequeue();
            _read = 0;
        }

        return new(count, type, isWhole);
    }

    public override async Task<WebSocketReceiveResult> ReceiveAsync(ArraySegment<byte> buffer, CancellationToken stop)
    {
        var piece = await ReceiveAsync(buffer.AsMemory(), stop);
        return new(piece.Count, piece.MessageType, piece.EndOfMessage);
    }

    public override Task SendAsync(ArraySegment<byte> buffer, WebSocketMessageType type, bool isWhole, CancellationToken stop)
    {
        // The bytes are copied, since the caller may reuse its buffer as soon as the task is done.
        send(new([.. buffer], type));
        return Task.CompletedTask;
    }

    public override Task CloseOutputAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) =>
        SendAsync(ArraySegment<byte>.Empty, WebSocketMessageType.Close, true, stop);

    public override Task CloseAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) =>
        CloseOutputAsync(status, text, stop);

    /// <summary>
    /// Both ends learn of the loss: the other through the delegate, this one through its own queue,
    /// which also ends a receive that is waiting.
    /// </summary>
    public override void Abort()
    {
        _state = WebSocketState.Aborted;
        send(Frame.Loss);
        Deliver(Frame.Loss);
    }

    public override void Dispose() => Abort();
}
