using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>One table, index or trigger as the file names it.</summary>
/// <param name="Root">0 if it is not known where its rows lie.</param>
/// <param name="Sql">Null for an index that comes with its table.</param>
sealed record SchemaEntry(string Kind, string Name, string Table, int Root, string? Sql)
{
    /// <summary>Of an index: each row of the table has an entry in it.</summary>
    public bool IsFull => Sql?.Contains(" WHERE ") != true;

    public string Text => Sql is null ? $"{Name} {Root}" : $"{Name} {Root} {Sql}";

    public static bool IsOne(StoredRow row) => row.Values is ["table" or "index" or "trigger", string, string, long, null or string];

    public static SchemaEntry Read(StoredRow row) =>
        new((string)row.Values[0]!, (string)row.Values[1]!, (string)row.Values[2]!, (int)(long)row.Values[3]!, (string?)row.Values[4]);

    public static SchemaEntry Read(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt32(3), row.IsDBNull(4) ? null : row.GetString(4));
}
