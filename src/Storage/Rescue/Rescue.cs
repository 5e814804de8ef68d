using Microsoft.Data.Sqlite;
using static System.Buffers.Binary.BinaryPrimitives;

namespace Storage;

/// <summary>
/// Saves all that can still be read of a damaged database into a new one. SQLite itself would give up at the first wrong byte.
/// Indexes are built anew; what is missing in a table comes from its old indexes and from an earlier copy of the file.
/// </summary>
sealed partial class Rescue
{
    readonly TreeReader _reader;
    readonly SqliteConnection _new = Connections.OpenInMemory();
    readonly bool _hasCopy;

    Rescue(Pages pages, string copy)
    {
        _reader = new(pages);
        _hasCopy = File.Exists(copy) && Attach(copy);
    }

    /// <param name="copy">The same database at an earlier time, if there is such a file.</param>
    /// <returns>Without tables if nothing could be read.</returns>
    public static RescuedDatabase From(Pages pages, string copy)
    {
        var rescue = new Rescue(pages, copy);
        rescue._new.Run("BEGIN");
        var tables = rescue.Build(rescue.ReadSchema(ReadInt32BigEndian(pages.Read(1).AsSpan(SchemaSeal.PlaceInHeader))));
        rescue._new.Run("COMMIT");
        if (rescue._hasCopy)
            rescue._new.Run("DETACH copy");
        long rows = tables.Sum(table => rescue._new.Query($"SELECT count(*) FROM {table.Sql}", row => row.GetInt64(0))[0]);
        return new(rescue._new, rows, rescue._fromCopy, rescue._lost, tables.TrueForAll(table => table.IsKnown));
    }

    static Tree TreeOf(SchemaEntry index) => new(index.Root, hasRowIds: false, _ => true);

    bool Attach(string copy)
    {
        _new.Run("ATTACH ?1 AS copy", copy);
        try
        {
            if (_new.Query("PRAGMA copy.quick_check(1)", row => row.GetString(0)) is ["ok"])
                return true;
        }
        catch (SqliteException fault) when (fault.IsDamage())
        {
            // Then there is nothing but the file itself.
        }

        _new.Run("DETACH copy");
        return false;
    }

    List<SchemaEntry> ReadSchema(int seal)
    {
        const string InCopy = "SELECT type, name, tbl_name, rootpage, sql FROM copy.sqlite_schema";
        if (_hasCopy && seal != 0 && seal == _new.SealOf("copy"))
            return _new.Query(InCopy, SchemaEntry.Read);

        var tree = new Tree(root: 1, hasRowIds: true, SchemaEntry.IsOne);
        var entries = _reader.Rows(tree).Select(SchemaEntry.Read).ToList();
        if (tree.IsWhole)
            return entries;

        var loose = tree.DamagedPages.Concat(_reader.Orphans).SelectMany(page => _reader.LooseRows(tree, page));
        entries.AddRange(loose.Select(SchemaEntry.Read));
        if (_hasCopy)
            entries.AddRange(_new.Query(InCopy, SchemaEntry.Read).Select(entry => entry with { Root = 0 }));
        return [.. entries.DistinctBy(entry => entry.Name)];
    }

    List<RescuedTable> Build(List<SchemaEntry> schema)
    {
        List<RescuedTable> tables =
        [
            .. from entry in schema where entry.Kind == "table" && Create(entry) select new RescuedTable(_new, entry.Name, entry.Root),
        ];
        var indexes = schema.Where(entry => entry.Kind == "index").ToLookup(index => index.Table);
        foreach (var table in tables)
            Insert(table, _reader.Rows(table.Tree));
        foreach (var index in indexes.SelectMany(ofTable => ofTable))
            _ = _reader.Rows(TreeOf(index)).Count();
        _reader.LeaveOutFreePages();
        foreach (var table in tables.Where(table => !table.Tree.IsWhole))
            InsertLooseRows(table, indexes[table.Name]);

        foreach (var index in indexes.SelectMany(ofTable => ofTable))
            Create(index);
        foreach (var table in tables)
            FillGaps(table, indexes[table.Name]);
        foreach (var trigger in schema.Where(entry => entry.Kind == "trigger"))
            Create(trigger);
        if (schema.Find(entry => entry.Name == "sqlite_sequence") is { } numbers)
            ContinueNumbers(numbers);
        return tables;
    }

    /// <summary>False for what SQLite makes by itself, and for what is damaged beyond understanding.</summary>
    bool Create(SchemaEntry entry)
    {
        if (entry.Sql is null || entry.Name.StartsWith("sqlite_", StringComparison.Ordinal))
            return false;
        string? inCopy = _hasCopy
            ? _new.Query("SELECT sql FROM copy.sqlite_schema WHERE name = ?1", row => row.GetString(0), entry.Name).FirstOrDefault()
            : null;
        return CanRun(entry.Sql) || (inCopy is not null && CanRun(inCopy));
    }

    bool CanRun(string sql)
    {
        try
        {
            _new.Run(sql);
            return true;
        }
        catch (SqliteException)
        {
            return false;
        }
    }

    void Insert(RescuedTable table, IEnumerable<StoredRow> rows)
    {
        Statement? insertion = null;
        int width = 0;
        foreach (var values in rows.Select(table.Read))
        {
            // Rows are as wide as the table was when they were written.
            if (values.Count != width)
            {
                insertion?.Dispose();
                insertion = new(_new, table.Insertion(values.Keys));
                width = values.Count;
            }

            insertion!.Change(values.Values);
        }

        insertion?.Dispose();
    }

    /// <summary>Those on damaged pages and on the pages below them. Rows that were deleted lie there too, but no index names them.</summary>
    void InsertLooseRows(RescuedTable table, IEnumerable<SchemaEntry> indexes)
    {
        var named = table.Tree.HasRowIds ? IdsIn(indexes) : null;
        table.IsKnown = named is not null;
        var pages = table.Tree.DamagedPages.Concat(_reader.Orphans);
        Insert(table, pages.SelectMany(page => _reader.LooseRows(table.Tree, page)).Where(row => named?.Contains(row.Id) != false));
    }

    /// <summary>Of all rows of a table. Null if it has no sound index that would tell.</summary>
    HashSet<long>? IdsIn(IEnumerable<SchemaEntry> indexes)
    {
        foreach (var tree in indexes.Where(index => index.IsFull).Select(TreeOf))
        {
            var ids = _reader.Rows(tree).Select(entry => entry.Values[^1]).OfType<long>().ToHashSet();
            if (tree.IsWhole)
                return ids;
        }

        return null;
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
