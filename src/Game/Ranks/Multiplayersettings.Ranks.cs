namespace Game;

// What the two snapshots say of the rankings.
public sealed partial class Multiplayersettings
{
    public Rankdocument? globalRanksDocument, legendRanksDocument, inAppRanksDocument;

    /// <summary>Seconds after which a list is fetched again.</summary>
    public int rankRefreshRateInteger, refreshIntervalLegend, refreshIntervalElite;

    public bool enableLegendRanks, enableInAppRanks;
    public string rankIntervalString = "", badgesBaseUrl = "", badgesUpdatedAt = "";
    public Podiumrewards? xpRankReward, earningRankReward;

    /// <summary>Rewards that the player has won and not yet claimed.</summary>
    public List<Wonrank> rankRewardList = [], ramdanranksRewardtobeClaim = [];

    public readonly Season season = new();

    public bool enableRamdanRanks => season.isOn;

    public void takeRankRules(Payload rules)
    {
        var documents = rules["s3Urls"]["ranks"];
        globalRanksDocument = Rankdocument.read(documents["globalRank"]) ?? globalRanksDocument;
        legendRanksDocument = Rankdocument.read(documents["legendRank"]) ?? legendRanksDocument;
        inAppRanksDocument = Rankdocument.read(documents["inAppRank"]) ?? inAppRanksDocument;
        rankRefreshRateInteger = rules["rankRefreshRates"]["globalRanks"].Int ?? rankRefreshRateInteger;
        refreshIntervalLegend = rules["rankRefreshRates"]["legendRanks"].Int ?? refreshIntervalLegend;
        refreshIntervalElite = rules["rankRefreshRates"]["inAppRanks"].Int ?? refreshIntervalElite;
        enableLegendRanks = rules["legendRanks"].Flag ?? enableLegendRanks;
        enableInAppRanks = rules["inAppRanks"].Flag ?? enableInAppRanks;
        rankIntervalString = rules["rankEventInterval"].OnlyText ?? rankIntervalString;
        badgesBaseUrl = rules["badgesBaseUrl"].OnlyText ?? badgesBaseUrl;
        badgesUpdatedAt = rules["badgesUpdatedAt"].OnlyText ?? badgesUpdatedAt;
        xpRankReward = Podiumrewards.read(rules["rankReward"]["xpRank"]) ?? xpRankReward;
        earningRankReward = Podiumrewards.read(rules["rankReward"]["earningRank"]) ?? earningRankReward;
        season.takeRules(rules);
    }

    public void takeRanksOfProfile(Payload profile)
    {
        season.takeProfile(profile);
        rankRewardList = profile["rankReward"].ListOf(Wonrank.read) ?? rankRewardList;
        ramdanranksRewardtobeClaim = profile["ramadanRankReward"].ListOf(Wonrank.read) ?? ramdanranksRewardtobeClaim;
        if (profile["rankReward"].Items.Count > 0)
            addPanelToQueue("ranksreward");
        if (profile["ramadanRankReward"].Items.Count > 0)
            addPanelToQueue("ramadanranksrewarddisplayed");
    }
}

/// <summary>Where a list lies, and a text that changes when the list does.</summary>
public sealed record Rankdocument(string url, string time)
{
    public static Rankdocument? read(Payload entry) => entry["url"].Text is { } url ? new(url, entry["time"].Text ?? "") : null;
}

public sealed record Podiumrewards(List<Rewarditem> first, List<Rewarditem> second, List<Rewarditem> third)
{
    public static Podiumrewards? read(Payload places)
    {
        List<Rewarditem> of(string place) => Rewarditem.listOf(places[place]);
        return places.IsObject ? new(of("first"), of("second"), of("third")) : null;
    }
}

/// <summary>A place in one ranking with what it pays. Only a season's prize rows name cash.</summary>
public sealed record Wonrank(string type, int position, List<Rewarditem> reward, double cash, string currency)
{
    public static Wonrank? read(Payload entry) => entry["position"].Int is { } position
        ? new(
            entry["type"].Text ?? "", position, Rewarditem.listOf(entry["reward"]),
            entry["cash"].Number ?? 0, entry["currency"].Text ?? "")
        : null;
}
