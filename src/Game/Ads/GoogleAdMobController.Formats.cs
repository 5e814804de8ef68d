/*
 * Loads, shows and replaces the interstitial, the banner and the native ad. The interstitial is
 * fetched ahead and fetched again after each showing; the banner is made on demand and retried
 * while the board is open; the native ad is asked for until one arrives. Interstitials and banners
 * do nothing until isInitialized is set. The flag isAnyAdDisplayed, raised here, also makes
 * ShowRewardedAd refuse.
 */
namespace Game;

// The ads that pay nothing by themselves: interstitial, banner and native ad.
public sealed partial class GoogleAdMobController
{
    const double bannerRetrySeconds = 3;
    const double firstNativeRetrySeconds = 30;
    const double longestNativeRetrySeconds = 600;

    /// <summary>Height by width. From here on a screen counts as upright.</summary>
    const double uprightRatio = 1.5;

    IFullpagead? interstitialAd;
    IDisposable? bannerView;
    Routine? requestBannerAgain;

    /// <summary>The one native ad of the run, once it has come.</summary>
    public Nativead? nativeAd { get; private set; }

    public bool isInterstitialReady => interstitialAd is { canShow: true } && !isOnScreen;

    public bool isBannerShown { get; private set; }

    /// <summary>A failed load is not retried by itself.</summary>
    public void RequestAndLoadInterstitialAd()
    {
        if (!isInitialized)
            return;

        Log.Note("___loading interstitial ads_____");
        if (interstitialAd is not null)
            Log.Note("Destroying interstitial ad.");
        // Cleared before the answer comes, so isInterstitialReady is false for the whole of the
        // load.
        interstitialAd = null;
        network.loadInterstitial((ad, error) =>
        {
            interstitialAd = ad;
            if (error is not null)
                Log.Note("Interstitial ad failed to load an ad with error : " + error);
            else if (ad is null)
                Log.Note("Unexpected error: Interstitial load event fired with null ad and null error.");
        });
    }

    /// <param name="informServerAboutRewardedInt">For an ad that the player chose: pays when it closes, and the pacing goes on.</param>
    public void ShowInterstitialAd(Action? informServerAboutRewardedInt = null)
    {
        Log.Note("____calling interstitial ad.______");
        if (!isInterstitialReady)
        {
            Log.Note("Interstitial ad is not ready yet.");
            return;
        }

        bool hasEnded = false;
        isAnyAdDisplayed = true;
        interstitialAd!.show(new(
            closed: () => end(() =>
            {
                Log.Note("Interstitial ad full screen content closed.");
                Log.Guard(informServerAboutRewardedInt ?? Adshandler.instance.setNextAdTime);
                connection.CallFireBase("Interstitial_Closed");
            }),
            failed: error => end(() => Log.Note("Interstitial ad failed to open full screen content with error : " + error))));

        void end(Action step)
        {
            // The first report, closed or failed, counts. The flag is lowered and the next ad
            // requested before step runs, so trouble in step cannot hold them up.
            if (hasEnded)
                return;

            hasEnded = true;
            isAnyAdDisplayed = false;
            RequestAndLoadInterstitialAd();
            step();
        }
    }

    public void CreateBannerViewRevised(string bannerType)
    {
        Log.Note("Creating banner view.");
        // Also stops a waiting retry, and takes the old banner away even when no new one can be
        // made.
        DestroyBannerAdRevised();
        if (!isInitialized)
            return;

        IDisposable? made = null;
        var screen = Client.window.ClientSize;
        made = network.createBanner(placeOf(bannerType, screen.Height / screen.Width), error =>
        {
            // An answer for a banner since destroyed or replaced is dropped. One that comes inside
            // createBanner passes, since DestroyBannerAdRevised has left bannerView null and made
            // is still null.
            if (bannerView != made)
                return;

            isBannerShown = error is null;
            if (!isBannerShown)
                requestBannerAgain = After(bannerRetrySeconds, () => retryBanner(bannerType));
        });
        bannerView = made;
        Log.Note("Banner view created.");
    }

    public void DestroyBannerAdRevised()
    {
        if (bannerView is not null)
            Log.Note("Destroying banner view.");
        bannerView?.Dispose();
        bannerView = null;
        isBannerShown = false;
        requestBannerAgain?.Stop();
    }

    public static Bannerplace placeOf(string bannerType, double heightByWidth)
    {
        // A window 800 wide and 600 high gives .75 and gets the corner, whatever bannerType says;
        // 1080 by 1920 gives 1.78 and lets bannerType choose.
        if (heightByWidth < uprightRatio)
            return Bannerplace.bottomRight;
        return bannerType == "adaptive" ? Bannerplace.fullWidth : Bannerplace.bottomCentre;
    }

    void retryBanner(string bannerType)
    {
        // Off the board nothing is made and no further retry is planned, so the chain ends here.
        if (Scenemanager.onBoard)
            CreateBannerViewRevised(bannerType);
    }

    /// <summary>Each failure doubles the pause, so that a machine without a network is left in peace.</summary>
    async Task RequestNativeAd()
    {
        await Until(() => connection.connected == Connected.Connected);
        // Pauses run 30, 60, 120, 240, 480 and then 600 seconds, without a limit on the tries.
        for (double pause = firstNativeRetrySeconds; ; pause = Math.Min(2 * pause, longestNativeRetrySeconds))
        {
            bool isAnswered = false;
            network.loadNative((ad, error) =>
            {
                Log.Note(ad is null ? "_________Failed to load native ads :(____________" + error : "Native ad loaded.");
                nativeAd = ad;
                // Set last, since the waiting routine reads nativeAd as soon as it sees this.
                isAnswered = true;
            });
            await Until(() => isAnswered);
            if (nativeAd is not null)
                return;
            await Seconds(pause);
        }
    }
}
