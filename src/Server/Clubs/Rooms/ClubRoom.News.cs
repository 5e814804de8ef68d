namespace Server;

// Who is in the room, and what all in it are told of each other.
public sealed partial class ClubRoom
{
    /// <summary>A larger crowd is named to a newcomer in a list that is written for many.</summary>
    public const int MostNamedAtEntry = 20;

    /// <summary>When more come at once, only the list of all tells. Nobody could read so many names.</summary>
    const int MostAnnounced = 5;

    readonly List<Account> _visitors;
    readonly List<Account> _people = [];

    /// <summary>Those who were there before them have not been told yet.</summary>
    readonly List<Account> _newcomers = [];

    /// <summary>For those who have come in, and those who ask. They don't wait until all others have a newer one.</summary>
    readonly VisitorList _firstList;

    readonly VisitorList _newerList;
    readonly RoomNews _arrivals;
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
        _firstList.Forget(visitor);
        _newerList.Forget(visitor);
        _newerList.ShowToAll();
        return true;
    }

    internal void ShowVisitorsTo(Account person) => _firstList.ShowTo(person);

    internal void ShowAnnouncement() => _announcement.Spread();

    /// <summary>None where a few are together, and most of a second among eight hundred.</summary>
    static TimeSpan PauseAfterWord(int people) => TimeSpan.FromMilliseconds(people * people / 1000);

    void TellArrivals()
    {
        if (_newcomers.Count > MostAnnounced)
            _newerList.ShowToAll();
        else
            _newcomers.ForEach(Announce);
        _newcomers.Clear();
    }

    /// <summary>Whoever came later has found the newcomer there.</summary>
    void Announce(Account newcomer) => _server.Club.Send(
        _visitors.TakeWhile(visitor => visitor != newcomer), "newVisitorArrived", viewer => ClubForms.Visitor(newcomer, viewer));

    void TellSeats() => Send("clubMicListSent", viewer => ClubForms.Seats(this, viewer));

    void TellAnnouncement()
    {
        var club = Club;
        Send("announcementUpdated", _ => new() { ["description"] = club.Announcement }, except: _server.Accounts.Find(club.OwnerId));
    }
}
