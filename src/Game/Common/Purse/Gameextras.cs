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

    /// <summary>The count of games before a search whose end was not heard. Null while nothing is in doubt.</summary>
    public int? gamesBeforeLostSearch;

    public bool isEmpty => !hasUndo && !hasSix && mystery is null;

    /// <summary>Null unless a program has written it.</summary>
    /// <param name="text">As <see cref="write"/> has it.</param>
    public static Gameextras? read(string text) =>
        text.Split(' ') is [var games, var undo, var six, var box, var quantity]
        && int.TryParse(games, out int gamesBefore) && int.TryParse(quantity, out int amount)
            ? new()
            {
                hasUndo = undo == bool.TrueString,
                hasSix = six == bool.TrueString,
                mystery = box == "" ? null : new(box, amount),
                gamesBeforeLostSearch = gamesBefore,
            }
            : null;

    public string write(int gamesPlayed) =>
        isEmpty ? "" : $"{gamesBeforeLostSearch ?? gamesPlayed} {hasUndo} {hasSix} {mystery?.name} {mystery?.quantity ?? 0}";
}

public sealed partial class Multiplayersettings
{
    public Gameextras extras = new();

    public bool userHaveFreeUndo { get => extras.hasUndo; set => keepExtras(extras with { hasUndo = value }); }

    public bool userHaveFreeSix { get => extras.hasSix; set => keepExtras(extras with { hasSix = value }); }

    public Rewarditem? mysteryReward { get => extras.mystery; set => keepExtras(extras with { mystery = value }); }

    static string extrasPreference => "gameextras" + connection.getuserId();

    /// <summary>No request may name them now: a game that ran unseen may have used them up.</summary>
    public bool extrasAreInDoubt => extras.gamesBeforeLostSearch is not null;

    /// <summary>The purse has counted the box since it was opened, so a profile must tell whether it was paid.</summary>
    public void forgetExtras()
    {
        if (mysteryReward is not null)
            requestOwnProfile();
        keepExtras(new());
    }

    /// <summary>The program was ended with them. A game may have used them up since, and a profile tells that too.</summary>
    public void recallExtras()
    {
        if (!extras.isEmpty || Gameextras.read(Device.Preferences.GetText(extrasPreference)) is not { } kept)
            return;
        extras = kept;
        requestOwnProfile();
    }

    /// <summary>A search may have died with its line, or its whole game may have run unseen. A profile tells which.</summary>
    public void doubtExtras()
    {
        if (extras.isEmpty)
            return;
        extras.gamesBeforeLostSearch ??= users.gamePlayed;
        requestOwnProfile();
    }

    public void holdExtrasAgainst(Payload profile)
    {
        if (users.gamePlayed > extras.gamesBeforeLostSearch)
            forgetExtras();
        extras.gamesBeforeLostSearch = null;
    }

    void keepExtras(Gameextras next)
    {
        if (next == extras)
            return;
        extras = next;
        Device.Preferences.SetText(extrasPreference, next.write(users.gamePlayed));
    }

    /// <summary>Until the game begins no balance counts the box, and none is told when it does. So the purse adds it again.</summary>
    public void countUnpaidBox(Payload balances)
    {
        bool isPaid = gameStarted || gameRuns || gameEndDispalyed;
        if (!isPaid && mysteryReward is { name: Rewarditem.coins or Rewarditem.diamonds } box && balances.Has(box.name))
            purse.credit(box);
    }
}
