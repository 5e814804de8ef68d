/*
 * Keeps two weekly lists, one of experience and one of coins won, and works out a monthly list of
 * spending on request. Wallet rows pass through Count into the scores table, and the lists are
 * read back from there beside the residents' amounts from Play. Documents registered with Publish
 * are written per reader, and WriteRules tells clients their addresses. When a week is over,
 * CloseWeek hands both weekly lists to Prizes. Other rankings share ListText, User, Membership and
 * OwnRows, so their entries look alike.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>The weekly lists of experts and billionaires, the elite list of the month, and what all rankings share.</summary>
public sealed class Rankings
{
    /// <summary>
    /// These names are stored in the score rows and prize rows, form part of the ledger key that
    /// stops a second payment, and index the prize table. Another value would leave the stored rows
    /// unfound.
    /// </summary>
    public const string ExpertName = "xp";
    public const string BillionaireName = "earning";

    /// <summary>Clients take two minutes off this.</summary>
    const int RefreshSeconds = 180;
    const int SideListRefreshSeconds = 30;
    /// <summary>
    /// A double, so that the division in Elite keeps its fraction and can be rounded up.
    /// </summary>
    const double CentsAUnit = 100;

    readonly GameServer _server;
    /// <summary>
    /// The keys given to Publish, read again whenever rules are written, so a feature that
    /// publishes after this constructor is listed too.
    /// </summary>
    readonly List<string> _documents = [];

    public Rankings(GameServer server)
    {
        _server = server;
        // Copies old games and purchases into the new table, so the ledger and purchases tables
        // must exist by then.
        MakeTable();
        Play = new(server);
        Prizes = new(server);
        // The sequence must stay in order of the residents' numbers, because RankList finds a
        // resident's amount by position.
        Experts = new(server, ExpertName, Period.Week, week => Play.In(week).Select(tally => tally.Xp));
        Billionaires = new(server, BillionaireName, Period.Week, week => Play.In(week).Select(tally => tally.Coins));

        Publish("globalRank", GlobalDocument);
        Publish("inAppRank", reader => new() { ["inAppRanks"] = ListText(Elite(), reader) });
        server.Wallets.Writing += Count;
        server.Calendar.WhenOver("rankings", Period.Week, CloseWeek);
        server.Rules.Writing += WriteRules;
        // The place is 0 for an account without experience this week.
        server.Profiles.WritingCard += (account, _, card) => card.Section("stats")["globalRank"] = Experts.PlaceOf(account);
        server.Main.On("sendUserGlobalRanks", (session, _) =>
            session.Answer("userGlobalRanksSent", () => new JsonObject { ["userRanks"] = OwnRows(session.Account, Experts, Billionaires) }));
    }

    public ResidentPlay Play { get; }

    public RankPrizes Prizes { get; }

    /// <summary>By the experience earned at boards.</summary>
    public RankList Experts { get; }

    /// <summary>By the prizes won at boards.</summary>
    public RankList Billionaires { get; }

    /// <summary>The player's amounts in the running periods, as the text in which they travel.</summary>
    public static string OwnRows(Account account, params RankList[] lists) => Json
        .List(lists, list => new JsonObject { ["type"] = list.Name, ["count"] = list.AmountOf(account.Id, list.Current) })
        .ToJsonString();

    /// <summary>Serves a document under the address that the rules name for this key.</summary>
    /// <param name="write">Gets the address to which its links must lead.</param>
    public void Publish(string key, Func<Uri, JsonObject> write)
    {
        _documents.Add(key);
        _ = new Document(_server, PathOf(key), write);
    }

    /// <summary>Rank lists travel as texts that hold JSON.</summary>
    /// <param name="add">Writes more into a player's entry.</param>
    public string ListText(IEnumerable<Score> scores, Uri reader, Action<Account, JsonObject>? add = null)
    {
        // Places are numbered before accounts are looked up, so a missing account doesn't move the
        // others: the third score keeps position 3 even if the second has no account.
        return _server.List(scores.Index(), Entry).ToJsonString();

        JsonObject? Entry((int Index, Score Score) place)
        {
            if (_server.Accounts.Find(place.Score.AccountId) is not { } account)
                return null;

            var entry = new JsonObject
            {
                ["position"] = place.Index + 1,
                ["count"] = place.Score.Amount,
                ["user"] = User(account, reader.Link),
                ["timeBasedUserAssets"] = Membership(account),
            };
            // Runs last, so it can add to the finished entry or replace its fields.
            add?.Invoke(account, entry);
            return entry;
        }
    }

    /// <summary>Anybody may read the lists, so "username" holds the shown name too, not the one that identifies the account.</summary>
    public static JsonObject User(Account account, Func<string, string> link) => new()
    {
        ["_id"] = account.Id,
        ["name"] = account.Name,
        ["username"] = account.Name,
        ["image"] = account.Picture == "" ? "Dummy" : link(account.Picture),
    };

    public JsonArray Membership(Account account) =>
        account.IsMember(_server.Now) ? new(new JsonObject { ["assetType"] = "Membership" }) : [];

    static string PathOf(string key) => $"/docs/{key}.json";

    void MakeTable()
    {
        // Start of the week that holds second 0, which can be negative, hence the brackets in the
        // SQL. If it is -259200, a row at 1000000 lies 1259200 % 604800 = 49600 seconds into its
        // week and goes to period 950400. That must equal the StartSecond of Period.Week, or
        // lookups would miss the copied sums.
        long monday = Period.Week(DateTimeOffset.UnixEpoch).StartSecond;
        long week = (long)TimeSpan.FromDays(7).TotalSeconds;
        _server.Database.Upgrade("scores",
            """
            CREATE TABLE scores (
                list TEXT NOT NULL, period INTEGER NOT NULL, account TEXT NOT NULL, amount INTEGER NOT NULL,
                PRIMARY KEY (account, list, period)) WITHOUT ROWID
            """,
            "CREATE INDEX scores_by_amount ON scores (list, period, amount DESC, account)",
            // Games that are older than this table count too.
            $"""
            INSERT INTO scores
            SELECT iif(kind = '{Reward.XpName}', '{ExpertName}', '{BillionaireName}'), at - (at - ({monday})) % {week}, account, sum(amount)
            FROM ledger
            WHERE (kind = '{Reward.XpName}' AND reason = '{Reasons.Play}') OR (kind = '{Reward.CoinsName}' AND reason = '{Reasons.Prize}')
            GROUP BY 1, 2, 3
            """,
            $"""
            INSERT INTO scores
            SELECT '{Purchases.SpendersName}', unixepoch(at, 'unixepoch', 'start of month'), account, sum(cents)
            FROM purchases WHERE cents > 0 GROUP BY 2, 3
            """);
        _server.Accounts.DeleteAlong("scores");
    }

    /// <summary>
    /// Must choose the same kinds and reasons as the copying SQL in MakeTable, or old and new games
    /// would count differently. Experience or coins booked for another reason leave the lists
    /// alone.
    /// </summary>
    void Count(Account account, LedgerRow row)
    {
        if (row is { Reason: Reasons.Play, Change.Name: Reward.XpName })
            Experts.Add(account, row.Change.Quantity);
        else if (row is { Reason: Reasons.Prize, Change.Name: Reward.CoinsName })
            Billionaires.Add(account, row.Change.Quantity);
    }

    /// <summary>By the money spent in the store this month, in whole units.</summary>
    IEnumerable<Score> Elite()
    {
        var month = Period.Month(_server.Now);
        // Rounding up comes before sorting, so 101 and 199 cents both become 2 and the smaller id
        // stands first. A single cent still counts as 1.
        var people = _server.Feature<Purchases>().Spenders()
            .Select(spender => new Score(spender.AccountId, (long)Math.Ceiling(spender.Cents / CentsAUnit)));
        // Cut only after people and residents are merged, so both compete for the same places.
        return Score.BestFirst(people, Score.OfResidents(Play.In(month).Select(tally => tally.Spent))).Take(Tables.RankListLength);
    }

    /// <summary>
    /// No extra points are passed, so these prizes hold just the rewards from the table.
    /// </summary>
    void CloseWeek(Period week)
    {
        Prizes.Award(Experts, week);
        Prizes.Award(Billionaires, week);
    }

    JsonObject GlobalDocument(Uri reader)
    {
        // Adds the list's name to each entry, which ListText itself leaves out.
        string Text(RankList list, List<Score> scores) => ListText(scores, reader, (_, entry) => entry["type"] = list.Name);
        return new()
        {
            ["xpRanks"] = Text(Experts, Experts.Top(Experts.Current)),
            ["earningRanks"] = Text(Billionaires, Billionaires.Top(Billionaires.Current)),
            ["prevXpRanks"] = Text(Experts, Experts.Top(Experts.Previous, RankPrizes.Places)),
            ["prevEarningRanks"] = Text(Billionaires, Billionaires.Top(Billionaires.Previous, RankPrizes.Places)),
            ["remainingTime"] = Experts.Current.SecondsLeft(_server.Now),
        };
    }

    void WriteRules(Session reader, JsonObject rules)
    {
        // The time is the key of the running expert week for each document, also for those whose
        // lists follow another rhythm.
        rules.Section("s3Urls")["ranks"] =
            Json.Object(_documents, key => new JsonObject { ["url"] = reader.Link(PathOf(key)), ["time"] = Experts.Current.Key });
        rules["rankRefreshRates"] = new JsonObject
        {
            ["globalRanks"] = RefreshSeconds,
            ["legendRanks"] = SideListRefreshSeconds,
            ["inAppRanks"] = SideListRefreshSeconds,
        };
        rules["legendRanks"] = true;
        rules["inAppRanks"] = true;
        rules["rankEventInterval"] = "7 Days";
        RankPrizes.WriteTable(rules, Experts);
        RankPrizes.WriteTable(rules, Billionaires);
    }
}
