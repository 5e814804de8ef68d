using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>Who is in which room: entering, leaving, and what the others hear of it. A person is in one room at most.</summary>
public sealed class ClubRooms
{
    readonly GameServer _server;
    readonly ClubRegister _clubs;
    readonly ClubForms _forms;
    readonly Dictionary<string, ClubRoom> _byClub = [];
    readonly Dictionary<string, ClubRoom> _byPerson = [];
    readonly Action<Action> _postNews;

    /// <summary>Of all who are there. Who comes in gets one, and who asks. A client can't ask this often.</summary>
    readonly Allowance _lists;

    public ClubRooms(GameServer server)
    {
        _server = server;
        _lists = new(server.Time, times: 20, seconds: 20);
        _clubs = server.Feature<ClubRegister>();
        _forms = new(server);
        _postNews = server.WayInFor("clubs");
        _clubs.Deleted += SendEverybodyAway;
        server.Club.On("visitClub", Visit);
        server.Club.On("joinRandomClub", VisitAny);
        server.Club.On("leaveClub", (session, _) => Leave(session.Account));
        server.Club.On("onlineClubUsers", SendVisitors);
        server.Club.Gone += session => Leave(session.Account);
        server.Club.SignedIn += RemindOfRoom;
    }

    /// <summary>The first person is about to come in; the residents who were there are in it already.</summary>
    public event Action<ClubRoom>? Opened;

    /// <summary>The last person has left.</summary>
    public event Action<ClubRoom>? Closed;

    public event Action<ClubRoom, Account>? Left;

    public IReadOnlyCollection<ClubRoom> Open => _byClub.Values;

    public ClubRoom? RoomOf(Account person) => _byPerson.GetValueOrDefault(person.Id);

    public ClubRoom? RoomOf(Club club) => _byClub.GetValueOrDefault(club.Id);

    /// <summary>The sender's room, if that is the one which the request names.</summary>
    public ClubRoom? RoomNamed(Session sender, Payload clubId) =>
        RoomOf(sender.Account) is { } room && room.Club.Id == clubId.Text ? room : null;

    /// <summary>Also of a room that no person is in.</summary>
    public IReadOnlyList<Account> VisitorsOf(Club club) => RoomOf(club)?.Visitors ?? club.Regulars?.PresentAt(_server.Now) ?? [];

    /// <summary>Lets a resident in. People come by their own request.</summary>
    public void Admit(ClubRoom room, Account visitor)
    {
        if (room.Visitors.Contains(visitor))
            return;

        room.Add(visitor);
        if (_byPerson.ContainsKey(visitor.Id))
            Welcome(room, visitor);
    }

    /// <summary>Takes a resident out.</summary>
    public void Dismiss(ClubRoom room, Account visitor)
    {
        if (room.Remove(visitor))
            _server.Tell(Left, listener => listener(room, visitor));
    }

    void Visit(Session session, Payload request)
    {
        if (_clubs.Find(request["clubId"].Text) is { } club)
            Enter(session, club);
        else
            session.Send("blocked");
    }

    void SendVisitors(Session session, Payload request)
    {
        if (RoomNamed(session, request["clubId"]) is { } room && _lists.TryUse(session.Account.Id))
            room.ShowVisitorsTo(session.Account);
    }

    /// <summary>Where other people are, if there are any; never into an empty room.</summary>
    void VisitAny(Session session, Payload _)
    {
        Club[] lively = [.. _clubs.All.Where(club => VisitorsOf(club).Count > 0 && !VisitorsOf(club).Contains(session.Account))];
        var withPeople = Array.FindAll(lively, club => RoomOf(club) is not null);
        var choice = withPeople.Length > 0 && _server.Chance.Next(2) == 0 ? withPeople : lively;
        if (choice.Length == 0)
            session.Send("joinRandomClubError", new() { ["message"] = "No club is open right now." });
        else
            Enter(session, choice[_server.Chance.Next(choice.Length)]);
    }

    /// <summary>Whoever is in the room already only gets it told again, and keeps their seat.</summary>
    void Enter(Session session, Club club)
    {
        var person = session.Account;
        if (!_lists.TryUse(person.Id))
        {
            _server.RefuseInClubs(session, Allowance.TooManyTries);
            return;
        }

        if (RoomOf(person) is { } same && same.Club.Id == club.Id)
        {
            Welcome(same, person);
            return;
        }

        Leave(person);
        _clubs.Ties.NoteVisit(club, person);
        var room = RoomOf(club) ?? OpenRoom(club);
        _byPerson[person.Id] = room;
        Admit(room, person);
    }

    ClubRoom OpenRoom(Club club)
    {
        var room = new ClubRoom(_server, club, _postNews);
        _byClub[club.Id] = room;
        _server.Tell(Opened, listener => listener(room));
        return room;
    }

    void Welcome(ClubRoom room, Account person)
    {
        _server.Club.Send(person.Id, "clubVisiter", viewer => _forms.Entry(room, viewer));
        if (room.Visitors.Count > ClubRoom.MostNamedAtEntry)
            room.ShowVisitorsTo(person);
        if (room.Club.OwnerId == person.Id)
            _server.Club.Send(person.Id, "clubOwner");
    }

    void Leave(Account person)
    {
        if (!_byPerson.Remove(person.Id, out var room))
            return;

        Dismiss(room, person);
        if (room.Club.OwnerId == person.Id)
            _server.Club.Send(person.Id, "clubOwnerLeft");
        if (room.People.Count == 0 && _byClub.Remove(room.Club.Id))
            _server.Tell(Closed, listener => listener(room));
    }

    /// <summary>A new connection has replaced one that the server still took for alive.</summary>
    void RemindOfRoom(Session session)
    {
        if (RoomOf(session.Account) is { } room)
            session.Send("clubsStateSent", new JsonObject { ["visitorClubId"] = room.Club.Id });
    }

    /// <summary>
    /// No event says that a club is gone. The visitors connect again, ask for their room, and are refused. Each is sent away in a turn of
    /// their own, as a crowd takes a while.
    /// </summary>
    void SendEverybodyAway(Club club)
    {
        if (RoomOf(club) is not { } room)
            return;

        foreach (var person in room.People.ToList())
        {
            if (person.Id == club.OwnerId)
                Leave(person);
            else
                _server.Club.SessionOf(person.Id)?.Post(() => SendAway(person, room));
        }
    }

    void SendAway(Account person, ClubRoom room)
    {
        if (RoomOf(person) == room)
            _server.Club.Drop(person);
    }
}
