using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Server;
using Wire;

namespace Ground;

/// <summary>A player without a client: says what the test tells it to and remembers what it hears. It never reconnects by itself.</summary>
public sealed class ScriptedPlayer
{
    const int ShortestDeviceId = 16;

    readonly ServerWorld _world;
    readonly List<Message> _heard = [];
    readonly Queue<string> _unsent = [];
    readonly LineKind _line;
    Link? _link;
    int _nextAck;
    string _offer = "";

    internal ScriptedPlayer(ServerWorld world, FaultyWire wire, string deviceId, string referralId)
    {
        _world = world;
        Wire = wire;
        DeviceId = deviceId;
        // Tests call their devices "phone" and the like, which the server would refuse as too short.
        string longId = deviceId.Length < ShortestDeviceId ? $"scripted-device-{deviceId}" : deviceId;
        string request = Uri.EscapeDataString(new JsonObject { ["deviceId"] = longId, ["referralId"] = referralId }.ToJsonString());
        TokenAnswer = Payload.Parse(world.Server.Answer(new("POST", new(world.Address, "/users/createToken"), request)).Body);
        Id = TokenAnswer.NeedText("id");
        Token = TokenAnswer.NeedText("accessToken");
        Seat = new(world, this);
    }

    ScriptedPlayer(ScriptedPlayer player, LineKind line)
    {
        _world = player._world;
        _line = line;
        Wire = player.Wire;
        DeviceId = player.DeviceId;
        TokenAnswer = player.TokenAnswer;
        Id = player.Id;
        Token = player.Token;
        Seat = player.Seat;
    }

    public event Action<Message>? Hears;

    public string Id { get; }

    /// <summary>What the next handshake presents.</summary>
    public string Token { get; set; }

    public string DeviceId { get; set; }

    /// <summary>Where the next connection comes from, as the host would say it. Null is the server's own machine.</summary>
    public string? Caller { get; set; }

    public Payload TokenAnswer { get; }

    public FaultyWire Wire { get; }

    /// <summary>What this player knows of its board, and its hands there.</summary>
    public ScriptedSeat Seat { get; }

    public Link Link => _link ?? throw new InvalidOperationException("The player has not reached the server.");

    /// <summary>The server's own record of this player.</summary>
    public Account Account => _world.Server.Accounts.Find(Id) ?? throw new InvalidOperationException("The account is gone.");

    public bool IsSignedIn { get; private set; }

    /// <summary>The server's events, oldest first.</summary>
    public IReadOnlyList<Message> Heard => _heard;

    public IReadOnlyList<Payload> All(string name) => [.. _heard.Where(message => message.Name == name).Select(message => message.Body)];

    public Payload Last(string name) => _heard.FindLast(message => message.Name == name)?.Body
        ?? throw new InvalidOperationException($"No \"{name}\" among: {string.Join(", ", _heard.Select(message => message.Name))}");

    /// <summary>Asks for a public board.</summary>
    public void Seek(string mode = "classic", int players = 2, int bet = 500) =>
        Emit("joinPublicBoard", new JsonObject { ["playerType"] = players, ["modeType"] = mode, ["betAmount"] = bet });

    /// <summary>The same player, connected on the club or the chat line too. That connection has its own ears.</summary>
    /// <param name="offer">Further values of its handshake, each with an "&amp;" behind it.</param>
    public ScriptedPlayer On(LineKind line, string offer = "")
    {
        var other = new ScriptedPlayer(this, line) { _offer = offer };
        other.Connect();
        return other;
    }

    public void Forget() => _heard.Clear();

    /// <summary>Opens a new connection. An older one is left as it is, but no longer listened to.</summary>
    public void Connect()
    {
        string query = $"EIO=4&transport=websocket&accessToken={Uri.EscapeDataString(Token)}&deviceId={Uri.EscapeDataString(DeviceId)}";
        string path = _line switch
        {
            LineKind.Club => $"/club/socket.io/?userId={Id}&",
            LineKind.Chat => $"/chat?userId={Id}&",
            _ => "/socket.io/?",
        };
        Link? link = null;
        IsSignedIn = false;
        var address = new Uri($"ws://{_world.Address.Authority}{path}{_offer}{query}&deviceOS=android&version=1.0.0").CalledBy(Caller);
        _link = link = Wire.Open(address, frame =>
        {
            if (link == _link)
                Receive(frame);
        });
        IsSignedIn |= link is not null && _line == LineKind.Chat;
        _world.Settle();
    }

    /// <summary>Sends an event that asks for an acknowledgement; while not signed in, it waits for that.</summary>
    public void Emit(string name, string json = "{}")
    {
        _unsent.Enqueue(_line == LineKind.Chat
            ? Link.PlainEvent(name, json)
            : $"{(int)PacketKind.Event}{_nextAck++}{Json.List([name, json]).ToJsonString()}");
        Flush();
        _world.Settle();
    }

    public void Emit(string name, JsonObject payload) => Emit(name, payload.ToJsonString());

    public void SendFrame(string text)
    {
        Link.Carry(Way.ToServer, Link.Text(text));
        _world.Settle();
    }

    /// <summary>Leaves with a goodbye.</summary>
    public void Disconnect()
    {
        IsSignedIn = false;
        Say(PacketKind.Disconnect);
    }

    public void Cut()
    {
        IsSignedIn = false;
        Link.Cut();
        _world.Settle();
    }

    void Say(PacketKind kind) => SendFrame($"{(int)kind}");

    void Flush()
    {
        while (IsSignedIn && _unsent.TryDequeue(out string? text))
            Link.Carry(Way.ToServer, Link.Text(text));
    }

    void Receive(Frame frame)
    {
        if (frame.Type is null or WebSocketMessageType.Close)
        {
            IsSignedIn = false;
            Link.Cut();
            return;
        }

        var packet = Packets.Read(frame.Bytes);
        if (packet.Kind == PacketKind.Open)
            Say(PacketKind.Connect);
        else if (packet.Kind == PacketKind.Ping)
            Say(PacketKind.Pong);
        else if (packet.Kind == PacketKind.Connect && _line == LineKind.Club)
            IsSignedIn = true;
        else if (Link.Read(Way.ToClient, frame) is { IsAck: false } message)
            Hear(message);
    }

    void Hear(Message message)
    {
        _heard.Add(message);
        IsSignedIn |= message.Name == "tokenAuthenticated";
        Flush();
        Hears?.Invoke(message);
    }
}
