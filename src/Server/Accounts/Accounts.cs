using System.Text.Json;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>Every player by id, residents too. An account is one object however often it is found.</summary>
public sealed partial class Accounts
{
    const int IdLength = 24;
    const int NoCountry = 150;

    readonly GameServer _server;
    readonly Database _database;
    readonly AccountCache _known;

    internal Accounts(GameServer server)
    {
        _server = server;
        _database = server.Database;
        _known = new(server.Residents.All);
        _database.Execute("""
            CREATE TABLE IF NOT EXISTS accounts (
                id TEXT PRIMARY KEY, username TEXT NOT NULL UNIQUE, device_hash TEXT UNIQUE, record TEXT NOT NULL)
            """);
    }

    /// <summary>The last moment at which a feature can take the account off its boards and out of its tables.</summary>
    public event Action<Account>? Deleting;

    public Account? Find(string id)
    {
        if (_known.Find(id) is { } known)
            return known;
        string? record = _database.Query("SELECT record FROM accounts WHERE id = ?1", row => row.GetString(0), id).FirstOrDefault();
        return record is null ? null : _known.Add(JsonSerializer.Deserialize(record, Records.Default.Account)!);
    }

    /// <summary>All or none; inside <see cref="Database.Transaction"/> together with its other writes. Residents have no row.</summary>
    public void Save(params IEnumerable<Account> accounts) => _database.Transaction(() =>
    {
        foreach (var account in accounts.Where(account => !account.IsResident))
            _database.Execute("UPDATE accounts SET record = ?2 WHERE id = ?1", account.Id, Record(account));
    });

    public void Delete(Account account)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Deleting))
            _server.Guard(() => listener(account));
        _database.Execute("DELETE FROM accounts WHERE id = ?1", account.Id);
        _known.Remove(account.Id);
    }

    internal Account? OfDevice(string deviceId) => Where("SELECT id FROM accounts WHERE device_hash = ?1", Secrets.Hash(deviceId));

    internal Account? Named(string username) => Where("SELECT id FROM accounts WHERE username = ?1", username);

    /// <param name="equip">Runs before the account is first written, so that it never exists without its gift.</param>
    internal Account AddGuest(string deviceId, Action<Account> equip)
    {
        string id = Unused(() => _server.Chance.GetHexString(IdLength, lowercase: true), Find);
        string name = GuestNames.Unused(_server.Chance, candidate => Named(candidate) is not null);
        var account = new Account { Id = id, Username = name, Name = name, CountryId = NoCountry };
        equip(account);
        _database.Execute("INSERT INTO accounts VALUES (?1, ?2, ?3, ?4)", id, name, Secrets.Hash(deviceId), Record(account));
        return _known.Add(account);
    }

    static string Record(Account account) => JsonSerializer.Serialize(account, Records.Default.Account);

    static string Unused(Func<string> make, Func<string, Account?> owner)
    {
        string candidate = make();
        while (owner(candidate) is not null)
            candidate = make();
        return candidate;
    }

    Account? Where(string sql, string value) => _database.Query(sql, row => row.GetString(0), value) is [var id] ? Find(id) : null;

    [JsonSerializable(typeof(Account))]
    sealed partial class Records : JsonSerializerContext;
}
