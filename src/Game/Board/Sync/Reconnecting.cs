namespace Game;

/// <summary>
/// Keeps the board in step with the server. Nothing is ever sent twice: whoever doubts the board opens a <see cref="Boardquestion"/>,
/// of which there is one at a time. What the server owes the board becomes a question too, once its time is over.
/// </summary>
public sealed class Reconnecting : Component
{
    const double secondsOfSilence = 15;
    const double secondsOfOpening = 3;
    const double secondsBetweenAutoSteps = 8;
    const double secondsAfterUselessAnswer = 5;
    const double secondsAfterLateAnswer = 7;
    const double secondsOfCatchUp = 2;

    /// <summary>The server's clock runs for this much longer than the ring.</summary>
    const double secondsOfGrace = 1.5;

    /// <summary>Behind the cover the next word of the server starts the repair. If none comes, the board asks by itself.</summary>
    const double secondsUntilOwnRequest = 1;

    public static Reconnecting? reconnecting { get; private set; }

    readonly Zozigamecontroller board;
    readonly PanelAnimManager<Cover> connectingpanel;

    // What the server owes the board, until when: any word at all, the next step for the own seat, and a new table's first word.
    Countdown? anyWord;
    Countdown? nextAutoStep;
    Countdown? firstWord;

    Countdown opening;
    Countdown catchUp;
    DateTimeOffset lastFrame = GameLoop.Now;

    public Reconnecting(Zozigamecontroller board)
    {
        this.board = board;
        connectingpanel = new(this, Level.Cover, () => new Cover());
    }

    /// <summary>The cover itself gives way to a result and to the news that there is no network.</summary>
    public bool isPanelShown => question is { covers: true };

    /// <summary>A board state is wanted and has not been applied yet.</summary>
    public bool isfetchingBoardState => question is not null;

    /// <summary>A light state that comes now has taken so long that the game has moved on.</summary>
    public bool boardStatenotRecievedInTime => question is { isTooLate: true };

    /// <summary>How long the computer has slept, if the open question is about that.</summary>
    public double? secondsSlept => question?.secondsSlept;

    /// <summary>The board is catching up: moves are put in place, not walked.</summary>
    public bool wasinBackground => state.board.isPaused || catchUp.IsRunning;

    /// <summary>An own roll or move is on its way, and its acknowledgement can still come in time.</summary>
    public bool awaitsOwnStep => state.checkPawnMoveAndDiceRollExist() && !isOwnStepOverdue;

    /// <summary>How long the own roll or move has been on its way.</summary>
    public double secondsUnacknowledged => board.isRunning && state.eventqueue is [var head, ..] ? head.secondsOut : 0;

    Boardquestion? question
    {
        get;
        set
        {
            if (value is null && state.board.isPaused)
                catchUp = Countdown.Of(secondsOfCatchUp);
            field = value;
            state.board.isPaused = value is { pauses: true };
            if (state.board.isPaused)
                board.disablePlayerEveryMove();
        }
    }

    bool isOwnStepOverdue => secondsUnacknowledged > state.ackTimeFromServer;

    public void startRemoteEventWaitTimer() =>
        anyWord = board.isRunning ? Countdown.Of(secondsOfSilence + opening.SecondsLeft) : null;

    /// <summary>The server starts the first turn's clock only when every board must be up, so its first silence is longer.</summary>
    public void awaitFirstTurn()
    {
        opening = Countdown.Of(secondsOfOpening);
        startRemoteEventWaitTimer();
    }

    public void startMyAutoListnerTimer() => nextAutoStep = Countdown.Of(secondsBetweenAutoSteps);

    /// <summary>The silence so far was the player's own. From now on it is the server that has to play.</summary>
    public void awaitTakeOver()
    {
        startRemoteEventWaitTimer();
        startMyAutoListnerTimer();
    }

    public void resetmyTurnTimer() => nextAutoStep = null;

    public void startJoinLeaveTimer() => firstWord = Countdown.Of(secondsOfSilence);

    public void resetJoinAndLeaveTimer() => firstWord = null;

    /// <summary>The server was heard: either all is well, or it is time to repair what the silence has cost.</summary>
    public void stopRemoteEventWaitTimer()
    {
        startRemoteEventWaitTimer();
        if (question is { covers: true, awaitsAnswer: false })
            request();
    }

