/*
 * Turns each clip into stereo samples by describing it as layers, which Synth.Make mixes, sets in
 * a room and scales to a peak. Make picks the recipe. Its layers are written out in place or come
 * from small instruments such as Bell, Marimba, Brass and Slap, which return arrays to be spread
 * into a list. Rattle, Shower and Crowd draw chance numbers while they are enumerated, so a second
 * walk through one of them would give other layers. Emoji walks through its layers twice, first
 * for the length and then for the sound, and therefore takes an array.
 */
using static Engine.Synth;
using static Engine.Wave;

namespace Engine;

/// <summary>
/// How each clip is made: its length, its peak in decibels, how much room it has, and its layers. Notes are MIDI numbers.
/// Scattered sounds draw from a fixed seed, so they are the same at every start.
/// </summary>
public static class Recipes
{
    /// <summary>
    /// One note for each of Step1 to Step6, rising over an octave from 392 to 784 Hz in a scale of
    /// five notes, so any two of them sound well together.
    /// </summary>
    static readonly int[] StepNotes = [67, 69, 72, 74, 76, 79];

    /// <summary>
    /// The first three numbers of a recipe are seconds, peak in decibels and share of room. The
    /// last arm serves the steps: Step3 lies 2 after Step1 and gets note 72. It relies on Step1 to
    /// Step6 standing together in the enum, and a clip with no arm of its own outside that range
    /// would index past the notes and throw. Noise layers give 1 as their pitch because noise
    /// doesn't use it; their colour comes from Band. The gains within a recipe only count against
    /// each other, since the whole is scaled to its peak afterwards.
    /// </summary>
    public static short[] Make(Clip clip) => clip switch
    {
        Clip.Tap => Synth.Make(.12, -13, .05,
        [
            new(Sine, 760, Decay: .07, Attack: .001, To: 560, Glide: .012),
            new(Sine, 2150, Gain: .18, Decay: .022, Attack: .001),
            new(Noise, 1, Gain: .16, Decay: .012, Attack: .0005, Band: 2600, Q: 1),
        ]),
        Clip.Capture => Synth.Make(.95, -8, .14,
        [
            new(Noise, 1, Gain: .22, Decay: .06, Attack: .075, Band: 500, FilterTo: 2600, Sweep: .05, Q: 1.2),
            new(Sine, 210, .09, Decay: .28, To: 70, Glide: .035), new(Noise, 1, .09, .3, .05, .001, Band: 1000, Q: 1.1),
            .. Bell(79, .17, .3, .5, -.2), .. Bell(84, .25, .32, .65, .2),
        ]),
        Clip.Home => Synth.Make(1.5, -9, .18,
        [
            .. Bell(72, 0, .6, .6, -.3), .. Bell(76, .08, .62, .6, -.1), .. Bell(79, .16, .66, .7, .1),
            .. Bell(84, .24, .85, 1.15, .2), .. Marimba(60, .24, .4, .5),
        ]),
        Clip.LevelUp => Synth.Make(2.1, -11, .2,
        [
            .. Brass(67, 0, .6, .05, .12), .. Brass(72, .14, .6, .05, .12), .. Brass(76, .28, .62, .05, .12),
            .. Brass(79, .42, .7, .16, .16), .. Brass(76, .66, .55, .05, .12), .. Brass(72, .8, .4, .45, .7, -.3),
            .. Brass(76, .8, .4, .45, .7), .. Brass(79, .8, .4, .45, .7, .3), .. Brass(84, .8, .5, .45, .7),
            .. Bell(96, .8, .22, 1.1, .3), .. Bell(91, .9, .16, 1, -.3), new(Sine, 131, .8, .5, .6, Hold: .2),
        ]),
        Clip.Turn => Synth.Make(.8, -13, .15,
        [
            .. Bell(76, 0, .7, .35, -.15), .. Bell(81, .13, .9, .6, .15), .. Marimba(69, .13, .3),
        ]),
        Clip.Message => Synth.Make(.35, -11, .08,
        [
            new(Sine, 420, Gain: .8, Decay: .08, Attack: .004, To: 900, Glide: .03),
            new(Sine, 620, .085, Decay: .13, Attack: .004, To: 1300, Glide: .035),
        ]),
        Clip.Arrow => Synth.Make(.9, -10, .14,
        [
            new(Noise, 1, Gain: .2, Decay: .45, Attack: .25, Band: 400, FilterTo: 3500, Sweep: .18, Q: 1.5),
            new(Sine, 330, Gain: .35, Decay: .4, Attack: .1, Hold: .1, To: 1050, Glide: .16, Vibrato: 14, VibratoDepth: .01),
            .. Bell(88, .42, .3, .45),
        ]),
        Clip.Undo => Synth.Make(.5, -12, .1,
        [
            .. Marimba(79, 0, .8, .2, .2), .. Marimba(74, .08, .8, .2), .. Marimba(67, .16, .9, .3, -.2),
        ]),
        Clip.Left => Synth.Make(.8, -12, .15,
        [
            .. Bell(72, 0, .7, .35, .1), .. Bell(67, .16, .8, .6, -.1),
        ]),
        Clip.Ringing => Synth.Make(2.4, -13, .12,
        [
            .. Marimba(76, 0, .6), .. Marimba(81, .14, .6), .. Marimba(85, .28, .6),
            .. Marimba(76, .6, .6), .. Marimba(81, .74, .6), .. Bell(88, .88, .7, .7),
        ]),
        Clip.Notice => Synth.Make(.9, -12, .15,
        [
            .. Bell(79, 0, .6, .35, -.1), .. Bell(83, .1, .6, .35), .. Bell(86, .2, .8, .65, .1),
        ]),
        Clip.Drop => Synth.Make(.6, -17, .08,
        [
            new(Triangle, 440, Gain: .7, Decay: .1, Attack: .006, Hold: .06, Low: 1500),
            new(Triangle, 330, .2, .8, .2, .006, .1, Low: 1200),
        ]),
        Clip.Star => Synth.Make(.8, -14, .2,
        [
            .. Bell(88, 0, .6, .3, -.4), .. Bell(91, .05, .6, .3, -.1), .. Bell(96, .1, .7, .6, .3),
        ]),
        Clip.Pop => Synth.Make(.3, -11, .1,
        [
            new(Sine, 300, Decay: .1, To: 760, Glide: .02),
            new(Noise, 1, Gain: .15, Decay: .015, Attack: .0005, Band: 1500, Q: 1),
        ]),
        Clip.Whoosh => Synth.Make(.7, -16, .1,
        [
            new(Noise, 1, Decay: .35, Attack: .16, Band: 500, FilterTo: 2200, Sweep: .2, Q: 1.6),
        ]),
        Clip.Thunder => Synth.Make(1.4, -12, .2,
        [
            new(Noise, 1, Decay: .9, Attack: .12, Band: 110, Q: .8), new(Noise, 1, .3, .7, .7, .05, Band: 170, Q: .8, Seed: 3),
        ]),
        Clip.Bray => Synth.Make(1.4, -15, .08, [.. HeeHaw(0), .. HeeHaw(.6)]),
        Clip.Splat => Synth.Make(.5, -10, .08,
        [
            new(Noise, 1, Gain: .6, Decay: .2, Attack: .002, Band: 1800, FilterTo: 350, Sweep: .06, Q: 1.4),
            new(Sine, 190, Decay: .14, To: 70, Glide: .03),
        ]),
        Clip.Crack => Synth.Make(.5, -11, .08,
        [
            new(Noise, 1, Decay: .025, Attack: .0005, Band: 3200, Q: 2), new(Noise, 1, .04, .7, .03, .0005, Band: 2300, Q: 2, Seed: 5),
            new(Sine, 340, .1, .4, .14, To: 120, Glide: .04),
        ]),
        Clip.Boom => Synth.Make(1.4, -7, .2,
        [
            new(Sine, 130, Decay: .7, Attack: .002, To: 42, Glide: .08),
            new(Noise, 1, Gain: .7, Decay: .8, Attack: .002, Band: 1400, FilterTo: 130, Sweep: .15, Q: .7),
        ]),
        Clip.Slaps => Synth.Make(1, -9, .08, [.. Slap(0), .. Slap(.3), .. Slap(.6)]),
        Clip.Splash => Synth.Make(1.4, -12, .15,
        [
            new(Noise, 1, Decay: .7, Attack: .1, Hold: .3, Band: 900, FilterTo: 2800, Sweep: .3, Q: .8),
            new(Sine, 380, .5, .3, .08, To: 900, Glide: .03), new(Sine, 460, .75, .3, .08, To: 1100, Glide: .03),
        ]),
        Clip.Dice => Synth.Make(.6, -6, .1, Rattle(new(12))),
        Clip.Coins => Synth.Make(1.4, -13, .12, Shower(new(4))),
        Clip.Warning => Synth.Make(3, -11, .06, Ticking()),
        Clip.Cheer => Synth.Make(3, -10, .2, Crowd(new(8))),
        Clip.Tune => Synth.Make(Tune.Seconds, -15, .16, Tune.Layers(), loops: true),
        Clip.Laugh => Emoji(Voice(1100, .12, (79, 74), (77, 72), (76, 71), (74, 69))),
        Clip.Love => Emoji([.. Bell(77, 0, .7, .3, -.2), .. Bell(81, .09, .7, .3), .. Bell(89, .18, .8, .5, .2)]),
        Clip.Cool => Emoji([.. Marimba(50), .. Marimba(53, .14), .. Marimba(57, .21), .. Slap(.35)]),
        Clip.Sob => Emoji(Voice(1400, .24, (74, 67), (72, 65))),
        Clip.Grumble => Emoji(Voice(450, .16, (46, 41), (48, 40))),
        Clip.Gasp => Emoji(Voice(1900, .16, (64, 88))),
        Clip.Applause => Emoji([.. Slap(0), .. Slap(.11), .. Slap(.22), .. Slap(.33), .. Slap(.44)]),
        Clip.ThumbsUp => Emoji([.. Marimba(67), .. Marimba(74, .08), .. Marimba(79, .16)]),
        Clip.Plea => Emoji(Voice(2300, .2, (69, 72), (71, 79))),
        Clip.Party => Emoji([.. Brass(79, 0, .7, .04, .06), .. Brass(79, .12, .7, .04, .06), .. Brass(84, .24, .8, .16, .12)]),
        Clip.Snore => Emoji(
        [
            new(Noise, 1, Decay: .1, Attack: .3, Band: 260, FilterTo: 700, Sweep: .2, Q: 4),
            new(Sine, Note(81), .4, .6, .2, .05, .1, Note(69), .1),
        ]),
        Clip.Hum => Emoji(Voice(320, .2, (57, 57), (57, 64))),
        Clip.Raspberry => Emoji([new(Saw, 170, 0, 1, .1, .02, .35, 120, .2, Band: 700, Q: 1, Vibrato: 26, VibratoDepth: .4)]),
        Clip.Chuckle => Emoji(Voice(600, .1, (60, 56), (60, 56), (64, 58))),
        Clip.Wow => Emoji(Voice(800, .22, (62, 76), (76, 60))),
        Clip.Sigh => Emoji(Voice(1800, .45, (83, 62))),
        Clip.Kiss => Emoji(
        [
            new(Sine, 500, Decay: .05, Attack: .1, To: 1900, Glide: .1), new(Noise, 1, .14, .6, .04, .0005, Band: 2600, Q: 2),
        ]),
        Clip.Strength => Emoji([new(Sine, 150, To: 60, Glide: .04), .. Brass(55, .12, .6, .08, .1), .. Brass(62, .12, .6, .08, .1)]),
        Clip.Flame => Emoji(
        [
            new(Noise, 1, Decay: .4, Attack: .1, Band: 200, FilterTo: 900, Sweep: .15, Q: 1),
            .. Slap(.15), .. Slap(.21), .. Slap(.34),
        ]),
        Clip.Confetti => Emoji([.. Slap(0), .. Bell(96, .08, .5, .2, -.5), .. Bell(93, .15, .5, .2, .5), .. Bell(98, .22, .5, .3)]),
        _ => Synth.Make(.2, -11, .08, Marimba(StepNotes[clip - Clip.Step1], decay: .14)),
    };

