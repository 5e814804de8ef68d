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

    static Reconnecting watchdog => Reconnecting.reconnecting!;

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
        double? leftAfterSleep = isFull ? null : secondsLeftAfterSleep(turn.Seat);
        watchdog.resetTimers();
        board.tellSeatsChanged();
        if (snapshot.status == Boardstate.running && turn.Due != Due.Pass)
            startRing(turn.Seat, snapshot.secondsLeft, leftAfterSleep);
        if (snapshot.status == Boardstate.running && !isOffered)
            appcomestoForeground();
    }

    /// <summary>The lobby's board state gives the picture. The game may have moved on since, so a new one is asked for.</summary>
    public void checkforreturningPlayer(Boardstate snapshot)
    {
        setboardState(snapshot, isFull: true);
        After(secondsUntilRejoin, () =>
        {
            state.board.rejoinedBoard = null;
            watchdog.fetchBoardState();
        });
    }

    /// <summary>The game ended while the player was away. An early finisher has a result to look at, and stays.</summary>
    public void checkifgameEnds()
    {
        Sounds.sounds.stopcrowdcheeringSound();
        if (!state.board.gameEndDispalyed)
            board.tellGameIsGone();
    }

    protected override void Created() => returninguser = this;

    protected override void Paused()
    {
        saveUTCNow();
        Sounds.sounds.stopAllSounds();
    }

    /// <summary>A connection that was lost in the sleep brings the board state by itself.</summary>
    protected override void Resumed() => watchdog.standStill(new Boardquestion(Doubt.gap)
    {
        nextRequest = Countdown.Of(secondsUntilRequest),
        secondsSlept = Storedmoment.secondsSince(sleptAt),
    });

    protected override void Destroyed() => returninguser = null;

    void saveUTCNow()
    {
        Storedmoment.writeNow(sleptAt);
        Device.Preferences.SetInt(turnBeforeSleep, board.playerturnNumber);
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
        if (!state.board.gameStarted || (isFull && snapshot.boardId != state.board.boardId))
            state.board.takePlayers(snapshot.players);
        else
            state.board.takeOwnTerms(snapshot.players);
        state.board.terms = state.board.terms with { modeType = snapshot.modeType, isTeam = snapshot.isTeam };
        state.board.boardId = snapshot.boardId;
        if (state.board.isPrivate)
            state.board.privateGameCode = snapshot.code;
        state.board.takeStatus(snapshot.status);
        state.board.timetorollDice = Boardfields.usualTurnSeconds;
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
        watchdog.secondsSlept <= longestSleepWithinTurn && seatOnTurn == Device.Preferences.GetInt(turnBeforeSleep)
            ? Boardfields.usualTurnSeconds - (watchdog.secondsSlept + secondsUntilRequest)
            : null;
}
