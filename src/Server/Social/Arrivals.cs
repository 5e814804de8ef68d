namespace Server;

/// <summary>Who has come. A player whose line broke, or who started the program anew, has not been away.</summary>
sealed class Arrivals
{
    const double SecondsAway = 60;

    readonly HashSet<string> _present = [];
    readonly Dictionary<string, IDisposable> _leaving = [];

    public Arrivals(GameServer server)
    {
        server.Main.SignedIn += session =>
        {
            if (_leaving.Remove(session.Account.Id, out var leaving))
                leaving.Dispose();
            if (_present.Add(session.Account.Id))
                server.Tell(Arrived, listener => listener(session));
        };
        server.Main.Gone += session => Leave(server, session.Account.Id);
    }

    public event Action<Session>? Arrived;

    void Leave(GameServer server, string id) => _leaving[id] = server.After(SecondsAway, () =>
    {
        _leaving.Remove(id);
        _present.Remove(id);
    });
}
