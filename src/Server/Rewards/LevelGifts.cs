using System.Text.Json;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>Tells what the levels pay, which <see cref="Wallets"/> books by itself, and pays the extras for videos after each.</summary>
sealed class LevelGifts
{
    readonly GameServer _server;

    /// <summary>What the levels pay, by the last of them. It is more than half of the rules, and nearly all players get the same.</summary>
    readonly Dictionary<int, JsonElement> _roads = [];

    public LevelGifts(GameServer server)
    {
        _server = server;
        server.Rules.Writing += (reader, rules) =>
        {
            rules["levelsReward"] = RoadTo(Levels.LastShownAt(reader.Account.Level));
            rules["videoRewardAfterLevelUp"] = Reward.List(Tables.LevelExtras);
        };
        server.Profiles.WritingOwn += (session, profile, _) =>
            profile["levelUpReward"] = Reward.List(Levels.Rewards(session.Account.Level));
        server.Main.OnClaim("collectVideoRewardAfterLevelUp", (session, claim) => PayExtra(session.Account, claim));
    }

    static JsonObject LevelRow(int level) =>
        new() { ["level"] = new JsonObject { ["number"] = level }, ["levelUpReward"] = Reward.List(Levels.Rewards(level)) };

    JsonArray RoadTo(int last)
    {
        if (!_roads.TryGetValue(last, out var road))
            _roads[last] = road = JsonElement.Parse(Json.List(Enumerable.Range(1, last), LevelRow).ToJsonString());
        return JsonArray.Create(road)!;
    }

    void PayExtra(Account account, Payload claim)
    {
        int rung = Tables.LevelExtras.ToList().IndexOf(new(claim["name"].Text ?? "", claim["quantity"].Long ?? 0));
        if (rung >= 0 && account.Level > 0)
            _server.Wallets.Book(account, Reasons.LevelExtra, give: [Tables.LevelExtras[rung]], once: $"levelExtra:{account.Level}:{rung}");
    }
}
