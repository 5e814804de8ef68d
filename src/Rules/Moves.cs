namespace Rules;

/// <summary>One value used on one pawn. <see cref="Seat"/> owns the pawn, whoever moves it.</summary>
public readonly record struct Move(int Seat, int Pawn, int Value);

/// <summary>Which moves there are and where they lead. Only the questions that return an array allocate.</summary>
public static class Moves
{
    /// <summary>Room enough for the legal moves of any hand.</summary>
    public const int Most = Seats.PawnsEach * Dice.Six;

    /// <summary>A pawn leaves its nest only with a six, and must hit its final square exactly.</summary>
    public static bool Fits(in Position position, Move move)
    {
        int from = position[move.Seat, move.Pawn];
        return Squares.IsNest(from) ? move.Value == Dice.Six : move.Value <= Routes.SquaresLeft(move.Seat, from);
    }

    /// <summary>Writes the moves of an owner's pawns, a doubled value only once, and returns how many there are.</summary>
    public static int Legal(in Position position, int owner, Hand hand, Span<Move> moves)
    {
        if (position.HasFinished(owner))
            return 0;
        int count = 0;
        for (int index = 0; index < hand.Count; index++)
        {
            if (hand.IndexOf(hand[index]) < index)
                continue;
            for (int pawn = 0; pawn < Seats.PawnsEach; pawn++)
            {
                var move = new Move(owner, pawn, hand[index]);
                if (Fits(position, move))
                    moves[count++] = move;
            }
        }
        return count;
    }

    public static bool Any(in Position position, int owner, Hand hand) => Legal(position, owner, hand, stackalloc Move[Most]) > 0;

    /// <summary>The values of a hand that one pawn can use, in rolling order; empty if it can't move.</summary>
    public static Hand Usable(in Position position, int owner, int pawn, Hand hand)
    {
        Hand usable = default;
        for (int index = 0; index < hand.Count && !position.HasFinished(owner); index++)
        {
            if (Fits(position, new Move(owner, pawn, hand[index])))
                usable = usable.With(hand[index]);
        }
        return usable;
    }

    /// <summary>The square on which a move that fits ends, before any arrow.</summary>
    public static int Landing(in Position position, Move move) => After(position, move, move.Value);

    /// <summary>The squares of a move that fits: the one it starts on first, the landing square last.</summary>
    public static int[] Path(in Position position, Move move)
    {
        int from = position[move.Seat, move.Pawn];
        int[] path = new int[Squares.IsNest(from) ? 2 : move.Value + 1];
        path[0] = from;
        for (int steps = 1; steps < path.Length; steps++)
            path[steps] = After(position, move, steps);
        return path;
    }

    /// <summary>Makes a move that fits, with everything that follows from it.</summary>
    public static MoveResult Play(in Position position, Move move) => Arrivals.At(position, move.Seat, move.Pawn, Landing(position, move));

    /// <summary>Makes a move of which somebody else sent the path. Null if the pawn could not walk on these squares.</summary>
    public static MoveResult? Replay(in Position position, int owner, int pawn, IReadOnlyList<int> path)
    {
        bool exists = owner is >= 0 and < Seats.Count && pawn is >= 0 and < Seats.PawnsEach;
        if (!exists || path.Count < 2 || !path.Skip(1).All(square => !Squares.IsNest(square) && Routes.Holds(owner, pawn, square)))
            return null;
        return Arrivals.At(position, owner, pawn, path[^1]);
    }

    static int After(in Position position, Move move, int steps)
    {
        int from = position[move.Seat, move.Pawn];
        if (Squares.IsNest(from))
            return Squares.Start(move.Seat);
        bool circles = Squares.IsTrack(from) && !position.IsColumnOpen(move.Seat);
        return circles ? Routes.Round(from, steps) : Routes.SquareAt(move.Seat, Routes.Place(move.Seat, from) + steps);
    }
}
