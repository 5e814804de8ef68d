namespace Server;

/// <summary>
/// Gifts, offers and prices belong to a day, and a client asks for them when it starts. Whoever stays over midnight is told that the
/// new ones are there, and asks again when it suits: what the old day has offered may still be collected until then.
/// </summary>
sealed class NewDay
{
    readonly GameServer _server;

    public NewDay(GameServer server)
    {
        _server = server;
        server.Calendar.WhenOver("newDay", Period.Day, _ =>
            server.Database.AfterCommit(() => server.ForEach(server.Main.Sessions, session => session.Send("dayBegan"))));
        WakeAtMidnight();
    }

    /// <summary>The calendar looks at the clock only before the server does something, and at night nobody may ask it for anything.</summary>
    void WakeAtMidnight() => _server.After(_server.Calendar.Today.SecondsLeft(_server.Now), WakeAtMidnight);
}
