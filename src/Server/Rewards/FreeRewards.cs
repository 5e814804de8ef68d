using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The lobby's gifts, and what they have in common: one record for each account, and one way to pay.</summary>
public sealed class FreeRewards
{
    readonly GameServer _server;
    readonly AccountRows<GiftRecord> _records;

    public FreeRewards(GameServer server)
    {
        _server = server;
        _records = new(server, "gifts", GiftRecords.Default.GiftRecord);
        Daily = new DailyGifts(server, this);
        _ = new WelcomeGifts(server, this);
        _ = new DailyVideos(server, this);
        _ = new MagicPicks(server, this);
        _ = new Chests(server, this);
        _ = new LevelGifts(server);
    }

    public DailyGifts Daily { get; }

    /// <summary>The form in which cards and chests name their items: {"coins": 500}.</summary>
    internal static JsonArray ByKind(IEnumerable<Reward> items) => Json.List(items, item => new JsonObject { [item.Name] = item.Quantity });

    internal static int FactorOf(Payload claim) => claim["hasVideoWatched"].Flag == true ? 2 : 1;

    internal GiftRecord RecordOf(Account account) => _records.Of(account);

    internal void Save(Account account, GiftRecord record) => _records.Put(account, record);

    /// <summary>The changed record is written with the payment, or not at all.</summary>
    internal void Pay(Account account, string reason, IEnumerable<Reward> items, GiftRecord record) =>
        _server.Wallets.Book(account, reason, give: [.. items], alsoWrite: () => Save(account, record));

    /// <summary>Signed up today and has not played yet: gifts that would open a popup wait until after the first game.</summary>
    internal bool IsNewcomer(Account account) =>
        account.Stats.GamesPlayed == 0 && _server.Ledger.Sum(account, Reward.CoinsName, Reasons.SignUp, _server.Calendar.Today) > 0;

    internal Reward[] OneOfEach(IEnumerable<IReadOnlyList<Reward>> rows) => [.. rows.Select(row => row[_server.Chance.Next(row.Count)])];
}
