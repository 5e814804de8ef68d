namespace Game;

/// <summary>The analytics events that tell what a gift has brought.</summary>
static class Earnings
{
    /// <summary>"gems_5_earned_via_level_up". Other kinds than these four are not counted here.</summary>
    /// <param name="booster">Each gift has a word of its own for XP boosters.</param>
    public static void count(Rewarditem item, string ending, string booster = "xpbooster")
    {
        string? beginning = item.name switch
        {
            Rewarditem.coins => $"coins_{item.quantity}",
            Rewarditem.diamonds => $"gems_{item.quantity}",
            Rewarditem.xpBoosters => $"{booster}_{Durations.english(item.quantity)}",
            Rewarditem.videoCredits => $"videocredits_{Durations.english(item.quantity)}",
            _ => null,
        };
        if (beginning is not null)
            connection.CallFireBase(beginning + ending);
    }
}
