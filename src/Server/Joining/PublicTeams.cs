/*
 * Brings public team games from the first player's code to the start. Create opens a board, and a
 * partner comes through Join or, when the wait runs out, as a resident; both ways lead to
 * Complete. That moves the pair to the board of another waiting team, or lets it wait on its own.
 * Introduce then fills the board, shows each side the other and plans the start. How far a team
 * has come is read from its number of players: one waits for a partner, two seek opponents, and a
 * full board is about to start.
 */
using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

/// <summary>Team-up: a team waits on seats 0 and 2 of a board of its own, first for the partner, then for another team.</summary>
sealed class PublicTeams
{
    const int TeamSize = 2;
    const double SecondsForPartnerAlone = 8;
    const double SecondsForPartner = 60;
    const double SecondsToMeetOpponents = 1.5;

    readonly GameServer _server;
    readonly BoardHall _hall;

    public PublicTeams(GameServer server)
    {
        _server = server;
        _hall = server.Boards;
        server.Main.On("createTeam", Create);
        server.Main.On("joinTeam", Join);
        server.Main.On("removeTeam", (session, _) => Remove(session));
        _hall.On("keepTeamSeat", (board, _, _) => KeepSeat(board));
        _hall.Returned += Resume;
        _hall.SoughtWhileFilling += TellStanding;
        _hall.Left += (board, _) => Disband(board);
    }

    static bool IsPublicTeam(Board board) => board.Terms is { IsTeam: true, IsPrivate: false };

    /// <summary>
    /// Still true for a full board until it starts, so callers for whom that is too late must look
    /// at the players as well.
    /// </summary>
    static bool IsGathering(Board board) => IsPublicTeam(board) && board.IsWaiting;

    static IEnumerable<Player> Side(Board board, int team) => board.Players.Where(player => Seats.Team(player.Seat) == team);

    static void TellTeam(Board board, Player player) => board.Send(player, "teamJoined", viewer => new()
    {
        ["teamMembers"] = board.Looks(Side(board, Seats.Team(player.Seat)), viewer),
        ["modeType"] = board.Terms.Mode.Name(),
        ["betAmount"] = board.Terms.Bet,
    });

    /// <summary>The owner has handed the code on, and waits for that partner or cancels.</summary>
    static void KeepSeat(Board board)
    {
        // Once the partner sits, the board's plan is the one that finds opponents. Cancelling that
        // here would leave the team waiting.
        if (!IsGathering(board) || board.Players.Count >= TeamSize)
            return;
        // The flag outlasts this wait: AwaitPartner heeds it when the owner returns. Without a
        // time, TellCode names no seconds.
        board.IsPartnersSeatKept = true;
        board.ResidentStepsInAt = null;
        board.CancelPlan();
    }

    static void Disband(Board board)
    {
        if (!IsGathering(board))
            return;
        board.SendToAll("teamRemoved");
        board.Close();
    }

    /// <summary>A client finds its own seat in a team game by its name.</summary>
    static bool AreStrangers(Board one, Board other) =>
        !one.Players.Select(player => player.Account.Name).Intersect(other.Players.Select(player => player.Account.Name)).Any();

    static void Introduce(Board board)
    {
        // Filling comes first, so that the opponents below include residents. A full board also no
        // longer passes SeeksOpponents, so no third team is moved here.
        board.FillWithResidents();
        foreach (var player in board.People)
        {
            // Teams are numbered 0 and 1, so 1 minus the player's own gives the other.
            var opponents = Side(board, 1 - Seats.Team(player.Seat));
            board.Send(player, "opponentTeamFound", viewer => new() { ["opponentTeamMembers"] = board.Looks(opponents, viewer) });
        }

        board.Plan(SecondsToMeetOpponents, board.Start);
    }

