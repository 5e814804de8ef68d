using System.Collections.Concurrent;

namespace Engine;

/// <summary>Adds up the clips and streams that play to one stereo stream. Any thread may start and stop; one thread renders.</summary>
public sealed class Mixer
{
    public const int SamplesASecond = 48000;

    /// <summary>A change of loudness takes 10 ms, or it would click.</summary>
    internal const float Ramp = 100f / SamplesASecond;
    const float Ceiling = .95f;
    const float LimiterRelease = .0002f;

    readonly Voice[] _voices = new Voice[32];
    readonly List<ISoundStream> _streams = [];
    readonly ConcurrentQueue<Action> _changes = new();
    float _limit = 1;

    public void Play(Clip clip, short[] samples, bool loops) => _changes.Enqueue(() =>
    {
        int free = Array.FindIndex(_voices, voice => voice.Samples is null);
        if (free >= 0)
            _voices[free] = new() { Clip = clip, Samples = samples, Gain = 1, Now = loops ? 0 : 1, Loops = loops };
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
        while (_changes.TryDequeue(out var change))
            change();
        foreach (ref var voice in _voices.AsSpan())
            voice.AddTo(block);
        foreach (var stream in _streams)
            stream.AddTo(block);
        Limit(block);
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
        public Clip Clip;
        public short[]? Samples;
        public float Gain;
        public float Now;
        public bool Loops;
        int _at;

        public void AddTo(Span<float> block)
        {
            for (int i = 0; i < block.Length && Samples is not null; i += 2)
            {
                Now += Math.Clamp(Gain - Now, -Ramp, Ramp);
                block[i] += Samples[_at++] * Now / short.MaxValue;
                block[i + 1] += Samples[_at++] * Now / short.MaxValue;
                if (_at == Samples.Length && Loops)
                    _at = 0;
                if (_at == Samples.Length || Now <= 0)
                    Samples = null;
            }
        }
    }
}
