namespace Game;

// What ads have earned for the next game: a free undo, a free six, a mystery box. Only a game uses them up.
public sealed partial class Multiplayersettings
{
    /// <summary>What the mystery box held. The join request names it, and the server pays it when the game starts.</summary>
    public Rewarditem? mysteryReward;

    /// <summary>The count of games before a search whose end was not heard. Null while nothing is in doubt.</summary>
    int? gamesBeforeLostSearch;

    /// <summary>No request may name them now: a game that ran unseen may have used them up.</summary>
    public bool extrasAreInDoubt => gamesBeforeLostSearch is not null;

    /// <summary>For a reset that no game has caused.</summary>
    public void keepExtrasThrough(Action reset)
    {
        bool hasUndo = userHaveFreeUndo;
        bool hasSix = userHaveFreeSix;
        var box = mysteryReward;
        reset();
        userHaveFreeUndo = hasUndo;
        userHaveFreeSix = hasSix;
        mysteryReward = box;
    }

    /// <summary>The purse has counted the box since it was opened, so a profile must tell whether it was paid.</summary>
    public void forgetExtras()
    {
        if (mysteryReward is not null)
            requestOwnProfile();
        userHaveFreeUndo = false;
        userHaveFreeSix = false;
        mysteryReward = null;
    }

    /// <summary>A search may have died with its line, or its whole game may have run unseen. A profile tells which.</summary>
    public void doubtExtras()
    {
        if (!userHaveFreeUndo && !userHaveFreeSix && mysteryReward is null)
            return;
        gamesBeforeLostSearch ??= users.gamePlayed;
        requestOwnProfile();
    }

    /// <summary>A profile can't count a box that is not paid yet, and no balance is told when it is. So the purse adds it again.</summary>
    public void holdExtrasAgainst(Payload profile)
    {
        bool isUnpaid = !gameStarted && (!iStartedGame || extrasAreInDoubt);
        if (users.gamePlayed > gamesBeforeLostSearch)
            forgetExtras();
        gamesBeforeLostSearch = null;

        if (isUnpaid && mysteryReward is { name: Rewarditem.coins or Rewarditem.diamonds } box && profile["assets"].Has(box.name))
            purse.credit(box);
    }
}
