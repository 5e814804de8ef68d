namespace Game;

/// <summary>What ads have earned for the next game. It goes through every detour, a leaving and a maintenance: only a game uses it up.</summary>
public sealed class Gameextras
{
    public bool hasUndo, hasSix;

    /// <summary>What the mystery box held. The join request names it, and the server pays it when the game starts.</summary>
    public Rewarditem? mystery;

    /// <summary>The count of games before a search whose end was not heard. Null while nothing is in doubt.</summary>
    public int? gamesBeforeLostSearch;

    public bool isEmpty => !hasUndo && !hasSix && mystery is null;
}

public sealed partial class Multiplayersettings
{
    public Gameextras extras = new();

    public bool userHaveFreeUndo { get => extras.hasUndo; set => extras.hasUndo = value; }

    public bool userHaveFreeSix { get => extras.hasSix; set => extras.hasSix = value; }

    public Rewarditem? mysteryReward { get => extras.mystery; set => extras.mystery = value; }

    /// <summary>No request may name them now: a game that ran unseen may have used them up.</summary>
    public bool extrasAreInDoubt => extras.gamesBeforeLostSearch is not null;

    /// <summary>The purse has counted the box since it was opened, so a profile must tell whether it was paid.</summary>
    public void forgetExtras()
    {
        if (mysteryReward is not null)
            requestOwnProfile();
        extras = new();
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
        bool isUnpaid = !gameStarted && (!iStartedGame || extrasAreInDoubt);
        if (users.gamePlayed > extras.gamesBeforeLostSearch)
            forgetExtras();
        extras.gamesBeforeLostSearch = null;
        if (isUnpaid)
            countUnpaidBox(profile["assets"]);
    }

    /// <summary>A balance can't count a box that is not paid yet, and none is told when it is. So the purse adds it again.</summary>
    public void countUnpaidBox(Payload balances)
    {
        if (mysteryReward is { name: Rewarditem.coins or Rewarditem.diamonds } box && balances.Has(box.name))
            purse.credit(box);
    }
}
