namespace Rules;

/// <summary>Seats are 0 blue, 1 red, 2 green, 3 yellow. A pawn is 0 to 3 within its seat; its id on the board is 0 to 15.</summary>
public static class Seats
{
    public const int Count = 4;
    public const int PawnsEach = 4;
    public const int AllPawns = Count * PawnsEach;

    /// <summary>The order in which seats are given: two players sit opposite each other.</summary>
    public static ReadOnlySpan<int> Order => [0, 2, 1, 3];

    public static int[] InPlay(int players) => [.. Order[..players].ToArray().Order()];

    public static int Partner(int seat) => (seat + 2) % Count;

    /// <summary>0 for seats 0 and 2 (team A), 1 for seats 1 and 3 (team B).</summary>
    public static int Team(int seat) => seat % 2;

    public static int PawnId(int seat, int pawn) => seat * PawnsEach + pawn;

    public static int SeatOf(int pawnId) => pawnId / PawnsEach;

    public static int PawnOf(int pawnId) => pawnId % PawnsEach;
}
