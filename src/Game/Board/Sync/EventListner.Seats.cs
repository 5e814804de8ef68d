using Rules;

namespace Game;

// Who sits at the board, from the waiting room to the game that is gone.
public sealed partial class EventListner
{
    const double secondsUntilNotInGame = 1;
    const double secondsUntilStartPanel = 2;

    /// <summary>The server knows no running game of this player. A result that is still on its way gets a moment to arrive.</summary>
    static void processNotInGame() => board.After(secondsUntilNotInGame, () =>
    {
        replay.removeEvenetFromListnerQueue();
        if (board.isOver)
            return;
        board.stopGame();
        board.take(Position.Start(board.position.Mode, board.position.IsTeam, []), new Turn(board.ownSeat));
        for (int seat = 0; seat < Seats.Count; seat++)
            board.killpawn.userLeft(seat);
        watchdog.resetTimers();
        Returninguser.returninguser!.checkifgameEnds();
    });

    /// <summary>A public game starts in the lobby.</summary>
    static void onGameStarted(Payload payload)
    {
        if (!isWaitingRoom)
            return;
        state.board.timetorollDice = payload.secondsOfTurn;
        state.board.boardId = payload["boardId"].Text ?? state.board.boardId;
        takeSeats(payload);
        Socketioplayer.instance!.determinTurn();
        board.tellSeatsChanged();
    }

    static void onBoardTotalPlayers(Payload payload)
    {
        if (!isWaitingRoom)
            return;
        state.board.terms = state.board.terms with { isTeam = payload["isTeam"].Flag ?? state.board.isTeam };
        if (state.board.isTeam)
            state.board.teamCode = payload["code"].Int ?? state.board.teamCode;
        takeSeats(payload);
        board.setUp();
        board.tellSeatsChanged();
    }

    /// <summary>The own leaving counts even during a pause: no board state would tell of it.</summary>
    static void onUserLeft(Payload payload)
    {
        int seat = payload.needSeat("locationId");
        if (seat == board.ownSeat)
        {
            state.leaveRequest?.isAnswered = true;
            if (state.board.gameStarted)
                board.stopGame();
            board.tellOwnSeatLeft();
        }
        else if (!state.board.isPaused && state.board.locationIds.Contains(seat))
        {
            otherLeft(seat);
        }
    }

    static void otherLeft(int seat)
    {
        if (state.board.gameStarted)
        {
            board.onuserLeft(seat);
            return;
        }

        state.board.boardPlayers = [.. state.board.boardPlayers.Where(player => player.locationId != seat)];
        state.board.totalplayersinGame = state.board.boardPlayers.Count;
        board.setUp();
        board.tellSeatsChanged();
    }

    static void onStartGameError(Payload _) => board.After(secondsUntilStartPanel, board.tellStartRefused);

    static void onPawnKilled(Payload payload)
    {
        int xps = payload.Need("reward")["xps"].Int ?? 0;
        if (victimOf(payload) is { } victim && !board.killpawn.isNewReport(victim))
            return;
        board.tellCaptureRewarded(xps);

        // While moves wait, the capture among them opens the lock in its turn: an earlier one must still find it closed.
        if (replay.isIdle && payload["killerLocationId"].asSeat is { } killer)
            board.killpawn.killpawnforNetwork(killer);
        if (payload["rewardedLocationId"].asSeat != board.ownSeat)
            return;
        purse.add(Rewarditem.xps, xps);
        state.users.pawnKilled++;
    }

    static int? victimOf(Payload report) =>
        report["killableLocationId"].asSeat is { } seat && report["killablePawnId"].asPawn is { } pawn
            ? Seats.PawnId(seat, pawn)
            : null;

    /// <summary>In a maintenance the request to leave passes the queue, where it could be held back for good.</summary>
    static void onDisconnectClientSocket(Payload _)
    {
        tracker.dontMakeConection = true;
        board.tellMaintenanceBegan();
    }

    /// <summary>A result is the player's to close; the lobby then finds the maintenance by itself.</summary>
    static void onUnannouncedMaintenance()
    {
        if (!state.board.gameEndDispalyed)
            onDisconnectClientSocket(default);
    }

    static bool isWaitingRoom => state.board.isPrivate && !state.board.gameStarted && !board.isOver;

    static void takeSeats(Payload payload)
    {
        if (payload["modeType"].Text is { } modeType)
            state.board.terms = state.board.terms with { modeType = modeType };
        state.board.takePlayers(payload.Need("players"));
        Socketioplayer.instance!.determinId();
    }
}
