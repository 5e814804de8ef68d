namespace Server;

/// <summary>
/// One thing about a room that all in it are told when it changes. In a crowd a pause follows, at whose end they are told once of all that
/// has changed meanwhile: whoever runs in and out without end takes no more of the server's time than who does it now and then.
/// </summary>
/// <param name="post">The news' way to the loop, on which all that players do overtakes them.</param>
/// <param name="pause">For so many people.</param>
sealed class RoomNews(GameServer server, Action<Action> post, ClubRoom room, Func<int, TimeSpan> pause, Action tell)
{
    DateTimeOffset _endOfPause;
    bool _isDue;

    /// <summary>Who has to know a change at once must be told by themselves.</summary>
    public bool IsPausing => _endOfPause > server.Now;

    public void Spread()
    {
        // Of two, one at least is another than who makes the news.
        foreach (var person in room.People.Take(2))
            server.NewsLimit.NoteListener(person);
        if (_isDue || room.People.Count == 0)
            return;

        _isDue = true;
        if (IsPausing)
            server.After((_endOfPause - server.Now).TotalSeconds, () => post(Tell));
        else
            post(Tell);
    }

    void Tell()
    {
        _isDue = false;
        _endOfPause = server.Now + pause(room.People.Count);
        tell();
    }
}
