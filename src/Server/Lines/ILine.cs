using System.Net.WebSockets;

namespace Server;

/// <summary>One kind of connection that clients open.</summary>
interface ILine
{
    Task ServeAsync(Uri address, WebSocket socket, CancellationToken stop);
}
