using System.Collections.Concurrent;

namespace Engine;

/// <summary>Adds up the clips and streams that play to one stereo stream. Any thread may start and stop; one thread renders.</summary>
/// <param name="samplesOf">Null as long as the clip isn't made: it plays as soon as it is.</param>
public sealed class Mixer(Func<Clip, short[]?> samplesOf)
{
    public const int SamplesASecond = 48000;

    /// <summary>A change of loudness takes 10 ms, or it would click.</summary>
    internal const float Ramp = 100f / SamplesASecond;
    const int FloatsOfAMoment = 2 * SamplesASecond / 100;
    const float Ceiling = .95f;
    const float LimiterRelease = .0002f;

    readonly Voice[] _voices = new Voice[32];
    readonly List<ISoundStream> _streams = [];
    readonly ConcurrentQueue<Action> _changes = new();
    float _limit = 1;
    volatile float _level;

    /// <summary>How loud all is together. It falls slowly enough to be looked at now and then.</summary>
    public float Level => _level;

    /// <summary>Whether the last block had anything in it, or may have had.</summary>
    public bool IsPlaying => _streams.Count > 0 || Array.Exists(_voices, voice => voice.IsPlaying);

    public void Play(Clip clip, bool loops) => _changes.Enqueue(() =>
    {
        int free = Array.FindIndex(_voices, voice => !voice.IsPlaying);
        if (free >= 0)
            _voices[free] = new() { IsPlaying = true, Clip = clip, Gain = 1, Now = loops ? 0 : 1, Loops = loops };
    });

    public void Stop(Clip clip) => _changes.Enqueue(() =>
    {
        foreach (ref var voice in _voices.AsSpan())
            voice.Gain = voice.Clip == clip ? 0 : voice.Gain;
    });

    public void Add(ISoundStream stream) => _changes.Enqueue(() => _streams.Add(stream));

    public void Remove(ISoundStream stream) => _changes.Enqueue(() => _streams.Remove(stream));

    /// <summary>Fills the block with left and right samples by turns.</summary>
    public void Render(Span<float> block)
    {
        block.Clear();
        TakeChanges();
        foreach (ref var voice in _voices.AsSpan())
        {
            if (voice.IsPlaying && samplesOf(voice.Clip) is { } samples)
                voice.AddTo(block, samples);
        }

        foreach (var stream in _streams)
            stream.AddTo(block);
        Limit(block);
        _level = Loudness.Follow(_level, LoudestMomentOf(block));
    }

    /// <summary>Without a device: the streams go on, loops wait for one, and what would be over by then is.</summary>
    public void RenderUnheard(Span<float> block)
    {
        block.Clear();
        TakeChanges();
        foreach (ref var voice in _voices.AsSpan())
            voice.IsPlaying &= voice.Loops && voice.Gain > 0;
        foreach (var stream in _streams)
            stream.AddTo(block);
        _level = 0;
    }

    /// <summary>A sound server may take so much at once that a roll of the dice would hardly count in all of it.</summary>
    static float LoudestMomentOf(ReadOnlySpan<float> block)
    {
        float loudest = 0;
        for (; !block.IsEmpty; block = block[Math.Min(FloatsOfAMoment, block.Length)..])
            loudest = Math.Max(loudest, Loudness.Of(block[..Math.Min(FloatsOfAMoment, block.Length)]));
        return loudest;
    }

    void TakeChanges()
    {
        while (_changes.TryDequeue(out var change))
            change();
    }

    void Limit(Span<float> block)
    {
        for (int i = 0; i < block.Length; i += 2)
        {
            float peak = Math.Max(Math.Abs(block[i]), Math.Abs(block[i + 1]));
            _limit += (1 - _limit) * LimiterRelease;
            if (peak * _limit > Ceiling)
                _limit = Ceiling / peak;
            block[i] *= _limit;
            block[i + 1] *= _limit;
        }
    }

    struct Voice
    {
        public bool IsPlaying;
        public Clip Clip;
        public float Gain;
        public float Now;
        public bool Loops;
        int _at;

        public void AddTo(Span<float> block, short[] samples)
        {
            for (int i = 0; i < block.Length && IsPlaying; i += 2)
            {
                Now += Math.Clamp(Gain - Now, -Ramp, Ramp);
                block[i] += samples[_at++] * Now / short.MaxValue;
                block[i + 1] += samples[_at++] * Now / short.MaxValue;
                if (_at == samples.Length && Loops)
                    _at = 0;
                IsPlaying = _at < samples.Length && Now > 0;
            }
        }
    }
}
