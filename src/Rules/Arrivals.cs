namespace Rules;

/// <summary>What happens where a pawn stops.</summary>
public static class Arrivals
{
    public static MoveResult At(Position position, int seat, int pawn, int square)
    {
        int? captured = Stop(ref position, seat, pawn, square);
        int? head = ArrowHead(position, seat, square);
        int? capturedAtHead = head == null ? null : Stop(ref position, seat, pawn, head.Value);
        if (square == Squares.Final(seat) && position.HasFinished(seat))
            position = position.WithSeatCleared(seat);
        return new MoveResult(position, seat, square, captured, head, capturedAtHead);
    }

    /// <summary>
    /// The id of the pawn that a seat's pawn captures on a square. Even numbers of one seat are safe; of the odd ones the lowest
    /// seat loses its lowest pawn, unless two partners protect each other.
    /// </summary>
    public static int? Victim(in Position position, int seat, int square)
    {
        if (position.OpponentsOn(square, seat) == 0 || Squares.IsSafe(square))
            return null;
        int? victim = null;
        for (int other = 0; other < Seats.Count; other++)
        {
            int pawns = position.PawnsOn(square, other);
            if (!position.AreOpponents(seat, other) || int.IsEvenInteger(int.PopCount(pawns)))
                continue;
            if (victim != null)
                return position.IsTeam ? null : victim;
            victim = Seats.PawnId(other, int.TrailingZeroCount(pawns));
        }
        return victim;
    }

    /// <summary>Where an arrow carries a seat's pawn that stops on a square.</summary>
    public static int? ArrowHead(in Position position, int seat, int square)
    {
        if (position.Mode == Mode.Classic)
            return null;
        foreach (var arrow in Squares.Arrows)
        {
            if (arrow.Tail == square && (arrow.Seat == null || (arrow.Seat == seat && position.IsColumnOpen(seat))))
                return arrow.Head;
        }
        return null;
    }

    static int? Stop(ref Position position, int seat, int pawn, int square)
    {
        position = position.With(seat, pawn, square);
        int? victim = Victim(position, seat, square);
        if (victim != null)
            position = position.WithPawnInNest(victim.Value).WithCapture(seat);
        return victim;
    }
}
