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

    readonly Lateanswers late = new();
    SocketIoClient? ClubManager;
    string token = "";
    long lastSent = GameLoop.Current.Time.GetTimestamp();
    int refusals;

    /// <summary>This server names the last request that it had handled with each event.</summary>
    bool tellsWhatItHasHandled;

    public static string defaultURL => Client.addresses.clubServer is { Length: > 0 } address ? address : connection.defaultURL + "/club";

    public Connected connected => ClubManager is { IsConnected: true } ? Connected.Connected : Connected.NotConnected;

    /// <summary>The server has greeted this connection. Nothing leaves before that.</summary>
    public bool isAuthenticated { get; private set; }

    /// <summary>In the order in which they were made.</summary>
    public IReadOnlyList<Clubrequest> openRequests => requests;

    /// <summary>What the server had handled when it wrote what is being heard, if it tells.</summary>
    int? handled => ClubManager?.LastHandled;

    /// <summary>Not the frames' time, which would also count what passed in a rest or a long frame before the request left.</summary>
    double evenetSendingDelayTime => GameLoop.Current.Time.GetElapsedTime(lastSent).TotalSeconds;

    /// <summary>
    /// Call it when the component is created: its handlers then run before the request that they answer ends.
    /// They don't hear what is outdated, nor the late answer to a request that was given up.
    /// </summary>
    public void listen(Component hub, IEnumerable<(string name, Action<Payload> handler)> table) =>
        handlers.Listen(hub, table.Select(row => (row.name, onlyNews(row.name, row.handler))));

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
        if (request is not null && close(request))
            expectLateAnswer(request);
    }

    /// <summary>For a sender who follows the event, and may want it back.</summary>
    public Outgoing sendOff(Clubrequest request)
    {
        fireEvent(request);
        return new(() => !request.isOpen, () => withdraw(request)) { isStranded = () => request.isOpen && !IsAlive };
    }

    /// <summary>The request that an event of this name answers: the server answers in order, and may say what it had handled by then.</summary>
    public Clubrequest? answeredBy(string name, Payload payload)
    {
        var possible = requests.FindAll(request =>
            (wasHandled(request) || request is { hasLeft: true, isSettledByOthers: true }) && request.fits(name, payload));
        return handled is null ? possible.MinBy(request => request.number) : possible.MaxBy(request => request.number);
    }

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
        if (isAuthenticated && requests.Exists(request => request.isToLeave))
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
        (string, string)[] handshake = [("namesLastHandled", "yes"), ("accessToken", token), ("userId", connection.getuserId())];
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
        tellsWhatItHasHandled = handled is not null;

        // The others who hear of it may have something that must leave first.
        After(0, () => isAuthenticated = connected == Connected.Connected);
    }

    void onDisconnect()
    {
        isAuthenticated = false;
        late.forget();
        foreach (var request in requests.FindAll(request => request.hasLeft))
        {
            request.patience = null;
            if (request is { isSentOnce: true, isInDoubt: false })
                fail(request);
        }
    }

    void sendNext()
    {
        if (requests.Count == 0 || !isAuthenticated || evenetSendingDelayTime <= gap)
            return;
        if (requests.Where(request => request.isToLeave).MinBy(request => request.urgency) is not { } next)
            return;

        if (!tellsWhatItHasHandled && late.couldAnswer(next))
        {
            renewLine();
            return;
        }

        ClubManager!.Emit(next.eventName, next.data);
        lastSent = GameLoop.Current.Time.GetTimestamp();
        next.number = ClubManager.LastSent;
        next.patience = Countdown.Of(longestWaitForAnswer);
        if (next is { answers.Count: 0, isSentOnce: false })
            end(next);
    }

    /// <summary>On a new one no late answer can come. What is under way is not cut off for it.</summary>
    void renewLine()
    {
        if (!requests.Exists(request => request is { hasLeft: true, isInDoubt: false }))
            open();
    }

    void onBlocked(Payload _)
    {
        foreach (var request in requests.FindAll(request => wasHandled(request) && request.urgency != Urgency.background))
            end(request, blocked);
    }

    /// <summary>It has left, and the server doesn't say that what is being heard was written before it came.</summary>
    bool wasHandled(Clubrequest request) => request.hasLeft && !(handled < request.number);

    Action<Payload> onlyNews(string name, Action<Payload> handler) => payload =>
    {
        if (answeredBy(name, payload) is not null || !late.isOutdated(name, payload, handled))
            handler(payload);
    };

    void endAnswered(string name, Payload payload)
    {
        if (handled is { } number)
            late.noteHeard(name, number);
        if (answeredBy(name, payload) is { } request)
        {
            foreach (var before in requests.FindAll(one => one is { hasLeft: true, answers.Count: 0 } && one.number < request.number))
                end(before, name);
            end(request, name, payload);
        }
        else if (handled is null)
        {
            late.settle(name, payload);
        }
    }

    /// <summary>Only what was not done is called failed. Who can find that out does so first.</summary>
    void fail(Clubrequest request) => Run(async () =>
    {
        request.isInDoubt = true;
        bool isDone = request.wasDone is { } wasDone && await wasDone();
        if (!request.isOpen)
            return;
        expectLateAnswer(request);
        if (!isDone && request is { answers.Count: > 0, urgency: not Urgency.background })
            tell("The club server did not answer. Please try again.", "offline");
        end(request, isDone ? request.answers[0] : null);
    });

    void expectLateAnswer(Clubrequest request)
    {
        if (request.hasLeft)
            late.expect(request);
    }

    bool close(Clubrequest request)
    {
        request.isOpen = false;
        return requests.Remove(request);
    }

    void end(Clubrequest request, string? answer = null, Payload payload = default)
    {
        if (!close(request))
            return;

        request.answer = answer;
        request.payload = payload;
        Log.Guard(() => request.onEnd?.Invoke(request));
    }
}
