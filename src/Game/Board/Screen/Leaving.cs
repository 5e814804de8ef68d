namespace Game;

/// <summary>
/// One way off the board: asks the server to free the seat until it has heard that, and then whether it has. It is dropped, with all that it
/// waits for, when the player goes home or has to stay.
/// </summary>
public sealed class Leaving(Uicontroller screen) : Component
{
    const string failed = "Leaving did not work. Please try again.";
    const double leaveboardRefireTime = 5;
    const double patienceAfterAck = 4;
    const double patienceInMaintenance = 2;

    /// <summary>A server may take the first request after a room's start for one from the room, and refuse it for the bet's sake.</summary>
    bool insistsOnLeaving = state.board.isPrivate && !Uicontroller.isWaitingRoom;

    Routine? asking;

    /// <summary>It was begun in the waiting room, and does not hold for the game.</summary>
    public bool isFromRoom { get; } = Uicontroller.isWaitingRoom;

    /// <summary>The player has the keys back, but nobody has said yet whether the seat is still theirs.</summary>
    public bool isUnanswered { get; private set; }

    public void onRefused(string message)
    {
        if (message == "already left")
        {
            screen.joinLobby(isLobbyBtn: false);
        }
        else if (insistsOnLeaving && message == Leaveboard.tooLateToLeave)
        {
            insistsOnLeaving = false;
            ask();
        }
        else
        {
            screen.stayOnBoard(string.IsNullOrWhiteSpace(message) ? failed : message);
            if (Uicontroller.isWaitingRoom)
                Reconnecting.reconnecting!.fetchBoardState();
        }
    }

    protected override void Created()
    {
        state.released += onReleased;
        WhenDestroyed(() => state.released -= onReleased);
        EventListner.eventListner.listen(this, [("boardStateLiteSent", _ => onStillSeated(), Guards.none)]);
        After(patienceInMaintenance, leaveUnheardInMaintenance);
        ask();
    }

    protected override void Destroyed()
    {
        state.removeLeaveBoardFromQueue();
        if (state.leaving == this)
            state.leaving = null;
    }

    static void fireLeaveBoard()
    {
        string request = Leaveboard.request(Socketioplayer.instance!.playerId);

        // During maintenance the queue holds everything back.
        if (tracker.dontMakeConection && connection.emit("leaveBoard", request))
            return;

        // A room that is out of step may be a game by now. The next repeat goes out if it is not.
        if (!Uicontroller.isWaitingRoom || !state.board.isPaused)
            state.leaveRequest = state.send("leaveBoard", request);
    }

    /// <summary>It goes on through a board state or a sleep, which may have dropped the request from the queue.</summary>
    void ask()
    {
        fireLeaveBoard();
        asking?.Stop();
        asking = Run(async () =>
        {
            while (true)
            {
                await Seconds(leaveboardRefireTime);
                if (isFromRoom)
                    await learnWhetherRoomWaits();
                fireLeaveBoard();
            }
        });
    }

    /// <summary>On a slow line the room may be a game by now, in which a second request would cost the bet.</summary>
    async Task learnWhetherRoomWaits()
    {
        var watchdog = Reconnecting.reconnecting!;
        watchdog.fetchBoardState();
        await Until(() => !watchdog.isfetchingBoardState && Uicontroller.isWaitingRoom);
    }

    /// <summary>The server has heard the request. Its word that the seat is free may still get lost.</summary>
    void onReleased(EventEmiter entry)
    {
        if (entry.eventName != "leaveBoard" || isUnanswered)
            return;
        asking?.Stop();
        asking = Run(async () =>
        {
            await Seconds(patienceAfterAck);
            await askWhetherSeated();
            await Seconds(patienceAfterAck);
            isUnanswered = true;
            screen.giveKeysBack("No answer yet. You can play on meanwhile.");
            while (true)
            {
                await askWhetherSeated();
                await Seconds(patienceAfterAck);
            }
        });
    }

    async Task askWhetherSeated()
    {
        await Until(() => connection.isAuthenticated);
        connection.emit("sendBoardStateLite", Json.empty);
    }

    void onStillSeated()
    {
        if (isUnanswered)
            screen.stayOnBoard(failed);
    }

    /// <summary>A server that goes into maintenance may not answer any more.</summary>
    void leaveUnheardInMaintenance()
    {
        if (tracker.dontMakeConection)
            screen.joinLobby(isLobbyBtn: false);
    }
}
