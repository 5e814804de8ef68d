using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A plain WebSocket: each frame is one JSON object that names its event. Ours go out as binary frames.</summary>
sealed class PlainPeer(WebSocket socket, TimeProvider time, Action<Action> post) : Peer(socket, time, post)
{
    protected override WebSocketMessageType FrameType => WebSocketMessageType.Binary;

    /// <summary>Such a client has nothing to say for hours. The host's own pings find out when it is gone.</summary>
    protected override TimeSpan LongestSilence => Timeout.InfiniteTimeSpan;

    /// <summary>No picture ever comes this way.</summary>
    public override void Admit()
    {
    }

    protected override ReadOnlyMemory<byte> EndOfEvent => default;

    public override ReadOnlyMemory<byte> EventOf(string name, JsonNode payload)
    {
        var frame = payload.DeepClone();
        frame[Packets.EventNameKey] = name;
        return Encoding.UTF8.GetBytes(frame.ToJsonString());
    }

    protected override IDisposable? Open()
    {
        Join();
        return null;
    }

    protected override bool Take(ReadOnlySpan<byte> frame)
    {
        var message = Payload.Parse(frame);
        HandOver(Incoming.Read(message[Packets.EventNameKey].Text, message, id: null));
        return true;
    }
}
