/*
 * Speaks Socket.IO in text frames over one WebSocket. Open sends the handshake and starts the
 * pings; Take then reads each frame, joins the client at its first Connect and hands its events
 * over as Incoming. On the way out Write frames whole packets, while EventOf leaves an event
 * unfinished until EndOfEvent is put behind it.
 */
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A connection that speaks Socket.IO: an opening, pings, and events that may want an acknowledgement.</summary>
sealed class SocketIoPeer(WebSocket socket, TimeProvider time, Action<Action> post, CrowdLimit<Peer> largeFrames) : Peer(socket, time, post, largeFrames)
{
    static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(10);
    static readonly TimeSpan PingTimeout = TimeSpan.FromSeconds(10);

    readonly string _id = Guid.NewGuid().ToString("N");
    protected override WebSocketMessageType FrameType => WebSocketMessageType.Text;

    /// <summary>
    /// Ping interval and answering time together, 10 + 10 = 20 seconds, from the same figures that
    /// Open tells the client.
    /// </summary>
    protected override TimeSpan LongestSilence => PingInterval + PingTimeout;

    /// <summary>
    /// Closes the array that EventOf leaves open, so the two must change together. With LastHandled
    /// at 7 an event ends in ",7]", without a number in "]".
    /// </summary>
    protected override ReadOnlyMemory<byte> EndOfEvent => Encoding.ASCII.GetBytes(LastHandled is { } number ? $",{number}]" : "]");

    public override ReadOnlyMemory<byte> EventOf(string name, JsonNode payload) => Packets.Write(PacketKind.Event, null, json =>
    {
        json.WriteStartArray();
        json.WriteStringValue(name);
        payload.WriteTo(json);
    });

    public override void Acknowledge(int id, JsonObject answer) => Write(PacketKind.Ack, id, new JsonArray(answer));

    public override void Close(bool withGoodbye)
    {
        if (withGoodbye)
            Write(PacketKind.Disconnect);
        base.Close(withGoodbye);
    }

    protected override IDisposable Open()
    {
        Write(PacketKind.Open, body: new JsonObject
        {
            ["sid"] = _id,
            ["upgrades"] = new JsonArray(),
            ["pingInterval"] = (int)PingInterval.TotalMilliseconds,
            ["pingTimeout"] = (int)PingTimeout.TotalMilliseconds,
            ["maxPayload"] = LargestFrame,
        });
        return Time.CreateTimer(_ => Write(PacketKind.Ping), null, PingInterval, PingInterval);
    }

    protected override bool Take(ReadOnlySpan<byte> frame)
    {
        var packet = Packets.Read(frame);
        switch (packet.Kind)
        {
            case PacketKind.Disconnect or PacketKind.Close:
                return false;
            // A second Connect, or an event before the first, fails its guard and falls to the
            // default, which hands over a nameless Incoming and keeps the connection.
            case PacketKind.Connect when !HasJoined:
                Write(PacketKind.Connect, body: new JsonObject { ["sid"] = _id });
                Join();
                break;
            case PacketKind.Event when HasJoined:
                string? text = packet.Body[1].Text;
                // The argument may come as an object or as a string holding JSON. A string that
                // isn't empty but yields nothing marks the message as garbled.
                var argument = packet.Body[1].IsObject ? packet.Body[1] : Payload.Parse(text);
                HandOver(Incoming.Read(packet.Body[0].Text, argument, packet.Id) with
                {
                    Number = packet.Id ?? packet.Body[2].Int,
                    IsGarbled = !argument.Exists && text?.Length > 0,
                });
                break;
            case PacketKind.Pong when frame.Length == 1:
                break;
            default:
                HandOver(Incoming.Read(name: null, argument: default, id: null));
                break;
        }

        return true;
    }

    void Write(PacketKind kind, int? id = null, JsonNode? body = null) =>
        Write(Packets.Write(kind, id, body is null ? null : json => body.WriteTo(json)));
}
