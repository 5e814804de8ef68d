using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>
/// Saves all that can still be read of a damaged database into a new one. SQLite itself would give up at the first wrong byte.
/// Indexes are built anew; what is missing in a table comes from its old indexes and from an earlier copy of the file.
/// </summary>
sealed partial class Rescue
{
    readonly Pages _pages;
    readonly TreeReader _reader;
    readonly SqliteConnection _new = Connections.OpenInMemory();
    readonly bool _hasCopy;

    Rescue(Pages pages, string copy)
    {
        _pages = pages;
        _reader = new(pages);
        _hasCopy = File.Exists(copy) && Attach(copy);
    }

    /// <param name="copy">The same database at an earlier time, if there is such a file.</param>
    public static RescuedDatabase From(Pages pages, string copy)
    {
        var rescued = ReadAll(pages, copy);
        if (rescued.Rows > rescued.FromCopy || !File.Exists(copy))
            return rescued;

        // Nothing is left but the copy. That may be damaged as well, so it is read in the same careful way.
        using var earlier = new Pages(copy, log: "");
        var yesterday = ReadAll(earlier, copy: "");
        return yesterday with { FromCopy = yesterday.Rows, IsComplete = false };
    }

    static RescuedDatabase ReadAll(Pages pages, string copy)
    {
        var rescue = new Rescue(pages, copy);
        rescue._new.Run("BEGIN");
        var tables = rescue.Build(rescue.ReadSchema());
        rescue._new.Run("COMMIT");
        if (rescue._hasCopy)
            rescue._new.Run("DETACH copy");
        return new(
            rescue._new,
            Rows: tables.Sum(table => rescue._new.Query($"SELECT count(*) FROM {table.Sql}", row => row.GetInt64(0))[0]),
            rescue._fromCopy,
            rescue._lost,
            IsComplete: rescue._hasWholeSchema && tables.TrueForAll(table => table.IsKnown));
    }

    static Tree TreeOf(SchemaEntry index) => new(index.Root, hasRowIds: false, _ => true);

    /// <summary>False if the copy is broken, too. Then there is nothing but the file itself.</summary>
    bool Attach(string copy)
    {
        if (!Succeeds(() => _new.Run("ATTACH ?1 AS copy", copy)))
            return false;
        bool isSound = false;
        Succeeds(() => isSound = _new.Query("PRAGMA copy.quick_check(1)", row => row.GetString(0)) is ["ok"]);
        if (!isSound)
            _new.Run("DETACH copy");
        return isSound;
    }

    static bool Succeeds(Action reading)
    {
        try
        {
            reading();
            return true;
        }
        catch (SqliteException)
        {
            return false;
        }
    }

    List<RescuedTable> Build(List<SchemaEntry> schema)
    {
        var tables = schema.Where(entry => entry.Kind == "table").Select(CreateTable).OfType<RescuedTable>().ToList();
        var indexes = schema.Where(entry => entry.Kind == "index").ToList();
        var indexesOf = indexes.ToLookup(index => index.Table);

        tables.ForEach(table => Insert(table, _reader.Rows(table.Tree)));
        indexes.ForEach(index => Create(index));
        _reader.LeaveOut(indexes.Select(TreeOf));
        InsertLooseRows(tables, indexes);
        _tablesWithRecords = tables.FindAll(table => table.HasRecords);
        tables.ForEach(table => FillGaps(table, indexesOf[table.Name]));
        foreach (var trigger in schema.Where(entry => entry.Kind == "trigger"))
            Create(trigger);
        if (schema.Find(entry => entry.Name == "sqlite_sequence") is { } numbers)
            ContinueNumbers(numbers);
        return tables;
    }

    /// <param name="areNewest">Unless these may be earlier versions of the rows.</param>
    void Insert(RescuedTable table, IEnumerable<StoredRow> rows, bool areNewest = true)
    {
        Statement? insertion = null;
        int width = 0;
        foreach (var values in rows.Select(table.Read))
        {
            // Rows are as wide as the table was when they were written.
            if (values.Count != width)
            {
                insertion?.Dispose();
                insertion = new(_new, table.Insertion(values.Keys, areNewest));
                width = values.Count;
            }

            insertion!.Change(values.Values);
        }

        insertion?.Dispose();
    }

    /// <summary>A number is never given twice, even if its row has been deleted since.</summary>
    void ContinueNumbers(SchemaEntry table)
    {
        var tree = new Tree(table.Root, hasRowIds: true, row => row.Values is [string, long]);
        foreach (var row in _reader.Rows(tree))
        {
            _new.Run("INSERT INTO sqlite_sequence SELECT ?1, 0 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = ?1)", row.Values[0]);
            _new.Run("UPDATE sqlite_sequence SET seq = max(seq, ?2) WHERE name = ?1", row.Values);
        }
    }
}
