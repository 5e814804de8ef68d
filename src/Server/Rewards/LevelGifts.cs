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
            rules["levelsReward"] = RoadOf(reader.Account);
            rules["videoRewardAfterLevelUp"] = Reward.List(Tables.LevelExtras);
        };
        server.Profiles.WritingOwn += (session, profile, _) =>
            profile["levelUpReward"] = Reward.List(_server.Wallets.LevelRewards(session.Account, session.Account.Level));
        server.Main.OnClaim("collectVideoRewardAfterLevelUp", (session, claim) => PayExtra(session.Account, claim));
    }

    static JsonObject LevelRow(int level, IEnumerable<Reward> rewards) =>
        new() { ["level"] = new JsonObject { ["number"] = level }, ["levelUpReward"] = Reward.List(rewards) };

    JsonArray RoadOf(Account account)
    {
        var road = RoadTo(Levels.LastShownAt(account.Level));
        foreach (var die in Catalogue.AllDice.Where(die => die.Level > 0 && account.OwnedDice.Contains(die.Id)))
            road[die.Level - 1] = LevelRow(die.Level, _server.Wallets.LevelRewards(account, die.Level));
        return road;
    }

    JsonArray RoadTo(int last)
    {
        if (!_roads.TryGetValue(last, out var road))
        {
            var rows = Json.List(Enumerable.Range(1, last), level => LevelRow(level, Levels.Rewards(level)));
            _roads[last] = road = JsonElement.Parse(rows.ToJsonString());
        }

        return JsonArray.Create(road)!;
    }

    void PayExtra(Account account, Payload claim)
    {
        int rung = Tables.LevelExtras.ToList().IndexOf(new(claim["name"].Text ?? "", claim["quantity"].Long ?? 0));
        if (rung >= 0 && account.Level > 0)
            _server.Wallets.Book(account, Reasons.LevelExtra, give: [Tables.LevelExtras[rung]], once: $"levelExtra:{account.Level}:{rung}");
    }
}
