using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>Every connection comes through here before anything of it is read. Whatever it may ask, it can't take the others' room.</summary>
sealed class Gate(Callers callers)
{
    const int MostWaiting = 1000;

    /// <summary>All that bring no player. They could take every connection that the system grants, and the server would end.</summary>
    const int MostVisits = 3000;

    readonly Passage<IConnectionLifetimeFeature> _waiting = new(MostWaiting, visit => visit.Abort());
    readonly Passage<IConnectionLifetimeFeature> _visits = new(MostVisits, visit => visit.Abort());
    readonly Anteroom _anteroom = new(TimeProvider.System);
    readonly Inflow _inflow = new(TimeProvider.System);

    public async Task LetInAsync(ConnectionContext connection, ConnectionDelegate next)
    {
        var visit = connection.Features.GetRequiredFeature<IConnectionLifetimeFeature>();
        string? caller = callers.NameOfPeer(connection);
        _waiting.Begin(visit, caller);
        string address = caller ?? $"{(connection.RemoteEndPoint as IPEndPoint)?.Address}";
        bool isLetIn = await _anteroom.WaitForTurnAsync(address, connection.ConnectionClosed);
        _waiting.End(visit);
        if (!isLetIn)
            return;

        _visits.Begin(visit, caller);
        var line = _inflow.Limit(connection.Transport);
        connection.Transport = line;
        connection.Features.Set(line);
        await next(connection);
        _visits.End(visit);
    }

    /// <summary>A request has been answered, or has failed.</summary>
    public static void NoteAnswer(HttpContext context) =>
        context.Features.GetRequiredFeature<Inflow.LimitedLine>().CountAnswer(context.Response.ContentLength ?? 0);

    /// <summary>A request has come, perhaps through a proxy.</summary>
    /// <param name="caller">Its <see cref="Addresses.Caller"/>.</param>
    /// <returns>To be called if it turns out to be a player's line, which need not make room for others.</returns>
    public Action NoteCaller(HttpContext context, string? caller)
    {
        var visit = context.Features.GetRequiredFeature<IConnectionLifetimeFeature>();
        _visits.Begin(visit, caller);
        return () => _visits.End(visit);
    }
}
