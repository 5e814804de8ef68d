namespace Game;

// What the two snapshots say of the rankings.
public sealed partial class Multiplayersettings
{
    /// <summary>Where each list lies, and a text that changes when the list does.</summary>
    public string globalandxpRanksS3URL = "", legendRanksS3URL = "", inAppRanksS3URL = "";
    public string globalandxpRanksS3time = "", legendRanksS3Time = "", inAppRanksS3Time = "";

    /// <summary>Seconds after which a list is fetched again.</summary>
    public int rankRefreshRateInteger, refreshIntervalLegend, refreshIntervalElite;

    public bool enableLegendRanks, enableInAppRanks;
    public string rankIntervalString = "", badgesBaseUrl = "", badgesupdateDate = "";
    public Podiumrewards? xpRankReward, earningRankReward;

    /// <summary>Rewards that the player has won and not yet claimed.</summary>
    public List<Wonrank> rankRewardList = [], ramdanranksRewardtobeClaim = [];

    public readonly Season season = new();

    public bool enableRamdanRanks => season.enableRamdanRanks;

    public void takeRankRules(Payload rules)
    {
        var documents = rules["s3Urls"]["ranks"];
        takeDocument(documents["globalRank"], ref globalandxpRanksS3URL, ref globalandxpRanksS3time);
        takeDocument(documents["legendRank"], ref legendRanksS3URL, ref legendRanksS3Time);
        takeDocument(documents["inAppRank"], ref inAppRanksS3URL, ref inAppRanksS3Time);
        rankRefreshRateInteger = rules["rankRefreshRates"]["globalRanks"].Int ?? rankRefreshRateInteger;
        refreshIntervalLegend = rules["rankRefreshRates"]["legendRanks"].Int ?? refreshIntervalLegend;
        refreshIntervalElite = rules["rankRefreshRates"]["inAppRanks"].Int ?? refreshIntervalElite;
        enableLegendRanks = rules["legendRanks"].Flag ?? enableLegendRanks;
        enableInAppRanks = rules["inAppRanks"].Flag ?? enableInAppRanks;
        rankIntervalString = rules["rankEventInterval"].OnlyText ?? rankIntervalString;
        badgesBaseUrl = rules["badgesBaseUrl"].OnlyText ?? badgesBaseUrl;
        badgesupdateDate = rules["badgesUpdatedAt"].OnlyText ?? badgesupdateDate;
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
            addPanelToQueue(Popup.ranksreward);
        if (profile["ramadanRankReward"].Items.Count > 0)
            addPanelToQueue(Popup.ramadanranksrewarddisplayed);
    }

    static void takeDocument(Payload entry, ref string url, ref string time) =>
        (url, time) = (entry["url"].Text ?? url, entry["time"].Text ?? time);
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
