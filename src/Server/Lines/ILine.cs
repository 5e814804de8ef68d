using System.Net.WebSockets;

namespace Server;

/// <summary>One kind of connection that clients open.</summary>
interface ILine
{
    Task ServeAsync(Uri address, WebSocket socket, CancellationToken stop);

    /// <summary>Ends the account's connections.</summary>
    void Drop(Account account);

    void DropAll();
}
