using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

/// <summary>
/// The members' waiting rooms. The first seat hosts: it may remove guests and start early, and the room ends when it leaves.
/// A full room starts after the countdown that each client runs by itself.
/// </summary>
sealed partial class VipRooms
{
    public const string Hello = "Hello!";
    public const string Go = "Go!";
    public const string Bye = "Bye!";

    const int HostSeat = 0;
    const double CountdownSeconds = 10;

    /// <summary>A seat is kept this long for somebody whose connection is gone. Then the bet goes back.</summary>
    const double SecondsForAbsent = 60;

    readonly GameServer _server;
    readonly BoardHall _hall;
    readonly VipList _list;
    readonly HashSet<Board> _countingDown = [];
    readonly HashSet<(Board Room, Account Guest)> _ejections = [];
    readonly Dictionary<Account, IDisposable> _absences = [];
    readonly Allowance _phrases;

    public VipRooms(GameServer server)
    {
        _server = server;
        _phrases = new(server.Time, times: 10, seconds: 5);
        _hall = server.Boards;
        _list = server.Feature<VipList>();
        server.Main.On("createPrivateBoard", IfVip(Create));
        server.Main.On("joinPrivateBoard", IfVip(Join));
        server.Main.On("joinRandomVipBoard", JoinRandom);
        server.Main.Gone += session => KeepSeat(session.Account);
        _hall.On("startGame", StartEarly);
        _hall.OnClaim("ejectVipBoardMember", Eject);
        _hall.On("sendMessage", (room, player, line) =>
        {
            if (_phrases.TryUse(player.Account.Id))
                Say(room, player, line["message"].Text);
        });
        _hall.Left += OnLeft;
        _hall.Returned += OnReturned;
        _hall.Closed += OnClosed;
        foreach (var person in _list.Rooms.SelectMany(room => room.People))
            KeepSeat(person.Account);
    }

    /// <summary>The room has a free seat and no plan.</summary>
    public event Action<Board>? Vacant;

    /// <summary>A person has sat down as a guest.</summary>
    public event Action<Board, Player>? Entered;

    public event Action<Board, Player>? Ejected;

    public static Player? HostOf(Board room) => room.PlayerAt(HostSeat);

    /// <summary>Passes a phrase on to the others who wait.</summary>
    public static void Say(Board room, Player speaker, string? phrase)
    {
        if (IsWaitingRoom(room) && room.Players.Contains(speaker) && phrase is Hello or Go or Bye)
            TableTalk.Say(room, speaker, phrase);
    }

    /// <summary>Shows the room's seats to its members and on the list, and begins or ends its countdown.</summary>
    public void Announce(Board room)
    {
        room.SendToAll("vipBoardUpdated", viewer => Update(room, viewer));
        _list.Show(room);
        PlanNext(room);
    }

    static bool IsWaitingRoom(Board board) => board is { Terms.IsVip: true, IsWaiting: true };

    static JsonObject Update(Board room, Session viewer, bool isStarting = false) =>
        new() { ["boards"] = Json.List([VipList.Describe(room, viewer, isStarting)]) };

    void PlanNext(Board room)
    {
        if (!room.IsFull)
        {
            _countingDown.Remove(room);
            room.CancelPlan();
            _server.Tell(Vacant, listener => listener(room));
        }
        else if (_countingDown.Add(room))
        {
            room.Plan(CountdownSeconds, () => EndCountdown(room));
        }
    }

    /// <summary>While all its people are away a room waits, and counts anew for the first who returns.</summary>
    void EndCountdown(Board room)
    {
        if (room.People.Count == 0 || room.IsAttended)
            Start(room);
        else
            _countingDown.Remove(room);
    }

    /// <summary>Only the update ends the guests' countdown; without it they would stay behind.</summary>
    void Start(Board room)
    {
        _countingDown.Remove(room);
        room.SendToAll("vipBoardUpdated", viewer => Update(room, viewer, isStarting: true));
        room.Start();
    }

    void StartEarly(Board room, Player player, Payload request)
    {
        if (!room.Terms.IsVip)
            return;
        if (room.IsStarted)
            room.Send(player, "boardStateSent", room.Snapshot);
        else if (player == HostOf(room) && room is { Terms.SeatCount: Seats.Count, Players.Count: > 1 })
            Start(room);
        else
            room.Send(player, "startGameError");
    }

    void Eject(Board room, Player host, Payload request)
    {
        var guest = room.Players.FirstOrDefault(player => player.Account.Id == request["boardMemberId"].Text);
        if (!IsWaitingRoom(room) || host != HostOf(room) || guest is null || guest == host)
            return;
        room.Send(guest, "vipMemberEjected", new JsonObject { ["_id"] = guest.Account.Id });
        room.Unseat(guest);
        _ejections.Add((room, guest.Account));
        room.SendToAll("userLeft", new JsonObject { ["locationId"] = guest.Seat, ["_id"] = guest.Account.Id });
        Announce(room);
        _server.Tell(Ejected, listener => listener(room, guest));
    }

    void OnLeft(Board room, Player leaver)
    {
        if (!IsWaitingRoom(room))
            _list.Show(room);
        else if (leaver.Seat == HostSeat)
            room.Close();
        else
            Announce(room);
    }

    void OnReturned(Board room, Player person)
    {
        if (IsWaitingRoom(room))
            PlanNext(room);
    }

    void OnClosed(Board room)
    {
        _countingDown.Remove(room);
        _ejections.RemoveWhere(ejection => ejection.Room == room);
        if (room is not { Terms.IsVip: true, IsStarted: false })
            return;
        foreach (var player in room.Players)
            _server.Main.Send(player.Account.Id, "vipBoardDeleted", new JsonObject { ["boardId"] = room.Id });
    }

    void KeepSeat(Account account)
    {
        if (_hall.Of(account) is not { } room || !IsWaitingRoom(room))
            return;
        _absences.GetValueOrDefault(account)?.Dispose();
        _absences[account] = _server.After(SecondsForAbsent, () =>
        {
            _absences.Remove(account);
            if (!_server.Main.IsOnline(account.Id) && room.IsWaiting && room.PlayerOf(account) is { } absent)
                room.Leave(absent);
        });
    }
}
