using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>
/// A sum over the names, places and texts of all tables, by which a damaged text is found that still makes sense to SQLite: the
/// program would miss a column. It lies in a number of the header that SQLite leaves to its users. In older files that is 0.
/// </summary>
static class SchemaSeal
{
    public const int PlaceInHeader = 60;

    const uint FirstSum = 2166136261;
    const uint Factor = 16777619;

    public static int SealOf(this SqliteConnection connection, string database = "main") =>
        connection.Query($"PRAGMA {database}.user_version", row => row.GetInt32(0))[0];

    public static int SumUpSchema(this SqliteConnection connection) =>
        SumOf(connection.Query("SELECT type, name, tbl_name, rootpage, sql FROM sqlite_schema", SchemaEntry.Read));

    public static int SumOf(IEnumerable<SchemaEntry> schema)
    {
        var entries = schema.OrderBy(entry => entry.Name, StringComparer.Ordinal);
        return (int)entries.SelectMany(entry => entry.Text).Aggregate(FirstSum, (sum, letter) => unchecked((sum ^ letter) * Factor));
    }
}
