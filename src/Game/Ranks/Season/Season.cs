using System.Globalization;

namespace Game;

/// <summary>The season's event, as the server has set it up: one machine that the rules switch.</summary>
public sealed class Season
{
    public const string daily = "ramadanDaily";
    public const string monthly = "ramadanMonthly";

    const int cashSeasonRefresh = 600;
    const double toastSeconds = 2.5;
    const string cashKey = "eidNuzoPointRanks";
    const string rupees = "RS";

    /// <summary>The kinds of season that count XP and gems. Where the rules name several, the last one decides.</summary>
    static readonly (string key, bool isFreedom, string? cupTeams)[] kinds =
    [
        ("eidRanks", false, null),
        ("independenceRanks", true, null),
        ("ramadanXpDiamondRanks", true, null),
        ("ramadanAsiaCupRanks", true, "ramadanAsiaCupCountries"),
        ("ramadanWorldCupRanks", true, "ramadanWorldCupCountries"),
    ];

    public bool enableRamdanRanks { get; private set; }

    /// <summary>Its lists can still be looked at.</summary>
    public bool enableRamdanRanksEnded { get; private set; }

    /// <summary>It has a map with miles, and banners at the board.</summary>
    public bool enableFreedomRanks { get; private set; }

    public bool asiaCupEnabled { get; private set; }

    public bool hasGoals { get; private set; }

    public int totalXpToEarnInRamadanRanks { get; private set; }

    public int totalDiamondToEarnInRamadanRanks { get; private set; }

    /// <summary>Seconds between two of its popups in the lobby.</summary>
    public int panelShowingDelayTime { get; private set; }

    public int ramadanRankRefreshTimer { get; private set; }

    public Podiumrewards? ramadanRankRewardDaily { get; private set; }

    public Podiumrewards? ramadanRankRewardMonthly { get; private set; }

    public IReadOnlyList<Asiacupcountries> asiacupcountries { get; private set; } = [];

    public IReadOnlyList<Wonrank> cashpackages { get; private set; } = [];

    /// <summary>The player has left the event's popup for the cash programme. No popup opens until they are back, and loyal.</summary>
    public bool trackUserIfDontJoinNuzoProgramForRamadanNuzoRanks { get; set; }

    public string picture => asiaCupEnabled ? "cup" : cashpackages.Count > 0 ? "cash-3" : "crescent";

    /// <summary>What stands before the painted place, which has a crescent of its own.</summary>
    public string prizePicture => picture == "crescent" ? "cup" : picture;

    public string place => asiaCupEnabled ? "stadium" : "festival";

    public bool needsTeam => asiaCupEnabled && Device.Preferences.GetInt(own("worldcupteamspecific")) == 0;

    /// <summary>The player has joined.</summary>
    public static bool isRamadanRanksPrefrencesSet => Device.Preferences.GetInt(own("ramadanranksspecific")) != 0;

    /// <summary>The store's, if the prizes name it; else rupees; else whatever they are in. The store itself keeps its own in any case.</summary>
    string currency => new[] { StoreManager.storeManager.currancyNotation, rupees }
        .FirstOrDefault(known => cashpackages.Any(row => row.type == monthly && row.currency == known))
        ?? cashpackages.FirstOrDefault()?.currency ?? rupees;

    /// <summary>The key of a preference of the signed-in player.</summary>
    public static string own(string preference) => preference + connection.getuserId();

    public static void markTeam(bool isChosen) => Device.Preferences.SetInt(own("worldcupteamspecific"), isChosen ? 1 : 0);

    /// <summary>A team of an earlier cup may not play in this one, so the server's "no" counts too.</summary>
    public static void takeProfile(Payload profile)
    {
        if (profile["ramadanRanksCountrySelected"].Flag is { } ramdanRanksCountrySelected)
            markTeam(ramdanRanksCountrySelected);
    }

    public static void onRamadanRankJoined()
    {
        Device.Preferences.SetInt(own("ramadanranksspecific"), 1);
        Device.Preferences.SetInt(own("ramadanranksspecificprefreset"), 1);
    }

    /// <summary>Tells what a deed in the lobby has earned in the event, if that counts miles.</summary>
    public void showMilesOrHorsesEarnedMessage(string text, bool isMiles)
    {
        if (enableFreedomRanks)
            Genericbanner.banner.hideNotificationBanner(text, toastSeconds, isMiles ? "balloon" : "gem");
    }

