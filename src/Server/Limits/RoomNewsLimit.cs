namespace Server;

/// <summary>
/// How often people may tell all who are in their room something: the more hear it, the less often. Where some dozens are together nobody
/// notices. In a crowd nobody could read more, and telling it would keep the whole server busy.
/// </summary>
sealed class RoomNewsLimit(ClubRoom room, TimeProvider time)
{
    /// <summary>By all people together: a word that a hundred hear counts a hundred times.</summary>
    const double MostHeardInASecond = 4000;

    /// <summary>What each has told lately. Who has told little is still heard when the others are not.</summary>
    readonly Allowance _told = new(time, times: 2, seconds: 10);

    /// <summary>In seconds of the steady clock. Until then the room is busy with what it has been told.</summary>
    double _endOfNews;

    /// <summary>False if the room can't be told now.</summary>
    public bool TryTell(Account speaker)
    {
        double now = time.GetElapsedTime(0).TotalSeconds;
        double longestWait = _told.IsUsedUp(speaker) ? 1 : 2;
        if (_endOfNews - now > longestWait)
            return false;

        _told.TryUse(speaker);
        _endOfNews = Math.Max(_endOfNews, now) + room.People.Count / MostHeardInASecond;
        return true;
    }
}
