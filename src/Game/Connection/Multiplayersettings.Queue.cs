namespace Game;

// The one way out to the game server: in order, and only while the server has accepted the token and is not in maintenance.
public sealed partial class Multiplayersettings
{
    const double spacing = 1;

    public readonly List<EventEmiter> eventqueue = [];

    /// <summary>They have gone out since the last that the server has acknowledged, so the line may still lose them.</summary>
    readonly List<EventEmiter> unacknowledged = [];

    bool queueWorkingStatus;
    Countdown pauseBeforeSpacedEvent, ackDeadline;

    /// <summary>A gameplay event was answered and has left the queue.</summary>
    public event Action<EventEmiter>? released;

    static bool maySend => connection.isAuthenticated && !tracker.dontMakeConection;

    EventEmiter? waitingHead => eventqueue is [{ isFired: true } head, ..] ? head : null;

    public EventEmiter send(string eventname, string eventdata = Json.empty, Lasts lasts = Lasts.game, Action<Payload>? onAnswer = null)
    {
        var entry = addeventtoList(eventname, eventdata, lasts, onAnswer);
        executeQueueevents();
        return entry;
    }

    /// <summary>Takes the place of a copy that still waits: while the connection is down, one is enough.</summary>
    public EventEmiter sendAnew(string eventname, string eventdata = Json.empty, Lasts lasts = Lasts.game)
    {
        deleteInstanceIfAlreadyExist(eventname);
        return send(eventname, eventdata, lasts);
    }

    public EventEmiter addeventtoList(string eventname, string eventdata, Lasts lasts = Lasts.game, Action<Payload>? onAnswer = null)
    {
        eventqueue.Add(new(eventname, eventdata, lasts) { onAnswer = onAnswer });
        return eventqueue[^1];
    }

    public void executeQueueevents()
    {
        if (queueWorkingStatus || !maySend)
            return;
        queueWorkingStatus = true;
        Run(executeQueueWithDelay);
    }

    public bool checkPawnMoveAndDiceRollExist() => isQueued("movePawn") || isQueued("rollDice");

    public bool checkLeaveBoardExist() => isQueued("leaveBoard");

    public bool checkupdateAutoExist() => isQueued("updateAutoPlay");

    public bool isQueued(string eventname) => eventqueue.Exists(entry => entry.eventName == eventname);

    public void deleteInstanceIfAlreadyExist(string eventname)
    {
        var oldest = eventqueue.Find(entry => entry.eventName == eventname);
        removeFromQueue(entry => entry == oldest);
    }

    public void withdraw(EventEmiter unsent) => removeFromQueue(entry => entry == unsent);

    public void removepawnMoveDiceRollLeaveBoardAndUpdateAutoFromExecutionQueue() => removeFromQueue(entry => entry.isGameplay);

    public void removeUpdateAutoFromQueue() => removeFromQueue(entry => entry.eventName == "updateAutoPlay");

    public void removeLeaveBoardFromQueue() => removeFromQueue(entry => entry.eventName == "leaveBoard");

    /// <summary>"updateAutoPlay" is released by the server's "autoPlayUpdated": its acknowledgement releases nothing.</summary>
    public void disableAutoAndRemoveEventFromQueue()
    {
        if (waitingHead is { eventName: "updateAutoPlay" } head)
            release(head);
    }

    /// <summary>
    /// Ends a wait for an answer that will not come. A referral collect goes out once more: its server pays each referral once.
    /// A roll or a move never does: the board is rebuilt from the server's state instead.
    /// </summary>
    public void giveUpWaitingHead()
    {
        if (waitingHead is not { } head)
            return;
        if (head.isGameplay || head.wasSentAgain)
        {
            eventqueue.Remove(head);
            return;
        }

        head.isFired = false;
        head.wasSentAgain = true;
    }

    /// <summary>The line is lost. What can do no harm twice goes out again on the next one, before all else.</summary>
    public void takeBackUnacknowledged()
    {
        giveUpWaitingHead();
        presumeDelivered();
        var lost = unacknowledged.ToLookup(entry => entry.isHarmlessTwice);
        unacknowledged.Clear();
        eventqueue.InsertRange(0, lost[true]);
        foreach (var entry in lost[false])
            Log.Guard(() => entry.onLost?.Invoke());
    }

    async Task executeQueueWithDelay()
    {
        // The queue may change during the pause, so each round looks at the head anew.
        while (maySend && eventqueue is [{ isFired: false } head, ..])
        {
            if (head.isSpaced && pauseBeforeSpacedEvent.IsRunning)
                await NextFrame();
            else if (!emitHead(head))
                break;
        }

        queueWorkingStatus = false;
    }

    bool emitHead(EventEmiter head)
    {
        if (!connection.emit(head.eventName, head.data, answer => onAcknowledged(head, answer), head.id))
            return false;

        head.sending = connection.lastSending;
        head.firedAt = GameLoop.Now;
        if (head is Claim claim)
            noteClaimGoesOut(claim);
        else if (!head.isSpaced)
            unacknowledged.Add(head);
        presumeDelivered();
        if (!head.isSpaced)
            return eventqueue.Remove(head);
        head.isFired = true;
        pauseBeforeSpacedEvent = Countdown.Of(spacing);
        ackDeadline = Countdown.Of(ackTimeFromServer);
        return true;
    }

    /// <summary>Not every server acknowledges, and after so long a dead line would have been found out.</summary>
    void presumeDelivered() =>
        unacknowledged.RemoveAll(entry => (GameLoop.Now - entry.firedAt).TotalSeconds > secondsToPresumeDelivery);

    void onAcknowledged(EventEmiter entry, Payload answer)
    {
        if (!entry.isAcknowledged)
            Log.Guard(() => entry.onAnswer?.Invoke(answer));
        entry.isAcknowledged = true;
        unacknowledged.RemoveRange(0, unacknowledged.IndexOf(entry) + 1);
        if (entry is Claim claim)
            forgetClaim(claim);
        if (entry.eventName != "updateAutoPlay")
            release(entry);
    }

    void release(EventEmiter entry)
    {
        if (!eventqueue.Remove(entry))
            return;
        if (entry.isGameplay)
            Log.Guard(() => released?.Invoke(entry));

        // After an answer that came too late the board pauses for its repair, and the queue waits with it.
        Run(async () =>
        {
            await Until(() => !board.isPaused);
            executeQueueevents();
        });
    }

    /// <summary>In a running game the board's watchdog has the deadline. Elsewhere a lost answer would hold the queue for ever.</summary>
    void watchUnansweredHead()
    {
        if (waitingHead is not { } head || ackDeadline.IsRunning || (head.isGameplay && Scenemanager.onBoard && board.gameRuns))
            return;
        giveUpWaitingHead();
        executeQueueevents();
    }

    /// <summary>What stood behind a removed entry goes on by itself, once the caller has finished its own work.</summary>
    void removeFromQueue(Predicate<EventEmiter> which)
    {
        unacknowledged.RemoveAll(which);
        if (eventqueue.RemoveAll(which) > 0 && eventqueue.Count > 0)
            After(0, executeQueueevents);
    }
}
