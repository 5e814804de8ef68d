namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>Where the pictures of badges lie, and a text that changes when they do.</summary>
    public string badgesBaseUrl = "", badgesupdateDate = "";

    public RankingManager ranks { get; private set; } = new();

    public Season season => ranks.season;

    public bool enableRamdanRanks => season.enableRamdanRanks;

    public void takeRankRules(Payload rules)
    {
        badgesBaseUrl = rules["badgesBaseUrl"].OnlyText ?? badgesBaseUrl;
        badgesupdateDate = rules["badgesUpdatedAt"].OnlyText ?? badgesupdateDate;
        ranks.takeRules(rules);
    }

    public void forgetRanks()
    {
        ranks = new();
        RankingManager.changed.Raise();
    }
}
