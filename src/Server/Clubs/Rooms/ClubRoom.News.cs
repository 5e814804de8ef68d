namespace Server;

// Who is in the room, and what all in it are told of each other.
public sealed partial class ClubRoom
{
    /// <summary>When more come at once, only the list of all tells. Nobody could read so many names.</summary>
    const int MostAnnounced = 5;

    /// <summary>A list of hundreds for hundreds is many megabytes. So they get it in turns.</summary>
    const int MostListsAtOnce = 50;

    readonly List<Account> _visitors;
    readonly List<Account> _people = [];

    /// <summary>Those who were there before them have not been told yet.</summary>
    readonly List<Account> _newcomers = [];

    /// <summary>Those who have an outdated list of all. Who has waited longest comes first.</summary>
    List<Account> _awaitingList = [];

    readonly RoomNews _arrivals;
    readonly RoomNews _visitorList;
    readonly RoomNews _seatList;
    readonly RoomNews _announcement;

    /// <summary>People and residents, in the order of their coming.</summary>
    public IReadOnlyList<Account> Visitors => _visitors;

    public IReadOnlyList<Account> People => _people;

    internal void Add(Account visitor)
    {
        _visitors.Add(visitor);
        if (!visitor.IsResident)
            _people.Add(visitor);
        _newcomers.Add(visitor);
        _arrivals.Spread();
    }

    /// <summary>False if the visitor was not there.</summary>
    internal bool Remove(Account visitor)
    {
        if (!_visitors.Remove(visitor))
            return false;

        _people.Remove(visitor);
        _newcomers.Remove(visitor);
        _awaitingList.Remove(visitor);
        ShowVisitors();
        return true;
    }

    internal void ShowAnnouncement() => _announcement.Spread();

    /// <summary>None where a few are together, and most of a second among eight hundred.</summary>
    static TimeSpan PauseAfterWord(int people) => TimeSpan.FromMilliseconds(people * people / 1000);

    /// <summary>A list of all is many times as long as one word.</summary>
    static TimeSpan PauseAfterList(int people) => TimeSpan.FromMilliseconds(people * Math.Min(people, MostListsAtOnce) / 40);

    void ShowVisitors()
    {
        _awaitingList = [.. _awaitingList.Union(People)];
        _visitorList.Spread();
    }

    void TellArrivals()
    {
        if (_newcomers.Count > MostAnnounced)
            ShowVisitors();
        else
            _newcomers.ForEach(Announce);
        _newcomers.Clear();
    }

    /// <summary>Whoever came later has found the newcomer there.</summary>
    void Announce(Account newcomer) => _server.Club.Send(
        _visitors.TakeWhile(visitor => visitor != newcomer), "newVisitorArrived", viewer => ClubForms.Visitor(newcomer, viewer));

    void TellVisitors()
    {
        Account[] next = [.. _awaitingList.Take(MostListsAtOnce)];
        _awaitingList.RemoveRange(0, next.Length);
        _server.Club.Send(next, "onlineUsers", viewer => ClubForms.Visitors(this, viewer));
        if (_awaitingList.Count > 0)
            _visitorList.Spread();
    }

    void TellSeats() => Send("clubMicListSent", viewer => ClubForms.Seats(this, viewer));

    void TellAnnouncement()
    {
        var club = Club;
        Send("announcementUpdated", _ => new() { ["description"] = club.Announcement }, except: _server.Accounts.Find(club.OwnerId));
    }
}
