namespace Game;

/// <summary>
/// What ads have earned for the next game. It goes through every detour, a maintenance and a restart of the program: only a game uses it
/// up, or a team that is cancelled.
/// </summary>
public sealed record Gameextras
{
    public bool hasUndo { get; init; }

    public bool hasSix { get; init; }

    /// <summary>What the mystery box held. The join request names it, and the server pays it when the game starts.</summary>
    public Rewarditem? mystery { get; init; }

    public bool isEmpty => !hasUndo && !hasSix && mystery is null;

    /// <summary>Null unless a program has written it.</summary>
    /// <param name="text">As <see cref="write"/> has it.</param>
    public static Gameextras? read(string text) =>
        text.Split(' ') is [_, var undo, var six, var box, var quantity] && int.TryParse(quantity, out int amount)
            ? new()
            {
                hasUndo = undo == bool.TrueString,
                hasSix = six == bool.TrueString,
                mystery = box == "" ? null : new(box, amount),
            }
            : null;

    /// <param name="gamesPlayed">For the programs of yesterday, which ask for it.</param>
    public string write(int gamesPlayed) => isEmpty ? "" : $"{gamesPlayed} {hasUndo} {hasSix} {mystery?.name} {mystery?.quantity ?? 0}";
}

public sealed partial class Multiplayersettings
{
    /// <summary>Until a board has taken them.</summary>
    public Gameextras extrasOfNextGame = new();

    public bool userHaveFreeUndo { get => extras.hasUndo; set => extras = extras with { hasUndo = value }; }

    public bool userHaveFreeSix { get => extras.hasSix; set => extras = extras with { hasSix = value }; }

    public Rewarditem? mysteryReward { get => extras.mystery; set => extras = extras with { mystery = value }; }

    /// <summary>A search may have died with its line, and its game may have used them up unseen. The profile that is on its way tells.</summary>
    public bool mayLackExtras => awaitsOwnProfile && !extrasOfNextGame.isEmpty;

    static string extrasPreference => "gameextras" + connection.getuserId();

    Gameextras extras
    {
        get => board.extras ?? extrasOfNextGame;
        set
        {
            if (board.extras is null)
                keepExtras(value);
            else
                board.extras = value;
        }
    }

    public Gameextras takeExtras()
    {
        var taken = extrasOfNextGame;
        keepExtras(new());
        return taken;
    }

    /// <summary>The game that has begun with them is not played.</summary>
    public void returnExtras()
    {
        if (board.extras is not { isEmpty: false } taken)
            return;
        board.extras = null;
        keepExtras(taken);
    }

    /// <summary>The purse has counted the box since it was opened, so a profile must tell whether it was paid.</summary>
    public void forgetExtras()
    {
        if (takeExtras().mystery is not null)
            requestOwnProfile();
    }

    /// <summary>The program may have been ended with them.</summary>
    public void recallExtras()
    {
        if (extrasOfNextGame.isEmpty)
            extrasOfNextGame = Gameextras.read(Device.Preferences.GetText(extrasPreference)) ?? extrasOfNextGame;
        if (!extrasOfNextGame.isEmpty)
            requestOwnProfile();
    }

    void keepExtras(Gameextras next)
    {
        extrasOfNextGame = next;
        Device.Preferences.SetText(extrasPreference, next.write(users.gamePlayed));
    }

    /// <summary>Until the game begins no balance counts the box, and none is told when it does. So the purse adds it again.</summary>
    public void countUnpaidBox(Payload balances)
    {
        if (extrasOfNextGame.mystery is { name: Rewarditem.coins or Rewarditem.diamonds } box && balances.Has(box.name))
            purse.credit(box);
    }
}