    /// <summary>
    /// A struck bar: the note itself, an overtone that is gone after 28% of the decay, and a knock
    /// of noise of about 20 ms. Note 69 gives 440 Hz, 1729 Hz and noise around 1320 Hz. The note is
    /// also the seed, so different notes knock differently, but one note does so the same way each
    /// time.
    /// </summary>
    internal static Layer[] Marimba(int note, double at = 0, double gain = 1, double decay = .35, double pan = 0) =>
    [
        new(Sine, Note(note), at, gain, decay, Pan: pan),
        new(Sine, Note(note) * 3.93, at, gain * .22, decay * .28, Pan: pan),
        new(Noise, 1, at, gain * .1, .02, Band: Note(note) * 3, Q: 1.2, Pan: pan, Seed: note),
    ];

    /// <summary>
    /// The clang bends the first wave only at the stroke, which gives the metallic start. The
    /// second wave lies slightly off the octave, so the tone shimmers: for note 81 it is 1762.6 Hz
    /// instead of 1760.
    /// </summary>
    internal static Layer[] Bell(int note, double at, double gain, double decay, double pan = 0) =>
    [
        new(Sine, Note(note), at, gain, decay, Clang: 1.1, Pan: pan),
        new(Sine, Note(note) * 2.003, at, gain * .18, decay * .6, Pan: pan),
    ];

