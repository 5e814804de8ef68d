using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>A table of the new database, and where its rows lie in the damaged file.</summary>
sealed class RescuedTable
{
    /// <summary>In every table a column of this name holds JSON.</summary>
    public const string Record = "record";

    /// <summary>One that is lost, or may be of an earlier time, begins with a blank, unlike those that the program writes.</summary>
    public const string LostRecord = " {}";

    readonly Column[] _columns;

    public RescuedTable(SqliteConnection rescued, string name, int root)
    {
        Name = name;
        bool isKeptLikeIndex = rescued.Query("SELECT wr FROM pragma_table_list WHERE schema = 'main' AND name = ?1", row => row.GetBoolean(0), name) is [true];
        Tree = new(root, hasRowIds: !isKeptLikeIndex, Owns);
        var columns = rescued.Query("SELECT name, type, \"notnull\", dflt_value IS NOT NULL, pk FROM pragma_table_info(?1)", Column.Read, name);
        var keys = columns.Where(column => column.Key > 0).OrderBy(column => column.Key).ToList();
        _columns = isKeptLikeIndex ? [.. keys, .. columns.Except(keys)] : [.. columns];
        // A key of whole numbers is the row id itself, and the row has nothing in its place.
        RowId = keys is [{ Type: "INTEGER" } number] && !isKeptLikeIndex ? number.Name : "rowid";
    }

    public string Name { get; }

    public string Sql => Name.Quoted();

    public Tree Tree { get; }

    /// <summary>In the order in which a row has them.</summary>
    public List<string> Columns => [.. _columns.Select(column => column.Name)];

    /// <summary>The name under which SQL knows it.</summary>
    public string RowId { get; }

    /// <summary>False if rows are missing and no index tells which.</summary>
    public bool IsKnown { get; set; } = true;

    public bool HasRecords => _columns.Any(column => column.Name == Record);

    /// <summary>Without its record such a row says nothing.</summary>
    public bool HasOnlyRecords => _columns.All(column => column.Key > 0 || column.Name == Record);

    /// <summary>Without these there is no row.</summary>
    public IEnumerable<string> Needed =>
        from column in _columns
        where column.Key > 0 || column is { IsNeeded: true, HasDefault: false, Name: not Record }
        select column.Name;

    /// <summary>Each column with its value. A row may be older than the last columns.</summary>
    public Dictionary<string, object?> Read(StoredRow row)
    {
        var values = _columns.Zip(row.Values).ToDictionary(pair => pair.First.Name, pair => pair.Second);
        if (Tree.HasRowIds)
            values[RowId] = row.Id;
        return values;
    }

    /// <summary>What the new table has already stays as it is.</summary>
    public string Insertion(IEnumerable<string> columns, bool areNewest = true)
    {
        string mark = areNewest ? "" : "' ' || ";
        var places = columns.Select((column, index) =>
            column == Record ? $"iif(json_valid(?{index + 1}), {mark}?{index + 1}, '{LostRecord}')" : $"?{index + 1}");
        return $"INSERT OR IGNORE INTO main.{Sql} ({columns.Quoted()}) VALUES ({string.Join(", ", places)})";
    }

    /// <summary>The row is this table's, unless another that has records looks the same.</summary>
    public bool HasRecordIn(StoredRow row) => HasRecords && Owns(row) && Read(row)[Record] is string text && text.StartsWith("{\"", StringComparison.Ordinal);

    bool Owns(StoredRow row) =>
        row.Values.Length <= _columns.Length
        && _columns.Zip(row.Values).All(pair => pair.First.Takes(pair.Second) || (pair.First.Name == RowId && pair.Second is null))
        && _columns.Skip(row.Values.Length).All(column => column.HasDefault || !column.IsNeeded);

    sealed record Column(string Name, string Type, bool IsNeeded, bool HasDefault, int Key)
    {
        public static Column Read(SqliteDataReader row) =>
            new(row.GetString(0), row.GetString(1), row.GetBoolean(2), row.GetBoolean(3), row.GetInt32(4));

        public bool Takes(object? value) => value switch
        {
            null => !IsNeeded && Key == 0,
            string => Type == "TEXT",
            long => Type == "INTEGER",
            _ => Type is not ("TEXT" or "INTEGER"),
        };
    }
}
