using static System.Buffers.Binary.BinaryPrimitives;

namespace Storage;

/// <summary>Finds the rows of a database past whatever is damaged between them.</summary>
sealed class TreeReader(Pages pages)
{
    const int FileHeaderLength = 100;
    const int FirstListOfFreePages = 32;
    const int CellCount = 3;
    const int LastChild = 8;
    const int LeafHeaderLength = 8;
    const int BranchHeaderLength = 12;
    const int RoomOnFurtherPage = Pages.Size - sizeof(int);
    const byte TableLeaf = 13, TableBranch = 5, IndexLeaf = 10, IndexBranch = 2;

    readonly HashSet<int> _owned = [];

    /// <summary>What belongs to no tree that has been read and is not free either: the pages below a damaged one.</summary>
    public IReadOnlyList<int> Orphans => [.. Enumerable.Range(1, pages.Count).Where(page => !_owned.Contains(page))];

    public IEnumerable<StoredRow> Rows(Tree tree)
    {
        var waiting = new Stack<int>([tree.Root]);
        var seen = new HashSet<int>();
        while (waiting.TryPop(out int number))
        {
            byte[] page = pages.Read(number);
            if (!seen.Add(number) || PartsOf(page, number, tree.HasRowIds) is not { } parts)
            {
                tree.DamagedPages.Add(number);
                continue;
            }

            _owned.Add(number);
            parts.Children.ForEach(waiting.Push);
            var rows = ReadRows(tree, page, parts.Rows);
            if (rows.Contains(null))
                tree.DamagedPages.Add(number);
            foreach (var row in rows.OfType<StoredRow>())
                yield return row;
        }
    }

    /// <summary>
    /// The tree's rows on pages that are damaged, or that nothing leads to any more. What stands in its place comes first:
    /// whatever else is found on a damaged page may be an earlier version of the same row.
    /// </summary>
    public IEnumerable<StoredRow> LooseRows(Tree tree, IEnumerable<int> numbers)
    {
        List<int> damaged = [];
        foreach (int number in numbers)
        {
            byte[] page = pages.Read(number);
            var rows = PartsOf(page, number, tree.HasRowIds) is { } parts ? ReadRows(tree, page, parts.Rows) : [null];
            if (rows.Contains(null) && (rows.Exists(row => row is not null) || !IsSound(page, number)))
                damaged.Add(number);
            foreach (var row in rows.OfType<StoredRow>())
                yield return row;
        }

        foreach (var row in damaged.SelectMany(number => Search(tree, pages.Read(number))))
            yield return row;
    }

    /// <summary>These pages, and the free ones, are no orphans.</summary>
    public void LeaveOut(IEnumerable<Tree> trees)
    {
        foreach (var tree in trees)
            _ = Rows(tree).Count();
        byte[] list = pages.Read(1)[FirstListOfFreePages..];
        while (ReadInt32BigEndian(list) is > 0 and var number && number <= pages.Count && _owned.Add(number))
        {
            list = pages.Read(number);
            int count = Math.Clamp(ReadInt32BigEndian(list.AsSpan(sizeof(int))), 0, (Pages.Size / sizeof(int)) - 2);
            for (int index = 0; index < count; index++)
                _owned.Add(ReadInt32BigEndian(list.AsSpan((index + 2) * sizeof(int))));
        }
    }

    /// <summary>Null if it is no page of such a tree.</summary>
    static (List<int> Children, List<int> Rows)? PartsOf(byte[] page, int number, bool hasRowIds)
    {
        int start = number == 1 ? FileHeaderLength : 0;
        bool isLeaf = page[start] == (hasRowIds ? TableLeaf : IndexLeaf);
        int firstCell = start + (isLeaf ? LeafHeaderLength : BranchHeaderLength);
        int cellCount = ReadUInt16BigEndian(page.AsSpan(start + CellCount));
        if ((!isLeaf && page[start] != (hasRowIds ? TableBranch : IndexBranch)) || firstCell + (cellCount * sizeof(ushort)) > Pages.Size)
            return null;

        var places = Enumerable.Range(0, cellCount)
            .Select(cell => (int)ReadUInt16BigEndian(page.AsSpan(firstCell + (cell * sizeof(ushort))))).ToList();
        if (isLeaf)
            return ([], places);
        if (places.Exists(place => place > Pages.Size - sizeof(int)))
            return null;
        List<int> children = [.. places.Append(start + LastChild).Select(place => ReadInt32BigEndian(page.AsSpan(place)))];
        return (children, hasRowIds ? [] : [.. places.Select(place => place + sizeof(int))]);
    }

    /// <summary>The file format's rule for what is too long for one page.</summary>
    static int LengthOnPage(long length, bool hasRowIds)
    {
        const int Room = Pages.Size - BranchHeaderLength;
        int most = hasRowIds ? Pages.Size - 35 : (Room * 64 / 255) - 23;
        if (length <= most)
            return (int)length;
        int least = (Room * 32 / 255) - 23;
        int fitting = least + (int)((length - least) % RoomOnFurtherPage);
        return fitting <= most ? fitting : least;
    }

    /// <summary>Whatever tree it belongs to: there is nothing on it but that tree's rows.</summary>
    bool IsSound(byte[] page, int number) => Array.Exists([true, false], hasRowIds =>
        PartsOf(page, number, hasRowIds) is { } parts && !ReadRows(new(number, hasRowIds, _ => true), page, parts.Rows).Contains(null));

    List<StoredRow?> ReadRows(Tree tree, byte[] page, List<int> places) => [.. places.Select(place => ReadRow(tree, page, ref place))];

    /// <summary>Rows begin anywhere. The lowest on the page come first: above them may lie older versions of the same.</summary>
    IEnumerable<StoredRow> Search(Tree tree, byte[] page)
    {
        List<StoredRow> found = [];
        for (int at = 0; at < Pages.Size; at++)
        {
            int end = at;
            if (ReadRow(tree, page, ref end) is not { } row)
                continue;
            found.Add(row);
            at = end - 1;
        }

        return Enumerable.Reverse(found);
    }

    /// <summary>Null unless a row of the tree begins here.</summary>
    StoredRow? ReadRow(Tree tree, byte[] page, ref int at)
    {
        long id = 0;
        if (!StoredRow.TryReadNumber(page, ref at, out long length) || length < 2)
            return null;
        if (tree.HasRowIds && !StoredRow.TryReadNumber(page, ref at, out id))
            return null;
        int begin = at;
        int here = LengthOnPage(length, tree.HasRowIds);
        at += here == length ? here : here + sizeof(int);
        if (at > Pages.Size || FurtherPages(page, at - sizeof(int), length - here) is not { } further)
            return null;

        byte[] content = [.. page.AsSpan(begin, here), .. further.SelectMany(number => pages.Read(number).Skip(sizeof(int)))];
        if (StoredRow.Read(id, content.AsSpan(0, (int)length)) is not { } row || !tree.Owns(row))
            return null;
        _owned.UnionWith(further);
        return row;
    }

    /// <summary>Each begins with the number of the next. Null if the chain is torn.</summary>
    List<int>? FurtherPages(byte[] page, int link, long length)
    {
        List<int> further = [];
        for (; length > 0; length -= RoomOnFurtherPage)
        {
            int next = ReadInt32BigEndian(page.AsSpan(link));
            if (next < 2 || next > pages.Count || further.Contains(next))
                return null;
            further.Add(next);
            (page, link) = (pages.Read(next), 0);
        }

        return further;
    }
}
