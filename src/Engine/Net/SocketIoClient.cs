using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Threading.Channels;
using Wire;

namespace Engine;

/// <summary>A connection that speaks Socket.IO.</summary>
public sealed class SocketIoClient : SocketClient
{
    /// <summary>Between two answers to pings. Those that come sooner are a flood.</summary>
    static readonly TimeSpan ShortestPause = TimeSpan.FromSeconds(.1);

    readonly TimeProvider _time;
    readonly ConcurrentDictionary<int, Action<Payload>> _acks = [];
    readonly Valve _valve;
    long _lastPong;

    /// <summary>The server names what it has handled, so an event that wants no acknowledgement tells its number too.</summary>
    bool _isCounted;

    internal SocketIoClient(GameLoop loop, Func<CancellationToken, Task<WebSocket>> dial, Handlers handlers)
        : base(loop, dial, handlers)
    {
        _time = loop.Time;
        _valve = new(_time, Post);
        Disconnected += _ => _acks.Clear();
    }

    /// <summary>After this long without a word from the server the line is taken for dead.</summary>
    public TimeSpan LongestSilence { get; private set; } = ConnectTimeout;

    /// <summary>The number of the last event that went out. Claims have numbers of their own.</summary>
    public int LastSent { get; private set; }

    /// <summary>The number of the last event that the server had handled when it wrote what is heard now. Null: it doesn't tell.</summary>
    public int? LastHandled { get; private set; }

    /// <summary>
    /// False while not connected, or while the server takes nothing: nothing is kept. The acknowledgement comes at most once, and never
    /// after a loss.
    /// </summary>
    /// <param name="ackId">A claim's own number. Other events are counted.</param>
    public bool Emit(string name, string text, Action<Payload>? ack = null, int? ackId = null)
    {
        if (!IsConnected)
            return false;

        int id = ackId ?? ++LastSent;
        if (ack is not null)
            _acks[id] = ack;
        bool isOut = Write(Packets.Write(PacketKind.Event, ack is null ? null : id, json =>
        {
            json.WriteStartArray();
            json.WriteStringValue(name);
            json.WriteStringValue(text);
            if (ack is null && _isCounted)
                json.WriteNumberValue(id);
            json.WriteEndArray();
        }));
        if (!isOut)
            _acks.TryRemove(id, out _);
        return isOut;
    }

    protected override void SayGoodbye() => Write(Packets.Write(PacketKind.Disconnect));

    protected override async Task<Ending> TalkAsync(
        FrameReader reader, ChannelWriter<ReadOnlyMemory<byte>> outbox, CancellationTokenSource timeout)
    {
        bool hasJoined = false;
        while (await reader.ReadAsync(timeout.Token) is { } frame)
        {
            var (kind, id, body) = reader.IsBinary ? new(PacketKind.Unreadable, null, default) : Packets.Read(frame.Span);
            switch (kind)
            {
                case PacketKind.Open:
                    LongestSilence = TimeSpan.FromMilliseconds(body.NeedInt("pingInterval") + body.NeedInt("pingTimeout"));
                    outbox.TryWrite(Packets.Write(PacketKind.Connect));
                    break;
                case PacketKind.Connect when !hasJoined:
                    hasJoined = true;
                    Join(outbox);
                    break;
                case PacketKind.Ping when _time.GetElapsedTime(_lastPong) >= ShortestPause:
                    _lastPong = _time.GetTimestamp();
                    outbox.TryWrite(Packets.Write(PacketKind.Pong));
                    break;
                case PacketKind.Event when body[0].Text is { } name:
                    _valve.Take(name, frame.Length, () =>
                    {
                        LastHandled = body[2].Int;
                        _isCounted |= LastHandled is not null;
                        Hear(name, body[1]);
                    });
                    break;
                case PacketKind.Ack when id is { } answered && _acks.ContainsKey(answered):
                    Post(() => Acknowledge(answered, body[0]), frame.Length);
                    break;
                case PacketKind.Disconnect:
                    return new(TriesAgain: false, "io server disconnect");
                case PacketKind.Refused:
                    return new(TriesAgain: false, body["message"].Text ?? "refused");
            }

            if (hasJoined)
                timeout.CancelAfter(LongestSilence);
        }

        return new(TriesAgain: true, "transport close");
    }

    void Acknowledge(int id, Payload argument)
    {
        if (_acks.TryRemove(id, out var ack))
            Guard(() => ack(argument));
    }
}
