namespace Game;

/// <summary>The one gateway to the advertising network. It lives for the run, so no change of scene can lose an ad's outcome.</summary>
public sealed partial class GoogleAdMobController(IAdnetwork network) : Component
{
    const double secondsUntilNotReady = 1;

    /// <summary>A network may report the reward a moment after the ad has closed.</summary>
    const double secondsForLateReward = 1.5;

    readonly Admobcontrollercached pool = new(network);
    bool isInitializing;
    Showing? onScreen;

    public static GoogleAdMobController adMobController { get; private set; } = null!;

    public bool isInitialized { get; private set; }

    /// <summary>The purpose of the rewarded ad that is shown now, or was shown last.</summary>
    public AdName currentAd { get; private set; }

    public bool isRVClosed => onScreen is null;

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

        Log.Note("Google Mobile Ads gathering consent.");
        network.gatherConsent(error =>
        {
            if (error is not null)
                Log.Note("Failed to gather consent with error: " + error);
            else
                Log.Note("Google Mobile Ads consent updated: " + network.canRequestAds);
            if (!network.canRequestAds || isInitializing)
                return;
            Log.Note("Initializing Ads!!!!!");
            InitializeAds();
        });
    }

    protected override void Created()
    {
        adMobController = this;
        Log.Note("Requesting Mobile Ads");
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

    void ShowRewardedAd(AdName purpose, Action<Adoutcome> tell)
    {
        var showing = new Showing(this, tell);
        if (isOnScreen)
        {
            showing.handleRewardedAdsFaieldToLoad(after: secondsUntilNotReady);
            return;
        }

        currentAd = purpose;
        onScreen = showing;
        var events = new Adevents(
            closed: showing.CheckIsSkippedReward,
            failed: error =>
            {
                Log.Note($"The rewarded ad for {purpose} failed: {error}");
                showing.handleRewardedAdsFaieldToLoad(after: 0);
            },
            earned: showing.HandleUserEarnedReward);
        bool isAvailable = pool.showRewardedAdCached(events);
        Log.Note("Rewarded ad avaialble???:" + (isAvailable ? "yes" : "no"));
        if (!isAvailable)
            showing.handleRewardedAdsFaieldToLoad(after: secondsUntilNotReady);
    }

    /// <summary>One rewarded ad and its one outcome. What an ad reports late can so never be taken for the next one's.</summary>
    sealed class Showing(GoogleAdMobController wrapper, Action<Adoutcome> tell)
    {
        bool hasEnded;

        public void HandleUserEarnedReward()
        {
            if (!hasEnded)
                Adshandler.instance.setNextAdTime();
            end(Adoutcome.paid);
        }

        public void CheckIsSkippedReward() => close(Adoutcome.skipped, after: secondsForLateReward);

        public void handleRewardedAdsFaieldToLoad(double after) => close(Adoutcome.failed, after);

        void close(Adoutcome unlessPaid, double after)
        {
            if (wrapper.onScreen == this)
                wrapper.onScreen = null;
            wrapper.After(after, () => end(unlessPaid));
        }

        void end(Adoutcome outcome)
        {
            if (hasEnded)
                return;
            hasEnded = true;
            tell(outcome);
        }
    }
}