    static Layer[] Brass(int note, double at, double gain, double hold, double decay, double pan = 0)
    {
        // Two saws, 0.15% below and above the note, beat slowly against each other: at 440 Hz they
        // are 1.3 Hz apart. Each has half the gain and stands a quarter to one side, so pan should
        // stay within .75 either way. The low pass opens from 700 to 2600 Hz, which makes the
        // attack blare.
        var horn = new Layer(Saw, Note(note) * .9985, at, gain / 2, decay, .02, hold, Low: 700, FilterTo: 2600, Sweep: .06, Pan: pan - .25);
        return [horn, horn with { Pitch = Note(note) * 1.0015, Vibrato = 5.5, VibratoDepth = .004, Pan = pan + .25 }];
    }

    /// <summary>As long as its layers are.</summary>
    static short[] Emoji(Layer[] layers) =>
        Synth.Make(layers.Max(layer => layer.At + layer.Attack + layer.Hold + layer.Decay), -12, .08, layers);

    /// <summary>A small voice that glides from one note to another in each syllable.</summary>
    /// <param name="vowel">The pitch that the mouth lets through: an "o" is low, an "e" is high.</param>
    static Layer[] Voice(double vowel, double syllable, params (int From, int To)[] glides) =>
    [
        .. glides.Select((glide, index) => new Layer(
            Saw, Note(glide.From), index * syllable, 1, .1, .02, syllable / 2, Note(glide.To), syllable / 2, Band: vowel, Q: 1.5)),
    ];

