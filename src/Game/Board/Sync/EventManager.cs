using Rules;
using static Game.Eventsreciever;

namespace Game;

/// <summary>The steps of the replay: what another seat did, or the server for the own one.</summary>
public sealed partial class EventManager(Zozigamecontroller board) : Component
{
    public static EventManager? instance { get; private set; }

    static Reconnecting watchdog => Reconnecting.reconnecting!;

    public async Task rolldiceEvent(Roll roll, bool animates)
    {
        var dice = board.dicecontrollerRefrences[roll.locationid];
        beginStep(roll.locationid);
        dice.autoOn = roll.isAutoPlay;
        if (roll.locationid == board.ownSeat)
            state.userHaveFreeSix = false;
        if (roll.diceNumber == Dice.Six)
            board.tellSixRolled(roll.locationid);
        board.take(board.position, board.turn.AfterReportedRoll(board.position, roll.dicenumberList));
        await dice.roolDiceforotherPlayers(roll, animates);
        if (animates && state.board.isPaused)
            dice.resetDice();
        else if (animates && !board.turn.IsThirdSix)
            board.enableTimer(roll.locationid);
    }

    public async Task movepawnforOthers(Pawnmove move, bool animates)
    {
        if (Moves.Replay(board.position, move.locationid, move.pawnIndex, move.pawnpath) is not { } result)
        {
            watchdog.fetchBoardState();
            return;
        }

        // A pawn that stands where the move would take it has made the move already; again it might capture a second pawn.
        var pawn = board.getkillablepawn(move.locationid, move.pawnIndex);
        if (pawn.globalindex == result.Square)
            return;
        if (pawn.globalindex != move.pawnpath[0] && !(Squares.IsNest(pawn.globalindex) && Squares.IsNest(move.pawnpath[0])))
            watchdog.fetchBoardState();

        beginStep(move.pawnMover);
        board.stopTimer(move.pawnMover);
        int from = Routes.Holds(pawn.seat, pawn.pawnIndex, move.pawnpath[0]) ? move.pawnpath[0] : pawn.globalindex;
        pawn.apply(result, move.dicenumbersused);
        if (animates)
            await pawn.StartOthersPawnMovement([from, .. move.pawnpath[1..]], result, move.speed);
        else
            pawn.callallMethodsWhenAppsInEventWaitinBgtoForeground(result);
    }

    public void turnPassForListnerInOrder(Turnpass pass)
    {
        board.dropOwnSteps();
        watchdog.resetmyTurnTimer();
        state.board.timetorollDice = pass.timetorollDice;
        bool isEarly = board.isOwnTurn && (board.turn.Due == Due.Move || board.ownDice.isRolling);
        board.resetplayerProperties();
        var expected = board.position;
        board.take(board.positionWith(pass.boardstate), new Turn(pass.locationid));
        board.setOnlyPawnsPositions();
        if (pass.stall is not null)
        {
            board.tellNotice("Connectivity Issue");
            Sounds.sounds.playAutioOnSound();
        }

        board.autoplay.passTurn(pass.locationid, pass.isAutoPlay);
        board.enableotherplayerTurn(pass.locationid);
        if (!board.isOwnTurn && !state.board.isPaused)
            board.enableTimer(pass.locationid);

        // The squares are mended now, but with the lost step a lock may have opened, or a seat finished or left.
        // A turn in which the player has rolled and not moved goes on, if this change belongs to an earlier round.
        if (board.position != expected || isEarly)
            watchdog.fetchBoardState();
        if (board.isOwnTurn)
            watchdog.noteLostTime(pass.stall ?? 0);
    }

    public void gameEnded(Payload result)
    {
        if (board.isOver)
            return;
        if (!state.isFireLeaveBoard)
            connection.CallFireBase("game_end_panel_display");
        closeBoard();
        board.tellGameEndReached(result);
    }

    /// <summary>The game is over for this player: nothing more is shown, awaited or asked for.</summary>
    public void closeBoard()
    {
        board.stopGame();
        board.setOnlyPawnsPositions();
        board.dropOwnSteps();
        watchdog.resetTimers();
    }

    protected override void Created() => instance = this;

    protected override void Destroyed() => instance = null;

    void beginStep(int mover)
    {
        board.overtake();
        Sounds.sounds.stopAutioOnSound();
        watchdog.resetmyTurnTimer();
        if (mover != board.playerturnNumber)
        {
            // A turn change was lost, or this step is older than the last one.
            board.resetplayerProperties();
            board.take(board.position, new Turn(mover));
            watchdog.fetchBoardState();
        }

        if (mover != board.ownSeat)
            return;
        board.autoplay.handOverToServer();
        watchdog.startMyAutoListnerTimer();
    }
}
