/*
 * Holds the seasonal ranking's set-up and lays each set of rules over what is already known, so a
 * missing entry keeps its earlier value. takeRules works in a fixed order: address and refresh
 * rate, the counting seasons in the order of kinds, the cash season, and finally the prizes if the
 * season is on. Later steps overwrite earlier ones, so the order decides which season wins. Marks
 * about joining and team choice are kept in the device's preferences under the user's name.
 */
namespace Game;

/// <summary>The seasonal ranking, as the server has set it up.</summary>
public sealed class Season
{
    /// <summary>
    /// Replaces the refresh rate from the rules while they name the cash season.
    /// </summary>
    const int cashSeasonRefresh = 600;

    /// <summary>The kinds of season that count XP and gems. Where the rules name several, the last one decides.</summary>
    static readonly (string key, bool isFreedom, string? cupTeams)[] kinds =
    [
        ("eidRanks", false, null),
        ("independenceRanks", true, null),
        ("ramadanXpDiamondRanks", true, null),
        ("ramadanAsiaCupRanks", true, "ramadanAsiaCupCountries"),
        ("ramadanWorldCupRanks", true, "ramadanWorldCupCountries"),
    ];

    public bool enableRamdanRanks, enableRamdanRanksEnded, enableFreedomRanks, asiaCupEnabled, ramdanRanksCountrySelected;
    public int totalXpToEarnInRamadanRanks, totalDiamondToEarnInRamadanRanks, panelShowingDelayTime, ramadanRankRefreshTimer;
    public string ramadnRanksS3URL = "";
    public Podiumrewards? ramadanRankRewardDaily, ramadanRankRewardMonthly;
    public List<Asiacupcountries> asiacupcountries = [];
    public List<Wonrank> cashpackages = [];

    static string userName => connection.getuserName();

    public void takeProfile(Payload profile)
    {
        // A profile that doesn't mention the choice leaves it as it was. The preference below is
        // only ever set here, not cleared.
        ramdanRanksCountrySelected = profile["ramadanRanksCountrySelected"].Flag ?? ramdanRanksCountrySelected;
        if (ramdanRanksCountrySelected)
            Device.Preferences.SetInt("worldcupteamspecific" + userName, 1);
    }

    public void takeRules(Payload rules)
    {
        ramadnRanksS3URL = rules["s3Urls"]["ranks"]["ramadanRank"]["url"].Text ?? ramadnRanksS3URL;
        ramadanRankRefreshTimer = rules["ramadanRanksRefreshRate"].Int ?? ramadanRankRefreshTimer;
        if (!rules.Has("ramadanRanks"))
            clearJoinedMarkOnce();
        // With "eidRanks" on and "ramadanAsiaCupRanks" off in the same rules, the season ends up
        // off, because the cup comes later in the array. The test is for the key's presence, so a
        // kind that is switched off is taken too.
        foreach (var (key, isFreedom, cupTeams) in kinds.Where(kind => rules.Has(kind.key)))
            takeCountingSeason(rules, key, isFreedom, cupTeams);
        // Runs after the loop, so its switch overrides those of all counting seasons, and its
        // fixed refresh rate the one read above.
        if (rules.Has("eidNuzoPointRanks"))
            takeCashSeason(rules);
        // Tests the switch as the steps above have left it, so it can't move up. While the season
        // is off, the prizes known so far stay.
        if (!enableRamdanRanks)
            return;
        ramadanRankRewardDaily = Podiumrewards.read(rules["rankReward"]["ramadanDailyRank"]) ?? ramadanRankRewardDaily;
        ramadanRankRewardMonthly = Podiumrewards.read(rules["rankReward"]["ramadanMonthlyRank"]) ?? ramadanRankRewardMonthly;
    }

    static void clearJoinedMarkOnce()
    {
        // The first preference records that the reset has been done; from then on the joined mark
        // of this user name is left alone on this device.
        if (Device.Preferences.GetInt("ramadanranksspecificprefreset" + userName) != 0)
            return;
        Device.Preferences.SetInt("ramadanranksspecificprefreset" + userName, 1);
        Device.Preferences.SetInt("ramadanranksspecific" + userName, 0);
    }

    void takeCountingSeason(Payload rules, string key, bool isFreedom, string? cupTeams)
    {
        takeSwitch(rules, key);
        totalXpToEarnInRamadanRanks = rules["ramadanXpsCount"].Int ?? totalXpToEarnInRamadanRanks;
        totalDiamondToEarnInRamadanRanks = rules["ramadanDiamondsCount"].Int ?? totalDiamondToEarnInRamadanRanks;
        // Only ever turned on here: "eidRanks" leaves it as it is and the other kinds raise it,
        // whatever their own switch says.
        enableFreedomRanks |= isFreedom;
        if (cupTeams is null)
            return;
        asiaCupEnabled = true;
        asiacupcountries = rules[cupTeams].ListOf(Asiacupcountries.read) ?? asiacupcountries;
    }

    void takeCashSeason(Payload rules)
    {
        takeSwitch(rules, "eidNuzoPointRanks");
        ramadanRankRefreshTimer = cashSeasonRefresh;
        cashpackages = rules["ramadanRankReward"].ListOf(Wonrank.read) ?? cashpackages;
    }

    void takeSwitch(Payload rules, string key)
    {
        // The key differs for each kind, while the two entries below are shared by all of them.
        enableRamdanRanks = rules[key].Flag ?? enableRamdanRanks;
        enableRamdanRanksEnded = rules["ramadanRanksEnded"].Flag ?? enableRamdanRanksEnded;
        panelShowingDelayTime = rules["ramadanRanksPanelRefreshRate"].Int ?? panelShowingDelayTime;
    }
}

/// <summary>A cup team that a player can choose.</summary>
public sealed record Asiacupcountries(int id, string name)
{
    /// <summary>
    /// A team without an id gives null, as it couldn't be chosen or sent; a missing name becomes an
    /// empty text.
    /// </summary>
    public static Asiacupcountries? read(Payload team) => team["id"].Int is { } id ? new(id, team["name"].Text ?? "") : null;
}
