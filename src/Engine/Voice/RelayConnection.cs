/*
 * Runs one background loop that gets a ticket over HTTP, opens a socket with it and lets a
 * VoiceLink pass each frame to Receive until the connection ends. An attempt that leaves a reason
 * in _end stops the loop, and any other outcome leads to a pause and a new attempt. The peers are
 * touched by that loop's work alone and last for one connection, while news for the listener is
 * posted to the game's thread through Tell. Open starts the loop, and Dispose lets it run out.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Engine;

/// <summary>What a <see cref="RelayConnection"/> tells, always on the game's thread.</summary>
interface IRelayListener
{
    void OnWelcome();

    void OnJoined(VoicePeer peer);

    void OnLeft(VoicePeer peer);

    void OnText(VoicePeer peer, string text);

    /// <summary>
    /// Comes after each failed attempt, also before any welcome. The peers of the lost connection
    /// are gone by then without an OnLeft for each.
    /// </summary>
    void OnLost();

    /// <summary>
    /// Comes instead of OnLost, and no attempt follows.
    /// </summary>
    void OnEnded(VoiceRoomState reason);
}

/// <summary>
/// Fetches a ticket, talks to the relay, and does both again after a loss, all off the game's thread. Sound and pictures go
/// straight to their peer. After <see cref="Dispose"/> the listener hears nothing more.
/// </summary>
sealed class RelayConnection(GameLoop loop, Web web, VoiceAddress address, IRelayListener listener) : IDisposable
{
    static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);
    static readonly TimeSpan FarewellTime = TimeSpan.FromSeconds(1);
    static readonly double[] SecondsBetweenAttempts = [.25, .5, 1, 2];

    /// <summary>The liveliest club has fewer. No others are heard of.</summary>
    const int MostPeers = 1000;

    /// <summary>Where more are, no faces are shown.</summary>
    const int MostFaces = 10;

    /// <summary>
    /// Starts without a deadline but with the loop's clock, so that the CancelAfter in Dispose is
    /// measured by that clock.
    /// </summary>
    readonly CancellationTokenSource _stop = new(Timeout.InfiniteTimeSpan, loop.Time);
    readonly Pace _pace = new(loop.Thread);
    readonly Dictionary<ushort, VoicePeer> _peers = [];
    volatile VoiceLink? _link;
    volatile bool _isDisposed;
    VoiceRoomState? _end;
    /// <summary>
    /// Attempts that failed since the last welcome; it picks the next pause.
    /// </summary>
    int _failures;

    /// <inheritdoc cref="VoiceLink.IsConfirmed"/>
    public bool IsConfirmed => _link is { IsConfirmed: true };

    public void Open() => loop.Background(RunAsync);

    /// <summary>From any thread. Without a connection the frame is dropped.</summary>
    public void Send(VoiceFrame frame) => _link?.Send(frame);

    /// <summary>What was sent before still goes out.</summary>
    public void Dispose()
    {
        // Set before the link closes, so that the loop doesn't take the end of the connection for
        // a loss and try again.
        _isDisposed = true;
        var link = _link;
        link?.Close();
        _stop.CancelAfter(link is null ? TimeSpan.Zero : FarewellTime);
    }

    /// <summary>The codec's first use takes a tenth of a second, which would tear a hole into the sound.</summary>
    static void WarmUpCodec()
    {
        byte[] packet = new Opus.Encoder().Encode(new short[Opus.PacketSamples]);
        new Opus.Decoder(Opus.SamplesASecond).Decode(packet, new float[Opus.PacketSamples]);
    }

    async Task<bool> RunAsync()
    {
        WarmUpCodec();
        while (!_isDisposed)
        {
            await AttemptAsync();
            if (_end is { } reason)
            {
                Tell(() => listener.OnEnded(reason));
                break;
            }

            Tell(listener.OnLost);
            // The last pause repeats: the failures wait .25, .5, 1, 2 and then 2 seconds again,
            // until a welcome sets the count back to 0.
            double pause = SecondsBetweenAttempts[Math.Min(_failures++, SecondsBetweenAttempts.Length - 1)];
            await Task.Delay(TimeSpan.FromSeconds(pause), loop.Time);
        }

        return true;
    }

    async Task AttemptAsync()
    {
        // The address is asked within the try too, so a fault there counts as a failed attempt and
        // doesn't end the loop.
        try
        {
            string server = address.Server().TrimEnd('/');
            // Dispose may have come while the ticket was on its way, when there was no link yet
            // that it could close.
            if (await FetchTicketAsync(server) is { } ticket && !_isDisposed)
                await TalkAsync(server, ticket);
        }
        catch (Exception fault)
        {
            if (!_isDisposed)
                Log.Once($"The voice relay was not reached: {Reasons.Of(fault)}");
        }

        // From here on Send drops its frames. Sender numbers hold for one connection only, so the
        // next one starts with no peers.
        _link = null;
        _peers.Clear();
    }

    async Task<string?> FetchTicketAsync(string server)
    {
        var request = new JsonObject { ["accessToken"] = address.AccessToken(), ["room"] = address.Room };
        var answer = await web.SendAsync(new($"{server}/voice/ticket") { Body = request.ToJsonString() });
        string? ticket = answer.IsOk ? answer.Json["ticket"].Text : null;
        // Only these answers are final. Others, such as a 500, leave _end null, so the loop tries
        // again.
        if (answer.Status is 401 or 403)
            _end = VoiceRoomState.Refused;
        else if (answer.Status is 404 or 405 or 501 || (answer.IsOk && ticket is null))
            _end = VoiceRoomState.Unavailable;
        return ticket;
    }

    async Task TalkAsync(string server, string ticket)
    {
        // Limits the opening of the socket only; the talk afterwards runs on _stop alone. Dispose
        // cancels the opening as well, through the registration.
        using var timeout = new CancellationTokenSource(ConnectTimeout, loop.Time);
        using var stopping = _stop.Token.Register(timeout.Cancel);
        using var socket = await web.OpenSocketAsync(new($"{server}/voice?ticket={Uri.EscapeDataString(ticket)}"), timeout.Token);
        var link = new VoiceLink(socket, loop.Time) { Pause = _pace.KeepAsync };
        _link = link;
        var texts = new Valve(loop.Time, Tell);
        await link.RunAsync(frame => Receive(frame, texts), _stop.Token);
    }

    void Receive(VoiceFrame frame, Valve texts)
    {
        switch (frame.Kind)
        {
            case VoiceFrameKind.Welcome:
                _failures = 0;
                Tell(listener.OnWelcome);
                break;
            case VoiceFrameKind.Goodbye:
                // Set before the link closes, so that the loop finds a reason and doesn't connect
                // again.
                _end = VoiceRoomState.SentAway;
                _link?.Close();
                break;
            case VoiceFrameKind.Joined:
                AddPeer(frame);
                break;
            case VoiceFrameKind.Sound or VoiceFrameKind.LastSound:
                _peers.GetValueOrDefault(frame.Sender)?.Voice.Add(frame);
                break;
            // With 11 peers no case matches a picture, and it is dropped.
            case VoiceFrameKind.Picture when _peers.Count <= MostFaces:
                _peers.GetValueOrDefault(frame.Sender)?.Picture.Put(frame.Data.Span);
                break;
            case VoiceFrameKind.Text when _peers.TryGetValue(frame.Sender, out var writer):
                texts.Take("text", frame.Data.Length, () => listener.OnText(writer, frame.Text));
                break;
            case VoiceFrameKind.Left:
                RemovePeer(frame.Sender);
                break;
        }
    }

    void AddPeer(VoiceFrame frame)
    {
        // A number that is already taken keeps its peer. One turned away at the limit has no
        // entry, so its later frames are dropped.
        if (_peers.Count == MostPeers || _peers.ContainsKey(frame.Sender))
            return;

        var peer = new VoicePeer(frame.Text, loop.Time);
        _peers.Add(frame.Sender, peer);
        Tell(() => listener.OnJoined(peer));
    }

    void RemovePeer(ushort number)
    {
        // An unknown number is passed over, so OnLeft only follows an OnJoined.
        if (_peers.Remove(number, out var peer))
            Tell(() => listener.OnLeft(peer));
    }

    void Tell(Action news, int bytes = 0)
    {
        _pace.Count(bytes);
        loop.Thread.Post(() =>
        {
            // Asked when the news is delivered, not when it is posted, since Dispose may come
            // while it still waits in the queue.
            if (!_isDisposed)
                news();
        });
    }
}
