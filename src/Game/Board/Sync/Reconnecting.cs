namespace Game;

/// <summary>
/// The board's watchdogs. Nothing is ever sent twice: whoever doubts that the board is in step with the server asks for the
/// board state, and asks again until one has been applied. Each watchdog is a countdown, null while it is not armed.
/// </summary>
public sealed class Reconnecting : Component
{
    const double secondsOfSilence = 15;
    const double secondsOfOpening = 3;
    const double secondsBetweenAutoSteps = 8;
    const double secondsForAnswer = 3;
    const double secondsUntilRefire = 5;
    const double secondsAfterLateAnswer = 7;
    const double secondsOfCatchUp = 2;

    /// <summary>The server's clock runs for this much longer than the ring.</summary>
    const double secondsOfGrace = 1.5;

    /// <summary>Behind the cover the next word of the server starts the repair. If none comes, the board asks by itself.</summary>
    const double secondsUntilOwnRequest = 1;

    public static Reconnecting? reconnecting { get; private set; }

    readonly Zozigamecontroller board;
    readonly PanelAnimManager<Cover> connectingpanel;
    EventEmiter? awaited;
    Countdown? ackTime;
    Countdown? eventRecieveTimeFromServer;
    Countdown? evenetTimeinMyTurn;
    Countdown? totalTimeToCeckGameEndedOrNot;
    Countdown? boardStateLiteTime;
    Countdown? nextRequest;
    Countdown catchUp;
    Countdown opening;
    DateTimeOffset lastRequest;
    DateTimeOffset lastFrame = GameLoop.Now;
    bool isDisconnected;

    public Reconnecting(Zozigamecontroller board)
    {
        this.board = board;
        connectingpanel = new(this, Level.Cover, () => Commonpanels.cover("Reconnecting"));
    }

    /// <summary>The board counts as out of step. The cover itself gives way to a result and to the news that there is no network.</summary>
    public bool isPanelShown { get; private set; }

    /// <summary>A board state is wanted and has not been applied yet.</summary>
    public bool isfetchingBoardState => nextRequest is not null;

    /// <summary>A light state that comes now has taken so long that the game has moved on.</summary>
    public bool boardStatenotRecievedInTime => isOver(boardStateLiteTime);

    /// <summary>The board is catching up: moves are put in place, not walked.</summary>
    public bool wasinBackground => state.isPaused || catchUp.IsRunning;

    /// <summary>An own roll or move is on its way, and its acknowledgement can still come in time.</summary>
    public bool awaitsOwnStep => state.checkPawnMoveAndDiceRollExist() && !isOver(ackTime);

    /// <summary>How long the own roll or move has been on its way.</summary>
    public double secondsUnacknowledged => ackTime is { } wait ? state.ackTimeFromServer - wait.SecondsLeft : 0;

    public void startRemoteEventWaitTimer() =>
        eventRecieveTimeFromServer = board.isRunning ? Countdown.Of(secondsOfSilence + opening.SecondsLeft) : null;

    /// <summary>The server starts the first turn's clock only when every board must be up, so its first silence is longer.</summary>
    public void awaitFirstTurn()
    {
        opening = Countdown.Of(secondsOfOpening);
        startRemoteEventWaitTimer();
    }

    public void startMyAutoListnerTimer() => evenetTimeinMyTurn = Countdown.Of(secondsBetweenAutoSteps);

    /// <summary>The silence so far was the player's own. From now on it is the server that has to play.</summary>
    public void awaitTakeOver()
    {
        startRemoteEventWaitTimer();
        startMyAutoListnerTimer();
    }

    public void resetmyTurnTimer() => evenetTimeinMyTurn = null;

    public void startJoinLeaveTimer() => totalTimeToCeckGameEndedOrNot = Countdown.Of(secondsOfSilence);

    public void resetJoinAndLeaveTimer() => totalTimeToCeckGameEndedOrNot = null;

    /// <summary>The server was heard: either all is well, or it is time to repair what the silence has cost.</summary>
    public void stopRemoteEventWaitTimer()
    {
        if (isOver(eventRecieveTimeFromServer) || isOver(ackTime) || boardStatenotRecievedInTime)
            requestBoardStateLite();
        else
            startRemoteEventWaitTimer();
    }

    /// <summary>The entry has left the outgoing queue, which waits to be run again.</summary>
    public void onackRecieved(EventEmiter released)
    {
        bool isLate = released == awaited && isOver(ackTime);
        double lostTime = released == awaited ? secondsUnacknowledged : 0;
        awaited = null;
        ackTime = null;
        startRemoteEventWaitTimer();
        if (released.eventName == "rollDice")
            board.ownDice.onRollAcknowledged(released);
        if (isLate || isPanelShown)
            requestBoardStateLite();
        else if (isfetchingBoardState)
            request(throughQueue: false);
        else
            noteLostTime(lostTime);
        if (!isLate || board.isOver)
            state.executeQueueevents();
    }

    /// <summary>Until a board state has been applied, board events are stale and the player can do nothing.</summary>
    public void pause()
    {
        state.isPaused = true;
        board.disablePlayerEveryMove();
    }

