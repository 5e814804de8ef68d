/*
 * Checks that PacedPort, wrapped around a listener that has a connection ready at every call,
 * hands out a bounded number of them in a second of fake time. The test accepts until an accept
 * stays pending, moves the clock on by a millisecond and looks again, so the count depends on the
 * pacing and not on the speed of the machine.
 */
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class PacedPortTests
{
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(1);

    [Fact]
    public async Task Of_connections_without_end_the_server_takes_only_so_many_a_second()
    {
        var time = new FakeTimeProvider();
        await using var door = await new PacedPort(new CrowdedPort(), time).BindAsync(new IPEndPoint(IPAddress.Loopback, 0));
        int taken = 0;

        var next = door.AcceptAsync();
        for (var passed = TimeSpan.Zero; passed < TimeSpan.FromSeconds(1); passed += Moment)
        {
            // An accept left pending stays in next and is looked at again after the clock has
            // moved, so no second one runs beside it.
            for (; next.IsCompleted; next = door.AcceptAsync())
                taken++;
            time.Advance(Moment);
        }

        // The second has 1000 steps, so this allows 5 to 12 connections a step on average.
        Assert.InRange(taken, 5000, 12_000);
    }

    /// <summary>Somebody always stands there.</summary>
    sealed class CrowdedPort : IConnectionListenerFactory, IConnectionListener
    {
        public EndPoint EndPoint => throw new NotSupportedException();

        public ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) => new(this);

        public ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default) =>
            new(new DefaultConnectionContext());

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => default;

        public ValueTask DisposeAsync() => default;
    }
}
