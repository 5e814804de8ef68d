namespace Server;

/// <summary>Every player by id, residents too. An account is one object however often it is found.</summary>
public sealed class Accounts
{
    const int IdLength = 24;

    readonly GameServer _server;
    readonly Database _database;
    readonly AccountCache _known;
    readonly Removals _removals;

    internal Accounts(GameServer server)
    {
        _server = server;
        _database = server.Database;
        _known = new(server.Residents.All);
        _removals = new(server, "account");
        _database.Upgrade("accounts",
            """
            CREATE TABLE IF NOT EXISTS accounts (
                id TEXT PRIMARY KEY, username TEXT NOT NULL UNIQUE, device_hash TEXT UNIQUE, record TEXT NOT NULL)
            """,
            "CREATE TABLE features (account TEXT NOT NULL, feature TEXT NOT NULL, record TEXT NOT NULL, PRIMARY KEY (account, feature))");
        // A damaged id is no text. The record has it, too.
        _database.Execute(
            "UPDATE OR IGNORE accounts SET id = json_extract(record, '$.Id') WHERE (id IS NULL OR id >= x'') AND json_valid(record)");
        DeleteAlong("accounts", "id");
        DeleteAlong("features");
    }

    /// <summary>The last moment at which a feature can take the account off its boards and out of its tables.</summary>
    public event Action<Account>? Deleting;

    /// <summary>Null also for one whose record can't be read: a list in which it stands must not fail for everybody.</summary>
    public Account? Find(string id)
    {
        if ((_known.Find(id) ?? _server.Residents.Find(id)) is { } known)
            return known;
        Account? found = null;
        _server.ForEach(
            _database.Query("SELECT record, username FROM accounts WHERE id = ?1", row => (row.GetString(0), row.GetString(1)), id),
            row => found = _known.Add(Read(id, row.Item1, row.Item2)));
        return found;
    }

    /// <summary>All or none; inside <see cref="Database.Transaction"/> together with its other writes. Residents have no row.</summary>
    public void Save(params IEnumerable<Account> accounts) => _database.Transaction(() =>
    {
        foreach (var account in accounts.Where(account => !account.IsResident))
            _database.Execute("UPDATE accounts SET record = ?2 WHERE id = ?1", account.Id, account.Write());
    });

    /// <summary>A feature's rows go when the account does that one of these columns names; without any, the column "account".</summary>
    public void DeleteAlong(string table, params string[] columns) =>
        Array.ForEach([.. columns.DefaultIfEmpty("account")], column => _removals.Include(table, column));

    public void Delete(Account account)
    {
        _server.DropSideLines(account);
        _server.Tell(Deleting, listener => listener(account));
        _removals.Remove(account.Id);
        _known.Remove(account.Id);

        // Whoever still means to write to them no longer finds a friend.
        account.Identity = null;
    }

    /// <summary>To be called when all features have named their tables.</summary>
    internal void ResumeDeletions() => _removals.Resume();

    internal Account? OfDevice(string deviceId) => Where("SELECT id FROM accounts WHERE device_hash = ?1", Secrets.Hash(deviceId));

    /// <summary>Empty once the device has been released.</summary>
    internal string DeviceHashOf(Account account) => _database
        .Query("SELECT device_hash FROM accounts WHERE id = ?1 AND device_hash IS NOT NULL", row => row.GetString(0), account.Id)
        .FirstOrDefault("");

    /// <summary>The device that made the account opens it no more, and can have a new guest.</summary>
    internal void ReleaseDevice(Account account) => _database.Execute("UPDATE accounts SET device_hash = NULL WHERE id = ?1", account.Id);

    internal Account? Named(string username) => Where("SELECT id FROM accounts WHERE username = ?1", username);

    /// <summary>Whom the server's operator means: by the username, which is unique, or else by the name that all see.</summary>
    internal List<Account> Called(string name) => Named(name) is { } account ? [account] :
    [
        .. _database.Query(
            "SELECT id FROM accounts WHERE json_valid(record) AND json_extract(record, '$.Name') = ?1", row => row.GetString(0), name)
            .Select(Find).OfType<Account>(),
    ];

    /// <param name="equip">Runs in the transaction that first writes the account, so that it never exists without its gift.</param>
    internal Account AddGuest(string deviceId, Action<Account> equip)
    {
        string id = Unused(() => _server.Chance.GetHexString(IdLength, lowercase: true), Find);
        string name = GuestNames.Unused(_server.Chance, candidate => Named(candidate) is not null);
        var account = new Account { Id = id, Username = name, Name = name, CountryId = Account.NoCountry };
        _database.Transaction(() =>
        {
            _database.Execute("INSERT INTO accounts VALUES (?1, ?2, ?3, ?4)", id, name, Secrets.Hash(deviceId), account.Write());
            equip(account);
        });
        return _known.Add(account);
    }

    static string Unused(Func<string> make, Func<string, Account?> owner)
    {
        string candidate = make();
        while (owner(candidate) is not null)
            candidate = make();
        return candidate;
    }

    /// <summary>
    /// After damage to the file a record may be yesterday's, empty, or wrong in places. What the account owns is in the ledger, too.
    /// </summary>
    Account Read(string id, string record, string username)
    {
        if (!Database.IsRescued(record) && Account.ReadWhole(record) is { } whole && whole.Id == id && whole.Username == username)
            return whole;
        var account = Account.ReadInPart(id, username, record);
        _server.Ledger.FillGaps(account);
        account.Recount(_server.Ledger.RowsOf(account));
        Save(account);
        return account;
    }

    Account? Where(string sql, string value) => _database.Query(sql, row => row.GetString(0), value) is [var id] ? Find(id) : null;
}