    void Create(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "createTeamError", showsMessage: false);
        if (door.ReadTerms(Tables.Bets, Seats.Count) is not { } asked)
            return;
        // Boards are compared by their whole terms, so IsTeam must be set before the checks and
        // the opening.
        var terms = asked with { IsTeam = true };
        if (!door.IsFree(board => board.Terms == terms, AnswerAgain) || !door.CanPay(terms))
            return;
        var board = _hall.Open(terms);
        board.Seat(session.Account, door.Extras);
        // Must come before TellCode, which reads the time that is set here.
        AwaitPartner(board);
        TellCode(board, "teamCreated");
    }

    void AnswerAgain(Board board, Player player)
    {
        if (board.Players.Count < TeamSize)
            TellCode(board, "teamCreated");
        else
            TellTeam(board, player);
    }

    void Join(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "joinTeamError", showsMessage: true);
        var team = door.Named;
        // A full board counts too: after a merge the player sits on the host's board, which isn't
        // the one whose code was named.
        if (!door.IsFree(board => IsPublicTeam(board) && (board == team || board.IsFull), AnswerAgain))
            return;
        if (door.HasRightCode(team, IsPublicTeam) && door.MayEnter(team) && door.Check(team.Players.Count < TeamSize, Doorway.NoSeatLeft))
            Complete(team, team.Seat(session.Account, door.Extras));
    }

    /// <summary>
    /// The client waits behind a cover for the answer, so there is one even if the team is long gone.
    /// Once the opponents are found it is too late, and the start is the answer.
    /// </summary>
    void Remove(Session session)
    {
        // On a gathering board, one or two players can still be disbanded. With four no branch
        // applies, as Introduce has already planned the start.
        if (_hall.StakeOf(session.Account) is not { } board)
            session.Send("teamRemoved");
        else if (!IsGathering(board))
            _hall.LeadBack(session, board);
        else if (!board.IsFull)
            Disband(board);
    }

    void Resume(Board board, Player player)
    {
        if (!IsGathering(board))
            return;
        if (board.Players.Count < TeamSize)
        {
            // The earlier wait may have run out while the owner was away, and then it seated
            // nobody. So it begins anew, unless the seat is kept.
            AwaitPartner(board);
            TellCode(board, "waitingForTeamMember");
            return;
        }

        board.Start(latecomer: player);
    }

    void TellStanding(Board board, Player player)
    {
        if (IsPublicTeam(board) && board.Players.Count < TeamSize)
            TellCode(board, "waitingForTeamMember");
        else if (IsPublicTeam(board))
            TellTeam(board, player);
    }

    /// <summary>Names the code, and unless the seat is kept, the seconds until a resident takes it.</summary>
    void TellCode(Board board, string name)
    {
        var answer = new JsonObject { ["code"] = board.Code };
        // Rounded up: with 47.7 seconds left the client is told 48, and it sees 0 only when the
        // time has come.
        if (board.ResidentStepsInAt is { } time)
            answer["residentIn"] = Math.Ceiling((time - _server.Now).TotalSeconds);
        // Every caller makes sure that fewer than two are seated, so the first player is the
        // owner, alone on the board.
        board.Send(board.Players[0], name, answer);
    }

    void AwaitPartner(Board board)
    {
        if (board.IsPartnersSeatKept)
            return;
        // With nobody else online the wait is 8 seconds, otherwise 60. It is also 60 when no
        // session is open at all, since IsAlone needs one.
        double seconds = WaitForPeople.IsAlone(_server, board) ? SecondsForPartnerAlone : SecondsForPartner;
        board.ResidentStepsInAt = _server.Now.AddSeconds(seconds);
        board.Plan(seconds, () =>
        {
            // No resident joins an owner who is offline. The board stays as it is until Resume.
            if (_server.Main.IsOnline(board.Players[0].Account.Id))
                Complete(board, board.SeatResident());
        });
    }

    /// <summary>
    /// Exactly two: a single player still lacks a partner, and a full board has its opponents.
    /// </summary>
    static bool SeeksOpponents(Board team) => team is { IsWaiting: true, IsAttended: true, Players.Count: TeamSize };

    void Complete(Board team, Player partner)
    {
        TellTeam(team, team.Players.First(player => player != partner));
        TellTeam(team, partner);
        // The team is itself among the boards searched, but shares its names with itself, so
        // AreStrangers keeps it from becoming its own host.
        var host = _hall.All.FirstOrDefault(other => other.Terms == team.Terms && SeeksOpponents(other) && AreStrangers(other, team));
        if (host is null)
        {
            team.Plan(WaitForPeople.Seconds(_server, team), () =>
            {
                // The game of a team that is away begins when one of the two returns.
                if (team.IsAttended)
                    Introduce(team);
            });
            return;
        }

        // Closing one board and seating its players on the other belong together: a failure in
        // between must not store only half of the move.
        _server.Database.Transaction(() =>
        {
            team.Close();
            // The players are read after the close, so Close has to leave them on the board. Seat
            // takes no DeviceHash, which is therefore carried over separately.
            foreach (var guest in team.Players)
                host.Seat(guest.Account, guest.Extras).DeviceHash = guest.DeviceHash;
        });
        Introduce(host);
    }
}
