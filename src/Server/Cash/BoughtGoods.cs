namespace Server;

/// <summary>
/// How much of each wallet's coins and gems was bought. What was won is spent first, so the bought part shrinks only when the balance
/// falls below it. It is kept as the ledger grows.
/// </summary>
sealed class BoughtGoods
{
    readonly Database _database;

    public BoughtGoods(GameServer server)
    {
        _database = server.Database;
        _database.Upgrade("boughtGoods",
            "CREATE TABLE bought_goods (account TEXT NOT NULL, kind TEXT NOT NULL, amount INTEGER NOT NULL, PRIMARY KEY (account, kind)) WITHOUT ROWID",
            // Each balance cuts off what was bought up to then; what came later is added.
            $"""
            WITH changes AS (
                SELECT account, kind, number, amount, iif(reason IN ('{Reasons.Purchase}', '{Reasons.Frozen}'), amount, 0) AS bought
                FROM ledger WHERE kind IN ('{Reward.CoinsName}', '{Reward.DiamondsName}')),
            sums AS (
                SELECT account, kind, bought, sum(amount) OVER so_far AS balance, sum(bought) OVER so_far AS all_bought
                FROM changes WINDOW so_far AS (PARTITION BY account, kind ORDER BY number))
            INSERT INTO bought_goods
            SELECT account, kind, sum(bought) + min(0, min(balance - all_bought)) FROM sums GROUP BY account, kind HAVING max(bought) > 0
            """);
        server.Accounts.DeleteAlong("bought_goods");
        server.Wallets.Writing += Keep;
    }

    public static IReadOnlyList<string> Kinds { get; } = [Reward.CoinsName, Reward.DiamondsName];

    public long Of(Account account, string kind) =>
        _database.Number("SELECT amount FROM bought_goods WHERE account = ?1 AND kind = ?2", account.Id, kind);

    void Keep(Account account, LedgerRow row)
    {
        if (!Kinds.Contains(row.Change.Name))
            return;

        long balance = account.Holding(row.Change, row.At);
        if (row.Reason is Reasons.Purchase or Reasons.Frozen)
        {
            _database.Execute(
                "INSERT INTO bought_goods VALUES (?1, ?2, min(?3, ?4)) ON CONFLICT DO UPDATE SET amount = min(amount + ?3, ?4)",
                account.Id, row.Change.Name, row.Change.Quantity, balance);
        }
        else if (row.Change.Quantity < 0)
        {
            _database.Execute(
                "UPDATE bought_goods SET amount = ?3 WHERE account = ?1 AND kind = ?2 AND amount > ?3",
                account.Id, row.Change.Name, balance);
        }
    }
}
