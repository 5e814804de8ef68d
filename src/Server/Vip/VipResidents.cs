using Rules;

namespace Server;

/// <summary>
/// The residents with a membership. While somebody looks at the list they host rooms, come, go and play; while nobody does, their
/// rooms stand still and no clock runs. They also keep people company who would wait in vain.
/// </summary>
sealed class VipResidents
{
    const int OpenRooms = 4;
    const int MostGames = 2;
    const double ShortestPause = 6;
    const double SecondsAlone = 5;

    /// <summary>While other people are online the seats are theirs first, and in a person's own room for longer.</summary>
    const double SecondsInResidentsRoom = 15;

    const double SecondsInPersonsRoom = 45;

    /// <summary>A host who removes a resident is keeping the seat for somebody.</summary>
    const double SecondsAfterEjection = 90;

    const double SecondsToSpeak = 1;

    readonly GameServer _server;
    readonly VipList _list;
    readonly VipRooms _rooms;
    bool _isLively;

    public VipResidents(GameServer server)
    {
        _server = server;
        _list = server.Feature<VipList>();
        _rooms = server.Feature<VipRooms>();
        _list.Opening += Wake;
        _rooms.Vacant += room => SendCompany(room, Patience(room));
        _rooms.Entered += (room, _) => Speak(room, AnyResident(room));
        _rooms.Ejected += (room, guest) => SendCompany(room, guest.IsPerson ? Patience(room) : SecondsAfterEjection);
    }

    Random Chance => _server.Chance;

    /// <summary>Rooms and games without a person, the oldest first.</summary>
    List<Board> Own => [.. _list.Rooms.Where(room => room.People.Count == 0)];

    List<Board> Open => Own.FindAll(room => room is { IsWaiting: true, IsFull: false });

    void Wake()
    {
        if (_isLively)
            return;
        _isLively = true;
        for (int missing = OpenRooms - Open.Count; missing > 0; missing--)
            Host(guests: Chance.Next(Seats.Count - 1));
        if (!Own.Exists(room => room.IsStarted))
            Host(guests: Seats.Count - 1, startsAtOnce: true);
        PlanStep();
    }

    void PlanStep() => _server.After(ShortestPause * (1 + Chance.NextDouble()), Step);

    void Step()
    {
        _isLively = _list.IsWatched;
        if (_isLively)
            PlanStep();
        _server.ForEach(_isLively ? Own.Where(room => room.IsStarted).SkipLast(MostGames) : Own.Except(Open), game => game.Close());
        if (!_isLively)
            return;
        if (Open is { Count: >= OpenRooms } open)
            Stir(open[Chance.Next(open.Count)]);
        else
            Host(guests: 0);
    }

    /// <summary>Two come for each one who goes.</summary>
    void Stir(Board room)
    {
        if (Chance.Next(3) > 0 && Idle() is { } resident)
        {
            room.Seat(resident);
            _rooms.Announce(room);
        }
        else
        {
            room.Leave(room.Players[^1]);
        }
    }

    /// <summary>There is always a room for the smallest bet. A new room keeps a seat free unless its game begins at once.</summary>
    void Host(int guests, bool startsAtOnce = false)
    {
        if (Idle() is not { } host)
            return;
        var bets = Tables.VipBets;
        int bet = Open.Count(room => room.Terms.Bet == bets[0]) < OpenRooms / 2 ? bets[0] : bets[Chance.Next(bets.Count)];
        var mode = Chance.GetItems(Enum.GetValues<Mode>(), 1)[0];
        int seatCount = guests > 0 || Chance.Next(2) == 0 ? Seats.Count : 2;
        var room = _server.Boards.Open(new(mode, bet, seatCount, IsPrivate: true, IsVip: true));
        room.Seat(host);
        while (room.Players.Count <= guests && Idle() is { } guest)
            room.Seat(guest);
        if (startsAtOnce)
            room.Start();
        else
            _rooms.Announce(room);
    }

    double Patience(Board room) =>
        WaitForPeople.IsAlone(_server, room) ? SecondsAlone
        : VipRooms.HostOf(room) is { IsPerson: true } ? SecondsInPersonsRoom
        : SecondsInResidentsRoom;

    /// <summary>Nobody fills the room of a person who is away: the game would be lost without them.</summary>
    void SendCompany(Board room, double seconds)
    {
        if (room.People.Count == 0)
            return;
        room.Plan(seconds, () =>
        {
            if (!room.IsAttended)
                return;
            var guest = room.SeatResident(IsMember);
            _rooms.Announce(room);
            Speak(room, guest);
        });
    }

    void Speak(Board room, Player? resident)
    {
        string phrase = room.IsFull ? VipRooms.Go : VipRooms.Hello;
        if (resident is not null && Chance.Next(3) > 0)
            room.After(SecondsToSpeak * (1 + Chance.NextDouble()), () => VipRooms.Say(room, resident, phrase));
    }

    Player? AnyResident(Board room) => room.Players.Where(player => !player.IsPerson).ToList() is [_, ..] residents
        ? residents[Chance.Next(residents.Count)]
        : null;

    bool IsMember(Account resident) => resident.IsMember(_server.Now);

    Account? Idle()
    {
        var busy = _server.Boards.SeatedAccounts();
        return _server.Residents.Pick(resident => IsMember(resident) && !busy.Contains(resident));
    }
}
