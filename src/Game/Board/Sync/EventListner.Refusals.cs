/*
 * Settles what the player's own requests left open, once the server has answered. The handlers are
 * rows of the board's event table, and of these only onUndoError is skipped during a pause. A
 * refused roll or move whose code says that the server has played ends in takeOver, which takes
 * squares and hand from the payload. The other answers correct just the dice, the purse, autoplay
 * or the queued request.
 */
namespace Game;

// The server's answers to the player's own requests.
public sealed partial class EventListner
{
    const int refused = 0;
    const int playedByServer = 2;
    const double secondsUntilRepair = Dicecontroller.secondsUntilRepair;

    static void onRollDiceError(Payload error)
    {
        int? code = error["errorCode"].Int;
        // A missing code is null, matches neither value and ends here too.
        if (code is not (refused or playedByServer) || !board.isRunning)
            return;
        if (error["requestData"]["undoCount"].Int == 1)
            board.After(secondsUntilRepair, () => board.ownDice.takeBackUndo());
        // A plain refusal counts only in the own turn, and a request without a seat is taken as
        // the own one.
        if (code == playedByServer)
            takeOver(error, secondsUntilPlacement: 0);
        else if ((error["requestData"]["locationId"].asSeat ?? board.ownSeat) == board.ownSeat && board.isOwnTurn)
            board.ownDice.handleDiceRollErrorCase(error);
    }

    static void onMovePawnError(Payload error)
    {
        if (error["errorCode"].Int == playedByServer && board.isRunning)
            takeOver(error, secondsUntilRepair);
    }

    static void onUndoSuccess(Payload _) => board.ownDice.onUndoSuccess();

    /// <summary>The server's balance holds. If no other refusal says where the turn stands, the old value is back.</summary>
    static void onUndoError(Payload error)
    {
        // Read before takeBackUndo, so that the test sees the dice as they were before that call.
        bool wasRolling = board.ownDice.isRolling;
        if (board.ownDice.takeBackUndo() && wasRolling)
        {
            board.overtake();
            board.later(secondsUntilRepair, board.ownDice.goOnWithTurn);
        }

        purse.takeFromServer(error);
    }

    static void onLeaveBoardError(Payload error)
    {
        state.removeLeaveBoardFromQueue();
        board.tellLeaveRefused(error["message"].Text ?? "");
    }

    static void onAutoPlayUpdated(Payload _)
    {
        board.autoplay.disableAuto();
        state.disableAutoAndRemoveEventFromQueue();
        connection.CallFireBase("auto_disabled_manually");
    }

    static void onUpdateAutoPlayError(Payload error)
    {
        // Without a text no notice appears, but the two steps below still run.
        if (error["message"].Text is { Length: > 0 } message)
            board.tellNotice(message);
        board.autoplay.stayOn();
        state.removeUpdateAutoFromQueue();
    }

    /// <summary>The request came too late: the server has played the seat, and the board goes back to what it says.</summary>
    static void takeOver(Payload error, double secondsUntilPlacement)
    {
        int seat = error["locationId"].asSeat ?? board.ownSeat;
        if (seat == board.ownSeat)
        {
            board.overtake();
            board.autoplay.handOverToServer();
        }

        board.stopTimer(seat);
        // The numbers replace the hand only if the turn is still at that seat: for seat 2 while
        // seat 0 has the turn, the present hand stays.
        var hand = seat == board.playerturnNumber ? Eventsreciever.handOf(error["diceNumbers"].Ints) : board.playerdicenumbers;
        board.take(board.positionWith(error["boardState"].asSquares), board.turn with { Hand = hand });
        board.dicecontrollerRefrences[seat].enabledicesonreturningUser();
        board.After(secondsUntilPlacement, board.setOnlyPawnsPositions);
    }
}
