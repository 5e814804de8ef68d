using Rules;

namespace Game;

/// <summary>One of the sixteen pawns: the player's tap on it, the choice of a value, and the request to the server.</summary>
public sealed partial class Zozipawncontroller(Zozigamecontroller board, int id)
{
    Routine? ownMove;

    /// <summary>0 to 15, the pawn's entry in a board state.</summary>
    public int id { get; } = id;

    public int seat => Seats.SeatOf(id);

    public int pawnIndex => Seats.PawnOf(id);

    public int globalindex => board.position[id];

    /// <summary>The player may tap this pawn now.</summary>
    public bool canMove =>
        board.offered == Due.Move && seat == board.determinwhichIdToUseMineOrTeamMember(board.ownSeat) && canmakeaMove();

    /// <summary>The player's own move of this pawn is still being shown.</summary>
    public bool isMoving => ownMove is { IsRunning: true };

    int[] usableValues => [.. Moves.Usable(board.position, seat, pawnIndex, board.playerdicenumbers).ToArray().Distinct()];

    public void makeMove()
    {
        if (canMove)
            decideMove(usableValues);
    }

    public void chosenMove(int value)
    {
        if (canMove && usableValues.Contains(value))
            movePawn(new Move(seat, pawnIndex, value));
    }

    bool canmakeaMove() => usableValues.Length > 0;

    /// <summary>With one value that fits the pawn moves at once; with more the bubble asks.</summary>
    void decideMove(int[] values)
    {
        if (values is [var only])
            chosenMove(only);
        else
            board.table.openBubble(id, values);
    }

    void movePawn(Move move)
    {
        int[] path = calculatechosenPath(move, out var result);
        Sounds.sounds.stopAutioOnSound();
        movepawnforOthers(path, move.Value);
        ownMove = board.during(() => startMovingMyPawn(path, result));
    }

    /// <summary>The path comes first, so that no value is spent on a move that can't be made.</summary>
    int[] calculatechosenPath(Move move, out MoveResult result)
    {
        int[] path = board.getpawnPath(move);
        result = Moves.Play(board.position, move);
        board.overtake();
        apply(result, [move.Value]);
        return path;
    }

    void movepawnforOthers(int[] path, int value)
    {
        state.send("movePawn", Json.write(new Movepawn(pawnIndex, seat, path, [], [value]), Boardrecords.Default.Movepawn));
    }

    /// <param name="locationId">The pawn's owner, who in a team may be the partner.</param>
    /// <param name="pawnPath">Up to the landing square: an arrow's ride is worked out by everyone alike.</param>
    public sealed record Movepawn(int pawnId, int locationId, int[] pawnPath, int[] boardState, int[] diceNumberUsed);
}
