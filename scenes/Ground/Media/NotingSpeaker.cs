using System.Numerics;

namespace Scenes;

/// <summary>Keeps a list of the clips instead of playing them. Streams are really mixed, and their last moments are kept.</summary>
public sealed class NotingSpeaker(TimeProvider time) : ISpeaker
{
    const int BlockSamples = Mixer.SamplesASecond * Opus.PacketMilliseconds / 1000;
    const int KeptBlocks = 5;
    const double Audible = .02;

    readonly Mixer _mixer = new(_ => null);
    readonly Queue<float[]> _blocks = [];
    ITimer? _timer;
    int _streams;

    public List<Clip> Played { get; } = [];

    public HashSet<Clip> Looping { get; } = [];

    public float Level => _mixer.Level;

    /// <summary>The highest sample of the last tenth of a second.</summary>
    public float Peak => _blocks.SelectMany(block => block).Select(Math.Abs).DefaultIfEmpty().Max();

    /// <summary>Whether this tone was in the last tenth of a second. Tones 200 Hz apart are told from each other.</summary>
    public bool Plays(double hertz) => AmplitudeOf(hertz) > Audible;

    public double AmplitudeOf(double hertz) => _blocks.Sum(block => AmplitudeIn(block, hertz)) / KeptBlocks;

    public void Play(Clip clip, bool loops = false)
    {
        Played.Add(clip);
        if (loops)
            Looping.Add(clip);
    }

    public void Stop(Clip clip) => Looping.Remove(clip);

    public void Add(ISoundStream stream)
    {
        _mixer.Add(stream);
        if (_streams++ == 0)
            _timer = time.CreateTimer(_ => Render(), null, Opus.PacketTime, Opus.PacketTime);
    }

    public void Remove(ISoundStream stream)
    {
        _mixer.Remove(stream);
        if (--_streams > 0)
            return;
        _timer?.Dispose();
        _blocks.Clear();
    }

    static double AmplitudeIn(float[] block, double hertz)
    {
        var sum = Complex.Zero;
        for (int i = 0; i < BlockSamples; i++)
        {
            double window = 1 - Math.Cos(Math.Tau * i / BlockSamples);
            sum += Complex.FromPolarCoordinates(block[2 * i] * window, Math.Tau * hertz * i / Mixer.SamplesASecond);
        }

        return 2 * sum.Magnitude / BlockSamples;
    }

    void Render()
    {
        float[] block = _blocks.Count == KeptBlocks ? _blocks.Dequeue() : new float[2 * BlockSamples];
        _mixer.Render(block);
        _blocks.Enqueue(block);
    }
}