    /// <summary>Asks behind the cover. The answer counts only if it comes in time.</summary>
    public void requestBoardStateLite()
    {
        if (board.isOver)
            return;
        pause();
        isPanelShown = true;
        boardStateLiteTime = Countdown.Of(secondsForAnswer);
        request(throughQueue: false);
    }

    /// <summary>A gap that is too short for a sleep may still hide the beginning of the own time, or its end.</summary>
    public void lookForStall()
    {
        noteLostTime((GameLoop.Now - lastFrame).TotalSeconds);
        lastFrame = GameLoop.Now;
    }

    /// <summary>The ring doesn't count these seconds and the server's clock may, so both begin anew.</summary>
    public void noteLostTime(double seconds)
    {
        if (seconds > secondsOfGrace && board.isRunning && !state.isPaused)
            fetchBoardState();
    }

    /// <summary>Asks without the cover, unless the question is out already.</summary>
    public void fetchBoardState(bool throughQueue = false)
    {
        if (!isfetchingBoardState && !board.isOver)
            request(throughQueue);
    }

    /// <summary>An answer came too late: the question is put again once the line has had time to recover.</summary>
    public void increaseBoardStateLiteTimerForRefire() => nextRequest = Countdown.Of(secondsAfterLateAnswer);

    /// <summary>An answer that is older than the own step under way is of no use; that step's acknowledgement asks again.</summary>
    public void resetTimersIFEvenetsExistInQueue()
    {
        boardStateLiteTime = null;
        nextRequest ??= Countdown.Of(secondsUntilRefire);
        startRemoteEventWaitTimer();
    }

    /// <summary>The board is in step again, or over.</summary>
    public void resetTimers()
    {
        if (state.isPaused)
            catchUp = Countdown.Of(secondsOfCatchUp);
        state.isPaused = false;
        isPanelShown = false;
        resetTimersAndDontHideReconnectingPanel();
        startRemoteEventWaitTimer();
    }

    /// <summary>Nothing is awaited while the computer sleeps or the line is down.</summary>
    public void resetTimersAndDontHideReconnectingPanel()
    {
        awaited = null;
        ackTime = null;
        eventRecieveTimeFromServer = null;
        evenetTimeinMyTurn = null;
        totalTimeToCeckGameEndedOrNot = null;
        boardStateLiteTime = null;
        nextRequest = null;
    }

    protected override void Created()
    {
        reconnecting = this;
        var queue = state;
        queue.released += onackRecieved;
        WhenDestroyed(() => queue.released -= onackRecieved);
    }

    protected override void Update(float seconds)
    {
        if (!board.isOver)
        {
            watchConnection();
            if (!isDisconnected)
                watchServer();
        }

        connectingpanel.show(isPanelShown && !state.gameEndDispalyed && Checkinternetconnectivity.instance.isInternetActive);
    }

    protected override void Destroyed()
    {
        state.isPaused = false;
        reconnecting = null;
    }

    static bool isOver(Countdown? countdown) => countdown is { IsRunning: false };

    void watchConnection()
    {
        bool wasDisconnected = isDisconnected;
        isDisconnected = !connection.isAuthenticated;
        if (!isDisconnected || wasDisconnected)
            return;
        board.dropOwnSteps();
        Returninguser.returninguser!.freeze();
        isPanelShown = !board.isOver;
    }

    void watchServer()
    {
        startAckWait();
        isPanelShown |= isOver(ackTime) || isOver(eventRecieveTimeFromServer);
        if (isPanelShown)
            nextRequest ??= Countdown.Of(secondsUntilOwnRequest);

        if (isOver(evenetTimeinMyTurn))
        {
            resetmyTurnTimer();
            requestBoardStateLite();
        }
        else if (isOver(totalTimeToCeckGameEndedOrNot))
        {
            resetJoinAndLeaveTimer();
            request(throughQueue: false);
        }
        else if (isOver(nextRequest) && isPanelShown)
        {
            requestBoardStateLite();
        }
        else if (isOver(nextRequest))
        {
            request(throughQueue: false);
        }
    }

    /// <summary>The deadline belongs to the entry that waits at the head of the outgoing queue, and goes with it.</summary>
    void startAckWait()
    {
        var head = board.isRunning && state.eventqueue is [{ isFired: true } sent, ..] ? sent : null;
        if (head != awaited)
        {
            awaited = head;
            ackTime = head is null ? null : Countdown.Of(state.ackTimeFromServer);
        }
    }

    /// <summary>A waiting room needs the full state: only that is sure to bring its seats.</summary>
    void request(bool throughQueue)
    {
        nextRequest = Countdown.Of(secondsUntilRefire);
        if (lastRequest == GameLoop.Now)
            return;
        lastRequest = GameLoop.Now;
        string name = state.gameStarted ? "sendBoardStateLite" : "sendBoardState";
        if (throughQueue)
            state.send(name);
        else
            connection.emit(name, Json.empty);
    }
}
