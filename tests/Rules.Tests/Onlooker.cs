namespace Rules.Tests;

/// <summary>A game as a client follows it: on a board of its own, from nothing but the hands and paths that the server reports.</summary>
sealed class Onlooker(Mode mode, bool isTeam, int[] seats)
{
    public Position Position { get; private set; } = Position.Start(mode, isTeam, seats);

    public Turn Turn { get; private set; } = new(seats.Min());

    public void DiceRolled(Hand hand) => Turn = Turn.AfterReportedRoll(Position, hand);

    public MoveResult PawnMoved(Move move, int[] path)
    {
        var result = Moves.Replay(Position, move.Seat, move.Pawn, path) ?? throw new InvalidOperationException("The path was not taken.");
        (Position, Turn) = (result.After, Turn.AfterMove(result, move.Value));
        return result;
    }

    /// <summary>The squares that come with a turn change are left aside: they would hide a disagreement.</summary>
    public void TurnPassed(int seat) => Turn = new Turn(seat);

    public void BoardStateSent(int[] squares, IEnumerable<int> haveCaptured) =>
        Position = Position.From(squares, mode, isTeam, haveCaptured);
}
