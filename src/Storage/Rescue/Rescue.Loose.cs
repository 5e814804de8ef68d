namespace Storage;

// A damaged page hides those below it. Their rows are there all the same, but nothing tells any more whose they are.
sealed partial class Rescue
{
    /// <summary>Of a page that is another table's, most rows are known there.</summary>
    const int RowsThatTell = 3;

    void InsertLooseRows(List<RescuedTable> tables, List<SchemaEntry> indexes)
    {
        List<KnownRows> known =
        [
            .. tables.Select(table => new KnownRows(table, table.Tree.HasRowIds, table.Columns)),
            .. from table in tables
               from index in indexes
               where index.Table == table.Name
               select new KnownRows(table, HaveIds: false, ColumnsOf(index, table)),
        ];

        // The others look like the entries of indexes, and these are told by the rows to which they lead.
        foreach (bool haveIds in new[] { true, false })
        {
            var torn = tables.Where(table => !table.Tree.IsWhole && table.Tree.HasRowIds == haveIds)
                .Select(table => (table, pages: LoosePagesOf(table, known))).ToList();
            foreach (var (table, pages) in torn)
            {
                // Rows that were deleted lie there too, but no index names them.
                var named = haveIds ? IdsIn(indexes.Where(index => index.Table == table.Name)) : null;
                table.IsKnown = named is not null;
                Insert(table, _reader.LooseRows(table.Tree, pages).Where(row => named?.Contains(row.Id) != false), areNewest: false);
            }
        }
    }

    /// <summary>The damaged pages of a table, and all that may have lain below them.</summary>
    List<int> LoosePagesOf(RescuedTable table, List<KnownRows> known) =>
        [.. table.Tree.DamagedPages.Union(_reader.Orphans.Where(page =>
            !_reader.LooseRows(table.Tree, [page]).Take(RowsThatTell).Any(row => IsOfAnother(table, row, known))))];

    /// <summary>The rows of different tables can look alike.</summary>
    bool IsOfAnother(RescuedTable table, StoredRow row, List<KnownRows> known) =>
        known.Exists(rows => rows.Table != table && rows.HaveIds == table.Tree.HasRowIds && IsAmong(rows, row))
        || (!table.HasRecords && table.Tree.HasRowIds && known.Exists(rows => rows.Table.HasRecordIn(row)));

    bool IsAmong(KnownRows known, StoredRow row) =>
        known.Columns.Count == row.Values.Length && known.Describe(row) is { Count: > 0 } values && IsIn("main", known.Table, values);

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

    /// <summary>What is in the new database already: the rows of a table, or what an index keeps of them.</summary>
    sealed record KnownRows(RescuedTable Table, bool HaveIds, List<string> Columns)
    {
        /// <summary>A row may have got another number since, and another record.</summary>
        public Dictionary<string, object?> Describe(StoredRow row) => Columns.Zip(row.Values)
            .Where(value => value.First != RescuedTable.Record && !(HaveIds && value.First == Table.RowId))
            .DistinctBy(value => value.First).ToDictionary();
    }
}
