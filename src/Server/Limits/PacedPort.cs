using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Server;

/// <summary>
/// Takes new connections at a steady pace. Whoever opens and closes them without end waits with the system, where that costs nothing.
/// </summary>
public sealed class PacedPort(IConnectionListenerFactory ports, TimeProvider time) : IConnectionListenerFactory
{
    /// <summary>At most ten thousand a second.</summary>
    const int BetweenPauses = 100;

    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(10);

    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) =>
        new Door(await ports.BindAsync(endpoint, cancellationToken), time);

    sealed class Door(IConnectionListener port, TimeProvider time) : IConnectionListener
    {
        int _untilPause = BetweenPauses;

        public EndPoint EndPoint => port.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default)
        {
            if (_untilPause == 0)
            {
                await Task.Delay(Pause, time, cancellationToken);
                _untilPause = BetweenPauses;
            }

            _untilPause--;
            return await port.AcceptAsync(cancellationToken);
        }

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => port.UnbindAsync(cancellationToken);

        public ValueTask DisposeAsync() => port.DisposeAsync();
    }
}
