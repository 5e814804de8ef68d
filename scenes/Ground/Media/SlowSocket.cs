/*
 * Wraps a WebSocket and holds back what passes through it, by the clock it is given, for as long
 * as the bytes would take at the set rate. Received pieces are held after they are read, and sent
 * ones wait in a queue before they go out. The two directions do not slow each other.
 */
using System.Net.WebSockets;

namespace Scenes;

/// <summary>A line that carries only so many bits a second each way. Like a real one it takes whatever it is given, and is late.</summary>
sealed class SlowSocket(WebSocket line, int bitsASecond, TimeProvider time) : WebSocket
{
    /// <summary>
    /// The last send in the queue. Each new one awaits it, which keeps the order and adds up the
    /// delays.
    /// </summary>
    Task _sending = Task.CompletedTask;

    public override WebSocketCloseStatus? CloseStatus => line.CloseStatus;

    public override string? CloseStatusDescription => line.CloseStatusDescription;

    public override WebSocketState State => line.State;

    public override string? SubProtocol => line.SubProtocol;

    public override async ValueTask<ValueWebSocketReceiveResult> ReceiveAsync(Memory<byte> buffer, CancellationToken stop)
    {
        var piece = await line.ReceiveAsync(buffer, stop);
        await CarryAsync(piece.Count);
        return piece;
    }

    public override Task<WebSocketReceiveResult> ReceiveAsync(ArraySegment<byte> buffer, CancellationToken stop) =>
        throw new NotSupportedException();

    public override Task SendAsync(ArraySegment<byte> buffer, WebSocketMessageType type, bool isWhole, CancellationToken stop)
    {
        // The bytes are copied, since the caller is told at once that the send is done and may
        // reuse its buffer.
        _sending = SendAfterAsync(_sending, [.. buffer], type);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Queued like data, so the close goes out after everything sent before it.
    /// </summary>
    public override Task CloseOutputAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) =>
        SendAsync(ArraySegment<byte>.Empty, WebSocketMessageType.Close, true, stop);

    public override Task CloseAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) =>
        CloseOutputAsync(status, text, stop);

    public override void Abort() => line.Abort();

    public override void Dispose() => line.Dispose();

    async Task SendAfterAsync(Task earlier, byte[] bytes, WebSocketMessageType type)
    {
        await earlier;
        await CarryAsync(bytes.Length);
        await line.SendAsync(new ArraySegment<byte>(bytes), type, true, CancellationToken.None);
    }

    /// <summary>
    /// At 8000 bits a second, 1000 bytes take one second, and two such sends made together leave
    /// after one and two seconds.
    /// </summary>
    Task CarryAsync(int bytes) => Task.Delay(TimeSpan.FromSeconds(8.0 * bytes / bitsASecond), time);
}
