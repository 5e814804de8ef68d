using Concentus;
using Concentus.Enums;

namespace Wire;

/// <summary>How a voice travels: mono, in packets of 20 ms, at 24 kbit/s.</summary>
public static class Opus
{
    public const int SamplesASecond = 24_000;
    public const int PacketMilliseconds = 20;
    public const int PacketSamples = SamplesASecond * PacketMilliseconds / 1000;
    public const int LargestPacket = 400;

    const int BitsASecond = 24_000;
    const int Complexity = 5;

    /// <summary>A shorter packet holds no sound, and the decoder throws on it.</summary>
    const int SmallestPacket = 3;

    /// <summary>A library of that name on the player's machine could be of any version.</summary>
    static Opus() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public static TimeSpan PacketTime => TimeSpan.FromMilliseconds(PacketMilliseconds);

    static IOpusEncoder NewEncoder()
    {
        var codec = OpusCodecFactory.CreateEncoder(SamplesASecond, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        codec.Bitrate = BitsASecond;
        codec.Complexity = Complexity;
        return codec;
    }

    static IOpusDecoder NewDecoder(int samplesASecond) => OpusCodecFactory.CreateDecoder(samplesASecond, 1);

    public sealed class Encoder
    {
        readonly IOpusEncoder _codec = NewEncoder();

        public byte[] Encode(ReadOnlySpan<short> samples)
        {
            Span<byte> packet = stackalloc byte[LargestPacket];
            return packet[.._codec.Encode(samples, PacketSamples, packet, packet.Length)].ToArray();
        }
    }

    public sealed class Decoder(int samplesASecond)
    {
        readonly IOpusDecoder _codec = NewDecoder(samplesASecond);

        /// <summary>Without a packet the codec guesses how the sound went on. A broken one gives silence.</summary>
        public void Decode(ReadOnlySpan<byte> packet, Span<float> samples)
        {
            try
            {
                int count = _codec.Decode(packet.Length < SmallestPacket ? [] : packet, samples, samples.Length);
                samples[count..].Clear();
            }
            catch (Exception)
            {
                // Packets come from other players, and the codec has more than one way to stumble over them.
                samples.Clear();
                _codec.ResetState();
            }
        }
    }
}
