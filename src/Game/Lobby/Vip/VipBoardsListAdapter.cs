using Avalonia.VisualTree;

namespace Game;

/// <summary>
/// Keeps the list view in step with the boards that it is to show. A board that only changed is filled anew where it stands,
/// so that a finger on its free seat is not shaken off.
/// </summary>
public sealed class VipBoardsListAdapter(Func<Rows> list, Action<int> onEmptySeatClick)
{
    const double blockSeconds = 1.5;

    OrderedDictionary<string, MyListItemModelViprooms> shown = [];
    Countdown block;

    /// <summary>Taps on free seats are ignored: one has just been made, or the rows have just moved under the finger.</summary>
    public bool isProcessingRequest => block.IsRunning;

    public void blockRequests() => block = Countdown.Of(blockSeconds);

    public void enableRequest() => block = default;

    public void RetrieveDataAndUpdate(IEnumerable<MyListItemModelViprooms> boards)
    {
        List<string> before = [.. shown.Keys];
        shown = new(boards.Select(board => KeyValuePair.Create(board._id, board)));
        if (shown.Keys.Take(before.Count).SequenceEqual(before))
            list().Append(shown.Keys.Skip(before.Count), buildRow);
        else
            list().Show(shown.Keys, buildRow);
        foreach (var row in list().GetVisualDescendants().OfType<VipboardView>())
            UpdateViewsHolder(row, row.board?._id);
    }

    public void clearListData()
    {
        shown.Clear();
        list().Clear();
    }

    VipboardView buildRow(string boardId)
    {
        var row = new VipboardView();
        foreach (var seat in row.seats)
            seat.freeSeatButton.onTap(() => onEmptySeatClick(row.board!.code));
        UpdateViewsHolder(row, boardId);
        return row;
    }

    void UpdateViewsHolder(VipboardView row, string? boardId)
    {
        if (boardId is not null && shown.TryGetValue(boardId, out var board) && !ReferenceEquals(board, row.board))
            row.show(board);
    }
}
