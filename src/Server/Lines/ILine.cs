using System.Net.WebSockets;

namespace Server;

/// <summary>One kind of connection that clients open.</summary>
interface ILine
{
    /// <param name="noteSignIn">Called when it turns out that this is a player's.</param>
    Task ServeAsync(Uri address, WebSocket socket, Action noteSignIn, CancellationToken stop);

    /// <summary>Ends the account's connections.</summary>
    void Drop(Account account);

    void DropAll();
}
