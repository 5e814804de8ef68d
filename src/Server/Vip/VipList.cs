using System.Text.Json.Nodes;
using Rules;

namespace Server;

/// <summary>The list of VIP rooms, and who is looking at it. Every change reaches them at once.</summary>
sealed class VipList
{
    const string NoPicture = "dummy";

    readonly GameServer _server;
    readonly HashSet<Account> _viewers = [];

    public VipList(GameServer server)
    {
        _server = server;
        server.Main.On("sendVipBoards", (session, _) => Subscribe(session));
        server.Main.On("leaveVipBoardsSection", (session, _) => _viewers.Remove(session.Account));
        server.Main.Gone += session => _viewers.Remove(session.Account);
        server.Boards.Started += Show;
        server.Boards.Closed += Withdraw;
    }

    /// <summary>Somebody has asked for the list and is about to get it.</summary>
    public event Action? Opening;

    public bool IsWatched => _viewers.Count > 0;

    public IReadOnlyList<Board> Rooms => [.. _server.Boards.All.Where(board => board.Terms.IsVip)];

    /// <summary>The players stand in the order in which seats are given: by that a client knows who speaks from which seat.</summary>
    public static JsonObject Describe(Board room, Session viewer, bool isStarting = false) => new()
    {
        ["_id"] = room.Id,
        ["modeType"] = room.Terms.Mode.Name(),
        ["playerType"] = room.Terms.SeatCount,
        ["code"] = room.Code,
        ["status"] = room.IsStarted || isStarting ? 1 : 0,
        ["players"] = Json.List(room.Players.OrderBy(player => Seats.Order.IndexOf(player.Seat)), player => new JsonObject
        {
            ["_id"] = player.Account.Id,
            ["name"] = player.Account.Name,
            ["image"] = player.Account.Picture == "" ? NoPicture : player.Account.PictureFor(viewer),
            ["betAmount"] = room.Terms.Bet,
            ["hasLeft"] = room.HasLeft(player),
        }),
    };

    /// <summary>The room is new or has changed.</summary>
    public void Show(Board room)
    {
        if (room is { Terms.IsVip: true, IsClosed: false })
            SendChanges([room], []);
    }

    void Withdraw(Board room)
    {
        if (room.Terms.IsVip)
            SendChanges([], [room.Id]);
    }

    void Subscribe(Session session)
    {
        _viewers.Remove(session.Account);
        _server.Tell(Opening, listener => listener());
        _viewers.Add(session.Account);
        session.Answer("vipBoardsSent", () => new JsonObject { ["boards"] = Json.List(Rooms, room => Describe(room, session)) });
    }

    void SendChanges(Board[] changed, string[] deleted) => _server.Main.Send(_viewers, "modifiedVipBoardsSent", session => new()
    {
        ["boards"] = Json.List(changed, room => Describe(room, session)),
        ["deletedBoardIds"] = Json.List(deleted),
    });
}
