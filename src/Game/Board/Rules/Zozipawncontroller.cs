using Rules;

namespace Game;

/// <summary>One of the sixteen pawns: the player's tap on it, the choice of a value, and the request to the server.</summary>
public sealed partial class Zozipawncontroller(Zozigamecontroller board, int id)
{
    const double secondsUntilRollAfterArrow = .5;
    const double secondsUntilRollAtHome = 1;

    Routine? ownMove;

    /// <summary>0 to 15, the pawn's entry in a board state.</summary>
    public int id { get; } = id;

    public int seat => Seats.SeatOf(id);

    public int pawnIndex => Seats.PawnOf(id);

    public int globalindex => board.position[id];

    /// <summary>The player may tap this pawn now.</summary>
    public bool canMove => board.offered == Due.Move && seat == board.ownerOfOwnMoves && canmakeaMove();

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
        if (!canMove || !usableValues.Contains(value))
            return;
        var move = new Move(seat, pawnIndex, value);
        int[] path = Moves.Path(board.position, move);
        var result = Moves.Play(board.position, move);
        board.overtake();
        Sounds.sounds.stopAutioOnSound();
        apply(result, [value]);
        movepawnforOthers(path, value);
        ownMove = board.during(() => movePawn(path, result));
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

    void movepawnforOthers(int[] path, int value)
    {
        Multiplayersettings.instance.addeventtoList("movePawn", Json.write(new Movepawn(pawnIndex, seat, path, [], [value])));
        Multiplayersettings.instance.executeQueueevents();
    }

    async Task movePawn(int[] path, MoveResult result)
    {
        await walk(path);
        if (result.ArrowHead is not null)
            board.later(secondsUntilRollAfterArrow, board.giveanotherRollToPlayer);
        await checkConditionsOnMoveEnd(result, animates: true);
        if (result.ArrowHead is null)
            decidenextMove(result);
    }

    void decidenextMove(MoveResult result)
    {
        if (!result.ExtraRoll)
            board.offerWhatIsDue();
        else if (result.CameHome)
            board.later(secondsUntilRollAtHome, board.giveanotherRollToPlayer);
        else
            board.giveanotherRollToPlayer();
    }

    /// <param name="locationId">The pawn's owner, who in a team may be the partner.</param>
    /// <param name="pawnPath">Up to the landing square: an arrow's ride is worked out by everyone alike.</param>
    public sealed record Movepawn(int pawnId, int locationId, int[] pawnPath, int[] boardState, int[] diceNumberUsed);
}
