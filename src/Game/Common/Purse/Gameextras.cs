namespace Game;

/// <summary>What ads have earned for one game.</summary>
public sealed record Gameextras
{
    public bool hasUndo { get; init; }

    public bool hasSix { get; init; }

    /// <summary>What the mystery box held. The join request names it, and the server pays it when the game starts.</summary>
    public Rewarditem? mystery { get; init; }

    public bool isEmpty => !hasUndo && !hasSix && mystery is null;

    /// <param name="text">As <see cref="write"/> has it. Its first word was for older programs.</param>
    public static Gameextras read(string text) =>
        text.Split(' ') is [_, var undo, var six, var box, var quantity] && int.TryParse(quantity, out int amount)
            ? new()
            {
                hasUndo = undo == bool.TrueString,
                hasSix = six == bool.TrueString,
                mystery = box == "" ? null : new(box, amount),
            }
            : new();

    public string write() => $"0 {hasUndo} {hasSix} {mystery?.name} {mystery?.quantity ?? 0}";

    public Gameextras and(Gameextras more) => new()
    {
        hasUndo = hasUndo || more.hasUndo,
        hasSix = hasSix || more.hasSix,
        mystery = mystery ?? more.mystery,
    };

    public Gameextras without(Gameextras gone) => new()
    {
        hasUndo = hasUndo && !gone.hasUndo,
        hasSix = hasSix && !gone.hasSix,
        mystery = mystery == gone.mystery ? null : mystery,
    };
}
