using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>What the first three of a list have won. It waits for its player, however long, and is paid once.</summary>
public sealed class RankPrizes
{
    public const int Places = 3;

    static readonly string[] PlaceNames = ["first", "second", "third"];

    readonly GameServer _server;

    internal RankPrizes(GameServer server)
    {
        _server = server;
        server.Database.Upgrade("rankPrizes",
            """
            CREATE TABLE rank_prizes (
                account TEXT NOT NULL, list TEXT NOT NULL, period INTEGER NOT NULL, place INTEGER NOT NULL, points INTEGER NOT NULL,
                PRIMARY KEY (account, list, period)) WITHOUT ROWID
            """);
        server.Accounts.DeleteAlong("rank_prizes");
        server.Profiles.WritingOwn += WriteProfile;
        server.Main.OnClaim("collectRankReward", Collect);
    }

    public static void WriteTable(JsonObject rules, RankList list) => rules.Section("rankReward")[$"{list.Name}Rank"] =
        Json.Object(PlaceNames, place => Reward.List(Tables.RankPrizes[list.Name][Array.IndexOf(PlaceNames, place)]));

    /// <summary>Each winner gets each prize once, also if the file has lost the mark that a period is closed.</summary>
    /// <param name="pointsFor">The programme's points that a winner gets on top for a place.</param>
    public void Award(RankList list, Period period, Func<Account, int, int>? pointsFor = null) =>
        _server.ForEach(list.Top(period, Places).Index(), score =>
        {
            if (_server.Accounts.Find(score.Item.AccountId) is not { IsResident: false } winner
                || _server.Ledger.HasBooked(winner, KeyOf(list.Name, period.StartSecond)))
            {
                return;
            }

            int place = score.Index + 1;
            _server.Database.Execute(
                "INSERT OR IGNORE INTO rank_prizes VALUES (?1, ?2, ?3, ?4, ?5)",
                winner.Id, list.Name, period.StartSecond, place, pointsFor?.Invoke(winner, place) ?? 0);
            _server.Database.AfterCommit(() => _server.Profiles.SendOwn(winner));
        });

    static string KeyOf(string list, long period) => $"rank:{list}:{period}";

    /// <summary>The oldest first. A damaged row names no prize, and hides none of the others.</summary>
    List<Prize> WaitingFor(Account account) => _server.Database.Query(
        """
        SELECT list, period, place, points FROM rank_prizes
        WHERE account = ?1 AND place BETWEEN 1 AND ?2 AND points BETWEEN 0 AND ?3 ORDER BY period, list DESC
        """,
        row => new Prize(row.GetString(0), row.GetInt64(1), row.GetInt32(2), row.GetInt32(3)),
        account.Id, Places, int.MaxValue).FindAll(prize => Tables.RankPrizes.ContainsKey(prize.List));

    void WriteProfile(Session session, JsonObject profile, ProfileFields fields)
    {
        var isWeekly = WaitingFor(session.Account).ToLookup(prize => prize.List is Rankings.ExpertName or Rankings.BillionaireName);
        profile["rankReward"] = Json.List(isWeekly[true], prize => prize.ToJson());
        if (isWeekly.Contains(false))
            profile["ramadanRankReward"] = Json.List(isWeekly[false], prize => prize.ToJson());
    }

    /// <summary>The client may have credited itself, so the true wallet follows also when there was nothing to pay.</summary>
    void Collect(Session session, Payload request)
    {
        var account = session.Account;
        if (WaitingFor(account).Find(prize => prize.List == request["rankType"].Text) is { } prize)
            _server.Wallets.Book(account, Reasons.Rank, give: prize.Rewards, once: prize.Key, alsoWrite: () => Remove(account, prize));
        session.Send("globalRankRewardSent");
        _server.Profiles.SendOwn(account);
    }

    void Remove(Account account, Prize prize) => _server.Database.Execute(
        "DELETE FROM rank_prizes WHERE account = ?1 AND list = ?2 AND period = ?3", account.Id, prize.List, prize.Period);

    sealed record Prize(string List, long Period, int Place, int Points)
    {
        public string Key => KeyOf(List, Period);

        public Reward[] Rewards => Points > 0 ? [Reward.Points(Points), .. Usual] : Usual;

        Reward[] Usual => Tables.RankPrizes[List][Place - 1];

        public JsonObject ToJson() => new() { ["type"] = List, ["position"] = Place, ["reward"] = Reward.List(Rewards) };
    }
}
