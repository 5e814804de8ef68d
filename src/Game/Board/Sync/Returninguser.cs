using System.Globalization;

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

    public static Returninguser? returninguser;

    /// <summary>Seconds of the last sleep, until a board state has taken them into account.</summary>
    double? utcNow;

    static Multiplayersettings settings => Multiplayersettings.instance;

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
    public void setboardState(Boardstate state, bool isFull)
    {
        if (isOlderThanOwnStep(state))
        {
            setboardStateLiteButDontResetTimers();
            return;
        }

        board.dropOwnSteps();
        takeOwnEntry(state);
        takeSeats(state);
        board.resetplayerProperties();
        var turn = turnOf(state);
        board.gettingPlayerData(state);
        board.take(state.position, turn);
        board.showTable();
        watchdog.resetTimers();
        board.tellSeatsChanged();
        if (state.status == Boardstate.running)
            appcomestoForeground(isFull ? null : secondsLeftAfterSleep(turn.Seat));
        utcNow = null;
        board.tellSnapshotApplied();
    }

    /// <summary>The lobby's board state gives the picture. The game may have moved on since, so a new one is asked for.</summary>
    public void checkforreturningPlayer(Boardstate state)
    {
        setboardState(state, isFull: true);
        After(secondsUntilRejoin, () =>
        {
            (settings.returningUser, settings.rejoinedBoard) = (false, null);
            watchdog.fetchBoardState(throughQueue: true);
        });
    }

    /// <summary>The game ended while the player was away. An early finisher has a result to look at, and stays.</summary>
    public void checkifgameEnds()
    {
        Sounds.sounds.stopcrowdcheeringSound();
        if (!settings.gameEndDispalyed)
            board.tellGameIsGone();
    }

    protected override void Created() => returninguser = this;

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

    void saveUTCNow()
    {
        Device.Preferences.SetText(sleptAt, GameLoop.Now.UtcTicks.ToString(CultureInfo.InvariantCulture));
        Device.Preferences.SetInt(turnBeforeSleep, board.playerturnNumber);
    }

    void calculateRemaningTime()
    {
        if (long.TryParse(Device.Preferences.GetText(sleptAt), CultureInfo.InvariantCulture, out long ticks))
            utcNow = TimeSpan.FromTicks(GameLoop.Now.UtcTicks - ticks).TotalSeconds;
    }

    /// <summary>A connection that was lost in the sleep brings the board state by itself.</summary>
    void requestBoardState()
    {
        if (settings.isPaused && Socketconnection.connection.isAuthenticated)
            watchdog.fetchBoardState(throughQueue: true);
    }

    bool isOlderThanOwnStep(Boardstate state) =>
        watchdog.awaitsOwnStep && state.locationId == board.ownSeat && ownEntry(state) is { isAutoPlay: false };

    static void setboardStateLiteButDontResetTimers()
    {
        watchdog.resetTimersIFEvenetsExistInQueue();
        settings.removeUpdateAutoFromQueue();
    }

    static Seatstate? ownEntry(Boardstate state) => state.seatOf(Socketconnection.connection.getuserId());

    static void takeSeats(Boardstate state)
    {
        (settings.isTeam, settings.modeType, settings.boardId) = (state.isTeam, state.modeType, state.boardId);
        if (settings.isPrivate)
            settings.privateGameCode = state.code;
        settings.takePlayers(state.players);
        settings.gamestatus = state.status;
        settings.gameStarted |= state.status == Boardstate.running;
        settings.timetorollDice = Timer.usualSeconds;
        Socketioplayer.instance!.determinId();
    }

    void takeOwnEntry(Boardstate state)
    {
        var own = ownEntry(state);
        settings.userHaveFreeSix = own?.freeSix ?? settings.userHaveFreeSix;
        board.ownDice.settleUndo(own?.undoCount);
    }

    /// <summary>No board state tells the time. Only a short sleep within one turn is taken off the ring.</summary>
    double? secondsLeftAfterSleep(int seatOnTurn) =>
        utcNow <= longestSleepWithinTurn && seatOnTurn == Device.Preferences.GetInt(turnBeforeSleep)
            ? Timer.usualSeconds - (utcNow + 1)
            : null;
}
