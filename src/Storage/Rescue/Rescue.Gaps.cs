/*
 * Fills what reading the damaged file left out of the new tables, with the old indexes as
 * witnesses. Build calls FillGaps for each table once the sound and loose rows are in and the new
 * indexes exist, since ColumnsOf asks those for their columns. MissingIn yields the entries
 * without a match; TakeFromCopy serves those that the copy confirms, MakeFromIndexes builds or
 * corrects the rest. FillRecords comes last, because rows made from indexes still lack their
 * record.
 */
namespace Storage;

// The old indexes tell which rows are missing, and what the keys were of those whose keys are damaged.
sealed partial class Rescue
{
    List<RescuedTable> _tablesWithRecords = [];
    int _fromCopy;
    int _lost;

    /// <summary>
    /// IS, unlike =, also matches null with null. Values must be bound in the order of the columns:
    /// name and id become name IS ?1 AND id IS ?2.
    /// </summary>
    static string Matches(IEnumerable<string> columns) =>
        string.Join(" AND ", columns.Select((column, index) => $"{column.Quoted()} IS ?{index + 1}"));

    /// <summary>The copy may be damaged as well, in ways that SQLite doesn't notice.</summary>
    static string SoundRecord(string column) => $"iif(json_valid({column}), ' ' || {column}, '{RescuedTable.LostRecord}')";

    /// <summary>
    /// Ends with the FROM clause, so that TakeFromCopy can append a WHERE.
    /// </summary>
    static string Copying(RescuedTable table, List<string> columns)
    {
        var values = columns.Select(column => column == RescuedTable.Record ? SoundRecord(column) : column.Quoted());
        return $"INSERT OR IGNORE INTO main.{table.Sql} ({columns.Quoted()}) SELECT {string.Join(", ", values)} FROM copy.{table.Sql}";
    }

    void FillGaps(RescuedTable table, IEnumerable<SchemaEntry> indexes)
    {
        var copied = ColumnsInCopy(table);
        var missing = indexes.SelectMany(index => MissingIn(table, index)).ToList();
        // Two indexes that both miss row 7 make one group, which counts once. An entry without a
        // row id is a group of its own.
        foreach (var row in missing.GroupBy(entry => entry.GetValueOrDefault(table.RowId, entry)))
        {
            // An entry that is damaged itself has no match there.
            var confirmed = copied.Count == 0 ? [] : row.Where(entry => IsIn("copy", table, entry)).ToList();
            confirmed.ForEach(entry => TakeFromCopy(table, copied, entry));
            if (confirmed.Count > 0)
                _fromCopy++;
            else
                MakeFromIndexes(table, row.SelectMany(entry => entry).DistinctBy(value => value.Key).ToDictionary());
        }

        // Where rows may be missing that no index told of, the whole copy is offered; those whose
        // keys are there already are ignored.
        if (copied.Count > 0 && !table.IsKnown)
            _fromCopy += _new.Run(Copying(table, copied));
        if (table.HasRecords && table.Tree.HasRowIds)
            FillRecords(table, copied);
    }

    List<string> ColumnsInCopy(RescuedTable table)
    {
        var columns = _hasCopy ? _new.Query("SELECT name FROM pragma_table_info(?1, 'copy')", row => row.GetString(0), table.Name) : [];
        if (columns.Count > 0 && table.Tree.HasRowIds && !columns.Contains(table.RowId))
            columns.Add(table.RowId);
        return columns;
    }

    List<string> ColumnsOf(SchemaEntry index, RescuedTable table) =>
        _new.Query("SELECT name FROM pragma_index_xinfo(?1)", row => row.IsDBNull(0) ? table.RowId : row.GetString(0), index.Name);

    /// <summary>What an old index knows of rows that are not in the new table, or have other keys there.</summary>
    IEnumerable<Dictionary<string, object?>> MissingIn(RescuedTable table, SchemaEntry index)
    {
        var columns = ColumnsOf(index, table);
        if (columns.Count == 0)
            yield break;
        using var search = new Statement(_new, $"SELECT 1 FROM main.{table.Sql} WHERE {Matches(columns)}");
        foreach (var entry in _reader.Rows(TreeOf(index)))
        {
            // An entry of another width doesn't fit the search. DistinctBy keeps ToDictionary from
            // throwing where a column is named twice.
            if (entry.Values.Length == columns.Count && !search.Finds(entry.Values))
                yield return columns.Zip(entry.Values).DistinctBy(pair => pair.First).ToDictionary();
        }
    }