    public Podiumrewards prizesOf(string type) => (type == daily ? ramadanRankRewardDaily : ramadanRankRewardMonthly) ?? Podiumrewards.none;

    /// <summary>Such as "2500 PKR", the first place first.</summary>
    public List<string> getCashPrizesList(string type) =>
        [.. cashpackages.Where(row => row.type == type && row.currency == currency)
            .OrderBy(row => row.position)
            .Select(row => $"{written(row.cash)} {row.currency}")];

    /// <summary>Such as "500 ≈ PKR 2500"; the points alone where no cash prize belongs to the place.</summary>
    public string pointsWithCash(int points, Wonrank won)
    {
        var prize = cashpackages.FirstOrDefault(row => row.currency == currency && row.position == won.position && row.type == won.type);
        if (prize is null)
            return $"{points}";
        string notation = prize.currency == rupees ? " PKR" : prize.currency;
        return $"{points} ≈ {notation} {written(prize.cash)}";
    }

    public void takeRules(Payload rules)
    {
        ramadanRankRefreshTimer = rules["ramadanRanksRefreshRate"].Int ?? ramadanRankRefreshTimer;
        if (!rules.Has("ramadanRanks"))
            clearJoinedMarkOnce();
        if (rules.Has(cashKey) || kinds.Any(kind => rules.Has(kind.key)))
            forgetKind();
        foreach (var (key, isFreedom, cupTeams) in kinds.Where(kind => rules.Has(kind.key)))
            takeCountingSeason(rules, key, isFreedom, cupTeams);
        if (rules.Has(cashKey))
            takeCashSeason(rules);
        if (!enableRamdanRanks)
            return;
        ramadanRankRewardDaily = Podiumrewards.read(rules["rankReward"]["ramadanDailyRank"]) ?? ramadanRankRewardDaily;
        ramadanRankRewardMonthly = Podiumrewards.read(rules["rankReward"]["ramadanMonthlyRank"]) ?? ramadanRankRewardMonthly;
    }

    static string written(double cash) => cash.ToString("0.##", CultureInfo.InvariantCulture);

    static void clearJoinedMarkOnce()
    {
        if (Device.Preferences.GetInt(own("ramadanranksspecificprefreset")) != 0)
            return;
        Device.Preferences.SetInt(own("ramadanranksspecificprefreset"), 1);
        Device.Preferences.SetInt(own("ramadanranksspecific"), 0);
    }

    /// <summary>One kind follows another while the program runs. The cup of last month must not ask for a team any more.</summary>
    void forgetKind()
    {
        hasGoals = false;
        enableFreedomRanks = false;
        asiaCupEnabled = false;
        cashpackages = [];
    }

    void takeCountingSeason(Payload rules, string key, bool isFreedom, string? cupTeams)
    {
        takeSwitch(rules, key);
        hasGoals = true;
        totalXpToEarnInRamadanRanks = rules["ramadanXpsCount"].Int ?? totalXpToEarnInRamadanRanks;
        totalDiamondToEarnInRamadanRanks = rules["ramadanDiamondsCount"].Int ?? totalDiamondToEarnInRamadanRanks;
        enableFreedomRanks |= isFreedom;
        if (cupTeams is null)
            return;
        asiaCupEnabled = true;
        asiacupcountries = rules[cupTeams].ListOf(Asiacupcountries.read) ?? asiacupcountries;
    }

    void takeCashSeason(Payload rules)
    {
        takeSwitch(rules, cashKey);
        ramadanRankRefreshTimer = cashSeasonRefresh;
        cashpackages = rules["ramadanRankReward"].ListOf(Wonrank.read) ?? cashpackages;
    }

    void takeSwitch(Payload rules, string key)
    {
        enableRamdanRanks = rules[key].Flag ?? enableRamdanRanks;
        enableRamdanRanksEnded = rules["ramadanRanksEnded"].Flag ?? enableRamdanRanksEnded;
        panelShowingDelayTime = rules["ramadanRanksPanelRefreshRate"].Int ?? panelShowingDelayTime;
    }
}

/// <summary>A cup team that a player can choose.</summary>
/// <param name="id">The index of its flag.</param>
public sealed record Asiacupcountries(int id, string name)
{
    /// <summary>A team without a flag is not offered.</summary>
    public static Asiacupcountries? read(Payload team) =>
        team["id"].Int is >= 0 and int id && id < Flags.count ? new(id, team["name"].Text ?? "") : null;
}