    /// <summary>The entry has left the outgoing queue. An answer that was older than that step was of no use.</summary>
    public void onackRecieved(EventEmiter released)
    {
        startRemoteEventWaitTimer();
        if (released.eventName == "rollDice")
            board.ownDice.onRollAcknowledged(released);
        if (question is { awaitsAnswer: false })
            request();
        else if (released.secondsOut > state.ackTimeFromServer)
            requestBoardStateLite();
        else
            noteLostTime(released.secondsOut);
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
        if (seconds > secondsOfGrace && board.isRunning)
            fetchBoardState();
    }

    /// <summary>Asks while the game goes on.</summary>
    public void fetchBoardState() => ask(Doubt.detail);

    /// <summary>Asks, and lets nothing happen until the answer has been applied.</summary>
    public void pause() => ask(Doubt.gap);

    /// <summary>Asks behind the cover. The answer counts only if it comes in time.</summary>
    public void requestBoardStateLite() => ask(Doubt.silence);

    /// <summary>The question is put again once the line has had time to recover.</summary>
    public void increaseBoardStateLiteTimerForRefire() => question = question!.askedIn(secondsAfterLateAnswer);

    /// <summary>An answer that is older than the own step under way is of no use; that step's acknowledgement asks again.</summary>
    public void resetTimersIFEvenetsExistInQueue()
    {
        question = (question ?? new(Doubt.detail)).askedIn(secondsAfterUselessAnswer);
        startRemoteEventWaitTimer();
    }

    /// <summary>The board is in step again, or over.</summary>
    public void resetTimers()
    {
        question = null;
        forgetDebts();
        startRemoteEventWaitTimer();
    }

    /// <summary>Events may be lost from now on: everything stands still until a board state comes.</summary>
    public void standStill(Boardquestion until)
    {
        Listnerqueue.listnerqueue!.removeEvenetFromListnerQueue();
        if (board.isOver)
            return;
        forgetDebts();
        question = question?.why > until.why ? until with { why = question.why } : until;
        board.resetplayerProperties();
        board.table.putAll(board.gameboardState());
        Sounds.sounds.stopAutioOnSound();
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
        if (!board.isOver && connection.isAuthenticated)
            watchServer();
        else if (!board.isOver && question?.why != Doubt.lostLine)
            loseLine();
        connectingpanel.show(isPanelShown && !state.board.gameEndDispalyed && Checkinternetconnectivity.instance.isInternetActive);
        if (connectingpanel.isOpen)
            connectingpanel.view.Text = Words.of("Reconnecting") + connection.trouble;
    }

    protected override void Destroyed()
    {
        question = null;
        reconnecting = null;
    }

    static bool isOver(ref Countdown? time)
    {
        if (time is not { IsRunning: false })
            return false;
        time = null;
        return true;
    }

    void loseLine()
    {
        board.dropOwnSteps();
        standStill(new(Doubt.lostLine));
    }

    void watchServer()
    {
        if (question is { why: Doubt.lostLine })
            question = new Boardquestion(Doubt.silence).askedIn(secondsUntilOwnRequest);
        if ((isOver(ref anyWord) || isOwnStepOverdue) && !isPanelShown)
            question = new Boardquestion(Doubt.silence).askedIn(secondsUntilOwnRequest);
        if (isOver(ref nextAutoStep))
            requestBoardStateLite();
        if (isOver(ref firstWord))
            fetchBoardState();
        if (question is { isDue: true })
            request();
    }

    /// <summary>Nothing is awaited while the computer sleeps or the line is down.</summary>
    void forgetDebts() => anyWord = nextAutoStep = firstWord = null;

    /// <summary>A question that is open already is enough, unless the new doubt weighs more.</summary>
    void ask(Doubt why)
    {
        if (board.isOver || question?.why >= why)
            return;
        question = new(why);
        request();
    }

    /// <summary>A waiting room needs the full state: only that is sure to bring its seats.</summary>
    void request()
    {
        question = question!.asked();
        connection.emit(state.board.gameStarted ? "sendBoardStateLite" : "sendBoardState", Json.empty);
    }
}
