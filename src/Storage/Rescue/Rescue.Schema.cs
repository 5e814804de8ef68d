using Microsoft.Data.Sqlite;
using static System.Buffers.Binary.BinaryPrimitives;

namespace Storage;

// Which tables there are. Without that knowledge nothing else can be read.
sealed partial class Rescue
{
    const string SchemaOfCopy = "SELECT type, name, tbl_name, rootpage, sql FROM copy.sqlite_schema";

    bool _hasWholeSchema = true;

    /// <summary>The second copy is left out: it tells of places in the old file.</summary>
    List<SchemaEntry> ReadSchema() => [.. FindSchema().DistinctBy(entry => entry.Name).Where(entry => entry.Table != SchemaCopy.Table)];

    IEnumerable<SchemaEntry> FindSchema()
    {
        int seal = ReadInt32BigEndian(_pages.Read(1).AsSpan(SchemaSeal.PlaceInHeader));
        if (_hasCopy && seal != 0 && seal == _new.SealOf("copy"))
            return _new.Query(SchemaOfCopy, SchemaEntry.Read);

        var tree = new Tree(root: 1, hasRowIds: true, SchemaEntry.IsOne);
        var entries = _reader.Rows(tree).Select(SchemaEntry.Read).ToList();
        if (tree.IsWhole && (seal == 0 || seal == SchemaSeal.SumOf(entries)))
            return entries;

        // Elsewhere lie the second copy, and what a damaged page no longer leads to.
        List<SchemaEntry> elsewhere = [.. LooseEntries(_reader.Orphans)];
        if (seal != 0 && seal == SchemaSeal.SumOf(elsewhere))
            return elsewhere;
        _hasWholeSchema = tree.IsWhole;
        var ofCopy = _hasCopy && !tree.IsWhole ? _new.Query(SchemaOfCopy, SchemaEntry.Read) : [];
        return [.. elsewhere, .. entries, .. LooseEntries(tree.DamagedPages), .. ofCopy.Select(entry => entry with { Root = 0 })];

        IEnumerable<SchemaEntry> LooseEntries(IEnumerable<int> pages) => _reader.LooseRows(tree, pages).Select(SchemaEntry.Read);
    }

    /// <summary>Null for what SQLite makes by itself, and for what is damaged beyond understanding.</summary>
    RescuedTable? CreateTable(SchemaEntry entry)
    {
        const string Newest = "SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite!_%' ESCAPE '!' ORDER BY rowid DESC LIMIT 1";
        if (!Create(entry))
            return null;
        // The name stands there three times. What stands there twice is not damaged.
        string name = _new.Query(Newest, row => row.GetString(0))[0];
        if (name != entry.Name && entry.Name == entry.Table)
            _new.Run($"ALTER TABLE {name.Quoted()} RENAME TO {(name = entry.Name).Quoted()}");
        return new(_new, name, entry.Root);
    }

    bool Create(SchemaEntry entry)
    {
        const string InCopy = "SELECT sql FROM copy.sqlite_schema WHERE name = ?1 AND sql IS NOT NULL";
        if (entry.Sql is null || entry.Name.StartsWith("sqlite_", StringComparison.Ordinal))
            return false;
        return CanRun(entry.Sql) || (_hasCopy && _new.Query(InCopy, row => row.GetString(0), entry.Name).Exists(CanRun));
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
}
