/*
 * Answers "sendRules" with bets, prize shares, the acknowledgement time and avatar links as JSON.
 * The constructor registers the handler, and Send builds a new object for each answer, which the
 * Writing subscribers extend in place before it is returned.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>"rulesSent": the rules of play, to which each feature adds its own.</summary>
public sealed class RulesSnapshot
{
    static readonly string[] Places = ["first", "second", "third"];

    readonly GameServer _server;

    internal RulesSnapshot(GameServer server)
    {
        _server = server;
        server.Main.On("sendRules", (session, _) => Send(session));
    }

    public event Action<Session, JsonObject>? Writing;

    public void Send(Session reader) => reader.Answer("rulesSent", () =>
    {
        var rules = RulesOfPlay(reader);
        // Subscribers get the same object that is returned, so setting a key that RulesOfPlay
        // already wrote replaces its value.
        _server.Tell(Writing, feature => feature(reader, rules));
        return rules;
    });

    static JsonObject RulesOfPlay(Session reader) => new()
    {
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
        ["claimReceipts"] = true,
        ["avatars"] = Json.List(Avatars.PicturePaths.Select(reader.Link)),
    };

    /// <summary>
    /// A place without a share is written as 0: two players have the shares [100] but two places,
    /// so first is 100 and second 0. More places than Places has names would throw.
    /// </summary>
    static JsonObject Prize(IReadOnlyList<int> shares, int places)
    {
        var row = new JsonObject { ["fee"] = 0 };
        for (int place = 0; place < places; place++)
            row[Places[place]] = shares.ElementAtOrDefault(place);
        return row;
    }
}
