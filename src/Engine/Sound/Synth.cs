/*
 * Make adds each layer to one buffer of left and right values by turns, then adds the room, and
 * scales last, because only then is the true peak known. Within Add, each sample goes from
 * Oscillator through Filter to the envelope and on to both sides. Oscillator and Filter carry
 * state from sample to sample, so each layer needs its own pair, called once a sample in order.
 */
namespace Engine;

/// <summary>
/// A new wave needs an arm in Oscillator.Next, or it comes out as noise.
/// </summary>
enum Wave
{
    Sine,
    Triangle,
    Saw,
    Noise,
}

/// <summary>One wave with its envelope and filter. Times are seconds, pitches hertz.</summary>
/// <param name="Decay">Until it has fallen by 60 dB.</param>
/// <param name="To">The pitch it glides to.</param>
/// <param name="FilterTo">Where the low or band pass sweeps to.</param>
/// <param name="Clang">How much a second wave bends the first: a bell.</param>
sealed record Layer(
    Wave Wave, double Pitch, double At = 0, double Gain = 1, double Decay = .2, double Attack = .002, double Hold = 0,
    double To = 0, double Glide = .05, double Low = 0, double Band = 0, double FilterTo = 0, double Sweep = .1, double Q = .7,
    double Clang = 0, double Vibrato = 0, double VibratoDepth = 0, double Pan = 0, int Seed = 1);

/// <summary>Makes a stereo clip from layers and sets it in a small wooden room.</summary>
static class Synth
{
    const int Rate = Mixer.SamplesASecond;
    const double Tick = 1.0 / Rate;
    /// <summary>
    /// The natural logarithm of 1000, as 60 dB is a thousandth of the amplitude.
    /// </summary>
    const double SixtyDecibels = 6.908;
    /// <summary>
    /// Counts single values, left and right: 1920 of them last 20 ms.
    /// </summary>
    const int FadeOutSamples = Rate / 25;

    /// <summary>
    /// Lengths in pairs of samples, about 30 to 53 ms. They share no factor, so their repeats
    /// seldom coincide. AddRoom counts on there being four.
    /// </summary>
    static readonly int[] Echoes = [1423, 1777, 2137, 2557];

    /// <summary>
    /// Note 69 is 440 Hz and 81 is 880. The division must not be a whole one, or all notes of an
    /// octave would be alike.
    /// </summary>
    public static double Note(int midi) => 440 * Math.Pow(2, (midi - 69) / 12.0);

