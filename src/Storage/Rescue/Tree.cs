namespace Storage;

/// <summary>A table or an index: its rows lie on pages that form a tree.</summary>
/// <param name="hasRowIds">Not in an index, nor in a table that is kept like one.</param>
/// <param name="owns">Tells its rows from others, and from bytes that only look like one.</param>
sealed class Tree(int root, bool hasRowIds, Func<StoredRow, bool> owns)
{
    public int Root => root;

    public bool HasRowIds => hasRowIds;

    /// <summary>Complete once the rows have been read. Those on pages below a damaged one have not been found yet.</summary>
    public List<int> DamagedPages { get; } = [];

    public bool IsWhole => DamagedPages.Count == 0;

    public bool Owns(StoredRow row) => owns(row);
}
