/*
 * Holds the server's ad switches and turns its time ranges into waiting times. Adshandler passes
 * each adsConfig to fill and then draws new limits from the two ranges, so fill has to come first.
 * Until a first fill all switches are off, there is no banner, and both ranges are 0 to 0, which
 * draws 0.
 */
using System.Globalization;

namespace Game;

/// <summary>Which ads the server wants shown, and how many seconds lie between them. What it leaves out stays as it was.</summary>
public sealed class Adsconfig
{
    const int noBanner = -1;

    bool sessionStartAds, lobbyUnusualAds, lobbyUsualAds, gameCycleAds;

    public bool interstitialAdsEnabled { get; private set; }

    public bool gameleaveAds { get; private set; }

    /// <summary>
    /// A minimum of 0 still means banners, from the first game on; only -1 turns them off.
    /// </summary>
    public bool bannerAds => gamePlayedForBannerAds != noBanner;

    public int gamePlayedForBannerAds { get; private set; } = noBanner;

    public string bannerType { get; private set; } = "";

    public Secondsrange adsTimeRange { get; private set; }

    public Secondsrange unusualAdsTimeRange { get; private set; }

    public bool allows(string adType) => adType switch
    {
        "usual" => lobbyUsualAds,
        "unusual" => lobbyUnusualAds,
        "sessionstart" => sessionStartAds,
        "coreloop" => gameCycleAds,
        _ => false,
    };

    public void fill(Payload config)
    {
        gamePlayedForBannerAds = config["bannerAdsMinGames"].Int ?? gamePlayedForBannerAds;
        bannerType = config["bannerAdsType"].OnlyText ?? bannerType;
        sessionStartAds = config["sessionStartAds"].Flag ?? sessionStartAds;
        lobbyUnusualAds = config["lobbyUnusualAds"].Flag ?? lobbyUnusualAds;
        lobbyUsualAds = config["lobbyUsualAds"].Flag ?? lobbyUsualAds;
        gameCycleAds = config["gameCycle"].Flag ?? gameCycleAds;
        gameleaveAds = config["gameLeaveAds"].Flag ?? gameleaveAds;
        interstitialAdsEnabled = config["interstitial"].Flag ?? interstitialAdsEnabled;
        // A range that cannot be read, such as "30" without a hyphen, gives null and leaves the
        // old one.
        adsTimeRange = Secondsrange.read(config["adsTimeRange"]) ?? adsTimeRange;
        unusualAdsTimeRange = Secondsrange.read(config["unusualAdsTimeRange"]) ?? unusualAdsTimeRange;
    }
}

/// <summary>
/// The bounds may come in either order: "90-30" and "30-90" both draw from 30 to 89, as Next leaves
/// out its upper bound.
/// </summary>
public readonly record struct Secondsrange(int lower, int upper)
{
    /// <summary>"30-90": what stands before the first hyphen and after the last.</summary>
    public static Secondsrange? read(Payload text) =>
        text.Text?.Split('-') is [var first, .., var last]
        && int.TryParse(first, CultureInfo.InvariantCulture, out int lower)
        && int.TryParse(last, CultureInfo.InvariantCulture, out int upper)
            ? new(lower, upper)
            : null;

    /// <summary>Never the upper bound itself, unless the two are equal.</summary>
    public int draw() => lower == upper ? lower : Device.Chance.Next(Math.Min(lower, upper), Math.Max(lower, upper));
}
