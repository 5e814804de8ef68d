using System.Net.WebSockets;
using System.Threading.Channels;
using Wire;

namespace Engine;

/// <summary>Internal: transport, handshake, time-out. User: one of the program's own handlers failed.</summary>
public enum SocketErrorKind
{
    Internal,
    User,
}

/// <summary>
/// A connection of named events that comes back by itself, unless the server said goodbye or refused it.
/// All members and events belong to the game's thread; after <see cref="Dispose"/> nothing more arrives.
/// </summary>
public abstract class SocketClient(GameLoop loop, Func<CancellationToken, Task<WebSocket>> dial, Handlers handlers) : IDisposable
{
    protected static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);

    /// <summary>In frames. A server that takes nothing more hears nothing more.</summary>
    const int MostUnsent = 1000;

    static readonly TimeSpan TimeForLastFrames = TimeSpan.FromSeconds(1);

    readonly CancellationTokenSource _stop = new(Timeout.InfiniteTimeSpan, loop.Time);
    readonly Pace _pace = new(loop.Thread);
    ChannelWriter<ReadOnlyMemory<byte>>? _outbox;
    int _failures;
    volatile bool _isClosed;

    public event Action? Connected;

    public event Action<string>? Disconnected;

    public event Action<SocketErrorKind, string>? Error;

    /// <summary>The server said goodbye or refused: this object will not connect again.</summary>
    public event Action? GaveUp;

    /// <summary>Seconds between attempts, the last for all further ones. A player at a board is back within two seconds.</summary>
    public IReadOnlyList<double> Pauses { get; set; } = [.25, .5, 1];

    public bool IsConnected => _outbox is not null;

    public void Open() => loop.Background(RunAsync);

    public void Dispose()
    {
        if (_isClosed)
            return;

        _isClosed = true;
        SayGoodbye();
        _stop.CancelAfter(IsConnected ? TimeForLastFrames : TimeSpan.Zero);
        Lose("io client disconnect");
        GC.SuppressFinalize(this);
    }

    /// <summary>Reads one connection to its end, beside the game's thread. <paramref name="timeout"/> ends it when it runs out.</summary>
    protected abstract Task<Ending> TalkAsync(
        FrameReader reader, ChannelWriter<ReadOnlyMemory<byte>> outbox, CancellationTokenSource timeout);

    protected virtual void SayGoodbye()
    {
    }

    /// <summary>False while not connected, or while the server takes nothing: nothing is kept.</summary>
    protected bool Write(ReadOnlyMemory<byte> frame) => _outbox?.TryWrite(frame) == true;

    protected void Join(ChannelWriter<ReadOnlyMemory<byte>> outbox)
    {
        _failures = 0;
        Post(() =>
        {
            _outbox = outbox;
            Guard(() => Connected?.Invoke());
        });
    }

    /// <summary>Handlers are looked up on the game's thread, so one that the event before registered is found.</summary>
    protected void Hear(string name, Payload argument)
    {
        foreach (var handler in handlers.Of(name))
            Guard(() => handler(argument));
    }

    protected void Guard(Action handler)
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

    /// <param name="bytes">Of the frame that the action keeps in memory until then.</param>
    protected void Post(Action action, int bytes = 0)
    {
        _pace.Count(bytes);
        loop.Thread.Post(() =>
        {
            if (!_isClosed)
                action();
        });
    }

    async Task<bool> RunAsync()
    {
        while (!_isClosed)
        {
            var ending = await AttemptAsync();
            Post(() => Report(ending));
            if (!ending.TriesAgain)
                return false;

            await Task.Delay(TimeSpan.FromSeconds(Pauses[Math.Min(_failures++, Pauses.Count - 1)]), loop.Time);
        }

        return true;
    }

    async Task<Ending> AttemptAsync()
    {
        var outbox = Channel.CreateBounded<ReadOnlyMemory<byte>>(MostUnsent);
        using var timeout = new CancellationTokenSource(ConnectTimeout, loop.Time);
        using var stop = _stop.Token.Register(timeout.Cancel);
        try
        {
            using var socket = await dial(timeout.Token);
            _ = Packets.SendAllAsync(
                socket, outbox.Reader, frame => socket.SendAsync(frame, WebSocketMessageType.Text, true, _stop.Token), _stop.Token);
            return await TalkAsync(new FrameReader(socket) { Pause = _pace.KeepAsync }, outbox.Writer, timeout);
        }
        catch (Exception fault)
        {
            return new(TriesAgain: true, Reasons.Of(fault));
        }
        finally
        {
            outbox.Writer.TryComplete();
        }
    }

    void Report(Ending ending)
    {
        if (IsConnected)
            Lose(ending.Reason);
        else
            Error?.Invoke(SocketErrorKind.Internal, ending.Reason);
        if (!ending.TriesAgain && !_isClosed)
            GaveUp?.Invoke();
    }

    void Lose(string reason)
    {
        if (_outbox is null)
            return;

        _outbox.TryComplete();
        _outbox = null;
        Guard(() => Disconnected?.Invoke(reason));
    }

    protected readonly record struct Ending(bool TriesAgain, string Reason);
}
