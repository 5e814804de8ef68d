using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>Every connection comes through here before anything of it is read. Whatever it may ask, it can't take the others' room.</summary>
sealed class Gate(Callers callers, int mostOfOneAddress)
{
    /// <summary>More than one address may have.</summary>
    const int MostVisits = 3000;

    readonly Places _places = new(mostOfOneAddress);

    /// <summary>All that carry no line. They could take every connection that the system grants, and the server would end.</summary>
    readonly Passage<IConnectionLifetimeFeature> _visits = new(MostVisits, visit => visit.Abort());

    readonly Anteroom _anteroom = new(TimeProvider.System);
    readonly Inflow _inflow = new(TimeProvider.System);

    public async Task LetInAsync(ConnectionContext connection, ConnectionDelegate next)
    {
        string? caller = callers.NameOfPeer(connection);
        using var place = _places.Take(caller);
        if (place is null)
            return;

        var visit = connection.Features.GetRequiredFeature<IConnectionLifetimeFeature>();
        _visits.Begin(visit);
        string address = caller ?? $"{(connection.RemoteEndPoint as IPEndPoint)?.Address}";
        if (await _anteroom.WaitForTurnAsync(address, connection.ConnectionClosed))
        {
            var line = _inflow.Limit(connection.Transport);
            connection.Transport = line;
            connection.Features.Set(line);
            await next(connection);
        }

        _visits.End(visit);
    }

    /// <summary>A request has been answered, or has failed.</summary>
    public static void NoteAnswer(HttpContext context) =>
        context.Features.GetRequiredFeature<Inflow.LimitedLine>().CountAnswer(context.Response.ContentLength ?? 0);

    /// <summary>The connection carries a line from now on.</summary>
    public void NoteLine(HttpContext context) => _visits.End(context.Features.GetRequiredFeature<IConnectionLifetimeFeature>());
}
