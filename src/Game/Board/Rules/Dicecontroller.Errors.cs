using Rules;

namespace Game;

// The way back into the own turn after the server has refused a roll or an undo.
public sealed partial class Dicecontroller
{
    public const double secondsUntilRepair = .5;

    static Returninguser restore => Returninguser.returninguser!;

    /// <summary>The refused value is never shown, whenever its acknowledgement comes.</summary>
    public void handleDiceRollErrorCase(Payload error)
    {
        board.overtake();
        board.later(secondsUntilRepair, () => errorCase(error));
    }

    public void goOnWithTurn()
    {
        enabledicesonreturningUser();
        if (board.turn.Due == Due.Roll)
            checkCanMovePawn();
        else
            board.later(secondsUntilRepair, checkCanMovePawn);
    }

    static void checkCanMovePawn() => restore.checkpawnMoveAndDiceRoll(restartsTimer: true);

    /// <summary>The turn goes on as the refusal says.</summary>
    void errorCase(Payload error)
    {
        var position = board.positionWith(error["boardState"].asSquares);
        var hand = Eventsreciever.handOf(error["diceNumbers"].Ints);
        board.take(position, restore.turnOf(position, seat, error["turnState"].Int ?? 0, hand, []));
        board.table.putAll(board.gameboardState());
        board.autoplay.follow(isServerPlaying: false);
        goOnWithTurn();
    }
}
