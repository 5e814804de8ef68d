using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Wire;

public enum VoiceFrameKind : byte
{
    /// <summary>One packet of <see cref="Opus"/>.</summary>
    Sound = 1,

    /// <summary>The packet after which the speaker pauses.</summary>
    LastSound,

    /// <summary>A JPEG file.</summary>
    Picture,
    PictureReceived,
    Text,
    Ping,

    /// <summary>From the relay: the newcomer is in, and has been told of everybody who is there.</summary>
    Welcome,

    /// <summary>From the relay: the sender's number stands for the account id in the data.</summary>
    Joined,
    Left,

    /// <summary>From the relay: the member is out and shall not come back.</summary>
    Goodbye,
}

/// <summary>
/// What travels between a member of a voice room and the relay. A message holds one or more frames, each little endian:
/// length of the data (2 bytes), kind (1), sender (2), clock (4), data.
/// </summary>
/// <param name="Sender">The member's number in the room. Only the relay writes it.</param>
/// <param name="Clock">The sender's milliseconds. Only differences count, so the clocks need not agree.</param>
public readonly record struct VoiceFrame(VoiceFrameKind Kind, ReadOnlyMemory<byte> Data = default, ushort Sender = 0, uint Clock = 0)
{
    public const int LargestPicture = 30_000;
    public const int LargestText = 8_000;

    const int KindAt = 2;
    const int SenderAt = 3;
    const int ClockAt = 5;
    const int DataAt = 9;

    public bool IsSound => Kind is VoiceFrameKind.Sound or VoiceFrameKind.LastSound;

    public string Text => Encoding.UTF8.GetString(Data.Span);

    public bool IsTooLarge => Data.Length > Kind switch
    {
        VoiceFrameKind.Sound or VoiceFrameKind.LastSound => Opus.LargestPacket,
        VoiceFrameKind.Picture => LargestPicture,
        _ => LargestText,
    };

    public static VoiceFrame WithText(VoiceFrameKind kind, string text, ushort sender = 0) =>
        new(kind, Encoding.UTF8.GetBytes(text), sender);

    public static uint ClockOf(TimeProvider time) => (uint)(time.GetTimestamp() / (time.TimestampFrequency / 1000));

    /// <summary>Takes the first frame off a message. Its data is a copy.</summary>
    /// <exception cref="InvalidDataException">The frame is cut off or too large.</exception>
    internal static VoiceFrame Take(ref ReadOnlySpan<byte> message)
    {
        int end = DataAt + (message.Length < DataAt ? 0 : BinaryPrimitives.ReadUInt16LittleEndian(message));
        if (end > message.Length)
            throw new InvalidDataException("The frame is cut off.");
        var frame = new VoiceFrame(
            (VoiceFrameKind)message[KindAt],
            message[DataAt..end].ToArray(),
            BinaryPrimitives.ReadUInt16LittleEndian(message[SenderAt..]),
            BinaryPrimitives.ReadUInt32LittleEndian(message[ClockAt..]));
        message = message[end..];
        return frame.IsTooLarge ? throw new InvalidDataException("The frame is too large.") : frame;
    }

    internal void WriteTo(IBufferWriter<byte> message)
    {
        var head = message.GetSpan(DataAt);
        BinaryPrimitives.WriteUInt16LittleEndian(head, (ushort)Data.Length);
        head[KindAt] = (byte)Kind;
        BinaryPrimitives.WriteUInt16LittleEndian(head[SenderAt..], Sender);
        BinaryPrimitives.WriteUInt32LittleEndian(head[ClockAt..], Clock);
        message.Advance(DataAt);
        message.Write(Data.Span);
    }
}
