using Wire;

namespace Engine;

/// <summary>One peer's voice on its way from the network's thread to the sound's.</summary>
sealed class IncomingVoice(TimeProvider time) : ISoundStream
{
    const int PacketSamples = Mixer.SamplesASecond * Opus.PacketMilliseconds / 1000;
    const int MostGuessedPackets = 5;

    readonly JitterBuffer _buffer = new(time);
    readonly float[] _samples = new float[PacketSamples];
    readonly float[] _later = new float[PacketSamples];
    Opus.Decoder? _decoder;
    int _played = PacketSamples;
    int _guessesLeft;
    bool _isTalking;
    float _gain;
    volatile float _level;
    volatile float _volume;

    /// <summary>Of what arrives, whatever the volume. Exactly 0 in a pause.</summary>
    public float Level => _level;

    public float Volume
    {
        get => _volume;
        set => _volume = value;
    }

    /// <summary>Most members of a big room only listen, and need none.</summary>
    Opus.Decoder Decoder => _decoder ??= new(Mixer.SamplesASecond);

    public void Add(VoiceFrame frame) => _buffer.Add(frame);

    public void AddTo(Span<float> block)
    {
        float volume = _volume;
        for (int i = 0; i < block.Length; i += 2)
        {
            if (_played == PacketSamples && !TryDecodeNext())
            {
                _gain = volume;
                return;
            }

            _gain += Math.Clamp(volume - _gain, -Mixer.Ramp, Mixer.Ramp);
            float sample = _samples[_played++] * _gain;
            block[i] += sample;
            block[i + 1] += sample;
        }
    }

    bool TryDecodeNext()
    {
        _isTalking = (_isTalking || _buffer.IsReady) && (TryDecode(_samples) || TryGuess());
        if (!_isTalking)
        {
            _level = 0;
            return false;
        }

        if (_buffer.HasSurplus && TryDecode(_later))
            BlendIntoLater();
        _level = Loudness.Follow(_level, Loudness.Of(_samples));
        _played = 0;
        return true;
    }

    bool TryDecode(float[] samples)
    {
        if (!_buffer.TryTake(out var frame))
            return false;
        Decoder.Decode(frame.Data.Span, samples);
        _guessesLeft = frame.Kind == VoiceFrameKind.LastSound ? 0 : MostGuessedPackets;
        return true;
    }

    /// <summary>A packet is late in the middle of a word.</summary>
    bool TryGuess()
    {
        if (_guessesLeft == 0)
            return false;
        _guessesLeft--;
        Decoder.Decode([], _samples);
        return true;
    }

    /// <summary>Two packets in the time of one: that catches up without a click.</summary>
    void BlendIntoLater()
    {
        for (int i = 0; i < PacketSamples; i++)
            _samples[i] += (_later[i] - _samples[i]) * i / PacketSamples;
    }
}
