namespace Server;

/// <summary>One wait on the server's loop. Disposing it also stops a call that is due and already queued.</summary>
sealed class Alarm : IDisposable
{
    readonly ITimer _timer;
    Action? _action;

    public Alarm(GameServer server, double seconds, Action action)
    {
        _action = action;
        var wait = TimeSpan.FromSeconds(Math.Max(0, seconds));
        _timer = server.Time.CreateTimer(_ => server.Post(Ring), null, wait, Timeout.InfiniteTimeSpan);
    }

    public void Dispose()
    {
        _action = null;
        _timer.Dispose();
    }

    void Ring()
    {
        var action = _action;
        Dispose();
        action?.Invoke();
    }
}
