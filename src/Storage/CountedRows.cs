using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>Tables whose rows SQLite numbers as they come. Behind a damaged number there may be none left for the next row.</summary>
static class CountedRows
{
    /// <summary>Not every reader of JSON knows greater ones exactly.</summary>
    const long Greatest = 1L << 53;

    const string Counted = "SELECT name FROM sqlite_schema WHERE sql LIKE '%number INTEGER PRIMARY KEY%' OR sql LIKE '%AUTOINCREMENT%'";

    /// <summary>A row with such a number becomes the newest.</summary>
    public static void RenumberRows(this SqliteConnection connection)
    {
        foreach (string table in connection.Query(Counted, row => row.GetString(0).Quoted()))
        {
            string last = $"SELECT ifnull(max(rowid), 0) FROM {table} WHERE rowid < {Greatest}";
            connection.Run($"UPDATE OR IGNORE {table} SET rowid = ({last}) + 1 WHERE rowid >= {Greatest}");
        }

        if (connection.Query("SELECT 1 FROM sqlite_schema WHERE name = 'sqlite_sequence'", _ => true).Count > 0)
            connection.Run($"UPDATE sqlite_sequence SET seq = 0 WHERE seq >= {Greatest}");
    }
}
