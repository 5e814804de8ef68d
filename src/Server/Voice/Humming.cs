/*
 * Makes a fixed set of hummed tunes and assigns one to each resident by id. Compose draws a
 * melody, Sing turns it into samples one by one, and these are cut into packets and encoded, with
 * null frames for the pauses between phrases. The voice number is both random seed and keynote, so
 * it alone settles the tune.
 */
using Wire;

namespace Server;

/// <summary>The tunes that residents hum. Each is sung and encoded once.</summary>
static class Humming
{
    const int Voices = 12;
    const int Phrases = 3;
    const int PacketsABeat = 16;
    const double LowestPitch = 120;
    const double Loudness = .12;
    const double GlideSeconds = .03;
    const double SwellSeconds = .08;
    const double VibratoHertz = 5.2;
    const double VibratoDepth = .008;

    /// <summary>Semitones of a scale in which no order of notes sounds wrong.</summary>
    static readonly int[] Scale = [0, 2, 4, 7, 9, 12];

    /// <summary>Closed lips let little through above the first overtones.</summary>
    static readonly double[] Overtones = [1, .55, .22, .1, .05];

    /// <summary>
    /// Must stand below Scale and Overtones: static fields are initialised in textual order, and
    /// composing needs both.
    /// </summary>
    static readonly Tune[] Tunes = [.. Enumerable.Range(0, Voices).Select(voice => new Tune(Compose(voice)))];

    /// <summary>A resident always has the same voice.</summary>
    public static Tune TuneOf(Account resident)
    {
        // The id "ab" gives 97 % 12 = 1, then (1 + 98) % 12 = 3. A string's own hash code would
        // differ with each run of the server.
        int voice = 0;
        foreach (char letter in resident.Id)
            voice = (voice + letter) % Voices;
        return Tunes[voice];
    }

    static IEnumerable<VoiceFrame?> Compose(int voice)
    {
        var chance = new Random(voice);
        var encoder = new Opus.Encoder();
        for (int phrase = 0; phrase < Phrases; phrase++)
        {
            double[] melody = Melody(chance, keynote: voice);
            // Seven beats make 112 packets, so the last is 111. Sing yields whole beats, so no
            // chunk is short.
            int last = melody.Length * PacketsABeat - 1;
            foreach (var (packet, samples) in Sing(melody).Chunk(Opus.PacketSamples).Index())
                yield return new(packet == last ? VoiceFrameKind.LastSound : VoiceFrameKind.Sound, encoder.Encode(samples));
            for (int pause = chance.Next(2, 5) * PacketsABeat; pause > 0; pause--)
                yield return null;
        }
    }

    /// <summary>A pitch for each beat: a walk along the scale that comes to rest on the keynote.</summary>
    static double[] Melody(Random chance, int keynote)
    {
        List<int> notes = [];
        int step = chance.Next(Scale.Length);
        for (int beats = chance.Next(5, 9); beats > 0; beats--)
        {
            notes.Add(Scale[step]);
            step = Math.Clamp(step + chance.Next(-2, 3), 0, Scale.Length - 1);
        }

        // Two beats of keynote end the walk. Pitches run from 120 Hz to about 453 Hz, for voice 11
        // on note 12.
        return [.. notes.Concat([0, 0]).Select(note => LowestPitch * Math.Pow(2, (keynote + note) / 12.0))];
    }

    static IEnumerable<short> Sing(double[] melody)
    {
        const int samplesABeat = PacketsABeat * Opus.PacketSamples;
        const double tick = 1.0 / Opus.SamplesASecond;
        int count = melody.Length * samplesABeat;
        double pitch = melody[0];
        double phase = 0;
        for (int i = 0; i < count; i++)
        {
            // Each sample closes a small part of the gap to the beat's note, about 63% in .03
            // seconds. Adding up the phase, in cycles, keeps the wave from jumping when the pitch
            // moves.
            pitch += (melody[i / samplesABeat] - pitch) * tick / GlideSeconds;
            phase += pitch * tick * (1 + VibratoDepth * Math.Sin(Math.Tau * VibratoHertz * i * tick));
            double swell = Math.Min(1, Math.Min(i, count - i) * tick / SwellSeconds);
            // Dips to .7 where beats meet and reaches 1 in mid-beat, so a repeated note is still
            // heard as two.
            double pulse = .7 + .3 * Math.Abs(Math.Sin(Math.PI * i / samplesABeat));
            // The overtones add up to 1.92 at most, and .12 of that is .23, so the cast cannot
            // overflow.
            yield return (short)(Wave(phase) * swell * pulse * Loudness * short.MaxValue);
        }
    }

    static double Wave(double phase)
    {
        double sum = 0;
        for (int i = 0; i < Overtones.Length; i++)
            sum += Overtones[i] * Math.Sin(Math.Tau * phase * (i + 1));
        return sum;
    }
}
