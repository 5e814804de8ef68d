using System.Net.WebSockets;

namespace Ground;

/// <summary>The other side has its next frame ready at any time, and falls silent after the last.</summary>
/// <param name="reads">Or nothing that is sent to it ever gets there.</param>
public sealed class FloodingSocket(WebSocketMessageType type, IReadOnlyList<byte[]> frames, bool reads = true) : WebSocket
{
    /// <summary>How many frames have been taken off the line.</summary>
    public int Taken { get; private set; }

    /// <summary>How many frames were sent to it.</summary>
    public int Heard { get; private set; }

    public bool IsEmpty => Taken == frames.Count;

    public override WebSocketCloseStatus? CloseStatus => null;

    public override string? CloseStatusDescription => null;

    public override WebSocketState State => WebSocketState.Open;

    public override string? SubProtocol => null;

    public override Task<WebSocketReceiveResult> ReceiveAsync(ArraySegment<byte> buffer, CancellationToken stop) =>
        throw new NotSupportedException();

    public override async ValueTask<ValueWebSocketReceiveResult> ReceiveAsync(Memory<byte> buffer, CancellationToken stop)
    {
        if (IsEmpty)
            await Until(stop);
        byte[] bytes = frames[Taken++];
        bytes.CopyTo(buffer);
        return new(bytes.Length, type, endOfMessage: true);
    }

    public override Task SendAsync(ArraySegment<byte> buffer, WebSocketMessageType kind, bool isWhole, CancellationToken stop)
    {
        Heard++;
        return reads ? Task.CompletedTask : Until(stop);
    }

    public override Task CloseOutputAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) => Task.CompletedTask;

    public override Task CloseAsync(WebSocketCloseStatus status, string? text, CancellationToken stop) => Task.CompletedTask;

    public override void Abort()
    {
    }

    public override void Dispose()
    {
    }

    static Task Until(CancellationToken stop)
    {
        var end = new TaskCompletionSource();
        stop.Register(() => end.TrySetCanceled(stop));
        return end.Task;
    }
}
