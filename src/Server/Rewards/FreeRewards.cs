using System.Text.Json.Nodes;

namespace Server;

/// <summary>The rewards for levels. Videos are off.</summary>
public sealed class FreeRewards
{
    const int SecondsUntilAskedAgain = 24 * 60 * 60;

    public FreeRewards(GameServer server)
    {
        server.Rules.Writing += (_, rules) => WriteRules(rules);
        server.Profiles.WritingOwn += (session, profile, _) =>
            profile["levelUpReward"] = Reward.List(Levels.Rewards(session.Account.Level));
        server.Main.On("sendVideoReward", (session, _) =>
            session.Send("sendVideoRewardError", new() { ["remainingTime"] = SecondsUntilAskedAgain }));
    }

    static void WriteRules(JsonObject rules)
    {
        rules["levelsReward"] = Json.List(Enumerable.Range(1, Levels.LastShown), LevelRow);
    }

    static JsonObject LevelRow(int level) =>
        new() { ["level"] = new JsonObject { ["number"] = level }, ["levelUpReward"] = Reward.List(Levels.Rewards(level)) };
}
