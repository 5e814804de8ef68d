using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

/// <summary>
/// Boards that friends join by code, alone or in teams. Anybody at the table may start. For a player who is alone on the server
/// residents keep seats warm, and give them up when a person comes.
/// </summary>
sealed class PrivateBoards
{
    const double SecondsUntilStandIn = 8;

    /// <summary>Three is the most at which the host still decides when to start, and no other kind of board offers three.</summary>
    const int MostWithStandIns = 3;

    const double SecondsForResident = 2;

    /// <summary>The last player's client opens the board two seconds after it has joined.</summary>
    const double SecondsUntilFullBoardStarts = 3;

    readonly GameServer _server;
    readonly BoardHall _hall;

    /// <summary>For each pair. A client offers its key every five seconds.</summary>
    readonly Allowance _challenges;

    public PrivateBoards(GameServer server)
    {
        _server = server;
        _challenges = new(server.Time, times: 5, seconds: 20);
        _hall = server.Boards;
        OnUnlessVip("createPrivateBoard", (session, request) => Create(session, request, isTeam: false));
        OnUnlessVip("createPrivateTeamBoard", (session, request) => Create(session, request, isTeam: true));
        OnUnlessVip("joinPrivateBoard", Join);
        server.Main.On("startGame", (session, _) => Start(session));
        _hall.OnClaim("challengeFriend", Invite);
        _hall.Left += (board, _) => ShowSeats(board);
        _hall.Returned += (board, _) => PlanNext(board);
    }

    /// <summary>A client passes over an inviter whom its list of friends doesn't name, so from now on that names them before most others.</summary>
    public void SendInvitation(Board board, Account inviter, Account invitee)
    {
        var mailboxes = _server.Feature<Mailboxes>();
        mailboxes.Open(invitee, inviter);
        mailboxes.NoteMeeting(inviter, invitee);
        _server.Main.Send(invitee.Id, "invitationSent", new JsonObject
        {
            ["code"] = board.Code,
            ["inviter"] = inviter.Id,
            ["modeType"] = board.Terms.Mode.Name(),
            ["betAmount"] = board.Terms.Bet,
        });
    }

    static bool IsOurs(Board board) => board.Terms.IsAmongFriends;

    static int Needed(Board board) => board.Terms.IsTeam ? Seats.Count : 2;

    void OnUnlessVip(string name, Action<Session, Payload> handler) => _server.Main.On(name, (session, request) =>
    {
        if (request["isVipBoard"].Flag != true)
            handler(session, request);
    });

    void Create(Session session, Payload request, bool isTeam)
    {
        string errorEvent = isTeam ? "createPrivateTeamBoardError" : "createPrivateBoardError";
        var door = new Doorway(_hall, session, request, errorEvent, showsMessage: false);
        if (door.ReadTerms(Tables.Bets.Append(0), Seats.Count) is not { } asked)
            return;
        var terms = asked with { IsTeam = isTeam, IsPrivate = true };
        if (!door.IsFree(board => board.Terms == terms, AnswerCreated) || !door.CanPay(terms))
            return;
        var board = _hall.Open(terms);
        var host = board.Seat(session.Account, door.Extras);
        AnswerCreated(board, host);
        PlanNext(board);
        Invite(board, host, request);
    }

    void AnswerCreated(Board board, Player host)
    {
        string name = board.Terms.IsTeam ? "privateTeamBoardCreated" : "privateBoardCreated";
        board.Send(host, name, Doorway.Created(board, host));
        if (board.Terms.IsTeam || board.Players.Count > 1)
            board.Send(host, "boardTotalPlayers", board.Seating);
    }

    void Join(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "joinPrivateBoardError", showsMessage: true);
        var board = door.Named;
        if (!door.IsFree(own => own == board, AnswerJoinedAgain))
            return;
        if (door.HasRightCode(board, IsOurs) && door.MayEnter(board))
            Admit(board, session.Account, door.Extras);
    }

    void AnswerJoinedAgain(Board board, Player player)
    {
        board.Send(player, "boardJoined", Doorway.SeatOf(player));
        board.Send(player, "boardTotalPlayers", board.Seating);
    }

    /// <summary>All stand-ins give way to a guest. A team board needs four, so there only the first goes: the host's partner.</summary>
    void Admit(Board board, Account account, Extras? extras = null)
    {
        var standIns = Seats.Order.ToArray().Select(board.PlayerAt).OfType<Player>().Where(player => player.IsStandIn);
        foreach (var standIn in standIns.Take(board.Terms.IsTeam ? 1 : Seats.Count).ToList())
            board.Leave(standIn);
        var guest = board.Seat(account, extras);
        board.Send(guest, "boardJoined", Doorway.SeatOf(guest));
        ShowSeats(board);
    }

    void Invite(Board board, Player inviter, Payload request)
    {
        var invitee = _server.Accounts.Find(request["inviteeId"].Text ?? "");
        bool MayCome() => board.IsWaiting && board.PlayerOf(invitee) is null && board.HasRoom;
        if (invitee is null || !IsOurs(board) || !MayCome() || !MayChallenge(inviter.Account, invitee))
            return;
        SendInvitation(board, inviter.Account, invitee);
        if (!invitee.IsResident)
            return;
        board.After(SecondsForResident, () =>
        {
            if (MayCome())
                Admit(board, invitee);
        });
    }

    bool MayChallenge(Account inviter, Account invitee) =>
        _server.Feature<Acquaintances>().Know(inviter, invitee) && _challenges.TryUse((inviter.Id, invitee.Id));

    /// <summary>Who presses Start in a running game has missed its beginning, or was a moment slower than another player.</summary>
    void Start(Session session)
    {
        var board = _hall.StakeOf(session.Account);
        if (board is { Terms.IsVip: true })
            return;
        if (board is { IsStarted: true })
            _hall.LeadBack(session, board);
        else if (board is not null && IsOurs(board) && board.Players.Count >= Needed(board))
            board.Start();
        else
            session.Send("startGameError");
    }

    void ShowSeats(Board board)
    {
        if (!IsOurs(board) || !board.IsWaiting)
            return;
        board.SendToAll("boardTotalPlayers", board.Seating);
        PlanNext(board);
    }

    /// <summary>With four players outside teams the clients' Start key stays off.</summary>
    void PlanNext(Board board)
    {
        if (!IsOurs(board) || !board.IsWaiting)
            return;
        board.CancelPlan();
        bool hasStandIn = board.Players.Any(player => player.IsStandIn);
        if (board.IsFull && !board.Terms.IsTeam)
            board.Plan(SecondsUntilFullBoardStarts, board.Start);
        else if (board.Players.Count < Needed(board))
            board.Plan(hasStandIn ? SecondsForResident : SecondsUntilStandIn, () => SendStandIn(board));
        else if (hasStandIn && board.Players.Count < MostWithStandIns)
            board.Plan(SecondsUntilStandIn, () => SendStandIn(board));
    }

    /// <summary>A room whose people are all away stands still until one of them returns.</summary>
    void SendStandIn(Board board)
    {
        if (!board.IsAttended)
            return;
        if (!WaitForPeople.IsAlone(_server, board))
        {
            PlanNext(board);
            return;
        }

        board.SeatStandIn();
        ShowSeats(board);
    }
}
