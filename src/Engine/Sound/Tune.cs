/*
 * Builds the music as a list of sound layers, each with its own start time in seconds. Layers runs
 * Bar for bars 0 to 15, and each bar looks up its chord and melody by remainder, so the eight
 * written bars are played twice. The second pass differs only in some higher arpeggio notes and
 * louder bells. Nothing is kept between bars: everything follows from the bar's number and the
 * tables.
 */
using static Engine.Synth;
using static Engine.Wave;

namespace Engine;

/// <summary>The music: eight bars, twice, that end where they begin.</summary>
static class Tune
{
    /// <summary>
    /// 16 bars of 4 beats at 60/128 s are exactly 30 seconds.
    /// </summary>
    public const double Seconds = Bars * 4 * Beat;

    const int Bars = 16;
    const double Beat = 60.0 / 128;

    /// <summary>The bass and three notes for each bar.</summary>
    static readonly int[][] Chords =
    [
        [48, 64, 67, 71], [45, 60, 64, 67], [41, 60, 65, 69], [43, 59, 62, 67],
        [48, 64, 67, 72], [45, 64, 69, 72], [50, 62, 65, 69], [43, 62, 65, 71],
    ];

    /// <summary>
    /// Places in a chord, one for each eighth of a bar. Place 0 is left out because it is the bass.
    /// </summary>
    static readonly int[] Arpeggio = [1, 2, 3, 2, 1, 3, 2, 3];

    static readonly (double Beat, int Note)[][] Melody =
    [
        [(0, 79), (1.5, 76), (3, 74)], [(0, 72), (2, 76)], [(0, 77), (1.5, 76), (3, 72)], [(0, 74), (2.5, 71)],
        [(0, 72), (1.5, 76), (3, 79)], [(0, 81), (2, 79)], [(0, 77), (1.5, 74), (3, 77)], [(0, 79), (2, 74)],
    ];

    public static IEnumerable<Layer> Layers() => Enumerable.Range(0, Bars).SelectMany(Bar);

    static List<Layer> Bar(int bar)
    {
        int[] chord = Chords[bar % Chords.Length];
        bool isRepeat = bar >= Chords.Length;
        double start = bar * 4 * Beat;
        List<Layer> layers =
        [
            new(Sine, Note(chord[0]), start, .34, 1, .01, .1),
            new(Triangle, Note(chord[0]), start, .1, .6, .01, Low: 500),
            new(Sine, Note(chord[0] + 7), start + 2.5 * Beat, .2, .6, .01),
        ];
        // Sides -1, 0 and 1 take chord notes 1, 2 and 3, so a chord needs four entries.
        for (int side = -1; side <= 1; side++)
        {
            double pitch = Note(chord[side + 2]) * (1 + .001 * side);
            layers.Add(new(Saw, pitch, start, .045, 1.2, .5, 4 * Beat - .7, Low: 500, FilterTo: 900, Sweep: .8, Pan: .5 * side));
        }

        for (int eighth = 0; eighth < Arpeggio.Length; eighth++)
        {
            // In the repeat, eighths 3 and 7 go up an octave: in bar 8, eighth 3 is 67 + 12 = 79.
            int note = chord[Arpeggio[eighth]] + (isRepeat && eighth % 4 == 3 ? 12 : 0);
            double at = start + eighth * Beat / 2;
            bool isOffbeat = eighth % 2 == 1;
            layers.AddRange(Recipes.Marimba(note, isOffbeat ? at + .012 : at, eighth % 4 == 0 ? .2 : .13, .4, isOffbeat ? .35 : -.35));
            // Starts on the exact eighth, while the marimba comes 12 ms later. The seed differs
            // for each hit: bar 2, eighth 3 gives 19.
            if (isOffbeat)
                layers.Add(new(Noise, 1, at, .018, .06, .004, Band: 6000, Q: .8, Seed: bar * 8 + eighth));
        }

        foreach (var (beat, note) in Melody[bar % Melody.Length])
            layers.AddRange(Recipes.Bell(note, start + beat * Beat, isRepeat ? .19 : .16, 1.1, .1));
        return layers;
    }
}
