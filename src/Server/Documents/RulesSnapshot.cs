using System.Text.Json.Nodes;

namespace Server;

/// <summary>"rulesSent" and the documents that it names. Ads, rankings, offers and the cash programme are off.</summary>
public sealed class RulesSnapshot
{
    /// <summary>Another value makes every client throw its stored chats away.</summary>
    const string ChatStoreVersion = "1";
    const int NoBanner = -1;
    const int SecondsBetweenSeasonPanels = 86_400;

    static readonly string[] Places = ["first", "second", "third"];
    static readonly string[] RewardedRanks = ["xpRank", "earningRank", "ramadanDailyRank", "ramadanMonthlyRank"];

    readonly Document _store;
    readonly Document _dice;
    readonly Document _boardSkins;
    readonly Dictionary<string, Document> _ranks;

    public RulesSnapshot(GameServer server)
    {
        var web = server.Web;
        _store = new(web, "/docs/shop.json", StoreCatalogue.Document);
        _dice = new(web, "/docs/dice.json", Catalogue.Dice);
        _boardSkins = new(web, "/docs/boardSkins.json", Catalogue.BoardSkins);
        _ranks = new()
        {
            ["globalRank"] = new(web, "/docs/globalRank.json", () => EmptyRanks("xpRanks", "earningRanks")),
            ["legendRank"] = new(web, "/docs/legendRank.json", () => EmptyRanks("legendRanks")),
            ["inAppRank"] = new(web, "/docs/inAppRank.json", () => EmptyRanks("inAppRanks")),
            ["ramadanRank"] = new(web, "/docs/ramadanRank.json", () => EmptyRanks("ramadanDailyRanks", "ramadanMonthlyRanks")),
        };
        server.Main.On("sendRules", (session, _) => session.Send("rulesSent", WithSeason(Snapshot(session))));
        server.Main.On("sendInAppDetail", (session, _) =>
            session.Send("inAppDetailSent", new() { ["inAppDetail"] = StoreCatalogue.Document().ToJsonString() }));
    }

    /// <summary>Only during the season's event do clients lay its board. The event has no goals and no prizes.</summary>
    public bool IsInSeason { get; set; }

    JsonObject WithSeason(JsonObject rules)
    {
        if (!IsInSeason)
            return rules;
        (rules["ramadanXpDiamondRanks"], rules["ramadanRanksEnded"]) = (true, false);
        (rules["ramadanXpsCount"], rules["ramadanDiamondsCount"]) = (0, 0);
        rules["ramadanRanksPanelRefreshRate"] = SecondsBetweenSeasonPanels;
        rules["rankReward"] = Json.Object(RewardedRanks, _ => Json.Object(Places, _ => new JsonArray()));
        return rules;
    }

    JsonObject Snapshot(Session reader) => new()
    {
        ["isABTestingEnabled"] = false,
        ["sqliteVersion"] = ChatStoreVersion,
        ["betAmounts"] = Json.List(Tables.Bets),
        ["vipBoardBetAmounts"] = Json.List(Tables.VipBets),
        ["prizes"] = new JsonObject
        {
            ["twoPlayer"] = Prize(Tables.PrizeShares(2), places: 2),
            ["threePlayer"] = Prize(Tables.PrizeShares(3), places: 2),
            ["fourPlayer"] = Prize(Tables.PrizeShares(4), places: 3),
            ["team"] = Prize(Tables.PrizeShares(4, isTeam: true), places: 2),
        },
        ["acknowledgementTime"] = Tables.AcknowledgementSeconds,
        ["avatars"] = Json.List(Avatars.PicturePaths.Select(reader.Link)),
        ["levelsReward"] = Json.List(Enumerable.Range(1, Levels.LastShown), LevelRow),
        ["s3Urls"] = new JsonObject
        {
            ["shop"] = _store.Reference(reader),
            ["dice"] = _dice.Reference(reader),
            ["boardSkins"] = _boardSkins.Reference(reader),
            ["ranks"] = Json.Object(_ranks.Keys, key => _ranks[key].Reference(reader)),
        },
        ["cashWithDraw"] = false,
        ["promotionPanel"] = Json.Object(["oneTimeOffer", "cashWithDraw", "specialOffer"], _ => false),
        ["legendRanks"] = false,
        ["inAppRanks"] = false,
        ["adsConfig"] = NoAds(),
    };

    static JsonObject Prize(IReadOnlyList<int> shares, int places)
    {
        var row = new JsonObject { ["fee"] = 0 };
        for (int place = 0; place < places; place++)
            row[Places[place]] = shares.ElementAtOrDefault(place);
        return row;
    }

    static JsonObject LevelRow(int level) =>
        new() { ["level"] = new JsonObject { ["number"] = level }, ["levelUpReward"] = Reward.List(Levels.Rewards(level)) };

    static JsonObject NoAds()
    {
        string[] kinds = ["interstitial", "appOpen", "sessionStartAds", "lobbyUsualAds", "lobbyUnusualAds", "gameCycle", "gameLeaveAds"];
        var ads = Json.Object(kinds, _ => false);
        ads["bannerAdsMinGames"] = NoBanner;
        return ads;
    }

    /// <summary>Rank lists travel as texts that hold JSON.</summary>
    static JsonObject EmptyRanks(params string[] lists)
    {
        var ranks = Json.Object(lists, _ => "[]");
        ranks["remainingTime"] = 0;
        return ranks;
    }
}
