using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Storage;

/// <summary>Plain SQL on one SQLite connection.</summary>
static class Connections
{
    const int SecondsToWaitForLock = 1;

    /// <summary>One that lasts as long as its connection.</summary>
    public static SqliteConnection OpenInMemory() => Open(":memory:");

    public static SqliteConnection Open(string source)
    {
        FileHold.AwaitEnd(source);
        FileHold.AwaitEnd($"{source}-wal");
        var how = new SqliteConnectionStringBuilder { DataSource = source, Pooling = false, DefaultTimeout = SecondsToWaitForLock };
        var connection = new SqliteConnection(how.ConnectionString);
        connection.Open();
        // A large sort needs no room on the disk.
        connection.Run("PRAGMA temp_store = MEMORY");
        return connection;
    }

    /// <returns>How many rows have changed.</returns>
    public static int Run(this SqliteConnection connection, string sql, params object?[] values)
    {
        using var command = connection.Command(sql, values);
        using var results = command.ExecuteReader();
        while (results.NextResult())
        {
            // Behind a statement that answers, the faults of all others would otherwise be kept quiet.
        }

        return results.RecordsAffected;
    }

    public static List<T> Query<T>(this SqliteConnection connection, string sql, Func<SqliteDataReader, T> read, params object?[] values)
    {
        using var command = connection.Command(sql, values);
        using var row = command.ExecuteReader();
        List<T> rows = [];
        while (row.Read())
            rows.Add(read(row));
        return rows;
    }

    public static void RollBack(this SqliteConnection connection)
    {
        if (sqlite3_get_autocommit(connection.Handle) == 0)
            connection.Run("ROLLBACK");
    }

    /// <summary>A name that is not the program's own, and may be damaged.</summary>
    public static string Quoted(this string name) => $"\"{name.Replace("\"", "\"\"")}\"";

    public static string Quoted(this IEnumerable<string> names) => string.Join(", ", names.Select(Quoted));

    public static SqliteCommand Command(this SqliteConnection connection, string sql, object?[] values)
    {
        var command = connection.CreateCommand();
        command.CommandText = sql;
        for (int index = 0; index < values.Length; index++)
            command.Parameters.AddWithValue($"?{index + 1}", values[index] ?? DBNull.Value);
        return command;
    }
}