    /// <summary>
    /// The high part rises for .25 s, and the low one starts just as it ends and falls for .35 s.
    /// The whole takes .6 s, which is why the bray sets its second call at .6. A vibrato this fast
    /// is heard as roughness rather than as a wavering pitch.
    /// </summary>
    static Layer[] HeeHaw(double at) =>
    [
        new(Saw, 620, at, .7, .08, .03, .14, 760, .08, Band: 1700, Q: 2, Vibrato: 28, VibratoDepth: .02),
        new(Saw, 270, at + .25, 1, .14, .03, .18, 200, .15, Band: 850, Q: 2, Vibrato: 34, VibratoDepth: .04),
    ];

    /// <summary>
    /// A burst of noise over a short falling thump. It is over after 71 ms, so claps .11 s apart
    /// don't run into each other.
    /// </summary>
    static Layer[] Slap(double at) =>
    [
        new(Noise, 1, at, 1, .06, .0005, Band: 1700, Q: .9), new(Sine, 260, at, .6, .07, .001, To: 130, Glide: .02),
    ];

    static IEnumerable<Layer> Ticking()
    {
        // Half a second apart at first, then a quarter from 2 s on, where the note rises too. The
        // last tick has died away before the clip's 3 seconds are over.
        foreach (double at in (double[])[0, .5, 1, 1.5, 2, 2.25, 2.5, 2.75])
        {
            yield return new(Triangle, Note(at < 2 ? 74 : 79), at, .7, .12, .003, Low: 2400);
            yield return new(Noise, 1, at, .1, .018, .0005, Band: 1800, Q: 1.5);
        }
    }

