/*
 * Holds the server's ad settings, which fill takes from the rules. A setting that is missing or
 * can't be read keeps its former value, so an answer may name only what changes. The time limits
 * arrive as text and are split by range, which gives both numbers or none, so a lower limit is not
 * paired with an upper one from another answer.
 */
using System.Globalization;

namespace Game;

/// <summary>Which ads the server wants shown, and how many seconds lie between them.</summary>
public sealed class Adsconfig
{
    public bool bannerAds, sessionStartAds, lobbyUnusualAds, lobbyUsualAds, gameCycleAds, gameleaveAds;
    public bool appOpenAdsEnabled, interstitialAdsEnabled;
    public int gamePlayedForBannerAds;
    public string bannerType = "";
    public int adsTimerLowerLimit, adsTimerUpperLimit, unusualAdsLowerLimit, unusualAdsUpperLimit, appOpenLowerLimit, appOpenUpperLimit;
    public double adDealyTimeRewardedIntServer;

    public void fill(Payload rules)
    {
        var config = rules["adsConfig"];
        gamePlayedForBannerAds = config["bannerAdsMinGames"].Int ?? gamePlayedForBannerAds;
        // A number other than -1 turns banners on, 0 included. With -1 or no number the switch
        // stays as it is, because |= can only turn it on.
        bannerAds |= config["bannerAdsMinGames"].Int is not (null or -1);
        bannerType = config["bannerAdsType"].OnlyText ?? bannerType;
        sessionStartAds = config["sessionStartAds"].Flag ?? sessionStartAds;
        lobbyUnusualAds = config["lobbyUnusualAds"].Flag ?? lobbyUnusualAds;
        lobbyUsualAds = config["lobbyUsualAds"].Flag ?? lobbyUsualAds;
        gameCycleAds = config["gameCycle"].Flag ?? gameCycleAds;
        gameleaveAds = config["gameLeaveAds"].Flag ?? gameleaveAds;
        appOpenAdsEnabled = config["appOpen"].Flag ?? appOpenAdsEnabled;
        interstitialAdsEnabled = config["interstitial"].Flag ?? interstitialAdsEnabled;
        (adsTimerLowerLimit, adsTimerUpperLimit) = range(config["adsTimeRange"]) ?? (adsTimerLowerLimit, adsTimerUpperLimit);
        (unusualAdsLowerLimit, unusualAdsUpperLimit) = range(config["unusualAdsTimeRange"]) ?? (unusualAdsLowerLimit, unusualAdsUpperLimit);
        (appOpenLowerLimit, appOpenUpperLimit) = range(config["switchAdsTimeRange"]) ?? (appOpenLowerLimit, appOpenUpperLimit);
        // Only the last entry of the list counts. An empty list doesn't match the pattern, and the
        // former time stays.
        if (rules["rewardedInterstitialAdRewards"]["game"].Items is [.., var last])
            adDealyTimeRewardedIntServer = last["time"].Number ?? adDealyTimeRewardedIntServer;
    }

    /// <summary>"30-90": what stands before the first hyphen and after the last.</summary>
    static (int, int)? range(Payload text) =>
        text.Text?.Split('-') is [var first, .., var last]
        && int.TryParse(first, CultureInfo.InvariantCulture, out int lower)
        && int.TryParse(last, CultureInfo.InvariantCulture, out int upper)
            ? (lower, upper)
            : null;
}
