namespace Game;

/// <summary>What is remembered of the connection for the whole run, through every restart in place.</summary>
public sealed class Socketevenetstracker : Component
{
    const double reconnectReportAfter = 8;

    public static Socketevenetstracker instance { get; private set; } = null!;

    /// <summary>The server has announced maintenance: nothing is sent, and nobody signs in.</summary>
    public bool dontMakeConection;

    /// <summary>The soft restart for this maintenance has been done.</summary>
    public bool dataResetWhenMaintanceRecieved;

    public bool issueAtGameStart, issueAtMaintance, gameOnceLoadedForMaintanceCheck, onlyOnceAutoEnabled, disconnectOccureInSocket;

    /// <summary>The log service's id of a stored report that is not yet marked as reconnected.</summary>
    public string? _id;

    readonly HashSet<string> happened = [];
    bool socketOnceConnected;
    Routine? reconnectTimer;

    /// <summary>Who hears which event of the game server.</summary>
    public Handlers handlers { get; } = new();

    /// <summary>This player's name starts on this machine for the first time.</summary>
    public bool isFirstSession { get; private set; }

    internal static void create() => instance = GameLoop.AddForRun(new Socketevenetstracker());

    public bool isFirstTime(string what) => happened.Add(what);

    public void onConnect()
    {
        socketOnceConnected = true;
        disconnectOccureInSocket = false;
        reconnectTimer?.Stop();
    }

    public void OnError(SocketErrorKind kind)
    {
        if (!socketOnceConnected)
            GetPingTime("1stSocketNotConnected", kind);
        else
            reconnectTimer ??= After(reconnectReportAfter, () => GetPingTime("socket2ndRetryFailed", kind));
        if (disconnectOccureInSocket)
            GetPingTime("socketDisconnected", kind);
        socketOnceConnected = true;
        disconnectOccureInSocket = false;
    }

    protected override void Started()
    {
        isFirstSession = getFirstSession() == "";
        Device.Preferences.SetText(Ownkeys.firstSession, "no");
        Run(addWelomeBackRewardToQueue);
    }

    static string getFirstSession() => Device.Preferences.GetText(Ownkeys.firstSession);

    async Task addWelomeBackRewardToQueue()
    {
        await Until(() => connection.isLobbyLoaded);
        state.addPanelToQueue(Popup.welcomebackreward);
    }

    /// <summary>Reports a problem together with the time that an echo takes; with none, if there is no echo.</summary>
    void GetPingTime(string evenetName, SocketErrorKind kind) => Run(async () =>
    {
        if (Client.settings.logService is not { } service)
            return;
        string ping = service.pingURL == "" ? "" : await GameLoop.Current.Background(() => Echo.MillisecondsAsync(service.pingURL));
        state.InformServerAboutProblem(evenetName, kind.ToString(), kind.ToString(), ping);
    });
}
