namespace Rules;

/// <summary>A place on the cross of 15 by 15 cells, counted from the top left, blue's corner at the bottom left.</summary>
public readonly record struct Cell(double Column, double Row)
{
    /// <summary>The same place one seat further: a quarter turn clockwise.</summary>
    public Cell Turned(int quarters) =>
        quarters % Seats.Count == 0 ? this : new Cell(Squares.CellsAcross - 1 - Row, Column).Turned(quarters - 1);
}

/// <summary>A shortcut. <see cref="Seat"/> is the one seat that may take it, or null if all may.</summary>
public readonly record struct Arrow(int Tail, int Head, int? Seat = null);

/// <summary>The board: track 0 to 51, home columns 52 to 75, nests 76 to 91. Every table is blue's quarter, turned.</summary>
public static class Squares
{
    public const int Count = FirstNest + Seats.AllPawns;
    public const int TrackLength = 52;
    public const int ColumnLength = 6;
    public const int FirstNest = TrackLength + Seats.Count * ColumnLength;
    public const int CellsAcross = 15;

    const int Quarter = TrackLength / Seats.Count;
    const int StarAfterStart = 8;

    static readonly Cell[] TrackCells =
    [
        new(6, 13), new(6, 12), new(6, 11), new(6, 10), new(6, 9), new(5, 8), new(4, 8),
        new(3, 8), new(2, 8), new(1, 8), new(0, 8), new(0, 7), new(0, 6),
    ];

    static readonly Cell[] ColumnCells = [new(7, 13), new(7, 12), new(7, 11), new(7, 10), new(7, 9), new(7, 8)];
    static readonly Cell[] NestCells = [new(1.5, 10.5), new(3.5, 10.5), new(1.5, 12.5), new(3.5, 12.5)];

    static readonly Arrow[] AllArrows =
    [
        new(5, 9), new(18, 22), new(31, 35), new(44, 48),
        new(50, 54, Seat: 0), new(11, 60, Seat: 1), new(24, 66, Seat: 2), new(37, 72, Seat: 3),
    ];

    /// <summary>The arrows of every mode but classic, the public ones first.</summary>
    public static ReadOnlySpan<Arrow> Arrows => AllArrows;

    public static IEnumerable<int> Safe => Enumerable.Range(0, TrackLength).Where(IsSafe);

    public static int Start(int seat) => seat * Quarter;

    /// <summary>The track square behind a seat's start. Its pawns stand there only while they circle in quick mode.</summary>
    public static int TurnBack(int seat) => (Start(seat) + TrackLength - 1) % TrackLength;

    public static int FirstOfColumn(int seat) => TrackLength + seat * ColumnLength;

    public static int Final(int seat) => FirstOfColumn(seat) + ColumnLength - 1;

    public static int Nest(int seat, int pawn) => FirstNest + Seats.PawnId(seat, pawn);

    public static bool IsTrack(int square) => square is >= 0 and < TrackLength;

    public static bool IsNest(int square) => square >= FirstNest;

    public static bool IsInColumn(int seat, int square) => square >= FirstOfColumn(seat) && square <= Final(seat);

    /// <summary>The starts and the stars. Home columns need no protection: nobody else gets there.</summary>
    public static bool IsSafe(int square) => IsTrack(square) && square % Quarter is 0 or StarAfterStart;

    public static Cell CellOf(int square)
    {
        var (cells, index) = square switch
        {
            < TrackLength => (TrackCells, square),
            < FirstNest => (ColumnCells, square - TrackLength),
            _ => (NestCells, square - FirstNest),
        };
        return cells[index % cells.Length].Turned(index / cells.Length);
    }
}
