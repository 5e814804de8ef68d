namespace Game;

/// <summary>
/// Asks for the new day's gifts while the window stays open. Our own server says when its day begins. Others don't, and theirs may begin
/// at any hour.
/// </summary>
sealed class Newday : Component
{
    /// <summary>No two clocks show quite the same time, and an answer from before the hour would be the old one.</summary>
    const double secondsAfterHour = 60;

    bool isDue;

    /// <summary>Counted on, as a sleep may end in the same hour of another day.</summary>
    static long hour => GameLoop.Now.UtcTicks / TimeSpan.TicksPerHour;

    /// <summary>With the next profile the old day's gift is gone, so whoever is just taking it may finish.</summary>
    static bool isFree => connection.isLobbyLoaded && !state.anyQueuePanelActive && !Popups.isHeld(Popup.dailyrewardpanel) && !Adstep.isOnScreen;

    protected override void Created()
    {
        connection.listen(this, [("dayBegan", _ => isDue = true)]);
        Run(watchClock);
        Run(ask);
    }

    async Task watchClock()
    {
        while (true)
        {
            long last = hour;
            await Until(() => hour != last);
            await Seconds(secondsAfterHour);
            isDue |= state.freeRewards.giftDay is null;
        }
    }

    async Task ask()
    {
        while (true)
        {
            await Until(() => isDue && isFree);
            isDue = false;
            state.requestOwnProfile();
        }
    }
}
