using Wire;

namespace Engine;

/// <summary>
/// Turns what a microphone hears into frames, on the microphone's thread. Its gate opens only for speech, and only if that is
/// louder than the loudspeaker's echo can be: otherwise the others would hear themselves.
/// </summary>
/// <param name="playedLevel">How loud the loudspeaker is now.</param>
sealed class OutgoingVoice(TimeProvider time, Func<float> playedLevel, Action<VoiceFrame> send)
{
    /// <summary>How long the gate stays open after speech, and how long an echo may take: 300 ms.</summary>
    const int HeldPackets = 15;

    /// <summary>How much of the loudspeaker's level a microphone hears at most, unless it stands right in front of it.</summary>
    const float EchoShare = .3f;

    readonly Opus.Encoder _encoder = new();
    readonly float[] _lastPlayed = new float[HeldPackets];
    int _oldestPlayed;
    int _packetsLeft;
    volatile float _level;

    /// <summary>Exactly 0 while the gate is closed.</summary>
    public float Level => _level;

    public void Hear(ReadOnlySpan<short> samples)
    {
        float level = Loudness.Of(samples);
        if (level > Math.Max(Loudness.OfFaintestSpeech, LoudestEcho()))
            _packetsLeft = HeldPackets;
        if (_packetsLeft == 0)
            return;

        _packetsLeft--;
        bool isLast = _packetsLeft == 0;
        _level = isLast ? 0 : Loudness.Follow(_level, level);
        send(new(isLast ? VoiceFrameKind.LastSound : VoiceFrameKind.Sound, _encoder.Encode(samples), Clock: VoiceFrame.ClockOf(time)));
    }

    float LoudestEcho()
    {
        _lastPlayed[_oldestPlayed] = playedLevel();
        _oldestPlayed = (_oldestPlayed + 1) % HeldPackets;
        return _lastPlayed.Max() * EchoShare;
    }
}
