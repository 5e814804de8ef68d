using System.Text.Json.Nodes;

namespace Server;

/// <summary>The rewards for levels. Ads and videos are off.</summary>
public sealed class FreeRewards
{
    const int NoBanner = -1;
    const int SecondsUntilAskedAgain = 24 * 60 * 60;

    public FreeRewards(GameServer server)
    {
        server.Rules.Writing += (_, rules) => WriteRules(rules);
        server.Deployment.WritingRemoteConfig += WriteRemoteConfig;
        server.Profiles.WritingOwn += (session, profile, _) =>
            profile["levelUpReward"] = Reward.List(Levels.Rewards(session.Account.Level));
        server.Main.On("sendVideoReward", (session, _) =>
            session.Send("sendVideoRewardError", new() { ["remainingTime"] = SecondsUntilAskedAgain }));
    }

    static void WriteRules(JsonObject rules)
    {
        string[] kinds = ["interstitial", "appOpen", "sessionStartAds", "lobbyUsualAds", "lobbyUnusualAds", "gameCycle", "gameLeaveAds"];
        rules["adsConfig"] = Json.Object(kinds, _ => false);
        rules.Section("adsConfig")["bannerAdsMinGames"] = NoBanner;
        rules["isABTestingEnabled"] = false;
        rules["levelsReward"] = Json.List(Enumerable.Range(1, Levels.LastShown), LevelRow);
    }

    static void WriteRemoteConfig(JsonObject values)
    {
        values["isgamestartadsenabled"] = false;
        values["rewardedInt"] = "no";
        values["gamestartadsvariations"] = "app_default";
        values["gameendadvariant"] = "variantA";
    }

    static JsonObject LevelRow(int level) =>
        new() { ["level"] = new JsonObject { ["number"] = level }, ["levelUpReward"] = Reward.List(Levels.Rewards(level)) };
}