    /// <summary>First in the hand, then four bounces on the table.</summary>
    static IEnumerable<Layer> Rattle(Random chance)
    {
        // Gaps of 22 to 44 ms give between 10 and 19 knocks, all of them begun before the first
        // bounce at .42. Each draw moves the generator on, so adding, removing or reordering one
        // changes every later sound of the clip.
        for (double at = 0; at < .4; at += chance.In(.022, .044))
            yield return new(Noise, 1, at, chance.In(.16, .32), .028, .0004, Band: chance.In(1500, 3000), Q: 5, Seed: chance.Next());
        // The gaps shrink from 55 to 40 to 25 ms while the gains fall, as when a die comes to
        // rest.
        foreach (var (at, gain) in ((double, double)[])[(.42, 1), (.475, .75), (.515, .5), (.54, .32)])
        {
            // The noise is the click of the bounce, and the sine below it the thud of the table.
            yield return new(Noise, 1, at, .42 * gain, .035, .0004, Band: chance.In(1300, 1800), Q: 4, Seed: chance.Next());
            yield return new(Sine, 240, at, .4 * gain, .06, .001, To: 170, Glide: .02);
        }
    }

    static IEnumerable<Layer> Shower(Random chance)
    {
        const int coins = 26;
        // From about 1319 to 3136 Hz. Even the highest partial of a coin, 2.77 times its pitch,
        // stays well below half the sample rate.
        int[] notes = [88, 91, 93, 96, 98, 100, 103];
        for (int i = 0; i < coins; i++)
        {
            // The power below 1 crowds the coins together towards the end: the first gap is about
            // 70 ms, the last about 29, before the random shift. The last coin starts before .95 s
            // and so rings out within the clip's 1.4. Without the cast the division would give 0
            // for every coin.
            double at = .95 * Math.Pow((double)i / coins, .8) + chance.In(0, .02);
            // Coins that draw the same note are still slightly out of tune with each other, so
            // they are heard as several.
            double pitch = Note(notes[chance.Next(notes.Length)]) * chance.In(.997, 1.003);
            // The two copies below keep its time and place, so that the three waves blend into one
            // coin. Their ratios aren't whole numbers, which makes it sound like metal, and the
            // higher ones die sooner.
            var ring = new Layer(Sine, pitch, at, chance.In(.35, .75), .22, .001, Pan: chance.In(-.7, .7));
            yield return ring;
            yield return ring with { Pitch = pitch * 1.504, Gain = ring.Gain * .45, Decay = .12 };
            yield return ring with { Pitch = pitch * 2.77, Gain = ring.Gain * .12, Decay = .05 };
        }
    }

    static IEnumerable<Layer> Crowd(Random chance)
    {
        for (int voice = 0; voice < 34; voice++)
        {
            double pitch = chance.In(170, 500);
            // Each voice glides up around its own pitch, such as from 255 to 336 Hz for 300, with
            // its own start, vowel and place, so that they don't merge into one chord. The longest
            // would last 3.35 s and is cut by the end of the clip, where Synth.Make fades out.
            yield return new(Saw, pitch * .85, chance.In(0, .5), .16, chance.In(.9, 1.4), .25, chance.In(.7, 1.2), pitch * 1.12, .25,
                Band: chance.In(750, 1450), Q: 2.2, Vibrato: chance.In(4, 7), VibratoDepth: .02, Pan: chance.In(-.8, .8));
        }

        for (int clap = 0; clap < 110; clap++)
        {
            // The seed differs for each clap, as equal seeds would repeat the very same noise.
            yield return new(Noise, 1, chance.In(.1, 2.6), chance.In(.05, .12), .03, .001,
                Band: chance.In(900, 2000), Q: 1.8, Pan: chance.In(-.8, .8), Seed: 100 + clap);
        }

        // A soft bed that fills the gaps between the claps. Attack, hold and decay add up to 2.9
        // s, just within the clip.
        yield return new(Noise, 1, Gain: .1, Decay: 1.4, Attack: .5, Hold: 1, Band: 1100, Q: .6);
    }

    /// <summary>
    /// Reaches least but not most, and takes exactly one draw.
    /// </summary>
    static double In(this Random chance, double least, double most) => least + (most - least) * chance.NextDouble();
}
