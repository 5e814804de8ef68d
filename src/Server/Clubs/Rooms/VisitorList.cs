namespace Server;

/// <summary>
/// The list of all who are in a room, for those who lack the newest. That of hundreds for hundreds is many megabytes, so it is written
/// once for many, and they get it in turns.
/// </summary>
sealed class VisitorList
{
    const int MostAtOnce = 50;

    readonly GameServer _server;
    readonly ClubRoom _room;
    readonly RoomNews _turn;

    /// <summary>Who has waited longest comes first.</summary>
    readonly List<Account> _waiting = [];

    bool _isWantedByAll;

    /// <param name="post">See <see cref="RoomNews"/>.</param>
    public VisitorList(GameServer server, Action<Action> post, ClubRoom room)
    {
        _server = server;
        _room = room;
        _turn = new(server, post, room, Pause, Tell);
    }

    public void ShowTo(Account person)
    {
        if (!_waiting.Contains(person))
            _waiting.Add(person);
        _turn.Spread();
    }

    public void ShowToAll()
    {
        _isWantedByAll = true;
        _turn.Spread();
    }

    public void Forget(Account leaver) => _waiting.Remove(leaver);

    static TimeSpan Pause(int people) => TimeSpan.FromMilliseconds(people * Math.Min(people, MostAtOnce) / 40);

    void Tell()
    {
        if (_isWantedByAll)
            _waiting.AddRange(_room.People.Except(_waiting).ToList());
        _isWantedByAll = false;

        var next = _waiting.GetRange(0, Math.Min(_waiting.Count, MostAtOnce));
        _waiting.RemoveRange(0, next.Count);
        _server.Club.Send(next, "onlineUsers", viewer => ClubForms.Visitors(_room, viewer));
        if (_waiting.Count > 0)
            _turn.Spread();
    }
}
