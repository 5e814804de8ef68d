using System.Text.Json.Serialization;

namespace Server;

/// <summary>
/// Who comes, and how long they have been away. It is no arrival if only a line broke, the program was started anew, or the server was.
/// </summary>
sealed partial class Arrivals : IDisposable
{
    const double SecondsAway = 60;

    readonly GameServer _server;
    readonly AccountRows<Visit> _visits;
    readonly HashSet<string> _present = [];
    readonly DateTimeOffset _start;

    public Arrivals(GameServer server)
    {
        _server = server;
        _visits = new(server, "visit", VisitRecords.Default.Visit);
        _start = server.Now;
        server.Main.SignedIn += NoteComing;
        server.Main.Gone += NoteLeaving;
    }

    public event Action<Session>? Arrived;

    /// <summary>The player may be here again.</summary>
    public TimeSpan TimeSinceLeaving(Account account) => _server.Now - _visits.Of(account).End;

    public void Dispose() => _server.ForEach(_server.Main.Sessions, NoteLeaving);

    /// <summary>A new connection may come before the old one is known to be lost.</summary>
    void NoteComing(Session session)
    {
        if (!_present.Add(session.Account.Id))
            return;

        var visit = _visits.Of(session.Account);
        // A server that was killed has seen nobody leave.
        if (visit.IsOpen)
            visit.End = _start;
        visit.IsOpen = true;
        _visits.Put(session.Account, visit);
        if (TimeSinceLeaving(session.Account).TotalSeconds >= SecondsAway)
            _server.Tell(Arrived, listener => listener(session));
    }

    void NoteLeaving(Session session)
    {
        _present.Remove(session.Account.Id);
        if (_server.Accounts.Find(session.Account.Id) is { } account)
            _visits.Put(account, new() { End = _server.Now });
    }

    sealed class Visit
    {
        /// <summary>Of the last one that is over.</summary>
        public DateTimeOffset End { get; set; }

        /// <summary>The player has come again since.</summary>
        public bool IsOpen { get; set; }
    }

    [JsonSerializable(typeof(Visit))]
    sealed partial class VisitRecords : JsonSerializerContext;
}
