/*
 * Waits for a step posted to the server to look up the token's owner, then reads frames until the
 * reader returns null, posting each to Received.
 */
using System.Net.WebSockets;
using Wire;

namespace Server;

/// <summary>A plain WebSocket line, as chat and voice use it. Only the owner of the token gets in under a user id.</summary>
public sealed class FrameLine(GameServer server) : ILine
{
    public event Action<Account, byte[]>? Received;

    async Task ILine.ServeAsync(Uri address, WebSocket socket, CancellationToken stop)
    {
        // Without this option the rest of the method could run inside the posted step that sets
        // the result.
        var owner = new TaskCompletionSource<Account?>(TaskCreationOptions.RunContinuationsAsynchronously);
        // A stop before the lookup has run ends the wait with null, which is turned away like a
        // wrong token.
        using var stopping = stop.Register(() => owner.TrySetResult(null));
        server.Post(() => owner.TrySetResult(server.Tokens.Owner(address.Parameter("accessToken"))));
        try
        {
            if (await owner.Task is not { } account || account.Id != address.Parameter("userId"))
            {
                await socket.CloseOutputAsync(WebSocketCloseStatus.PolicyViolation, "The token is not this user's.", stop);
                return;
            }

            var reader = new FrameReader(socket);
            while (await reader.ReadAsync(stop) is { } frame)
            {
                // The posted step may run after the next read has begun, so it gets its own array.
                byte[] bytes = frame.ToArray();
                server.Post(() => Received?.Invoke(account, bytes));
            }

            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, stop);
        }
        catch (Exception lost) when (lost is WebSocketException or OperationCanceledException or IOException or ObjectDisposedException)
        {
            // The client is gone.
        }
    }
}
