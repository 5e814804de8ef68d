using Rules;

namespace Game;

/// <summary>Brings the board back to where the game stands: after sleep, after a lost connection, and from the lobby.</summary>
public sealed partial class Returninguser(Zozigamecontroller board) : Component
{
    const string sleptAt = "utcongoingbackground";
    const string turnBeforeSleep = "playerturnbefore";
    const double secondsUntilRejoin = .2;
    const double secondsUntilRequest = 1;
    const double secondsUntilOwnTurn = .5;
    const double longestSleepWithinTurn = 9;

    public static Returninguser? returninguser { get; private set; }

    /// <summary>Seconds of the last sleep, until a board state has taken them into account.</summary>
    double? utcNow;

    static Reconnecting watchdog => Reconnecting.reconnecting!;

    /// <summary>Events may be lost from now on: everything stands still until a board state comes.</summary>
    public void freeze()
    {
        Listnerqueue.listnerqueue!.removeEvenetFromListnerQueue();
        if (board.isOver)
            return;
        watchdog.pause();
        watchdog.resetTimersAndDontHideReconnectingPanel();
        board.resetplayerProperties();
        board.table.putAll(board.gameboardState());
        Sounds.sounds.stopAutioOnSound();
    }

    /// <summary>The one way in which a board state, full or light, becomes the board.</summary>
    /// <param name="isFull">It greets a new connection, for which the server starts the turn's time anew.</param>
    public void setboardState(Boardstate snapshot, bool isFull)
    {
        if (isOlderThanOwnStep(snapshot))
        {
            setboardStateLiteButDontResetTimers();
            return;
        }

        board.dropOwnSteps();
        takeOwnEntry(snapshot);
        takeSeats(snapshot, isFull);
        var turn = turnOf(snapshot);
        bool isOffered = isOfferedAlready(snapshot, turn);
        if (!isOffered)
            board.resetplayerProperties();
        board.gettingPlayerData(snapshot);
        board.killpawn.forgetReports();
        board.take(snapshot.position, isOffered ? board.turn : turn);
        board.showTable();
        watchdog.resetTimers();
        board.tellSeatsChanged();
        if (snapshot.status == Boardstate.running && turn.Due != Due.Pass)
            startRing(turn.Seat, snapshot.secondsLeft, isFull ? null : secondsLeftAfterSleep(turn.Seat));
        if (snapshot.status == Boardstate.running && !isOffered)
            appcomestoForeground();
        utcNow = null;
    }

    /// <summary>The lobby's board state gives the picture. The game may have moved on since, so a new one is asked for.</summary>
    public void checkforreturningPlayer(Boardstate snapshot)
    {
        setboardState(snapshot, isFull: true);
        After(secondsUntilRejoin, () =>
        {
            state.returningUser = false;
            state.rejoinedBoard = null;
            watchdog.fetchBoardState(throughQueue: true);
        });
    }

    /// <summary>The game ended while the player was away. An early finisher has a result to look at, and stays.</summary>
    public void checkifgameEnds()
    {
        Sounds.sounds.stopcrowdcheeringSound();
        if (!state.gameEndDispalyed)
            board.tellGameIsGone();
    }

    protected override void Created()
    {
        returninguser = this;
        Signals.authenticated.Listen(this, forgetSleep);
    }

    protected override void Paused()
    {
        saveUTCNow();
        Sounds.sounds.stopAllSounds();
        freeze();
    }

    protected override void Resumed()
    {
        calculateRemaningTime();
        After(secondsUntilRequest, requestBoardState);
    }

    protected override void Destroyed() => returninguser = null;

    /// <summary>A new connection gets a full ring, also when its own board state is lost and a light one stands in.</summary>
    void forgetSleep(bool notInGame) => utcNow = null;

    void saveUTCNow()
    {
        Storedmoment.writeNow(sleptAt);
        Device.Preferences.SetInt(turnBeforeSleep, board.playerturnNumber);
    }

    void calculateRemaningTime() => utcNow = Storedmoment.secondsSince(sleptAt);

    /// <summary>A connection that was lost in the sleep brings the board state by itself.</summary>
    void requestBoardState()
    {
        if (state.isPaused && connection.isAuthenticated)
            watchdog.fetchBoardState(throughQueue: true);
    }

    bool isOlderThanOwnStep(Boardstate snapshot) =>
        watchdog.awaitsOwnStep && snapshot.locationId == board.ownSeat && ownEntry(snapshot) is { isAutoPlay: false };

    static void setboardStateLiteButDontResetTimers()
    {
        watchdog.resetTimersIFEvenetsExistInQueue();
        state.removeUpdateAutoFromQueue();
    }

    static Seatstate? ownEntry(Boardstate snapshot) => snapshot.seatOf(connection.getuserId());

    /// <summary>Who sits at a running game is settled, and a board state need not name them again.</summary>
    static void takeSeats(Boardstate snapshot, bool isFull)
    {
        if (!state.gameStarted || (isFull && snapshot.boardId != state.boardId))
            state.takePlayers(snapshot.players);
        else
            state.takeOwnTerms(snapshot.players);
        state.isTeam = snapshot.isTeam;
        state.modeType = snapshot.modeType;
        state.boardId = snapshot.boardId;
        if (state.isPrivate)
            state.privateGameCode = snapshot.code;
        state.gamestatus = snapshot.status;
        state.gameStarted |= snapshot.status == Boardstate.running;
        state.timetorollDice = Timer.usualSeconds;
        Socketioplayer.instance!.determinId();
    }

    void takeOwnEntry(Boardstate snapshot)
    {
        var own = ownEntry(snapshot);
        state.userHaveFreeSix = own?.freeSix ?? state.userHaveFreeSix;
        board.ownDice.settleUndo(own?.undoCount);
    }

    /// <summary>A server that names no time may have counted a short sleep within one turn, or may have begun anew.</summary>
    void startRing(int seat, double? told, double? guess) =>
        board.enableTimer(seat, told ?? guess, isGuessed: told is null && guess is not null);

    double? secondsLeftAfterSleep(int seatOnTurn) =>
        utcNow <= longestSleepWithinTurn && seatOnTurn == Device.Preferences.GetInt(turnBeforeSleep)
            ? Timer.usualSeconds - (utcNow + 1)
            : null;
}
