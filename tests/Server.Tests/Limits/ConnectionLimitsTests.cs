/*
 * Checks that connections which stand about without a player are cut off, the oldest first, while
 * one that has been noted as a caller stays. Come starts a visit that lasts until its connection
 * is cut, so a completed task means that the limits have ended it.
 */
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;

namespace Server.Tests;

public sealed class ConnectionLimitsTests
{
    const int Connections = 100;
    /// <summary>
    /// One more than may stay, so just the first idler goes. With the player that makes 32
    /// connections, far below the total of 100, which therefore plays no part.
    /// </summary>
    const int MoreThanMayStandAbout = 31;

    static readonly Uri Address = new("http://127.0.0.1:4580");
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    readonly ConnectionLimits _limits = new(new([]), Connections);

    /// <summary>A server that has no connection left lets nobody in, and may even end.</summary>
    [Fact]
    public async Task Connections_that_bring_no_player_make_room_for_others()
    {
        var (player, playing) = Come();
        // The context shares the connection's features, which ties the call to this connection. It
        // is the oldest of all and would go first if age alone counted.
        _limits.NoteCaller(new DefaultHttpContext(player.Features), Address)();

        var idlers = Enumerable.Range(0, MoreThanMayStandAbout).Select(_ => Come().Visit).ToList();
        // The cut may come from another thread; the time limit turns a missing one into a failure
        // instead of a hang.
        await idlers[0].WaitAsync(Patience);

        Assert.DoesNotContain(idlers.Skip(1).Append(playing), visit => visit.IsCompleted);
    }

    /// <summary>The visit ends when the connection is cut off.</summary>
    (ConnectionContext Connection, Task Visit) Come()
    {
        var machine = new IPEndPoint(IPAddress.Loopback, 4580);
        var connection = new DefaultConnectionContext { LocalEndPoint = machine, RemoteEndPoint = machine };
        return (connection, _limits.LetInAsync(connection, _ => UntilCutOffAsync(connection)));
    }

    static async Task UntilCutOffAsync(ConnectionContext connection) =>
        await Task.Delay(Timeout.Infinite, connection.ConnectionClosed).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
}
