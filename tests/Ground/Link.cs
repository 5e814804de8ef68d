/*
 * Connects two sockets in memory and lets the wire's faults act on what passes between them. Carry
 * takes each frame from its sender and asks the wire for its fate, Schedule sends it through the
 * lane of its direction or past it, and Deliver records it and hands it to the receiver.
 * Deliveries run on the world's queue and clock. A cut is final, and frames still under way are
 * dropped on arrival.
 */
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Ground;

/// <summary>One connection between a client and the server, with the record of what crossed it.</summary>
public sealed class Link
{
    readonly FaultyWire _wire;
    readonly ServerWorld _world;
    readonly Lane _toServer;
    readonly Lane _toClient;
    /// <summary>
    /// An acknowledgement carries only a number; the event's name is kept here so that faults and
    /// records can name it.
    /// </summary>
    readonly Dictionary<int, string> _awaitingAck = [];
    readonly List<Message> _delivered = [];
    /// <summary>
    /// Stops all traffic, whereas IsOpen also turns false when an end closes and frames may still
    /// pass.
    /// </summary>
    bool _isCut;

    internal Link(ServerWorld world, FaultyWire wire, Uri address, Action<Frame>? client)
    {
        _world = world;
        _wire = wire;
        Address = wire.LeadsToPlainServer ? PlainSpeech.Strip(address) : address;
        // A path begins with a slash, so index 1 is its first segment: /chat gives Chat, and an
        // unknown name gives Main.
        Line = Enum.TryParse(address.AbsolutePath.Split('/')[1], ignoreCase: true, out LineKind line) ? line : LineKind.Main;
        ClientEnd = new(frame => Carry(Way.ToServer, frame));
        var speech = wire.LeadsToPlainServer ? new PlainSpeech(Line, world.Faults.Add) : null;
        Action<Frame> toClient = frame => Carry(Way.ToClient, frame);
        ServerEnd = new(speech?.ToClient(toClient) ?? toClient);
        // Each lane binds to the Deliver of the socket at its end, so both sockets must exist by
        // now.
        _toServer = new(speech?.ToServer(ServerEnd.Deliver) ?? ServerEnd.Deliver);
        _toClient = new(client ?? ClientEnd.Deliver);
    }

    /// <summary>With the handshake's query.</summary>
    public Uri Address { get; }

    public LineKind Line { get; }

    public bool IsOpen { get; private set; } = true;

    /// <summary>The events and acknowledgements that reached the other end, in the order of their arrival.</summary>
    public IReadOnlyList<Message> Delivered => _delivered;

    internal MemorySocket ClientEnd { get; }

    internal MemorySocket ServerEnd { get; }

    /// <summary>Both ends lose the connection at once, and whatever was under way with it.</summary>
    public void Cut()
    {
        if (_isCut)
            return;
        _isCut = true;
        IsOpen = false;
        // The loss goes straight to the receivers, since Deliver lets nothing through once the
        // link is cut.
        _world.Post(() => _toServer.Receiver(Frame.Loss));
        _world.Post(() => _toClient.Receiver(Frame.Loss));
    }

    /// <summary>Gives the client an event that the server never sent, past all faults.</summary>
    public void Send(string name, string json = "{}") => _world.Post(() => Deliver(Way.ToClient, EventFrame(name, json)));

    public void SendFrame(string text) => _world.Post(() => Deliver(Way.ToClient, Text(text)));

    internal void Carry(Way way, Frame frame)
    {
        if (frame.Type is null or WebSocketMessageType.Close)
            IsOpen = false;
        if (_isCut || _wire.IsBlackHole)
            return;

        var message = Read(way, frame);
        // A frame that cannot be read as a message meets no faults by name and gets the default
        // fate.
        var fate = message is null ? new() : _wire.FateOf(message);
        // The copies are still scheduled below, but Deliver drops them, so the event that cuts the
        // link does not arrive.
        if (fate.Cuts)
            Cut();
        // Done before copying and keeping, so that both use the rewritten text.
        if (fate.Json is not null)
            frame = EventFrame(message!.Name, fate.Json);
        for (int copy = 0; copy < fate.Copies; copy++)
            Schedule(way, frame, fate);
        // Every call of the kept action delivers the frame once more, past lanes and faults.
        if (fate.Keeper is not null)
            fate.Keeper.Add(() => _world.Post(() => Deliver(way, frame)));
    }

    internal static Frame Text(string text) => new(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text);

    /// <summary>An event as the chat line carries it.</summary>
    internal static string PlainEvent(string name, string json)
    {
        // JSON that is not an object is replaced by an empty one, which then holds just the name.
        var frame = JsonNode.Parse(json) as JsonObject ?? [];
        frame[Packets.EventNameKey] = name;
        return frame.ToJsonString();
    }

    Frame EventFrame(string name, string json) => Line == LineKind.Chat
        ? Text(PlainEvent(name, json)) with { Type = WebSocketMessageType.Binary }
        : Text($"{(int)PacketKind.Event}[\"{name}\",{json}]");

    void Schedule(Way way, Frame frame, Fate fate)
    {
        // Without a place in the lane, the frame holds up nothing behind it.
        if (fate.IsOvertaken)
        {
            _world.After(fate.Seconds, () => Deliver(way, frame));
            return;
        }

        var lane = way == Way.ToServer ? _toServer : _toClient;
        var parcel = new Parcel(frame);
        lane.Waiting.Enqueue(parcel);
        _world.After(fate.Seconds, () =>
        {
            parcel.IsDue = true;
            // Only due parcels at the front leave. If A waits 3 seconds and B, sent right after,
            // none, B stays behind A and both arrive at 3, A first.
            while (lane.Waiting.TryPeek(out var first) && first.IsDue)
                Deliver(way, lane.Waiting.Dequeue().Frame);
        });
    }

    void Deliver(Way way, Frame frame)
    {
        if (_isCut)
            return;
        if (Read(way, frame) is { } message)
        {
            // Read anew on arrival, so the message bears the time it arrived, and noted before the
            // receiver can respond to it.
            _delivered.Add(message);
            _wire.Note(message);
        }

        (way == Way.ToServer ? _toServer : _toClient).Receiver(frame);
    }

    internal Message? Read(Way way, Frame frame)
    {
        var now = _world.Time.GetUtcNow();
        // Voice is not interpreted, so it appears in no record.
        if (Line == LineKind.Voice)
            return null;
        if (Line == LineKind.Chat)
        {
            var body = Payload.Parse(frame.Bytes);
            return body[Packets.EventNameKey].Text is { } subject ? new(way, subject, body, IsAck: false, now, Line) : null;
        }

        var packet = Packets.Read(frame.Bytes);
        // An answer to an unknown number gets an empty name.
        if (packet is { Kind: PacketKind.Ack, Id: { } answered })
            return new(way, _awaitingAck.GetValueOrDefault(answered, ""), packet.Body[0], IsAck: true, now, Line);
        if (packet.Kind != PacketKind.Event || packet.Body[0].Text is not { } name)
            return null;
        if (packet.Id is { } id)
            _awaitingAck[id] = name;
        // Towards the server the body is JSON inside a string and needs a second parse; towards
        // the client it is used as it is.
        return new(way, name, way == Way.ToServer ? Payload.Parse(packet.Body[1].Text) : packet.Body[1], IsAck: false, now, Line);
    }

    sealed record Lane(Action<Frame> Receiver)
    {
        public Queue<Parcel> Waiting { get; } = [];
    }

    sealed record Parcel(Frame Frame)
    {
        public bool IsDue { get; set; }
    }
}