    /// <summary>In a loop the tails run on into the start, so that the seam can't be heard.</summary>
    public static short[] Make(double seconds, double peakDecibels, double room, IEnumerable<Layer> layers, bool loops = false)
    {
        float[] sound = new float[(int)Math.Round(seconds * Rate) * 2];
        foreach (var layer in layers)
            Add(sound, layer, loops);
        AddRoom(sound, (float)room, loops);

        // At -13 dB the loudest value becomes about 7336 of 32767.
        double scale = short.MaxValue * Math.Pow(10, peakDecibels / 20) / sound.Max(Math.Abs);
        short[] samples = new short[sound.Length];
        // A loop isn't faded, or there would be a gap at the seam.
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)(sound[i] * scale * (loops ? 1 : Math.Min(1, (double)(sound.Length - i) / FadeOutSamples)));
        return samples;
    }

    static void Add(float[] sound, Layer layer, bool loops)
    {
        var wave = new Oscillator(layer);
        var filter = new Filter(layer);
        // In the middle both sides get .707, which the root of 2 brings back to 1.
        double gain = layer.Gain * filter.MakeUp * Math.Sqrt(2);
        var (right, left) = Math.SinCos((layer.Pan + 1) * Math.PI / 4);
        double fall = Math.Exp(-SixtyDecibels * Tick / layer.Decay);
        double level = 1;
        int count = (int)((layer.Attack + layer.Hold + layer.Decay) * Rate);
        // Doubling after the cast keeps the index even, on a left value.
        for (int i = 0, at = (int)(layer.At * Rate) * 2; i < count && (loops || at < sound.Length); i++, at += 2)
        {
            double time = i * Tick;
            // The level falls only in the last branch, so the decay starts from full. The final
            // 240 samples, 5 ms, take what is left down to zero.
            double envelope = time < layer.Attack ? .5 - .5 * Math.Cos(Math.PI * time / layer.Attack)
                : time < layer.Attack + layer.Hold ? 1
                : (level *= fall) * Math.Min(1, (count - i) / 240.0);
            double sample = filter.Pass(wave.Next(time), i) * envelope * gain;
            sound[at % sound.Length] += (float)(sample * left);
            sound[at % sound.Length + 1] += (float)(sample * right);
        }
    }

    /// <summary>Four echoes that feed each other. A loop runs twice, so that its end sounds on at its start.</summary>
    static void AddRoom(float[] sound, float room, bool loops)
    {
        float[][] lines = [.. Echoes.Select(length => new float[length])];
        // Longer lines keep less at each turn, so all fade alike: by 60 dB in .45 s, or 1.2 in a
        // loop.
        float[] kept = [.. Echoes.Select(length => (float)Math.Pow(10, -length / 16000.0 / (loops ? 1.2 : .45)))];
        float[] dulled = new float[Echoes.Length];
        float[] heard = new float[Echoes.Length];
        for (int passesLeft = loops ? 1 : 0; passesLeft >= 0; passesLeft--)
        {
            for (int i = 0; i < sound.Length; i += 2)
            {
                for (int k = 0; k < Echoes.Length; k++)
                    heard[k] = lines[k][i / 2 % Echoes[k]];
                // Half the sum, not a quarter: subtracting it mixes the lines without changing
                // their energy. A lone 1 becomes .5 and three times -.5.
                float mean = (heard[0] + heard[1] + heard[2] + heard[3]) / 2;
                // Runs before the room is added to the sound, so the lines take in only the dry
                // signal. The smoothing by .45 makes high tones die sooner.
                for (int k = 0; k < Echoes.Length; k++)
                    lines[k][i / 2 % Echoes[k]] = dulled[k] += .45f * ((sound[i + k % 2] + heard[k] - mean) * kept[k] - dulled[k]);
                // The first pass of a loop only fills the lines.
                if (passesLeft > 0)
                    continue;
                sound[i] += room * (heard[0] + heard[2]);
                sound[i + 1] += room * (heard[1] + heard[3]);
            }
        }
    }

    sealed class Oscillator(Layer layer)
    {
        double _phase;
        double _clangPhase;
        /// <summary>
        /// Never zero, as the shifts in Noise would then give zero forever.
        /// </summary>
        uint _noise = (uint)layer.Seed * 2654435761u | 1;

        public double Next(double time)
        {
            // After Glide seconds 63% of the way is done: 760 to 560 Hz stands at about 634.
            double pitch = layer.To > 0 ? layer.To + (layer.Pitch - layer.To) * Math.Exp(-time / layer.Glide) : layer.Pitch;
            if (layer.Vibrato > 0)
                pitch *= 1 + layer.VibratoDepth * Math.Sin(Math.Tau * layer.Vibrato * time);
            _phase = (_phase + pitch * Tick) % 1;
            _clangPhase += 3.5 * pitch * Tick;
            return layer.Wave switch
            {
                Wave.Sine => Math.Sin(Math.Tau * _phase + Clang(time)),
                Wave.Triangle => 4 * Math.Abs(_phase - .5) - 1,
                Wave.Saw => 2 * _phase - 1 - RoundedEdge(pitch * Tick),
                _ => Noise(),
            };
        }

        /// <summary>
        /// Dies four times as fast as the layer itself.
        /// </summary>
        double Clang(double time) =>
            layer.Clang > 0 ? layer.Clang * Math.Exp(-4 * SixtyDecibels * time / layer.Decay) * Math.Sin(Math.Tau * _clangPhase) : 0;

        /// <summary>A saw's sharp edge would sound harsh.</summary>
        double RoundedEdge(double step) =>
            _phase < step ? -Math.Pow(_phase / step - 1, 2) : _phase > 1 - step ? Math.Pow((_phase - 1) / step + 1, 2) : 0;

        double Noise()
        {
            _noise ^= _noise << 13;
            _noise ^= _noise >> 17;
            _noise ^= _noise << 5;
            return _noise / 2147483648.0 - 1;
        }
    }

    /// <summary>A state-variable filter that is tuned anew every sixteen samples.</summary>
    sealed class Filter(Layer layer)
    {
        /// <summary>
        /// A layer sets Low or Band; with neither, Pass lets the sound through unchanged.
        /// </summary>
        readonly double _from = layer.Low + layer.Band;
        readonly double _to = layer.FilterTo > 0 ? layer.FilterTo : layer.Low + layer.Band;
        double _tuning;
        double _band;
        double _low;

        /// <summary>A narrow band of noise is quiet: this gives its loudness back.</summary>
        public double MakeUp => layer is { Wave: Wave.Noise, Band: > 0 } ? Math.Sqrt(12000 * layer.Q / Math.Sqrt(_from * _to)) : 1;

        public double Pass(double sample, int index)
        {
            if (_from == 0)
                return sample;
            // Sweeps by ratio, as the ear hears pitch. Index 0 must come first, since it sets the
            // tuning.
            if (index % 16 == 0)
                _tuning = Math.Tan(Math.PI * Tick * _to * Math.Pow(_from / _to, Math.Exp(-index * Tick / layer.Sweep)));
            double band = (_band + _tuning * (sample - _low)) / (1 + _tuning * (_tuning + 1 / layer.Q));
            double low = _low + _tuning * band;
            (_band, _low) = (2 * band - _band, 2 * low - _low);
            // The division gives the middle of the band a gain of 1 at any Q.
            return layer.Low > 0 ? low : band / layer.Q;
        }
    }
}
