using System.Text.Json.Nodes;

namespace Server;

/// <summary>Empty rankings, no league, and a season's event without goals or prizes.</summary>
public sealed class Rankings
{
    const int SecondsBetweenSeasonPanels = 86_400;

    static readonly string[] Places = ["first", "second", "third"];
    static readonly string[] RewardedRanks = ["xpRank", "earningRank", "ramadanDailyRank", "ramadanMonthlyRank"];

    readonly Dictionary<string, Document> _lists;

    public Rankings(GameServer server)
    {
        var web = server.Web;
        _lists = new()
        {
            ["globalRank"] = new(web, "/docs/globalRank.json", () => Empty("xpRanks", "earningRanks")),
            ["legendRank"] = new(web, "/docs/legendRank.json", () => Empty("legendRanks")),
            ["inAppRank"] = new(web, "/docs/inAppRank.json", () => Empty("inAppRanks")),
            ["ramadanRank"] = new(web, "/docs/ramadanRank.json", () => Empty("ramadanDailyRanks", "ramadanMonthlyRanks")),
        };
        server.Rules.Writing += WriteRules;
        server.Main.On("sendLeague", (session, _) => session.Send("leagueSent"));
    }

    /// <summary>Only during the season's event do clients lay its board.</summary>
    public bool IsInSeason { get; set; }

    /// <summary>Rank lists travel as texts that hold JSON.</summary>
    static JsonObject Empty(params string[] lists)
    {
        var ranks = Json.Object(lists, _ => "[]");
        ranks["remainingTime"] = 0;
        return ranks;
    }

    void WriteRules(Session reader, JsonObject rules)
    {
        rules.Section("s3Urls")["ranks"] = Json.Object(_lists.Keys, key => _lists[key].Reference(reader));
        rules["legendRanks"] = false;
        rules["inAppRanks"] = false;
        if (!IsInSeason)
            return;

        rules["ramadanXpDiamondRanks"] = true;
        rules["ramadanRanksEnded"] = false;
        rules["ramadanXpsCount"] = 0;
        rules["ramadanDiamondsCount"] = 0;
        rules["ramadanRanksPanelRefreshRate"] = SecondsBetweenSeasonPanels;
        rules["rankReward"] = Json.Object(RewardedRanks, _ => Json.Object(Places, _ => new JsonArray()));
    }
}