    bool IsIn(string database, RescuedTable table, Dictionary<string, object?> values) =>
        _new.Query($"SELECT 1 FROM {database}.{table.Sql} WHERE {Matches(values.Keys)}", row => true, [.. values.Values]).Count > 0;

    /// <summary>The whole row, or only its damaged key if the rest is there.</summary>
    void TakeFromCopy(RescuedTable table, List<string> copied, Dictionary<string, object?> entry)
    {
        object?[] values = [.. entry.Values];
        _new.Run($"{Copying(table, copied)} WHERE {Matches(entry.Keys)}", values);
        if (!entry.ContainsKey(table.RowId))
            return;
        var keys = entry.Keys.Select((column, index) => $"{column.Quoted()} = ?{index + 1}").ToList();
        string isRow = keys[entry.Keys.ToList().IndexOf(table.RowId)];
        // With name and id this sets name = ?1, id = ?2 where id = ?2. It mends a row whose number
        // was taken, so that the insertion above ignored it.
        _new.Run($"UPDATE OR IGNORE main.{table.Sql} SET {string.Join(", ", keys)} WHERE {isRow}", values);
    }

    /// <summary>Several indexes together may know a whole row, or all but its record.</summary>
    void MakeFromIndexes(RescuedTable table, Dictionary<string, object?> known)
    {
        if (known.TryGetValue(table.RowId, out object? id) && IsIn("main", table, new() { [table.RowId] = id }))
        {
            foreach (var (column, value) in known)
                Correct(table, id, column, value);
            return;
        }

        // Null isn't valid JSON, so the insertion stores LostRecord instead, which FillRecords
        // then looks for.
        if (table.HasRecords)
            known[RescuedTable.Record] = null;
        if (table.Needed.Except(known.Keys).Any())
            _lost++;
        else
            _new.Run(table.Insertion(known.Keys), [.. known.Values]);
    }

    /// <summary>Table and index disagree about a text. No record has the damaged one, or it has signs that are rare in its column.</summary>
    void Correct(RescuedTable table, object? id, string column, object? inIndex)
    {
        string isRow = $"WHERE {table.RowId.Quoted()} = ?1";
        object inTable = _new.Query($"SELECT {column.Quoted()} FROM main.{table.Sql} {isRow}", row => row.GetValue(0), id)[0];
        // Being in a record outweighs rarity, and a tie keeps the table's text. If neither is in
        // one, and the rarest sign of the index's text occurs in 5 rows but that of the table's in
        // 1, (false, 5) beats (false, 1) and the index wins.
        if (inIndex is string right && inTable is string wrong && right != wrong
            && (IsInRecords(right), RarestSign(right)).CompareTo((IsInRecords(wrong), RarestSign(wrong))) > 0)
        {
            _new.Run($"UPDATE OR IGNORE main.{table.Sql} SET {column.Quoted()} = ?2 {isRow}", id, right);
        }

        long RarestSign(string text) => text.Distinct().Min(sign =>
            _new.Query($"SELECT count(*) FROM main.{table.Sql} WHERE instr({column.Quoted()}, ?1)", row => row.GetInt64(0), $"{sign}")[0]);
    }

    /// <summary>Many records name their own row, or another.</summary>
    bool IsInRecords(string text) => _tablesWithRecords.Exists(table =>
        _new.Query($"SELECT EXISTS (SELECT 1 FROM main.{table.Sql} WHERE instr(record, ?1))", row => row.GetBoolean(0), text)[0]);

    void FillRecords(RescuedTable table, List<string> copied)
    {
        if (copied.Contains(RescuedTable.Record))
        {
            _fromCopy += _new.Run(
                $"""
                UPDATE main.{table.Sql} AS new SET record = {SoundRecord("old.record")} FROM copy.{table.Sql} AS old
                WHERE new.record = '{RescuedTable.LostRecord}' AND old.rowid = new.rowid
                """);
        }

        string isLost = $"FROM main.{table.Sql} WHERE record = '{RescuedTable.LostRecord}'";
        // Counted after the copy has filled what it could, and before the deletion, which would
        // hide the losses.
        _lost += _new.Query($"SELECT count(*) {isLost}", row => row.GetInt32(0))[0];
        if (table.HasOnlyRecords)
            _new.Run($"DELETE {isLost}");
    }
}
