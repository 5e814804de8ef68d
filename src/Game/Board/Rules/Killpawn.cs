using Rules;

namespace Game;

/// <summary>Pawns on their way back to the nest. Which pawn is captured, the rules have decided before.</summary>
public sealed class Killpawn(Zozigamecontroller board)
{
    const double secondsUntilStarFlies = .9;

    /// <summary>The pawns whose capture the server has reported, until they come out again.</summary>
    readonly HashSet<int> reported = [];

    /// <summary>A report has no identity, but no pawn is captured twice without leaving its nest in between.</summary>
    public bool isNewReport(int victimId) => reported.Add(victimId);

    public void noteExits(Position before, Position after) =>
        reported.RemoveWhere(id => Squares.IsNest(before[id]) && !Squares.IsNest(after[id]));

    /// <summary>A board state may hide an exit.</summary>
    public void forgetReports() => reported.Clear();

    /// <param name="victimId">Null where the pawn that stopped has captured none.</param>
    public void killPawn(int killerId, int? victimId)
    {
        if (victimId is not { } captured)
            return;
        Sounds.sounds.playpawnkillSound();
        board.table.capture(captured);
        board.table.tellCapture(killerId, captured);
        board.openPawnHomeEnteringLock(Seats.SeatOf(killerId));
        animateXpStar(killerId, board.playerturnNumber);
    }

    /// <summary>
    /// The server's report of a capture moves no pawn. It opens the home column, in case the move itself was lost; but never the
    /// partner's, for the seat may have made the capture with a pawn of its own and finished since.
    /// </summary>
    public void killpawnforNetwork(int killerSeat) => board.openPawnHomeEnteringLock(killerSeat);

    public void userLeft(int seat) => delayinpawnKilling(seat);

    public void sendPawnsHomeOnUserWon(int seat) => delayinpawnKilling(seat);

    void animateXpStar(int killerId, int seatOnTurn) => board.After(secondsUntilStarFlies, () =>
    {
        board.table.flyStar(killerId, seatOnTurn);
        Sounds.sounds.playStarSound();
    });

    /// <summary>A seat's pawns that are out of the game and still on the table slide to their nests.</summary>
    void delayinpawnKilling(int seat)
    {
        foreach (var pawn in board.getPawns(seat))
        {
            if (Squares.IsNest(pawn.globalindex) && !Squares.IsNest(board.table.destinationOf(pawn.id)))
                board.table.sendHome(pawn.id);
        }
    }
}
