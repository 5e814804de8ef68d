/*
 * Runs one command again and again: Change and Finds both go through With, which overwrites the
 * parameters they share.
 */
using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>SQL that is run many times, with other values each time.</summary>
sealed class Statement : IDisposable
{
    readonly SqliteCommand _command;

    public Statement(SqliteConnection connection, string sql) => _command = connection.Command(sql, []);

    /// <summary>How many rows it has changed.</summary>
    public int Change(IEnumerable<object?> values) => With(values).ExecuteNonQuery();

    /// <summary>
    /// A found NULL counts too: it comes as DBNull, and only no row gives null.
    /// </summary>
    public bool Finds(IEnumerable<object?> values) => With(values).ExecuteScalar() is not null;

    public void Dispose() => _command.Dispose();

    SqliteCommand With(IEnumerable<object?> values)
    {
        int index = 0;
        foreach (object? value in values)
        {
            // Index 0 becomes ?1. After a shorter list, the parameters beyond it keep their
            // earlier values.
            if (index == _command.Parameters.Count)
                _command.Parameters.AddWithValue($"?{index + 1}", null);
            _command.Parameters[index++].Value = value ?? DBNull.Value;
        }

        return _command;
    }
}
