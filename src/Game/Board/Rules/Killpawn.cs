using Rules;

namespace Game;

/// <summary>Pawns on their way back to the nest. Which pawn is captured, the rules have decided before.</summary>
public sealed class Killpawn(Zozigamecontroller board)
{
    const double secondsUntilStarFlies = .9;

    public void killPawn(int killerId, int victimId)
    {
        Sounds.sounds.playpawnkillSound();
        board.table.capture(victimId);
        board.quickmode.unlockhomepath(Seats.SeatOf(killerId));
        int seatOnTurn = board.playerturnNumber;
        board.After(secondsUntilStarFlies, () =>
        {
            board.table.flyStar(killerId, seatOnTurn);
            Sounds.sounds.playStarSound();
        });
    }

    /// <summary>The server's report of a capture moves no pawn. It opens the home column, in case the move itself was lost.</summary>
    public void killpawnforNetwork(int killerSeat)
    {
        int owner = board.position.OwnerFor(killerSeat);
        board.take(board.position.WithCapture(owner), board.turn);
        board.quickmode.unlockhomepath(owner);
    }

    /// <summary>The pawns that a seat which has left or finished no longer has in the game.</summary>
    public void sendPawnsHome(int seat)
    {
        for (int id = Seats.PawnId(seat, 0); Seats.SeatOf(id) == seat; id++)
        {
            if (Squares.IsNest(board.position[id]) && !Squares.IsNest(board.table.destinationOf(id)))
                board.table.sendHome(id);
        }
    }
}
