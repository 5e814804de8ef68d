namespace Rules;

/// <summary>The weighted dice and the paid undo. A seeded <see cref="Random"/> gives the same rolls again.</summary>
public static class Dice
{
    public const int Six = 6;

    /// <summary>With so many values in hand every roll is a one.</summary>
    public const int FullHand = 6;

    /// <summary>The undo count of a player whose next undo costs nothing.</summary>
    public const int FreeUndo = -1;

    const int DearestUndo = 29;

    public static bool IsValue(int value) => value is >= 1 and <= Six;

    public static int SixesAtTheEnd(ReadOnlySpan<int> values) => values.Length - 1 - values.LastIndexOfAnyExcept(Six);

    /// <summary>A six comes twice as often as any other value, except when it would be the third.</summary>
    public static int Roll(Random random, int sixes, int valuesInHand, bool freeSix = false)
    {
        if (valuesInHand >= FullHand)
            return 1;
        if (freeSix)
            return Six;
        int sides = sixes == Turn.SixesThatRollAgain ? Six : Six + 1;
        return Math.Min(Six, 1 + random.Next(sides));
    }

    /// <summary>The roll after an undo: never a six, and none of the values already offered for undo while another is left.</summary>
    public static int Reroll(Random random, IEnumerable<int> offered)
    {
        int[] left = [.. Enumerable.Range(1, Six - 1).Except(offered)];
        return left.Length > 0 ? left[random.Next(left.Length)] : random.Next(1, Six);
    }

    /// <summary>The gems that a player's next undo costs after so many in this game: 2, 4, 8 and so on.</summary>
    public static int UndoPrice(int undosInGame) => undosInGame <= FreeUndo ? 0 : 2 << Math.Min(undosInGame, DearestUndo);
}
