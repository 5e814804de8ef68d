namespace Game;

/// <summary>Decides whether an ad that the player has not asked for may be shown now. It lives for the run.</summary>
public sealed class Adshandler : Component
{
    double adDisplayTimer;
    bool timerFirstInitlized;

    public static Adshandler instance { get; private set; } = null!;

    public Adsconfig config { get; } = new();

    public Remoteads remote { get; private set; } = new();

    /// <summary>The seconds that must lie between the last ad and the next ordinary interstitial.</summary>
    public int timerCheckLimit { get; private set; }

    public int unusualAdsLimit { get; private set; }

    static GoogleAdMobController wrapper => GoogleAdMobController.adMobController;

    public static bool isVipOrPayingUser() => state.users.hasMembership || state.firstInAppPurchaseStatus;

    /// <summary>Starts the wait for the next interstitial. The first one of a run has none.</summary>
    public void setNextAdTime()
    {
        timerCheckLimit = config.adsTimeRange.draw();
        unusualAdsLimit = config.unusualAdsTimeRange.draw();
        adDisplayTimer = timerFirstInitlized ? 0 : timerCheckLimit;
        timerFirstInitlized = true;
    }

    /// <param name="adType">"usual", "unusual", "sessionstart" or "coreloop".</param>
    /// <param name="place">Only names the analytics event.</param>
    public void checkForAdsDisplay(string adType, string place)
    {
        if (!config.allows(adType) || Adstep.isOnScreen || isVipOrPayingUser())
            return;
        if (!showinterstitial(adType == "unusual" ? unusualAdsLimit : timerCheckLimit))
            return;

        connection.CallFireBase("showinterad_" + place);
        wrapper.ShowInterstitialAd();
    }

    public void checkForBannerAds()
    {
        if (config.bannerAds && state.users.gamePlayed >= config.gamePlayedForBannerAds && !isVipOrPayingUser())
            wrapper.CreateBannerViewRevised(config.bannerType);
    }

    protected override void Created()
    {
        instance = this;
        Signals.rules.Listen(this, takeRules);
        Signals.remoteConfig.Listen(this, values => remote = Remoteads.read(values));
        Signals.naturalPause.Listen(this, pause => checkForAdsDisplay(pause.adType, pause.place));
        Signals.leaveAsked.Listen(this, chckForNativeAdLoadOnPanelOpen);
    }

    protected override void Update(float seconds) => adDisplayTimer += seconds;

    bool showinterstitial(double timer) => config.interstitialAdsEnabled && state.users.gamePlayed > 0 && timer <= adDisplayTimer;

    void takeRules(Payload rules)
    {
        if (!rules.Has("adsConfig"))
            return;

        config.fill(rules["adsConfig"]);
        setNextAdTime();
    }

    /// <summary>The card takes the place of the question's picture.</summary>
    void chckForNativeAdLoadOnPanelOpen(Question question)
    {
        NativeadView? card = null;
        if (config.gameleaveAds && !isVipOrPayingUser() && wrapper.nativeAd is { } ad)
        {
            card = new NativeadView();
            card.show(ad);
        }

        question.Content = card;
        question.Picture = card is null ? Art.Picture("door") : null;
    }
}
