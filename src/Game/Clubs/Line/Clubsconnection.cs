namespace Game;

/// <summary>The line to the club server. Requests leave one by one, more than 1.3 s apart, and no wait for an answer is endless.</summary>
public sealed class Clubsconnection : Clubpart<Clubsconnection>
{
    public const string blocked = "blocked";

    const double gap = 1.3;
    const double longestWaitForAnswer = 10;

    readonly Handlers handlers = new();
    readonly List<Clubrequest> requests = [];
    readonly HashSet<string> awaitedNames = [];
    SocketIoClient? ClubManager;
    string token = "";
    long lastSent = GameLoop.Current.Time.GetTimestamp();
    int refusals;

    public static string defaultURL => Client.addresses.clubServer is { Length: > 0 } address ? address : connection.defaultURL + "/club";

    public Connected connected => ClubManager is { IsConnected: true } ? Connected.Connected : Connected.NotConnected;

    /// <summary>The server has greeted this connection. Nothing leaves before that.</summary>
    public bool isAuthenticated { get; private set; }

    /// <summary>In the order in which they were made.</summary>
    public IReadOnlyList<Clubrequest> openRequests => requests;

    /// <summary>Not the frames' time, which would also count what passed in a rest or a long frame before the request left.</summary>
    double evenetSendingDelayTime => GameLoop.Current.Time.GetElapsedTime(lastSent).TotalSeconds;

    /// <summary>Call it when the component is created: its handlers then run before the request that they answer ends.</summary>
    public void listen(Component hub, IEnumerable<(string name, Action<Payload> handler)> table) => handlers.Listen(hub, table);

    public Clubrequest fireEvent(string eventName, string? Data = null) => fireEvent(new Clubrequest(eventName, Data));

    public Clubrequest fireEvent(Clubrequest request)
    {
        foreach (string name in request.answers.Where(awaitedNames.Add))
            handlers.Add(name, payload => endAnswered(name, payload));
        request.isOpen = true;
        requests.Add(request);
        sendNext();
        return request;
    }

    /// <summary>It is no longer waited for, and doesn't leave if it hasn't yet.</summary>
    public void withdraw(Clubrequest? request)
    {
        if (request is not null && requests.Remove(request))
            request.isOpen = false;
    }

    /// <summary>For a sender who follows the event, and may want it back.</summary>
    public Outgoing sendOff(string eventName, string Data)
    {
        var request = fireEvent(eventName, Data);
        return new(() => !request.isOpen, () => withdraw(request)) { isStranded = () => request.isOpen && !IsAlive };
    }

    /// <summary>The request that an event of this name answers: the server answers in order.</summary>
    public Clubrequest? answeredBy(string name, Payload payload) =>
        requests.Where(request => request.patience is not null && request.answers.Contains(name) && request.isAnsweredBy(payload))
            .MinBy(request => request.patience!.Value.End);

    protected override void Created() => listen(this,
    [
        ("tokenAuthenticated", onTokenAuthenticated),
        ("multipleConnectionsDetected", _ => Log.Line("The club server has another connection of this player.")),
        (blocked, onBlocked),
    ]);

    protected override void Started() => open();

    protected override void Update(float seconds)
    {
        // The game server tells the main line alone that the account is in use elsewhere.
        if (connection.isSignedInElsewhere)
        {
            ClubManager?.Dispose();
            return;
        }

        // A line that still names the token before is turned away each time.
        if (!isAuthenticated && connection.isAuthenticated && token != connection.getToken())
            open();
        if (requests.Find(request => request.isOverdue) is { } unanswered)
            fail(unanswered);
        sendNext();
        if (isAuthenticated && requests.Exists(request => request.patience is null))
            GameLoop.Current.Rest.EndWithin(gap - evenetSendingDelayTime);
    }

    /// <summary>A line to another machine can die during sleep without either end being told.</summary>
    protected override void Resumed()
    {
        if (!Checkinternetconnectivity.isServerOnThisMachine)
            open();
    }

    protected override void Destroyed()
    {
        requests.Clear();
        ClubManager?.Dispose();
    }

    void open()
    {
        ClubManager?.Dispose();
        if (connection.isSignedInElsewhere)
            return;
        token = connection.getToken();
        (string, string)[] handshake = [("accessToken", token), ("userId", connection.getuserId())];
        ClubManager = Device.Web.SocketTo(() => defaultURL, handshake, handlers);
        ClubManager.Disconnected += _ => onDisconnect();
        ClubManager.GaveUp += () => Run(openAfterRefusal);
        ClubManager.Open();
    }

    async Task openAfterRefusal()
    {
        await Seconds(Retries.pauseAfter(++refusals));
        await Until(() => connection.isAuthenticated);
        open();
    }

    void onTokenAuthenticated(Payload _)
    {
        refusals = 0;

        // The others who hear of it may have something that must leave first.
        After(0, () => isAuthenticated = connected == Connected.Connected);
    }

    void onDisconnect()
    {
        isAuthenticated = false;
        foreach (var request in requests.FindAll(request => request.patience is not null))
        {
            request.patience = null;
            if (request.isSentOnce)
                fail(request);
        }
    }

    void sendNext()
    {
        if (requests.Count == 0 || !isAuthenticated || evenetSendingDelayTime <= gap)
            return;
        if (requests.Where(request => request.patience is null).MinBy(request => request.urgency) is not { } next)
            return;

        ClubManager!.Emit(next.eventName, next.data);
        lastSent = GameLoop.Current.Time.GetTimestamp();
        next.patience = Countdown.Of(longestWaitForAnswer);
        if (next.answers.Count == 0)
            end(next);
    }

    void onBlocked(Payload _)
    {
        foreach (var request in requests.FindAll(request => request is { patience: not null, urgency: not Urgency.background }))
            end(request, blocked);
    }

    void endAnswered(string name, Payload payload)
    {
        if (answeredBy(name, payload) is { } request)
            end(request, name, payload);
    }

    void fail(Clubrequest request)
    {
        if (request.urgency != Urgency.background)
            tell("The club server did not answer. Please try again.", "offline");
        end(request);
    }

    void end(Clubrequest request, string? answer = null, Payload payload = default)
    {
        if (!request.isOpen)
            return;

        withdraw(request);
        request.answer = answer;
        request.payload = payload;
        Log.Guard(() => request.onEnd?.Invoke(request));
    }
}
