using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// The server's SQLite file. Values are always bound: <c>?1</c>, <c>?2</c> … in the order given.
/// When the disk refuses a write, everything moves into memory and play goes on there.
/// </summary>
public sealed partial class Database : IDisposable
{
    readonly Action<DiskTrouble, string> _tell;

    /// <summary>The writes of the open transaction, to be done again if the disk fails in the middle of it.</summary>
    readonly List<(string Sql, object?[] Values)> _uncommitted = [];
    SqliteConnection _connection;
    bool _isInTransaction;

    Database(SqliteConnection connection, Action<DiskTrouble, string> tell)
    {
        _connection = connection;
        _tell = tell;
    }

    public void Execute(string sql, params object?[] values)
    {
        try
        {
            Run(_connection, sql, values);
        }
        catch (SqliteException fault) when (IsDiskFault(fault))
        {
            MoveToMemory(fault);
            foreach (var (earlier, itsValues) in _uncommitted)
                Run(_connection, earlier, itsValues);
            Run(_connection, sql, values);
        }

        if (_isInTransaction)
            _uncommitted.Add((sql, values));
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params object?[] values)
    {
        using var command = Command(_connection, sql, values);
        using var row = command.ExecuteReader();
        List<T> rows = [];
        while (row.Read())
            rows.Add(read(row));
        return rows;
    }

    /// <summary>All the writes or none of them. One inside another is part of the outer one.</summary>
    public void Transaction(Action writes)
    {
        if (_isInTransaction)
        {
            writes();
            return;
        }

        _isInTransaction = true;
        try
        {
            Execute("BEGIN");
            writes();
            Execute("COMMIT");
        }
        finally
        {
            _isInTransaction = false;
            _uncommitted.Clear();
            RollBack();
        }
    }

    public void Dispose() => _connection.Dispose();

    void RollBack()
    {
        if (SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0)
            Run(_connection, "ROLLBACK");
    }

    static void Run(SqliteConnection connection, string sql, params object?[] values)
    {
        using var command = Command(connection, sql, values);
        command.ExecuteNonQuery();
    }

    static SqliteCommand Command(SqliteConnection connection, string sql, object?[] values)
    {
        var command = connection.CreateCommand();
        command.CommandText = sql;
        for (int index = 0; index < values.Length; index++)
            command.Parameters.AddWithValue($"?{index + 1}", values[index] ?? DBNull.Value);
        return command;
    }
}
