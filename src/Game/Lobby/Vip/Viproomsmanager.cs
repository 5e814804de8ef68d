namespace Game;

/// <summary>The mirror of the server's VIP boards, and the player's part in them. Rows are known by id, never by place.</summary>
public sealed class Viproomsmanager : Component
{
    public static Viproomsmanager instance { get; private set; } = null!;

    readonly List<MyListItemModelViprooms> boards = [];
    Linerequest? request;

    /// <summary>The list is not what it was.</summary>
    public event Action? changed;

    /// <summary>In the server's order.</summary>
    public IReadOnlyList<MyListItemModelViprooms> modles => boards;

    /// <summary>The whole list has been asked for and has not come yet.</summary>
    public bool requestingVipBords => request is { isOpen: true };

    /// <summary>The player hosts a VIP board, or has asked to.</summary>
    public bool isCreatedVipPrivateBoard => Lobby.lobby.vipStay is { isHost: true };

    /// <summary>The player sits at another member's board, or has asked to.</summary>
    public bool isJoiningVipPrivateBoard => Lobby.lobby.vipStay is { isHost: false };

    public bool hostsOrJoins => Lobby.lobby.vipStay is not null;

    internal static void create() => instance = GameLoop.AddForRun(new Viproomsmanager());

    /// <summary>From the answer on, the server also tells of every change.</summary>
    public void requestVipBoards()
    {
        request?.withdraw();
        request = new Linerequest("sendVipBoards", Json.empty, "vipBoardsSent")
        {
            patience = double.PositiveInfinity,
            isHarmlessTwice = true,
            onEnd = _ => changed?.Invoke(),
        }.ask();
        changed?.Invoke();
    }

    public void leaveVipBoardsSection()
    {
        request?.withdraw();
        boards.Clear();
        state.sendAnew("leaveVipBoardsSection");
    }

    public void takeList(IEnumerable<MyListItemModelViprooms> all)
    {
        boards.Clear();
        onModifiedBoardsRecieved(all, []);
    }

    /// <summary>A known board keeps its place, a new one goes to the end, and a deleted one is gone even if it is also modified.</summary>
    public void onModifiedBoardsRecieved(IEnumerable<MyListItemModelViprooms> modifiedBoards, IReadOnlyList<string> deletedBaords)
    {
        foreach (var board in modifiedBoards)
        {
            int index = boards.FindIndex(known => known._id == board._id);
            if (index < 0)
                boards.Add(board);
            else
                boards[index] = board;
        }

        boards.RemoveAll(board => deletedBaords.Contains(board._id));
        changed?.Invoke();
    }

    public void removeBoardFromBoardList(string boardId) => onModifiedBoardsRecieved([], [boardId]);
}
