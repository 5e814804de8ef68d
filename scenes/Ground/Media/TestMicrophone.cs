namespace Scenes;

public sealed class TestMicrophone(TimeProvider time) : TestDevice(time), IMicrophone
{
    /// <summary>The tone in front of the microphone; 0 is silence. <see cref="NotingSpeaker.Plays"/> finds it again.</summary>
    public double Hertz { get; set; }

    public double Amplitude { get; set; } = .3;

    public ICapture Open(Action<ReadOnlySpan<short>> heard)
    {
        short[] packet = new short[Opus.PacketSamples];
        long sample = 0;
        return Open(Opus.PacketTime, () =>
        {
            for (int i = 0; i < packet.Length; i++)
                packet[i] = (short)(Amplitude * short.MaxValue * Math.Sin(Math.Tau * Hertz * sample++ / Opus.SamplesASecond));
            heard(packet);
        });
    }
}
