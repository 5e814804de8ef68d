namespace Server;

/// <summary>One change of one wallet. What was taken has a negative quantity.</summary>
public sealed record LedgerRow(DateTimeOffset At, string Reason, Reward Change);

/// <summary>
/// Every change of every wallet. A balance is the sum of its rows, and so is a place in a ranking. The sums of each day grow with the
/// rows: nobody's history is gone through again for a question.
/// </summary>
public sealed class Ledger
{
    const int SecondsADay = 86_400;

    readonly Database _database;

    internal Ledger(GameServer server)
    {
        _database = server.Database;
        _database.Upgrade("ledger",
            """
            CREATE TABLE ledger (
                number INTEGER PRIMARY KEY, account TEXT NOT NULL, at INTEGER NOT NULL, reason TEXT NOT NULL,
                kind TEXT NOT NULL, item TEXT, amount INTEGER NOT NULL)
            """,
            "CREATE INDEX ledger_of_account ON ledger (account, kind, at)",
            "CREATE TABLE booked (account TEXT NOT NULL, key TEXT NOT NULL, PRIMARY KEY (account, key)) WITHOUT ROWID",
            // Accounts that are older than the ledger open it with what they have.
            $"""
            WITH kinds (kind, path) AS (
                VALUES ('coins', '$.Coins'), ('diamonds', '$.Diamonds'), ('xps', '$.Xp'), ('chests', '$.Chests'))
            INSERT INTO ledger (account, at, reason, kind, amount)
            SELECT id, 0, '{Reasons.Opening}', kind, json_extract(record, path) FROM accounts, kinds
            WHERE json_valid(record) AND json_extract(record, path) > 0
            """,
            """
            CREATE TABLE ledger_days (
                account TEXT NOT NULL, kind TEXT NOT NULL, reason TEXT NOT NULL, day INTEGER NOT NULL, amount INTEGER NOT NULL,
                PRIMARY KEY (account, kind, reason, day)) WITHOUT ROWID
            """,
            $"INSERT INTO ledger_days SELECT account, kind, reason, at / {SecondsADay}, sum(amount) FROM ledger GROUP BY 1, 2, 3, 4");
        server.Accounts.DeleteAlong("ledger");
        server.Accounts.DeleteAlong("ledger_days");
        server.Accounts.DeleteAlong("booked");
    }

    public bool HasBooked(Account account, string once) =>
        _database.Number("SELECT 1 FROM booked WHERE account = ?1 AND key = ?2", account.Id, once) == 1;

    /// <param name="item">A possession.</param>
    public bool HasGiven(Account account, string reason, Reward item) => _database.Number(
        "SELECT 1 FROM ledger WHERE account = ?1 AND kind = ?2 AND item = ?3 AND reason = ?4", account.Id, item.Name, item.Id!, reason) == 1;

    /// <summary>The account's rows of one kind added up: all of them, or those of one reason or period.</summary>
    public long Sum(Account account, string kind, string? reason = null, Period? within = null) => _database.Number(
        $"""
        SELECT sum(amount) FROM ledger_days
        WHERE account = ?1 AND kind = ?2 AND day >= ?3 AND day < ?4 AND {(reason is null ? "?5 IS NULL" : "reason = ?5")}
        """,
        account.Id, kind, DayOf(within?.Start.ToUnixTimeSeconds() ?? 0), DayOf(within?.End.ToUnixTimeSeconds() ?? long.MaxValue), reason);

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<LedgerRow> RowsOf(Account account) => _database.Query(
        "SELECT at, reason, kind, amount, item FROM ledger WHERE account = ?1 ORDER BY number",
        row => new LedgerRow(
            StoredTime.Of(row.GetInt64(0)),
            row.GetString(1),
            new(row.GetString(2), row.GetInt64(3), row.IsDBNull(4) ? null : row.GetString(4))),
        account.Id);

    /// <summary>After damage to the file the sums of each day may know of more than the rows do. Then one row stands for those that are lost.</summary>
    internal void FillGaps(Account account) => _database.Execute(
        $"""
        WITH found AS (SELECT kind, sum(amount) AS amount FROM ledger WHERE account = ?1 GROUP BY kind)
        INSERT INTO ledger (account, at, reason, kind, amount)
        SELECT account, max(day) * {SecondsADay}, '{Reasons.Opening}', kind, sum(ledger_days.amount) - ifnull(found.amount, 0)
        FROM ledger_days LEFT JOIN found USING (kind)
        WHERE account = ?1
        GROUP BY kind HAVING sum(ledger_days.amount) > ifnull(found.amount, 0)
        """,
        account.Id);

    internal void MarkBooked(Account account, string once) => _database.Execute("INSERT INTO booked VALUES (?1, ?2)", account.Id, once);

    internal void Add(Account account, LedgerRow row)
    {
        long second = row.At.ToUnixTimeSeconds();
        _database.Execute(
            "INSERT INTO ledger (account, at, reason, kind, item, amount) VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
            account.Id, second, row.Reason, row.Change.Name, row.Change.Id, row.Change.Quantity);
        _database.Execute(
            "INSERT INTO ledger_days VALUES (?1, ?2, ?3, ?4, ?5) ON CONFLICT DO UPDATE SET amount = amount + ?5",
            account.Id, row.Change.Name, row.Reason, DayOf(second), row.Change.Quantity);
    }

    /// <summary>Every period begins at midnight.</summary>
    static long DayOf(long second) => second / SecondsADay;
}
