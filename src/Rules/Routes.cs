namespace Rules;

/// <summary>The two ways round the board: the ordinary route from the nest to the final square, and the loop of quick mode.</summary>
public static class Routes
{
    /// <summary>The place of the final square on an ordinary route; the nest is place 0 and the start square place 1.</summary>
    public const int LastPlace = LastTrackPlace + Squares.ColumnLength;

    const int LastTrackPlace = Squares.TrackLength - 1;

    public static int[] Ordinary(int seat, int pawn) =>
        [Squares.Nest(seat, pawn), .. Between(seat, Squares.Start(seat), Squares.Final(seat))];

    /// <summary>How far a square is along a seat's ordinary route. The nest and the turn-back square count as 0.</summary>
    public static int Place(int seat, int square)
    {
        if (Squares.IsNest(square))
            return 0;
        if (Squares.IsTrack(square))
            return Distance(Squares.TurnBack(seat), square);
        return LastPlace - (Squares.Final(seat) - square);
    }

    public static int SquaresLeft(int seat, int square) => LastPlace - Place(seat, square);

    /// <summary>The square at a place from 1 to <see cref="LastPlace"/> of a seat's ordinary route.</summary>
    public static int SquareAt(int seat, int place) =>
        place <= LastTrackPlace ? Round(Squares.TurnBack(seat), place) : Squares.Final(seat) - (LastPlace - place);

    /// <summary>The part of a seat's ordinary route between two of its squares outside the nest, both included.</summary>
    public static int[] Between(int seat, int from, int to)
    {
        int first = Place(seat, from);
        return [.. Enumerable.Range(first, Place(seat, to) - first + 1).Select(place => SquareAt(seat, place))];
    }

    /// <summary>The track square so many steps further round.</summary>
    public static int Round(int square, int steps) => (square + steps) % Squares.TrackLength;

    /// <summary>The steps from one track square forward to another.</summary>
    public static int Distance(int from, int to) => (to - from + Squares.TrackLength) % Squares.TrackLength;

    /// <summary>Whether a pawn can ever stand on a square.</summary>
    public static bool Holds(int seat, int pawn, int square) =>
        Squares.IsTrack(square) || Squares.IsInColumn(seat, square) || square == Squares.Nest(seat, pawn);
}
