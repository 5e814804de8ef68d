namespace Game;

/// <summary>A wait for the chat server, which acknowledges nothing. Only a slow answer covers the page, and Escape ends it.</summary>
sealed class Chatwait(Component owner, Action cancel)
{
    const double quietSeconds = .3;
    const double secondsToAskAgain = 2;
    const double longestWait = 10;

    readonly PanelAnimManager<Cover> loadingPanel = new(owner, Level.Cover, () => Commonpanels.cover("Please wait")) { onDismiss = cancel };

    static Websocketconnection link => Websocketconnection.link;

    /// <summary>False if no answer came; the player has been told. Await it in a routine.</summary>
    public async Task<bool> askUntil(Action ask, Func<bool> isAnswered)
    {
        var covering = owner.After(quietSeconds, loadingPanel.open);
        var uncover = Routine.AtEnd(() =>
        {
            covering.Stop();
            loadingPanel.close();
        });
        var patience = Countdown.Of(longestWait);
        while (!isAnswered() && patience.IsRunning && !link.isDown)
        {
            ask();
            await owner.Until(isAnswered, secondsToAskAgain);
        }

        uncover.RunNow();
        if (isAnswered())
            return true;
        string reason = link.isDown ? "The chat is out of reach right now." : "No answer came. Please try again.";
        Genericbanner.banner.hideNotificationBanner(reason, picture: "offline");
        return false;
    }
}
