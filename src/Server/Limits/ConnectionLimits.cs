using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>Every connection comes through here before anything of it is read. Whatever it may ask, it can't take the others' room.</summary>
public sealed class ConnectionLimits(Callers callers, int mostConnections = int.MaxValue)
{
    /// <summary>Two thousand a second. The first request on one is as much work as many later ones.</summary>
    static readonly TimeSpan TurnOfConnection = TimeSpan.FromSeconds(1) / 2000;

    /// <summary>Five hundred a second. Most of the server's time is for those who play, and signing in takes some milliseconds.</summary>
    static readonly TimeSpan TurnOfLine = TimeSpan.FromSeconds(1) / 500;

    /// <summary>
    /// All that bring no player. They could take every connection that the system grants, and the server would end. Below that they may
    /// stand there: whoever is cut off comes again at once, and that costs more.
    /// </summary>
    readonly CrowdLimit<IConnectionLifetimeFeature> _visits = new(Math.Min(6000, mostConnections / 10 * 3), visit => visit.Abort());

    readonly PacedQueue _connections = new(TimeProvider.System);
    readonly PacedQueue _lines = new(TimeProvider.System);
    readonly TrafficLimit _traffic = new(TimeProvider.System);

    public async Task LetInAsync(ConnectionContext connection, ConnectionDelegate next)
    {
        string? caller = callers.NameOfPeer(connection);
        var visit = connection.Features.GetRequiredFeature<IConnectionLifetimeFeature>();
        _visits.Begin(visit, caller);
        if (await _connections.WaitAsync(_connections.Welcome(caller), TurnOfConnection, connection.ConnectionClosed))
        {
            var line = _traffic.Limit(connection.Transport, caller, connection.ConnectionClosed);
            connection.Transport = line;
            connection.Features.Set(line);
            await next(connection);
        }

        _visits.End(visit);
    }

    /// <summary>A request has been answered, or has failed.</summary>
    public static void NoteAnswer(HttpContext context) =>
        context.Features.GetRequiredFeature<TrafficLimit.LimitedLine>().CountAnswer(context.Response.ContentLength ?? 0);

    /// <summary>A request has come, perhaps through a proxy.</summary>
    /// <returns>To be called when it has turned out to be a player's line, which need not make room for others.</returns>
    public Action NoteCaller(HttpContext context, Uri address)
    {
        var visit = context.Features.GetRequiredFeature<IConnectionLifetimeFeature>();
        _visits.Begin(visit, address.Caller());
        return () => _visits.End(visit);
    }

    /// <summary>False for a client that has hung up meanwhile.</summary>
    public Task<bool> LetLineInAsync(HttpContext context, Uri address) =>
        _lines.WaitAsync(_lines.Welcome(address.Caller(), address.Parameter("accessToken")), TurnOfLine, context.RequestAborted);
}
