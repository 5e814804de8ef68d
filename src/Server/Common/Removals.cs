namespace Server;

/// <summary>
/// Deletes the rows of what is gone, such as an account. A long history goes in several steps, between which others have their turns;
/// what the end of the server cuts short goes on after the next start.
/// </summary>
sealed class Removals
{
    /// <summary>Of each table.</summary>
    const int RowsAtOnce = 200;

    readonly Database _database;
    readonly string _kind;
    readonly Action<Action> _post;
    readonly List<(string Table, string Column)> _rows = [];

    public Removals(GameServer server, string kind)
    {
        _database = server.Database;
        _kind = kind;
        _post = server.WayInFor("removals");
        _database.Upgrade("removals", "CREATE TABLE removals (kind TEXT NOT NULL, id TEXT NOT NULL, PRIMARY KEY (kind, id)) WITHOUT ROWID");
    }

    /// <summary>The table's rows go with what this column names.</summary>
    public void Include(string table, string column) => _rows.Add((table, column));

    public void Remove(string id)
    {
        bool isDone = true;
        _database.Transaction(() =>
        {
            foreach (var (table, column) in _rows)
                isDone &= RemoveSome(table, column, id) < RowsAtOnce;
            string note = isDone ? "DELETE FROM removals WHERE kind = ?1 AND id = ?2" : "INSERT OR IGNORE INTO removals VALUES (?1, ?2)";
            _database.Execute(note, _kind, id);
        });
        if (!isDone)
            _post(() => Remove(id));
    }

    public void Resume() => _database.Query("SELECT id FROM removals WHERE kind = ?1", row => row.GetString(0), _kind).ForEach(Remove);

    /// <summary>Tells how many have gone.</summary>
    long RemoveSome(string table, string column, string id)
    {
        string key = _database.Query("SELECT group_concat(name) FROM pragma_table_info(?1) WHERE pk > 0", row => row.GetString(0), table)[0];
        _database.Execute($"DELETE FROM {table} WHERE ({key}) IN (SELECT {key} FROM {table} WHERE {column} = ?1 LIMIT {RowsAtOnce})", id);
        return _database.Number("SELECT changes()");
    }
}
