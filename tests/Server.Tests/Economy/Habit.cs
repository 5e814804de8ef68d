namespace Server.Tests;

/// <summary>How a kind of player spends an evening.</summary>
/// <param name="Daring">The largest part of the purse that they put on one game.</param>
/// <param name="IsUnlucky">Two games of three are lost, whatever the dice say.</param>
sealed record Habit(string Name, int Games, double Daring, bool WatchesAds = false, bool IsUnlucky = false, bool EarnsPoints = false)
{
    public static readonly Habit Casual = new("casual", Games: 3, Daring: .1);
    public static readonly Habit Watcher = new("ad-watching", Games: 5, Daring: .1, WatchesAds: true);
    public static readonly Habit Unlucky = new("unlucky", Games: 4, Daring: .1, IsUnlucky: true);
    public static readonly Habit Bold = new("bold", Games: 5, Daring: .5);
    public static readonly Habit Reckless = new("reckless", Games: 4, Daring: 1, IsUnlucky: true);
    public static readonly Habit Loyal = new("points-earning", Games: 4, Daring: .1, EarnsPoints: true);
}
