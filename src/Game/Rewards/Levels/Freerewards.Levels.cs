namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>The player has reached <paramref name="level"/> since the last celebration.</summary>
    public void celebrateLevels(int above, int level)
    {
        freeRewards.noteLevels(above, level);
        addPanelToQueue(Popup.leveluppanel);
    }
}

// What new levels have paid, until they are celebrated.
public sealed partial class Freerewards
{
    (int above, int last)? uncelebrated;

    public bool hasNewLevel => uncelebrated is not null;

    /// <summary>What the level that was reached last has paid.</summary>
    public List<Rewarditem> levelupreward { get; private set; } = [];

    /// <summary>What all levels have paid that are still to be celebrated.</summary>
    public List<Rewarditem> levelGift => uncelebrated is not { } levels
        ? []
        : rewardsPassed(levels.above, levels.last) is [_, ..] passed ? Rewarditem.summed([.. passed, .. levelupreward]) : levelupreward;

    /// <summary>What the first, the second and each further ad after a new level pays.</summary>
    public List<Rewarditem> LevelUpAdsReward { get; private set; } = [];

    public List<RewardsInfo> levlReawardsListFromServer { get; private set; } = [];

    public List<Rewarditem> takeLevelGift()
    {
        var gift = levelGift;
        uncelebrated = null;
        return gift;
    }

    /// <summary>
    /// The server names only the last level's rewards, and the road those of the levels that were passed on the way. A road that is wrong
    /// about the last one tells nothing.
    /// </summary>
    List<Rewarditem> rewardsPassed(int above, int last) =>
        levlReawardsListFromServer.Find(stop => stop.LevelNo == last)?.items.SequenceEqual(Rewarditem.summed(levelupreward)) == true
            ? [.. levlReawardsListFromServer.Where(stop => stop.LevelNo > above && stop.LevelNo < last).SelectMany(stop => stop.items)]
            : [];

    internal void noteLevels(int above, int last) => uncelebrated = (uncelebrated?.above ?? above, last);
}

/// <summary>One stop on the road of level rewards.</summary>
public sealed record RewardsInfo(int LevelNo, List<Rewarditem> items)
{
    public string? diceID => items.FindLast(item => item.diceId is not null)?.diceId;

    public static RewardsInfo? read(Payload stop) => stop["level"]["number"].Int is { } level
        ? new(level, Rewarditem.summed(Rewarditem.listOf(stop["levelUpReward"])))
        : null;
}
