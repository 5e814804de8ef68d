namespace Server;

public static class Levels
{
    /// <summary>The road shows the stretch of the own level and the next, so that several levels at once can be summed up.</summary>
    const int Stretch = 50;

    const int CoinsForEachLevel = 250;
    const int MilestoneEvery = 5;

    static readonly (int From, string Title)[] Titles =
        [(0, "Beginner"), (2, "Rookie"), (5, "Player"), (10, "Skilled"), (20, "Expert"), (30, "Master"), (50, "Legend")];

    public static int FirstXp(int level) => 5 * level * (level + 1);

    public static int At(int xp)
    {
        int level = 0;
        while (FirstXp(level + 1) <= xp)
            level++;
        return level;
    }

    /// <summary>The end of the road. The levels beyond pay by the same rule.</summary>
    public static int LastShownAt(int level) => (level / Stretch + 2) * Stretch;

    public static string Title(int level) => Titles.Last(row => row.From <= level).Title;

    /// <summary>What reaching the level pays.</summary>
    public static IEnumerable<Reward> Rewards(int level)
    {
        if (level == 0)
            yield break;
        yield return Reward.Coins(level * CoinsForEachLevel);
        if (level % MilestoneEvery != 0)
            yield break;
        yield return Reward.Diamonds(level);
        yield return Catalogue.DiceGivenAt(level) is { } dice ? Reward.Dice(dice) : Reward.XpBooster(TimeSpan.FromHours(1));
    }
}
