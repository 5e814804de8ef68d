namespace Game;

/// <summary>The one gateway to the advertising network. It lives for the run, so no change of scene can lose an ad's outcome.</summary>
public sealed partial class GoogleAdMobController(IAdnetwork network) : Component
{
    const double secondsUntilNotReady = 1;

    /// <summary>A network may report the reward a moment after the ad has closed.</summary>
    const double secondsForLateReward = 1.5;

    readonly Admobcontrollercached pool = new(network);
    bool isInitializing;

    public static GoogleAdMobController adMobController { get; private set; } = null!;

    public bool isInitialized { get; private set; }

    /// <summary>The purpose of the rewarded ad that is shown now, or was shown last.</summary>
    public AdName currentAd { get; private set; }

    public bool isRVClosed { get; private set; } = true;

    /// <summary>An interstitial is on the screen.</summary>
    public bool isAnyAdDisplayed { get; private set; }

    bool isOnScreen => !isRVClosed || isAnyAdDisplayed;

    /// <summary>At each start of the lobby: without consent nothing is loaded, and the next lobby asks again.</summary>
    public void initializeIfAllowed()
    {
        if (isInitializing)
            return;
        if (network.canRequestAds)
        {
            InitializeAds();
            return;
        }

        Log.Line("Google Mobile Ads gathering consent.");
        network.gatherConsent(error =>
        {
            if (error is not null)
                Log.Line("Failed to gather consent with error: " + error);
            if (network.canRequestAds && !isInitializing)
                InitializeAds();
        });
    }

    protected override void Created()
    {
        adMobController = this;
        Adstep.offer(this, ShowRewardedAd, () => isOnScreen);
        Popups.holdWhile(this, () => isOnScreen);
        WhenDestroyed(DestroyBannerAdRevised);
    }

    void InitializeAds()
    {
        isInitializing = true;
        network.initialize(() =>
        {
            if (isInitialized)
                return;

            isInitialized = true;
            pool.start(this);
            RequestAndLoadInterstitialAd();
            Run(RequestNativeAd);
        });
    }

    /// <summary>Each showing has its own outcome, so what one ad reports late can never be taken for the next one's.</summary>
    void ShowRewardedAd(AdName purpose, Action<Adoutcome> tell)
    {
        bool hasEnded = false;
        bool isOpen = !isOnScreen;
        if (!isOpen)
        {
            After(secondsUntilNotReady, () => end(Adoutcome.failed));
            return;
        }

        currentAd = purpose;
        isRVClosed = false;
        var events = new Adevents(
            closed: () => close(Adoutcome.skipped, after: secondsForLateReward),
            failed: error =>
            {
                Log.Line($"The rewarded ad for {purpose} failed: {error}");
                close(Adoutcome.failed, after: 0);
            },
            earned: () => end(Adoutcome.paid));
        if (!pool.showRewardedAdCached(events))
            close(Adoutcome.failed, after: secondsUntilNotReady);

        void close(Adoutcome unlessPaid, double after)
        {
            isRVClosed |= isOpen;
            isOpen = false;
            After(after, () => end(unlessPaid));
        }

        void end(Adoutcome outcome)
        {
            if (hasEnded)
                return;

            hasEnded = true;
            if (outcome == Adoutcome.paid)
                Adshandler.instance.setNextAdTime();
            tell(outcome);
        }
    }
}
