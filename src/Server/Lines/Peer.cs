using System.Buffers;
using System.Net.WebSockets;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Wire;

namespace Server;

/// <summary>An event as it came in. With an id it wants an acknowledgement.</summary>
/// <param name="PictureBytes">Of its value "image".</param>
/// <param name="OtherBytes">Of all the rest.</param>
readonly record struct Incoming(string Name, Payload Argument, int? Id, int PictureBytes, int OtherBytes)
{
    /// <summary>Its place among all that the client has sent, where that is told.</summary>
    public int? Number { get; init; }

    /// <summary>Its argument came as a text that is no JSON.</summary>
    public bool IsGarbled { get; init; }

    /// <summary>Made beside the loop, as going through a hostile argument takes a while.</summary>
    public static Incoming Read(string? name, Payload argument, int? id)
    {
        int picture = argument["image"].Bytes;
        return new(name ?? "", argument, id, picture, argument.Bytes - picture);
    }
}

/// <summary>One connection of any line: sending, leaving, time limits and back pressure. It knows no account and no event.</summary>
abstract class Peer(WebSocket socket, TimeProvider time, Action<Action> post, CrowdLimit<Peer>? largeFrames = null)
{
    /// <summary>Twice what any event may bring, so that one a little too large is still refused in words.</summary>
    protected const int LargestFrame = 2 * Pictures.LargestEvent;

    const int LargestFrameOfStranger = 64 * 1024;
    const int MostUnhandled = 64;
    const int BytesOfUsualEvent = 1024;

    /// <summary>No client of the game sends any, and reading it takes longer than an event. After the second in a row comes a pause.</summary>
    const int WeightOfNonsense = MostUnhandled - 1;

    /// <summary>In bytes. From here on the client is not listened to. When many times as much waits, it is cut off.</summary>
    const int MostUnsent = 128 * 1024;

    const int TimesToCutOff = 16;

    /// <summary>What the smallest frame takes in memory.</summary>
    const int BytesOfFrame = 128;

    static readonly TimeSpan TimeToJoin = TimeSpan.FromSeconds(20);

    /// <summary>Enough for a busy server to tell somebody why they can't stay.</summary>
    static readonly TimeSpan TimeForLastFrames = TimeSpan.FromSeconds(5);

    static readonly TimeSpan FloodPause = TimeSpan.FromMilliseconds(20);

    readonly CancellationTokenSource _timeout = new(TimeToJoin, time);

    /// <summary>No client sends as many, and a hundred that did would take a whole processor.</summary>
    readonly Allowance _frames = new(time, times: 1000, seconds: 5);

    /// <summary>Over once it has been the client's turn to come in.</summary>
    readonly TaskCompletionSource _turn = new();

    // Null once the connection is over. It takes much memory, and what the client has said may wait for its turn much longer.
    WebSocket? _socket = socket;
    FrameReader? _reader = new(socket) { Limit = LargestFrameOfStranger };
    Channel<Frame>? _outbox = Channel.CreateUnbounded<Frame>();

    volatile bool _isClosing;
    int _unhandled;
    int _unsent;

    /// <inheritdoc cref="Addresses.Caller"/>
    public string? Caller { get; init; }

    /// <summary>The client is ready to be greeted. Both events come through <c>post</c>.</summary>
    public Action? Joined { get; set; }

    public Action<Incoming>? Heard { get; set; }

    /// <summary>The number of the last event that was handled here. What goes out names it, to a client that has asked for that.</summary>
    public int? LastHandled { get; set; }

    /// <summary>So much waits for the client that it had better get nothing more for a moment.</summary>
    public bool IsBehind => Volatile.Read(ref _unsent) >= MostUnsent;

    /// <summary>Nothing more reaches the client. What it has said before may still wait to be done.</summary>
    public bool HasLeft => _isClosing;

    protected bool HasJoined { get; private set; }

    /// <summary>There is nothing to do for a client that was gone before its turn came, unless it has said something.</summary>
    bool HasLeftInSilence => HasLeft && Volatile.Read(ref _unhandled) == 0;

    protected TimeProvider Time => time;

    protected abstract WebSocketMessageType FrameType { get; }

    /// <summary>How long a client that has joined may say nothing.</summary>
    protected abstract TimeSpan LongestSilence { get; }

    /// <summary>Ends when the client leaves, is lost, falls silent or never joins.</summary>
    public async Task RunAsync(CancellationToken stop)
    {
        using var stopping = stop.Register(_timeout.Cancel);
        var sending = Packets.SendAllAsync(_socket!, _outbox!.Reader, SendAsync, _timeout.Token);
        using var opened = Open();
        _reader!.LargeFrameBegun = () => largeFrames?.Begin(this, Caller);
        try
        {
            await ReadAsync();
        }
        catch (Exception lost) when (lost is WebSocketException or OperationCanceledException or IOException or ObjectDisposedException)
        {
            // Lost, silent or gone: the end is the same.
        }

        largeFrames?.End(this);
        Close(withGoodbye: false);
        await sending;
        (_socket, _reader, _outbox) = (null, null, null);
    }

