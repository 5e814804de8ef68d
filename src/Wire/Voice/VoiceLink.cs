using System.Buffers;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Wire;

/// <summary>
/// Either end of a connection to the voice relay. Any thread may send, and none ever waits. On a slow line pictures give way:
/// the next one is sent only when the earlier ones were confirmed, so they never pile up in front of the voice.
/// </summary>
public sealed class VoiceLink(WebSocket socket, TimeProvider time)
{
    const int MostUnconfirmedPictures = 2;
    const int MostUnsentForSound = 400;
    const int MostUnsent = 1000;
    const int FullMessage = 32_000;
    const int LargestMessage = 64 * 1024;

    static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(2);
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(8);
    static readonly TimeSpan TimeForLastFrames = TimeSpan.FromSeconds(1);

    readonly Channel<VoiceFrame> _outbox = Channel.CreateBounded<VoiceFrame>(MostUnsent);
    readonly Lock _pictures = new();
    int _unconfirmedPictures;
    volatile bool _isClosed;

    /// <summary>So long it waits before each message, that many voices share one. That halves the work for a full room.</summary>
    public TimeSpan TimeToGather { get; set; }

    /// <summary>The other end has all that was sent before the last picture. It confirms nothing else.</summary>
    public bool IsConfirmed => Volatile.Read(ref _unconfirmedPictures) == 0;

    /// <inheritdoc cref="FrameReader.Pause"/>
    public Func<ValueTask>? Pause { get; set; }

    /// <summary>Sound and pictures that the line can't take are dropped. Nothing else is: the connection ends instead.</summary>
    public void Send(VoiceFrame frame)
    {
        if (frame.IsSound && _outbox.Reader.Count >= MostUnsentForSound)
            return;
        if (frame.Kind == VoiceFrameKind.Picture && !TryCountPicture(+1))
            return;
        if (!_outbox.Writer.TryWrite(frame))
            Close();
    }

    /// <summary>What waits is still sent; nothing more is received.</summary>
    public void Close()
    {
        _isClosed = true;
        _outbox.Writer.TryComplete();
    }

    /// <summary>Ends when either side closes, or the other is lost, falls silent or sends nonsense.</summary>
    public async Task RunAsync(Action<VoiceFrame> received, CancellationToken stop)
    {
        using var timeout = new CancellationTokenSource(LongestSilence, time);
        using var stopping = stop.Register(timeout.Cancel);
        using var ending = timeout.Token.Register(Close);
        using var pings = time.CreateTimer(_ => Send(new(VoiceFrameKind.Ping)), null, PingInterval, PingInterval);
        var sending = UntilLostAsync(SendAllAsync(timeout.Token));
        try
        {
            await UntilLostAsync(ReceiveAllAsync(received, timeout));
        }
        finally
        {
            Close();
            timeout.CancelAfter(TimeForLastFrames);
            await sending;
        }
    }

    static async Task UntilLostAsync(Task talking)
    {
        try
        {
            await talking;
        }
        catch (Exception lost) when (lost is WebSocketException or OperationCanceledException or IOException
            or ObjectDisposedException or InvalidDataException)
        {
            // Whatever the reason, the end is the same.
        }
    }

    async Task ReceiveAllAsync(Action<VoiceFrame> received, CancellationTokenSource timeout)
    {
        var reader = new FrameReader(socket) { Limit = LargestMessage, Pause = Pause };
        while (await reader.ReadAsync(timeout.Token) is { } message)
        {
            if (!_isClosed)
                timeout.CancelAfter(LongestSilence);
            Unpack(message.Span, received);
        }
    }

    void Unpack(ReadOnlySpan<byte> message, Action<VoiceFrame> received)
    {
        while (!message.IsEmpty && !_isClosed)
        {
            var frame = VoiceFrame.Take(ref message);
            if (frame.Kind == VoiceFrameKind.PictureReceived)
                TryCountPicture(-1);
            received(frame);
            if (frame.Kind == VoiceFrameKind.Picture)
                Send(new(VoiceFrameKind.PictureReceived));
        }
    }

    async Task SendAllAsync(CancellationToken stop)
    {
        var message = new ArrayBufferWriter<byte>();
        // Without the token a wait takes no memory, and a room of hundreds has thousands each second.
        while (await _outbox.Reader.WaitToReadAsync(CancellationToken.None))
        {
            if (TimeToGather > TimeSpan.Zero)
                await Task.Delay(TimeToGather, time, stop);
            message.ResetWrittenCount();
            while (message.WrittenCount < FullMessage && _outbox.Reader.TryRead(out var frame))
                frame.WriteTo(message);
            await socket.SendAsync(message.WrittenMemory, WebSocketMessageType.Binary, true, stop);
        }

        await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, stop);
    }

    bool TryCountPicture(int change)
    {
        lock (_pictures)
        {
            if (_unconfirmedPictures + change is < 0 or > MostUnconfirmedPictures)
                return false;
            _unconfirmedPictures += change;
            return true;
        }
    }
}
