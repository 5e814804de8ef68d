/*
 * Holds the fixed list of emojis, each with its name, sound and dance, and builds the keys that
 * choose among them. An emoji's place in the list is its number everywhere: in the message sent,
 * in the picture's name and in the callback of its key, so reordering the list changes what others
 * see. A dance is a pure function from seconds to a matrix, built mostly from wave, and keeps no
 * state between frames.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>One of the twenty emojis. Its dance gives the pose at a moment, about the middle of the picture.</summary>
public sealed record Emojikind(Func<string> name, Func<double, Matrix> dance, Clip sound, string? tag = null)
{
    const string amused = "amuzedemoji";
    const string tongue = "toungeemoji";

    /// <summary>By their numbers on the wire.</summary>
    public static readonly IReadOnlyList<Emojikind> all =
    [
        new(() => Words.of("Laughing"), giggle, Clip.Laugh),
        new(() => Words.of("In love"), throb, Clip.Love),
        new(() => Words.of("Cool"), sway, Clip.Cool),
        new(() => Words.of("Crying"), sob, Clip.Sob),
        new(() => Words.of("Angry"), tremble, Clip.Grumble),
        new(() => Words.of("Shocked"), tremble, Clip.Gasp),
        new(() => Words.of("Applause"), throb, Clip.Applause),
        new(() => Words.of("Thumbs up"), hop, Clip.ThumbsUp),
        new(() => Words.of("Please"), sob, Clip.Plea),
        new(() => Words.of("Party"), giggle, Clip.Party),
        new(() => Words.of("Sleepy"), breathe, Clip.Snore),
        new(() => Words.of("Thinking"), sway, Clip.Hum),
        new(() => Words.of("Tongue out"), giggle, Clip.Raspberry, tongue),
        new(() => Words.of("Mischief"), hop, Clip.Chuckle),
        new(() => Words.of("Amazed"), twirl, Clip.Wow, amused),
        new(() => Words.of("Rolling eyes"), sway, Clip.Sigh),
        new(() => Words.of("Kiss"), throb, Clip.Kiss),
        new(() => Words.of("Strong"), hop, Clip.Strength),
        new(() => Words.of("On fire"), flicker, Clip.Flame),
        new(() => Words.of("Confetti"), twirl, Clip.Confetti),
    ];

    /// <summary>
    /// The shorter time still suits twirl: after 1.5 s its turn is 1 - e^-7.5, or more than 99.9
    /// percent, complete.
    /// </summary>
    public double seconds => tag == amused ? 1.5 : 3;

    /// <summary>At the right side of the table it is turned to look at the board.</summary>
    public bool turnsRound => tag != tongue;

    /// <summary>A key for each emoji, for a chooser.</summary>
    public static IEnumerable<Key> keys(Action<int> chosen) => all.Select((kind, index) =>
    {
        var key = new Key { Classes = { "bare" }, Content = new Image { Source = Art.Picture($"emoji-{index}") } };
        key.say(AutomationProperties.NameProperty, kind.name);
        key.onTap(() => chosen(index), clicks: false);
        return key;
    });

    /// <summary>
    /// A sine with the given number of full swings a second. Taking its absolute value doubles the
    /// rhythm, so wave(time, 3) then gives six bumps a second.
    /// </summary>
    static double wave(double time, double beats) => Math.Sin(time * beats * Math.Tau);

    static Matrix giggle(double time) =>
        Matrix.CreateRotation(.22 * wave(time, 1.5)) * Matrix.CreateTranslation(0, -5 * Math.Abs(wave(time, 3)));

    /// <summary>
    /// The sixth power flattens the sine except near its peaks and makes it positive, so the size
    /// rests near .94 and jumps to 1.14 twice a second.
    /// </summary>
    static Matrix throb(double time)
    {
        double size = .94 + .2 * Math.Pow(wave(time, 1), 6);
        return Matrix.CreateScale(size, size);
    }

    static Matrix sway(double time) => Matrix.CreateRotation(.25 * wave(time, .8)) * Matrix.CreateTranslation(5 * wave(time, .8), 0);

    static Matrix sob(double time) =>
        Matrix.CreateScale(1, 1 - .08 * Math.Abs(wave(time, 2))) * Matrix.CreateTranslation(0, 3 * wave(time, 4));

    /// <summary>
    /// Halving the time slows the throb to one beat a second under the quick sideways shake.
    /// </summary>
    static Matrix tremble(double time) => throb(time / 2) * Matrix.CreateTranslation(3 * wave(time, 9), 0);

    static Matrix breathe(double time) =>
        Matrix.CreateScale(1 + .06 * wave(time, .6), 1 + .06 * wave(time, .6)) * Matrix.CreateRotation(.2);

    /// <summary>
    /// The two rhythms only meet again after 10 s, so the flame doesn't visibly repeat within its 3
    /// s.
    /// </summary>
    static Matrix flicker(double time) => Matrix.CreateSkew(.12 * wave(time, 2.3), 0) * Matrix.CreateScale(1, 1 + .08 * wave(time, 3.7));

    /// <summary>
    /// One full turn, fast at first: after .2 s it has done 1 - 1/e, about 63 percent of it.
    /// </summary>
    static Matrix twirl(double time) => Matrix.CreateRotation(Math.Tau * (1 - Math.Exp(-5 * time))) * throb(time);

    /// <summary>
    /// On the ground it is squashed to 1.08 wide and .88 high, 4 below the middle; at the top it is
    /// .96 by 1.04, 8 above. The scale comes before the shift, so the shift keeps its full length.
    /// </summary>
    static Matrix hop(double time)
    {
        double height = Math.Abs(wave(time, 1));
        return Matrix.CreateScale(1.08 - .12 * height, .88 + .16 * height) * Matrix.CreateTranslation(0, 4 - 12 * height);
    }
}
