using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>
/// A second copy of what tells which tables there are and where they lie, in a table that looks like SQLite's own. A rescue finds its
/// rows wherever they are. Without them, one lost page of the first copy would be the loss of half of all tables.
/// </summary>
static class SchemaCopy
{
    public const string Table = "schema_copy";

    /// <summary>Files of earlier versions have none.</summary>
    public static bool HasSchemaCopy(this SqliteConnection connection) =>
        connection.Query($"SELECT 1 FROM sqlite_schema WHERE name = '{Table}'", _ => true).Count > 0;

    /// <summary>These bring it up to date.</summary>
    public static IReadOnlyList<string> Steps { get; } =
    [
        $"CREATE TABLE IF NOT EXISTS {Table} (type TEXT, name TEXT, tbl_name TEXT, rootpage INTEGER, sql TEXT)",
        $"DELETE FROM {Table} WHERE sql NOT IN (SELECT sql FROM sqlite_schema WHERE sql IS NOT NULL)",
        $"INSERT INTO {Table} SELECT * FROM sqlite_schema EXCEPT SELECT * FROM {Table}",
    ];
}
