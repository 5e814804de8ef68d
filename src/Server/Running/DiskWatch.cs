namespace Server;

/// <summary>While the disk refuses to save, keeps trying, and tells the operator and the players who would lose something.</summary>
sealed class DiskWatch : IDisposable
{
    const double SecondsBetweenTries = 1;

    /// <summary>A try writes everything, and the players wait for it.</summary>
    const int PauseForEachSecondOfTrying = 20;

    /// <summary>Nobody is bothered with a disk that was full for a moment.</summary>
    const int TriesBeforeNews = 5;
    const int TriesBetweenReminders = 600;

    const string Trouble = "The server's disk is full or read-only. You can play on, but what happens now may be lost.";
    const string AllClear = "The server saves again. Nothing was lost.";

    readonly GameServer _server;
    readonly HashSet<Account> _told = [];
    int _failures;

    public DiskWatch(GameServer server)
    {
        _server = server;
        server.Main.SignedIn += session => Warn([session]);
        server.Database.Refused += TrySoon;
        if (!server.Database.IsSaved)
            TrySoon();
    }

    public void Dispose() => _server.Database.Refused -= TrySoon;

    void TrySoon() => _server.After(SecondsBetweenTries, Try);

    void Try()
    {
        long start = _server.Time.GetTimestamp();
        if (_server.Database.Save())
        {
            GiveAllClear();
            return;
        }

        double seconds = _server.Time.GetElapsedTime(start).TotalSeconds;
        _server.After(Math.Max(SecondsBetweenTries, seconds * PauseForEachSecondOfTrying), Try);
        _failures++;
        if (_failures == TriesBeforeNews)
            Warn(_server.Main.Sessions);
        if (_failures % TriesBetweenReminders == 0)
            _server.Log("The disk still refuses to save. If the server ends now, all that has happened since is lost.");
    }

    void Warn(IEnumerable<Session> sessions)
    {
        foreach (var session in sessions.Where(session => _failures >= TriesBeforeNews && _told.Add(session.Account)))
            session.ShowError(Trouble);
    }

    void GiveAllClear()
    {
        foreach (var session in _server.Main.Sessions.Where(session => _told.Contains(session.Account)))
            session.ShowError(AllClear);
        _told.Clear();
        _failures = 0;
    }
}
