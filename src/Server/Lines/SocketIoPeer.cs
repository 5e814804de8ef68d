using System.Net.WebSockets;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Wire;

namespace Server;

/// <summary>The Socket.IO side of one connection: opening, pings, frames. It knows no account and no event.</summary>
sealed class SocketIoPeer(WebSocket socket, TimeProvider time, Action<Action> post)
{
    const int MostUnhandled = 64;
    const int BytesOfUsualEvent = 1024;
    const int MostUnsent = 1000;

    static readonly TimeSpan Breather = TimeSpan.FromMilliseconds(20);
    static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(10);
    static readonly TimeSpan PingTimeout = TimeSpan.FromSeconds(10);
    static readonly TimeSpan TimeForLastFrames = TimeSpan.FromSeconds(1);

    readonly Channel<ReadOnlyMemory<byte>> _outbox = Channel.CreateUnbounded<ReadOnlyMemory<byte>>();
    readonly string _id = Guid.NewGuid().ToString("N");
    int _unhandled;

    /// <summary>Ends when the client leaves, is lost or falls silent. The callbacks come through <c>post</c>.</summary>
    public async Task RunAsync(Action joined, Action<Packet> heard, CancellationToken stop)
    {
        using var patience = new CancellationTokenSource(PingInterval + PingTimeout, time);
        using var stopping = stop.Register(patience.Cancel);
        using var pings = time.CreateTimer(_ => Write(PacketKind.Ping), null, PingInterval, PingInterval);
        var sending = Packets.SendAllAsync(socket, _outbox.Reader, patience.Token);
        Write(PacketKind.Open, body: Opening());
        try
        {
            await ReadAsync(joined, heard, patience);
        }
        catch (Exception lost) when (lost is WebSocketException or OperationCanceledException or IOException or ObjectDisposedException)
        {
            // Lost, silent or gone: the end is the same.
        }

        _outbox.Writer.TryComplete();
        patience.CancelAfter(TimeForLastFrames);
        await sending;
    }

    public void Emit(string name, JsonObject payload) => _outbox.Writer.TryWrite(Packets.Write(PacketKind.Event, null, json =>
    {
        json.WriteStartArray();
        json.WriteStringValue(name);
        payload.WriteTo(json);
        json.WriteEndArray();
    }));

    public void Acknowledge(int id, JsonObject answer) => Write(PacketKind.Ack, id, new JsonArray(answer));

    /// <summary>After a goodbye a client does not come back by itself; after a bare close it does.</summary>
    public void Close(bool withGoodbye)
    {
        if (withGoodbye)
            Write(PacketKind.Disconnect);
        _outbox.Writer.TryComplete();
    }

    async Task ReadAsync(Action joined, Action<Packet> heard, CancellationTokenSource patience)
    {
        var reader = new FrameReader(socket);
        bool hasJoined = false;
        while (await reader.ReadAsync(patience.Token) is { } frame)
        {
            patience.CancelAfter(PingInterval + PingTimeout);
            var packet = Packets.Read(frame.Span);
            switch (packet.Kind)
            {
                case PacketKind.Disconnect or PacketKind.Close:
                    return;
                case PacketKind.Connect when !hasJoined:
                    hasJoined = true;
                    Write(PacketKind.Connect, body: new JsonObject { ["sid"] = _id });
                    post(joined);
                    break;
                case PacketKind.Event when hasJoined:
                    HandOver(packet, heard, weight: 1 + frame.Length / BytesOfUsualEvent);
                    break;
            }

            // A flood must not keep the others' turns waiting, and a client that never reads goes unheard until it counts as silent.
            while (Volatile.Read(ref _unhandled) >= MostUnhandled || _outbox.Reader.Count >= MostUnsent)
                await Task.Delay(Breather, time, patience.Token);
        }
    }

    void HandOver(Packet packet, Action<Packet> heard, int weight)
    {
        Interlocked.Add(ref _unhandled, weight);
        post(() =>
        {
            Interlocked.Add(ref _unhandled, -weight);
            heard(packet);
        });
    }

    JsonObject Opening() => new()
    {
        ["sid"] = _id,
        ["upgrades"] = new JsonArray(),
        ["pingInterval"] = (int)PingInterval.TotalMilliseconds,
        ["pingTimeout"] = (int)PingTimeout.TotalMilliseconds,
        ["maxPayload"] = FrameReader.LargestFrame,
    };

    void Write(PacketKind kind, int? id = null, JsonNode? body = null) =>
        _outbox.Writer.TryWrite(Packets.Write(kind, id, body is null ? null : json => body.WriteTo(json)));
}
