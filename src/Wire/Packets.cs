using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Threading.Channels;

namespace Wire;

/// <summary>The number a frame begins with: Engine.IO 4 has one digit, Socket.IO 5 inside it a second.</summary>
public enum PacketKind
{
    Unreadable = -1,
    Open = 0,
    Close = 1,
    Ping = 2,
    Pong = 3,
    Connect = 40,
    Disconnect = 41,
    Event = 42,
    Ack = 43,
    Refused = 44,
}

/// <summary>One frame. An event with an id wants an acknowledgement, which carries the same id.</summary>
public readonly record struct Packet(PacketKind Kind, int? Id, Payload Body);

/// <summary>Socket.IO frames as both ends read and write them.</summary>
public static class Packets
{
    /// <summary>On a plain WebSocket each frame is an object that names its event under this key.</summary>
    public const string EventNameKey = "eventName";

    /// <summary>An acknowledgement from this number on belongs to a claim, which keeps it however often it is sent.</summary>
    public const int FirstClaimId = 100_000_000;

    public const int LastClaimId = 999_999_999;

    const int LongestId = 9;

    /// <summary>Leaves Arabic letters as they are instead of writing six bytes for each.</summary>
    public static readonly JsonWriterOptions Relaxed = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static Packet Read(ReadOnlySpan<byte> frame)
    {
        int at = frame is [(byte)'4', ..] ? 2 : 1;
        if (frame.Length < at || !int.TryParse(frame[..at], out int kind))
            return new(PacketKind.Unreadable, null, default);

        int start = at;
        while (at < frame.Length && at - start < LongestId && char.IsAsciiDigit((char)frame[at]))
            at++;
        return new((PacketKind)kind, at > start ? int.Parse(frame[start..at]) : null, Payload.Parse(frame[at..]));
    }

    public static ReadOnlyMemory<byte> Write(PacketKind kind, int? id = null, Action<Utf8JsonWriter>? body = null)
    {
        var buffer = new ArrayBufferWriter<byte>(256);
        buffer.Write(Encoding.ASCII.GetBytes($"{(int)kind}{id}"));
        if (body is not null)
        {
            using var json = new Utf8JsonWriter(buffer, Relaxed);
            body(json);
        }

        return buffer.WrittenMemory;
    }

    /// <summary>A socket has one writer: this one. It closes the socket when the frames end.</summary>
    public static async Task SendAllAsync<TFrame>(
        WebSocket socket, ChannelReader<TFrame> frames, Func<TFrame, ValueTask> send, CancellationToken stop)
    {
        try
        {
            while (await frames.WaitToReadAsync(stop))
            {
                while (frames.TryRead(out var frame))
                    await send(frame);
            }

            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, stop);
        }
        catch (Exception)
        {
            // The socket is lost: its reader notices and reports.
        }
    }
}
