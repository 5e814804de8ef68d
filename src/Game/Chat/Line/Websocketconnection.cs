namespace Game;

/// <summary>The chat line. It is open while the signed-in player is in the lobby: each frame derives that anew.</summary>
public sealed class Websocketconnection : Component
{
    const double timetoreconnect = 2;

    /// <summary>Long enough for a second attempt.</summary>
    const double longestQuietLoss = 3;

    public static Websocketconnection link { get; private set; } = null!;

    public readonly Handlers handlers = new();

    /// <summary>The line is up, for the first time or again. Nothing has been heard on it yet.</summary>
    public readonly Signal opened = new();

    PlainSocket? webSocket;
    float secondsDown;

    public bool connected => webSocket is { IsConnected: true };

    /// <summary>It has been dialled in vain for so long that the player should know.</summary>
    public bool isDown => secondsDown > longestQuietLoss;

    static string webSocketURL => Client.addresses.chatServer is { Length: > 0 } address ? address : connection.defaultURL + "/chat";

    static bool isWanted => Scenemanager.inLobby && connection.isAuthenticated && Chatthreadsmanager.instance.isReady;

    internal static void create() => link = GameLoop.AddForRun(new Websocketconnection());

    /// <summary>False while the line is down: nothing is kept.</summary>
    public bool sendEvenetWithWebSocket(string data) => webSocket?.Send(data) == true;

    public void closeWebSocket()
    {
        Chatrequests.closeSocket();
        webSocket?.Dispose();
        webSocket = null;
    }

    protected override void Update(float seconds)
    {
        secondsDown = isWanted && !connected ? secondsDown + seconds : 0;
        if (isWanted && webSocket is null)
            makeWebSocketConnection();
        else if (!isWanted && webSocket is not null)
            closeWebSocket();
    }

    /// <summary>A line can die during sleep without either end being told.</summary>
    protected override void Resumed() => closeWebSocket();

    protected override void Destroyed() => closeWebSocket();

    void makeWebSocketConnection()
    {
        (string, string)[] handshake = [("userId", connection.getuserId()), ("accessToken", connection.getToken())];
        if (Outbox.outbox.serverGivesReceipts)
            handshake = [.. handshake, ("chatReceipts", "yes")];
        webSocket = Device.Web.PlainSocketTo(() => webSocketURL, handshake, handlers);
        webSocket.Pauses = [timetoreconnect];
        webSocket.Connected += opened.Raise;
        webSocket.Open();
    }
}
