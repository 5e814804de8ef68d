namespace Game;

/// <summary>How far the player is on the way to a board. Every joining panel follows from this alone, so none can be left behind.</summary>
public enum Joinstage
{
    none,

    /// <summary>A public board is asked for, fills, or is about to open.</summary>
    versus,

    /// <summary>A team or a private board is asked for, and the set-up panel waits behind a cover.</summary>
    creating,
    teamCode,

    /// <summary>The own team is complete and waits for its opponents, or has them.</summary>
    teamComplete,
    removingTeam,

    /// <summary>A private board, or a game that runs already, is about to open.</summary>
    entering,
}

/// <summary>
/// One way to a board: from the player's request, or the server's word that they sit there, until the board is left again. There is
/// one at a time, and it is replaced whole, so that nothing that it asks, waits for or shows outlasts it.
/// </summary>
/// <param name="request">None for a board that the server has told of unasked.</param>
public sealed partial class Joinattempt(Gameterms terms, Joinrequest? request = null) : Component
{
    const double boardJoinTime = 5;

    /// <summary>After this long without progress a waiting panel offers its way back.</summary>
    const double patienceSeconds = 12;

    /// <summary>After this long the answer to a request that is not repeated counts as lost.</summary>
    const double longestSilence = 6;

    const double longestFriendsWait = 2;

    Routine? asking;
    Countdown patience = Countdown.Of(patienceSeconds);
    EventEmiter? asked;

    public Joinrequest? request { get; } = request;

    /// <summary>What the game is played for. All others find it in the shared state.</summary>
    public Gameterms terms
    {
        get;
        private set
        {
            field = value;
            state.board.terms = value;
        }
    } = terms;

    public Joinstage stage
    {
        get;
        private set
        {
            if (field != value)
                patience = Countdown.Of(patienceSeconds);
            field = value;
        }
    } = request?.waitsAs ?? Joinstage.none;

    /// <summary>The server has given the player a seat, or a place in a team.</summary>
    public bool isSeated { get; private set; }

    /// <summary>A request waits until the line is up, and until it is certain what the player brings along.</summary>
    public bool isHeldBack { get; private set; }

    /// <summary>Since when answers may come. None while the request waits.</summary>
    public Sending? sent => asked?.sending;

    public bool awaitsAnswer => asking is { IsRunning: true };

    public bool hasLostPatience => stage != Joinstage.none && !patience.IsRunning;

    /// <summary>Asks now, and again until an answer comes, unless this request is one that is sent once.</summary>
    public void ask()
    {
        stopAsking();
        isHeldBack = true;
        asking = Run(async () =>
        {
            if (request!.needsFriends)
                await fethFriendsAsync();
            await send(request.write);
            await (request.writeAgain is { } again ? repeat(again) : awaitLostAnswer());
        });
    }

    /// <summary>For an answer that may have been meant for an earlier request.</summary>
    public void askAnew()
    {
        if (isSeated)
            Whereabouts.ask();
        else
            ask();
    }

    protected override void Created()
    {
        state.board.terms = terms;
        if (request is not null)
            ask();
    }

    protected override void Destroyed() => stopAsking();

    static void reportBoardNotJoined()
    {
        if (tracker.issueAtGameStart)
            return;
        tracker.issueAtGameStart = true;
        state.InformServerAboutProblem("boardNotJoined");
    }

    async Task repeat(Func<string> write)
    {
        while (true)
        {
            await Seconds(boardJoinTime);
            reportBoardNotJoined();
            await send(write);
        }
    }

    /// <summary>If only the answer is lost, the player has a seat by now, and the server's word on that ends the wait.</summary>
    async Task awaitLostAnswer()
    {
        await Seconds(longestSilence);
        await Whereabouts.askFor(this);
        Lobby.lobby.onNoAnswer();
    }

    /// <summary>The waiting room of a private board lists the player's friends. If they don't come, it opens without them.</summary>
    async Task fethFriendsAsync()
    {
        if (state.friendsAreKnown)
            return;
        state.requestFriends();
        await Until(() => !state.fetchingFriends, longestFriendsWait);
    }

    /// <summary>
    /// It is written only when it can go out, since it names what ads have earned. No game begins during a payment, or under an ad, which
    /// may be earning something for it.
    /// </summary>
    async Task send(Func<string> write)
    {
        isHeldBack = true;
        await Until(() => Scenemanager.inLobby && connection.isAuthenticated && !Lobby.lobby.isEndingSearch
            && !state.mayLackExtras && !Lobby.hasHandsFull);
        isHeldBack = false;
        Unheardgame.begin();
        state.extras = state.extras.request(state.users.gamesWithExtras);
        var entry = state.sendAnew(request!.eventName, write());
        asked = sent is null ? entry : asked;
    }

    /// <summary>A copy that still waits goes too: sent later, it would ask for a second game.</summary>
    void stopAsking()
    {
        asking?.Stop();
        isHeldBack = false;
        if (request is not null)
            state.deleteInstanceIfAlreadyExist(request.eventName);
    }
}
