namespace Game;

public enum Connected
{
    NotConnected,
    Connected,
}

/// <summary>When an event went out: on which line, and as which event there.</summary>
public readonly record struct Sending(int line, int number)
{
    public bool isBefore(Sending other) => line == other.line && number < other.number;
}

/// <summary>The one connection to the game server. Every login makes a new connection object, and only one of them is ever open.</summary>
public sealed partial class Socketconnection : Component
{
    public const string deviceOS = "android";
    public const string version = "1.0.0";

    public static Socketconnection connection { get; private set; } = null!;

    SocketIoClient? Manager;
    int lines;

    /// <summary>The game server's base address, without a slash at its end. Empty while the local server is still starting.</summary>
    public string defaultURL => Client.settings.serverAddress().TrimEnd('/');

    public Connected connected => Manager is { IsConnected: true } ? Connected.Connected : Connected.NotConnected;

    /// <summary>In seconds. A dead line is found out by then.</summary>
    public double longestSilence => Manager?.LongestSilence.TotalSeconds ?? 0;

    /// <summary>The socket is up and the server has accepted the token on it.</summary>
    public bool isAuthenticated { get; private set; }

    /// <summary>Whether this server names the last event that it had handled with each that it writes.</summary>
    public bool tellsWhatItHasHandled { get; private set; }

    public Sending lastSending => new(lines, Manager?.LastSent ?? 0);

    /// <summary>What the server had handled when it wrote what is being heard.</summary>
    public Sending lastHandled => new(lines, Manager?.LastHandled ?? 0);

    internal static void create() => connection = GameLoop.AddForRun(new Socketconnection());

    /// <summary>A hub hears this and every later connection, also after a restart in place, for as long as it lives.</summary>
    public void listen(Component hub, IEnumerable<(string name, Action<Payload> handler)> table) => tracker.handlers.Listen(hub, table);

    /// <summary>
    /// Whether the server wrote what is being heard before it had handled that event, so that it can't be an answer to it.
    /// Null: this server doesn't tell. On a new line nothing comes from before.
    /// </summary>
    public bool? isOlderThan(Sending sent) =>
        sent.line != lines ? false : Manager?.LastHandled is { } handled ? handled < sent.number : null;

    /// <summary>The line on which that event went out still stands, so that an answer may come.</summary>
    public bool isOnLine(Sending sent) => isAuthenticated && sent.line == lines;

    /// <summary>Whether what is being heard can answer that event. Null: that has not gone out yet.</summary>
    public bool mayAnswer(Sending? asked) => asked is { } sent && isOnLine(sent) && isOlderThan(sent) != true;

    /// <summary>Sends at once, past the queue. False when the server would not hear it: nothing is kept then.</summary>
    /// <remarks>Every event asks for an acknowledgement: a server may give it without looking whether one is wanted.</remarks>
    public bool emit(string eventname, string data, Action<Payload>? onAck = null, int? ackId = null) =>
        isAuthenticated && Manager!.Emit(eventname, data, answer => onAck?.Invoke(answer), ackId);

    public void disconnectSocket()
    {
        Manager?.Dispose();
        Manager = null;
        authTimer?.Stop();
    }

    protected override void Created() => listen(this,
    [
        ("tokenRejected", onTokenRejected),
        ("tokenAuthenticated", onTokenAuthenticated),
        ("multipleConnectionsDetected", onMultipleConnectionsDetected),
        ("boardStateSent", onBoardNews),
        ("waitingForTeamMember", onBoardNews),
    ]);

    protected override void Started() => checkuserGuestLoginState();

    protected override void Update(float seconds) => updateConnectingTimer(seconds);

    /// <summary>A line to another machine can die during sleep without either end being told.</summary>
    protected override void Resumed()
    {
        if (!Checkinternetconnectivity.isServerOnThisMachine)
            reconnect();
    }

    protected override void Destroyed() => disconnectSocket();

    void connecttoServer()
    {
        disconnectSocket();
        Manager = Device.Web.SocketTo(() => defaultURL, handshake(), tracker.handlers);
        Manager.Connected += onConnect;
        Manager.Disconnected += onDisconnect;
        Manager.Error += onError;
        Manager.GaveUp += loginAgainAfterRefusal;
        Manager.Open();
    }

    void onConnect()
    {
        lines++;
        callOnce("socket_connected");
        tracker.onConnect();
        authTimer?.Stop();
        authTimer = After(longestWaitForAcceptance, loginAgainAfterRefusal);
    }

    void onError(SocketErrorKind kind, string reason)
    {
        if (kind == SocketErrorKind.Internal)
            noteFailure(defaultURL, reason);
        tracker.OnError(kind);
    }

    void onDisconnect(string reason)
    {
        if (isAuthenticated)
            forgetFailure();
        isAuthenticated = false;
        authTimer?.Stop();
        tracker.disconnectOccureInSocket = true;
        state.takeBackUnacknowledged();
    }
}
