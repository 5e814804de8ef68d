namespace Server;

/// <summary>What the operator has set, and other small values of the whole server that outlive it.</summary>
public sealed class Switches
{
    readonly Database _database;

    internal Switches(Database database)
    {
        _database = database;
        database.Upgrade("switches", "CREATE TABLE switches (name TEXT PRIMARY KEY, value TEXT NOT NULL)");
    }

    /// <summary>Null while it is not set.</summary>
    public string? this[string name]
    {
        get => _database.Query("SELECT value FROM switches WHERE name = ?1", row => row.GetString(0), name).FirstOrDefault();
        set
        {
            if (value is null)
                _database.Execute("DELETE FROM switches WHERE name = ?1", name);
            else
                _database.Execute("INSERT OR REPLACE INTO switches VALUES (?1, ?2)", name, value);
        }
    }
}
