namespace Game;

/// <summary>What the mystery box can hold. The player learns it here, and the join request tells the server.</summary>
public static class Mysterybox
{
    const int halfAnHour = 1800;

    public static readonly IReadOnlyList<Rewarditem> mysteryBoxRewards =
    [
        new(Rewarditem.coins, 200),
        new(Rewarditem.coins, 500),
        new(Rewarditem.diamonds, 2),
        new(Rewarditem.diamonds, 5),
        new(Rewarditem.xpBoosters, halfAnHour),
        new(Rewarditem.videoCredits, halfAnHour),
        new(Rewarditem.freeUndo, 1),
        new(Rewarditem.freeSix, 1),
    ];

    /// <summary>Never what it held last.</summary>
    public static Rewarditem getMysteryReward(Rewarditem? previous)
    {
        var others = mysteryBoxRewards.Where(row => row != previous).ToList();
        return others[Device.Chance.Next(0, others.Count)];
    }

    /// <summary>Times are not credited here: they begin with the game, and the next profile tells of them.</summary>
    public static void open()
    {
        var reward = getMysteryReward(state.ads.previousMysteryReward);
        state.ads.previousMysteryReward = reward;
        state.mysteryReward = reward;
        if (reward.name is not (Rewarditem.xpBoosters or Rewarditem.videoCredits))
            purse.credit(reward);
    }

    public static string textOf(Rewarditem reward) => reward.name switch
    {
        Rewarditem.videoCredits => Words.of("Video Call"),
        Rewarditem.xpBoosters => Words.of("XP Booster"),
        Rewarditem.freeUndo => Words.of("Free Undo"),
        Rewarditem.freeSix => Words.of("Free Six"),
        _ => $"{reward.quantity}",
    };
}
