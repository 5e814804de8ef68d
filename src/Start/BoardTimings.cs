using Engine;
using Game;

namespace Start;

/// <summary>Tells the bench when the turn comes and goes at a board, and when something moves there in the others' turns.</summary>
sealed class BoardTimings : Component
{
    string? _moment;

    protected override void Update(float seconds)
    {
        string? moment = Zozigamecontroller.luocontroller is { isRunning: true } board ? MomentOf(board) : null;
        if (moment is not null && moment != _moment)
            Console.WriteLine(FormattableString.Invariant($"board {moment} {MotionTimings.Milliseconds:0}"));
        _moment = moment;
    }

    static string MomentOf(Zozigamecontroller board)
    {
        if (board.isOwnTurn)
            return "own";
        return board.table.anyMoving || board.table.seat(board.playerturnNumber).die.isRolling ? "moves" : "stands";
    }
}
