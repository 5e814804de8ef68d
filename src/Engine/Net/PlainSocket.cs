using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;
using Wire;

namespace Engine;

/// <summary>A plain WebSocket. Each frame is a JSON object that names its event: ours go as text, the server's come as binary.</summary>
public sealed class PlainSocket(GameLoop loop, Func<CancellationToken, Task<WebSocket>> dial, Handlers handlers)
    : SocketClient(loop, dial, handlers)
{
    /// <summary>False while not connected: nothing is kept.</summary>
    public bool Send(string json) => Write(Encoding.UTF8.GetBytes(json));

    protected override async Task<Ending> TalkAsync(
        FrameReader reader, ChannelWriter<ReadOnlyMemory<byte>> outbox, CancellationTokenSource timeout)
    {
        timeout.CancelAfter(Timeout.InfiniteTimeSpan);
        Join(outbox);
        while (await reader.ReadAsync(timeout.Token) is { } frame)
        {
            var message = reader.IsBinary ? Payload.Parse(frame.Span) : default;
            if (message[Packets.EventNameKey].Text is { } name)
                Post(() => Hear(name, message), frame.Length);
        }

        return new(TriesAgain: true, "transport close");
    }
}
