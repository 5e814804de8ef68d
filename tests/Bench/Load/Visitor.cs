/*
 * Acts as one client of a running server for the load runs. ArriveAsync posts a fresh random
 * device id and keeps the id and access token it gets back; ConnectAsync puts both into the
 * address of a web socket. ListenAsync must then be kept running on that socket, since it is what
 * answers the server's pings. The HTTP calls share one client, and a socket belongs to whoever
 * asked for it.
 */
using System.Net.WebSockets;
using System.Text;
using Wire;

/// <summary>An account of its own at a real server, which it reaches through real sockets.</summary>
sealed class Visitor(Uri server, string id, string token)
{
    static readonly HttpClient Http = new(new SocketsHttpHandler { UseProxy = false });

    public static async Task<Visitor> ArriveAsync(Uri server)
    {
        string answer = await PostAsync(server, "/users/createToken", $$"""{"deviceId":"{{Guid.NewGuid()}}"}""");
        var identity = Payload.Parse(answer);
        return new(server, identity.NeedText("id"), identity.NeedText("accessToken"));
    }

    /// <summary>Over a connection of its own, which it then closes.</summary>
    public static async Task GetOnceAsync(Uri server, string path)
    {
        // The header tells the shared client not to put this connection back in its pool, so the
        // next call opens a new one.
        using var request = new HttpRequestMessage(HttpMethod.Get, new Uri(server, path)) { Headers = { ConnectionClose = true } };
        using var answer = await Http.SendAsync(request);
    }

    public static Task<string> GetAsync(Uri server, string path) => Http.GetStringAsync(new Uri(server, path));

    public static async Task<string> PostAsync(Uri server, string path, string body)
    {
        using var answer = await Http.PostAsync(new Uri(server, path), new StringContent(body));
        return await answer.Content.ReadAsStringAsync();
    }

    public static Task SayAsync(WebSocket line, string frame) =>
        line.SendAsync(Encoding.UTF8.GetBytes(frame), WebSocketMessageType.Text, true, default);

    /// <param name="path">"socket.io/", "club/socket.io/" or "chat".</param>
    public async Task<WebSocket> ConnectAsync(string path)
    {
        var line = new ClientWebSocket { Options = { Proxy = null } };
        await line.ConnectAsync(new($"ws://{server.Authority}/{path}?accessToken={token}&userId={id}&deviceId={id}"), default);
        // On the two Socket.IO paths the client must first send "40", a message packet that opens
        // the default namespace. The plain "chat" line gets no such frame.
        if (path != "chat")
            await SayAsync(line, "40");
        return line;
    }

    /// <summary>Reads all that comes, as a client does, and answers pings.</summary>
    public static async Task ListenAsync(WebSocket line, Action<Packet>? hear = null)
    {
        var reader = new FrameReader(line);
        while (await reader.ReadAsync(default) is { } frame)
        {
            // Binary frames are not parsed, but hear is still called for them, with a default
            // packet.
            var packet = reader.IsBinary ? default : Packets.Read(frame.Span);
            if (packet.Kind == PacketKind.Ping)
                await SayAsync(line, $"{(int)PacketKind.Pong}");
            hear?.Invoke(packet);
        }
    }
}
