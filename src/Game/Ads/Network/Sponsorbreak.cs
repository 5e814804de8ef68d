namespace Game;

/// <summary>One full-page ad. A rewarded one pays when its time is up and can be left before; any other can be closed then.</summary>
sealed class Sponsorbreak(Sponsornetwork network, bool isRewarded) : IFullpagead
{
    const double rewardedSeconds = 5;
    const double interstitialSeconds = 2;

    bool wasShown;
    bool wantsOut;

    public bool canShow => !wasShown && network.trouble != Adtrouble.notReady;

    public void show(Adevents events)
    {
        wasShown = true;
        if (network.trouble == Adtrouble.failsToOpen)
            network.After(0, () => events.failed("failsToOpen"));
        else
            GameLoop.AddForRun(new Showing(this, events));
    }

    async Task play(Component owner, Adevents events)
    {
        var view = new SponsorbreakView();
        view.show(Sponsornetwork.nextAd());
        view.leaveKey.IsVisible = isRewarded;
        view.leaveKey.onTap(leave);

        // Above the covers: a line that drops meanwhile must not take the ad from the player.
        var panel = new PanelAnimManager<SponsorbreakView>(owner, Level.Alert, () => view) { onDismiss = leave };
        panel.openAtOnce();
        owner.Run(() => owner.popInTurn(view.pictures()));
        await countDown(owner, view);
        if (!wantsOut)
        {
            view.showEnd(isRewarded);
            events.earned?.Invoke();
            await owner.Until(() => wantsOut);
        }

        owner.Destroy();
        events.closed();

        void leave() => wantsOut |= view.leaveKey.IsVisible;
    }

    async Task countDown(Component owner, SponsorbreakView view)
    {
        double whole = isRewarded ? rewardedSeconds : interstitialSeconds;
        var timer = owner.Run(async () => await owner.Tween(whole, part => view.showTime(whole * (1 - part), whole)));
        await owner.Until(() => wantsOut || !timer.IsRunning);
    }

    /// <summary>Lives while the ad is on the screen, whatever becomes of the scene below.</summary>
    sealed class Showing(Sponsorbreak ad, Adevents events) : Component
    {
        protected override void Created() => Run(() => ad.play(this, events));
    }
}