    public void Post(Action action) => post(action);

    /// <summary>The token is good: from now on the client may send large frames.</summary>
    public virtual void Admit() => _reader?.Limit = LargestFrame;

    public void Emit(string name, JsonNode payload) => Emit(EventOf(name, payload));

    /// <param name="written">From <see cref="EventOf"/>, by this or another connection of the same line.</param>
    public void Emit(ReadOnlyMemory<byte> written) => Write(new Frame(written, EndOfEvent));

    /// <summary>
    /// An event up to its <see cref="EndOfEvent"/>. One that goes to many is written once, and takes memory once, however long they leave
    /// it unread.
    /// </summary>
    public abstract ReadOnlyMemory<byte> EventOf(string name, JsonNode payload);

    public virtual void Acknowledge(int id, JsonObject answer)
    {
    }

    /// <summary>What waits is still sent. After a goodbye a client does not come back by itself; after a bare close it does.</summary>
    public virtual void Close(bool withGoodbye)
    {
        if (_isClosing)
            return;

        _isClosing = true;
        _outbox?.Writer.TryComplete();
        _timeout.CancelAfter(TimeForLastFrames);
    }

    /// <summary>At once, and without a word.</summary>
    public void CutOff() => _timeout.Cancel();

    /// <summary>What only this client gets after an event.</summary>
    protected abstract ReadOnlyMemory<byte> EndOfEvent { get; }

    protected void Write(ReadOnlyMemory<byte> frame) => Write(new Frame(frame, End: default));

    /// <summary>Begins the talk. The result is disposed at its end.</summary>
    protected abstract IDisposable? Open();

    /// <summary>False when the client has said goodbye.</summary>
    protected abstract bool Take(ReadOnlySpan<byte> frame);

    /// <summary>From here on it is the line that admits the client or closes the connection.</summary>
    protected void Join()
    {
        HasJoined = true;
        RenewTimeout();
        post(() =>
        {
            _turn.SetResult();
            if (!HasLeftInSilence)
                Joined?.Invoke();
        });
    }

    protected void HandOver(Incoming message)
    {
        int weight = message.Name == "" || message.IsGarbled ? WeightOfNonsense : 1 + (message.PictureBytes + message.OtherBytes) / BytesOfUsualEvent;
        Interlocked.Add(ref _unhandled, weight);
        post(() =>
        {
            Interlocked.Add(ref _unhandled, -weight);
            Heard?.Invoke(message);
        });
    }

    void Write(Frame frame)
    {
        if (Interlocked.Add(ref _unsent, frame.Weight) > TimesToCutOff * MostUnsent + frame.Weight)
            Close(withGoodbye: false);
        _outbox?.Writer.TryWrite(frame);
    }

    /// <summary>Beside the loop, which so never copies a long list for each of its readers.</summary>
    async ValueTask SendAsync(Frame frame)
    {
        byte[] whole = ArrayPool<byte>.Shared.Rent(frame.Length);
        frame.Start.CopyTo(whole);
        frame.End.CopyTo(whole.AsMemory(frame.Start.Length));
        await _socket!.SendAsync(whole.AsMemory(0, frame.Length), FrameType, true, _timeout.Token);
        ArrayPool<byte>.Shared.Return(whole);
        Interlocked.Add(ref _unsent, -frame.Weight);
    }

    async Task ReadAsync()
    {
        while (await _reader!.ReadAsync(_timeout.Token) is { } frame && Take(frame.Span))
        {
            RenewTimeout();

            // Of what a crowd says at the door only the first words are taken, or they would fill the memory.
            if (!_turn.Task.IsCompleted && Volatile.Read(ref _unhandled) > 0)
            {
                await _turn.Task.WaitAsync(_timeout.Token);
                await Task.Yield(); // The loop has other things to do.
            }

            // A flood must not keep the others' turns waiting, and a client that never reads goes unheard until it counts as silent.
            while (Volatile.Read(ref _unhandled) >= MostUnhandled || IsBehind || !_frames.TryUse(this))
                await Task.Delay(FloodPause, time, _timeout.Token);
            largeFrames?.End(this);
        }
    }

    void RenewTimeout()
    {
        if (HasJoined && !_isClosing)
            _timeout.CancelAfter(LongestSilence);
    }

    /// <param name="Start">May lie in the outboxes of many.</param>
    readonly record struct Frame(ReadOnlyMemory<byte> Start, ReadOnlyMemory<byte> End)
    {
        public int Length => Start.Length + End.Length;

        public int Weight => BytesOfFrame + Length;
    }
}
