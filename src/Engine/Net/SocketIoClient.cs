using System.Net.WebSockets;
using System.Threading.Channels;
using Wire;
using Outbox = System.Threading.Channels.ChannelWriter<System.ReadOnlyMemory<byte>>;

namespace Engine;

/// <summary>Internal: transport, handshake, time-out. User: one of the program's own handlers failed.</summary>
public enum SocketErrorKind
{
    Internal,
    User,
}

/// <summary>
/// A Socket.IO connection that comes back by itself, unless the server said goodbye or refused it.
/// All members and events belong to the game's thread; after <see cref="Dispose"/> nothing more arrives.
/// </summary>
public sealed class SocketIoClient(GameLoop loop, Func<CancellationToken, Task<WebSocket>> dial) : IDisposable
{
    static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);
    static readonly TimeSpan FarewellTime = TimeSpan.FromSeconds(1);

    /// <summary>Seconds between attempts. They stay short: a player at a board is back within two seconds of the network.</summary>
    static readonly double[] Pauses = [.25, .5, 1];

    readonly Dictionary<string, List<Action<Payload>>> _handlers = [];
    readonly Dictionary<int, Action<Payload>> _acks = [];
    readonly CancellationTokenSource _stop = new(Timeout.InfiniteTimeSpan, loop.Time);
    Outbox? _outbox;
    int _lastAck;
    int _failures;
    volatile bool _isClosed;

    public event Action? Connected;

    public event Action<string>? Disconnected;

    public event Action<SocketErrorKind, string>? Error;

    /// <summary>The server said goodbye or refused: this object will not connect again.</summary>
    public event Action? GaveUp;

    public bool IsConnected => _outbox is not null;

    public void Open() => loop.Background(RunAsync);

    /// <summary>Adds a handler behind those that the event has already.</summary>
    public void On(string name, Action<Payload> handler)
    {
        if (!_handlers.TryGetValue(name, out var handlers))
            _handlers[name] = handlers = [];
        handlers.Add(handler);
    }

    public void Off(string name, Action<Payload> handler) => _handlers.GetValueOrDefault(name)?.Remove(handler);

    /// <summary>False while not connected: nothing is kept. The acknowledgement comes at most once, and never after a loss.</summary>
    public bool Emit(string name, string text, Action<Payload>? ack = null)
    {
        if (_outbox is null)
            return false;
        if (ack is not null)
            _acks[++_lastAck] = ack;
        return _outbox.TryWrite(Packets.Write(PacketKind.Event, ack is null ? null : _lastAck, json =>
        {
            json.WriteStartArray();
            json.WriteStringValue(name);
            json.WriteStringValue(text);
            json.WriteEndArray();
        }));
    }

    public void Dispose()
    {
        if (_isClosed)
            return;
        _isClosed = true;
        _outbox?.TryWrite(Packets.Write(PacketKind.Disconnect));
        _stop.CancelAfter(IsConnected ? FarewellTime : TimeSpan.Zero);
        Lose("io client disconnect");
    }

    async Task<bool> RunAsync()
    {
        while (!_isClosed)
        {
            var (triesAgain, reason) = await AttemptAsync();
            Post(() =>
            {
                if (IsConnected)
                    Lose(reason);
                else
                    Error?.Invoke(SocketErrorKind.Internal, reason);
                if (!triesAgain && !_isClosed)
                    GaveUp?.Invoke();
            });
            if (!triesAgain)
                return false;
            await Task.Delay(TimeSpan.FromSeconds(Pauses[Math.Min(_failures++, Pauses.Length - 1)]), loop.Time);
        }

        return true;
    }

    async Task<(bool TriesAgain, string Reason)> AttemptAsync()
    {
        var outbox = Channel.CreateUnbounded<ReadOnlyMemory<byte>>();
        using var time = new CancellationTokenSource(ConnectTimeout, loop.Time);
        using var stop = _stop.Token.Register(time.Cancel);
        try
        {
            using var socket = await dial(time.Token);
            return await TalkAsync(socket, outbox, time);
        }
        catch (Exception fault)
        {
            return (true, Web.ReasonOf(fault));
        }
        finally
        {
            outbox.Writer.TryComplete();
        }
    }

    async Task<(bool TriesAgain, string Reason)> TalkAsync(
        WebSocket socket, Channel<ReadOnlyMemory<byte>> outbox, CancellationTokenSource time)
    {
        var reader = new FrameReader(socket);
        var longestSilence = ConnectTimeout;
        bool hasJoined = false;
        _ = Packets.SendAllAsync(socket, outbox.Reader, _stop.Token);
        while (await reader.ReadAsync(time.Token) is { } frame)
        {
            var (kind, id, body) = reader.IsBinary ? new(PacketKind.Unreadable, null, default) : Packets.Read(frame.Span);
            switch (kind)
            {
                case PacketKind.Open:
                    longestSilence = TimeSpan.FromMilliseconds(body.NeedInt("pingInterval") + body.NeedInt("pingTimeout"));
                    outbox.Writer.TryWrite(Packets.Write(PacketKind.Connect));
                    break;
                case PacketKind.Connect when !hasJoined:
                    (hasJoined, _failures) = (true, 0);
                    Post(() => Join(outbox.Writer));
                    break;
                case PacketKind.Ping:
                    outbox.Writer.TryWrite(Packets.Write(PacketKind.Pong));
                    break;
                case PacketKind.Event when body[0].Text is { } name:
                    Post(() => Dispatch(name, body[1]));
                    break;
                case PacketKind.Ack when id is { } answered:
                    Post(() => Acknowledge(answered, body[0]));
                    break;
                case PacketKind.Disconnect:
                    return (false, "io server disconnect");
                case PacketKind.Refused:
                    return (false, body["message"].Text ?? "refused");
            }

            if (hasJoined)
                time.CancelAfter(longestSilence);
        }

        return (true, "transport close");
    }

    void Join(Outbox outbox)
    {
        _outbox = outbox;
        Guard(() => Connected?.Invoke());
    }

    void Lose(string reason)
    {
        if (_outbox is null)
            return;
        _outbox.TryComplete();
        _outbox = null;
        _acks.Clear();
        Guard(() => Disconnected?.Invoke(reason));
    }

    /// <summary>Handlers are looked up here, on the game's thread, so one that the event before registered is found.</summary>
    void Dispatch(string name, Payload argument)
    {
        foreach (var handler in _handlers.GetValueOrDefault(name, []).ToArray())
            Guard(() => handler(argument));
    }

    void Acknowledge(int id, Payload argument)
    {
        if (_acks.Remove(id, out var ack))
            Guard(() => ack(argument));
    }

    void Guard(Action handler)
    {
        try
        {
            handler();
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
            Error?.Invoke(SocketErrorKind.User, fault.Message);
        }
    }

    void Post(Action action) => loop.Thread.Post(() =>
    {
        if (!_isClosed)
            action();
    });
}
