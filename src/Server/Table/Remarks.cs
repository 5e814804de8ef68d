/*
 * Holds what residents can say, show and throw, and picks the fitting Remark for a line or an
 * emoji. A Remark is only a set of choices: the caller selects the language and draws one entry.
 * Typed lines go through CuedBy, which searches the Answers table by whole words, and each public
 * method adds its own fallback for lines without a cue. The fixed occasions, such as Captor or
 * Farewell, are read directly as fields.
 */
namespace Server;

/// <summary>What a resident may do about one occasion. Lines and emojis are free; a gift needs somebody to throw it at.</summary>
sealed record Remark(string[] English, string[] Arabic, Emoji[] Emojis, params Gift[] Gifts);

/// <summary>The residents' repertoire. The six quick lines travel as keys, and each client shows them in its own language.</summary>
static class Remarks
{
    /// <summary>
    /// These keys serve both as lines to say and as cues in Answers, so a quick line from a player
    /// finds its answer like typed text does.
    /// </summary>
    const string Hello = "message1";
    const string GoodLuck = "message2";
    const string WellPlayed = "message3";
    const string Oops = "message4";
    const string HurryUp = "message5";
    const string Thanks = "message6";

    /// <summary>
    /// The keys are the same in both lists, so the greeting doesn't depend on the language chosen
    /// for the board.
    /// </summary>
    public static readonly Remark Opening = new([Hello, GoodLuck], [Hello, GoodLuck], []);

    public static readonly Remark Captor = new(
        [Oops, "Sorry, it was in my way 😄", "Back to the nest!", "Nothing personal"],
        [Oops, "آسف، كانت في طريقي 😄", "إلى القاعدة من جديد!", "لا تزعل مني"],
        [Emoji.Laughing, Emoji.Cool, Emoji.Tongue, Emoji.Mischief], Gift.Rose, Gift.Donkey);

    public static readonly Remark Victim = new(
        [WellPlayed, "Nooo, not that one!", "I will remember this", "Why always me?"],
        [WellPlayed, "لااا، إلا هذه!", "لن أنساها لك", "لماذا أنا دائمًا؟"],
        [Emoji.Crying, Emoji.Angry, Emoji.Shocked], Gift.Tomato, Gift.Egg, Gift.Slipper, Gift.Bomb);

    public static readonly Remark Ahead = new(
        ["The dice like me tonight", "Catch me if you can", "Tea, anyone? ☕"],
        ["النرد معي الليلة", "الحقني إن استطعت", "من يريد شايًا؟ ☕"],
        [Emoji.Cool, Emoji.Party, Emoji.Strong, Emoji.Fire], Gift.Rose);

    public static readonly Remark Behind = new(
        ["Yalla, roll a six! 😄", "Who took all my sixes?", "It isn't over yet"],
        ["يلا، نريد ستة! 😄", "من أخذ كل الستات؟", "اللعبة لم تنتهِ بعد"],
        [Emoji.Please, Emoji.Thinking, Emoji.RollingEyes], Gift.Cloud, Gift.Bucket);

    public static readonly Remark Dozing = new([HurryUp, "Still there?"], [HurryUp, "هل ما زلت هنا؟"], [Emoji.Sleepy]);

    public static readonly Remark Farewell = new(["Oh, gone already?", "Bye 👋"], ["رحل بهذه السرعة؟", "مع السلامة 👋"], [Emoji.Shocked]);

    /// <summary>
    /// The answer to a rose; the other gifts are answered with Pelted.
    /// </summary>
    public static readonly Remark Flattered = new(
        [Thanks, "For me? How kind 😊"], [Thanks, "لي أنا؟ هذا من لطفك 😊"], [Emoji.InLove, Emoji.Kiss], Gift.Rose);

    public static readonly Remark Pelted = new(
        ["Hey! 😂", "What did I do?", "Just you wait"], ["ما هذا! 😂", "ماذا فعلت لك؟", "سأردّها لك"],
        [Emoji.Angry, Emoji.Shocked, Emoji.Crying], Gift.Tomato, Gift.Egg, Gift.Bucket, Gift.Slipper, Gift.Cloud);

    /// <summary>
    /// The lines promise a board, but nothing here opens one: AnswerInPrivate only returns the
    /// remark.
    /// </summary>
    public static readonly Remark Challenge = new(
        ["Gladly! I'm opening a board 🎲", "Yes! My invitation is coming"], ["بكل سرور! سأفتح طاولة 🎲", "نعم! دعوتي في الطريق"], []);

    /// <summary>
    /// SpokenAnswerTo may return its fallback unfiltered, so no quick line belongs in here.
    /// </summary>
    static readonly Remark Chatty = new(
        ["Nice to hear from you! Shall we play?", "Say \"play\", and I'll open a board 🎲", "😄 Do you want to play?"],
        ["سعدت برسالتك! هل نلعب؟", "كلمة «نلعب» تكفي لأفتح طاولة 🎲", "😄 هل نلعب جولة؟"], []);

    /// <summary>
    /// These are looked for before the Answers table, so "Hi, want to play?" gets the challenge and
    /// not a greeting.
    /// </summary>
    static readonly string[] WishesToPlay = ["play", "game", "yes", "rematch", "نلعب", "لعبة", "نعم"];

    static readonly Remark Unsure = new(
        ["Good question 🤔", "Ask the dice!", "We'll soon see"], ["سؤال وجيه 🤔", "اسأل النرد!", "سنرى بعد قليل"], []);

    static readonly Remark Nod = new(
        ["😄", "If you say so!", "Let the dice decide", "I'm watching my pawns 👀"],
        ["😄", "كما تقول!", "النرد يحكم بيننا", "عيني على قطعي 👀"], []);

    /// <summary>The first row with a cue among the words of a line answers it.</summary>
    static readonly (string[] Cues, Remark Answer)[] Answers =
    [
        (["how are you", "كيف حالك", "كيفك", "شلونك"], new(["Very well, and you?"], ["بخير الحمد لله، وأنت؟"], [])),
        (["salam", "السلام"], new(["Wa alaikum salam!"], ["وعليكم السلام!"], [])),
        ([Hello, "hi", "hello", "hey", "مرحبا", "هلا", "أهلا", "اهلا", "سلام"], new([Hello, "Hi there 👋"], [Hello, "يا هلا 👋"], [])),
        ([GoodLuck, "luck", "gl", "بالتوفيق"], new([GoodLuck, Thanks], [GoodLuck, Thanks], [])),
        ([WellPlayed, "nice", "gg", "bravo", "well played", "أحسنت", "برافو"], new([Thanks, "You too!"], [Thanks, "وأنت كذلك!"], [])),
        ([Oops, "sorry", "oops", "آسف", "اسف"], new(["It happens 😄", "No hard feelings"], ["تحصل 😄", "ولا يهمك"], [])),
        ([HurryUp, "hurry", "faster", "بسرعة", "يلا"], new(["Thinking, thinking…", "Patience 😄"], ["أفكّر، أفكّر…", "الصبر جميل 😄"], [])),
        ([Thanks, "thanks", "thank", "شكرا"], new(["You're welcome", "😊"], ["العفو", "😊"], [])),
        (["bye", "مع السلامة"], new(["Stay for one more! 👋"], ["ابقَ لجولة أخرى! 👋"], [])),
    ];

    /// <summary>
    /// The whole line has to equal a key, case included; a key inside a longer text doesn't make it
    /// a quick line.
    /// </summary>
    public static bool IsQuickLine(string line) => line is Hello or GoodLuck or WellPlayed or Oops or HurryUp or Thanks;

    /// <summary>
    /// One letter in the range is enough, so a mixed line counts as Arabic. Arabic digits and the
    /// question mark ؟ lie outside the range and don't count.
    /// </summary>
    public static bool IsArabic(string line) => line.Any(letter => letter is >= '\u0621' and <= '\u064A');

    /// <summary>
    /// The line must not be empty, because its last character is read when no cue fits. "Really?"
    /// has no cue and gets Unsure, "Really" gets Nod, and so does "Really? " with a space at its
    /// end.
    /// </summary>
    public static Remark AnswerTo(string line) => CuedBy(line) ?? (line[^1] is '?' or '؟' ? Unsure : Nod);

    /// <summary>Away from a board there are no quick lines, and no pawns to talk about.</summary>
    public static Remark AnswerInPrivate(string line) => Holds(line, WishesToPlay) ? Challenge : SpokenAnswerTo(line, Chatty);

    /// <summary>In plain words, for places that know no quick lines.</summary>
    public static Remark SpokenAnswerTo(string line, Remark otherwise)
    {
        // Quick lines are taken out of the answer. For "good luck" the cue "luck" finds a row that
        // holds nothing but quick lines, so none is left and the fallback is returned instead. The
        // English list decides for both languages, so the two must keep or lose their plain lines
        // together.
        var cued = CuedBy(line) ?? otherwise;
        var spoken = new Remark([.. cued.English.Where(IsSpoken)], [.. cued.Arabic.Where(IsSpoken)], []);
        return spoken.English.Length > 0 ? spoken : otherwise;

        static bool IsSpoken(string answer) => !IsQuickLine(answer);
    }

    /// <summary>
    /// There are no lines, so ResidentTalk can only show an emoji. The default case repeats the one
    /// received: Kiss gives Kiss, ThumbsUp or Applause, while ThumbsUp stands twice among its three
    /// choices and comes up two times in three.
    /// </summary>
    public static Remark AnswerTo(Emoji emoji) => new([], [], emoji switch
    {
        Emoji.Crying or Emoji.Angry or Emoji.Shocked or Emoji.RollingEyes => [Emoji.Please, Emoji.Tongue, Emoji.Strong],
        Emoji.Cool or Emoji.Tongue or Emoji.Mischief or Emoji.Sleepy => [Emoji.RollingEyes, Emoji.Laughing, Emoji.Mischief],
        _ => [emoji, Emoji.ThumbsUp, Emoji.Applause],
    });

    /// <summary>
    /// Without a match the default row has a null Answer, which callers replace with ??. The order
    /// of the rows decides between several cues: "Hello, how are you" is answered by the first row,
    /// not by the greeting.
    /// </summary>
    static Remark? CuedBy(string line) => Answers.FirstOrDefault(row => Holds(line, row.Cues)).Answer;

    static bool Holds(string line, string[] cues)
    {
        // Everything but letters and digits becomes a space, and the padding lets a cue match at
        // either end. "Hi!" contains " hi ", but "this" doesn't. Cues must therefore be lower
        // case, without punctuation, and with single spaces between words; digits are kept so that
        // keys such as "message1" still match.
        string words = $" {string.Concat(line.ToLowerInvariant().Select(letter => char.IsLetterOrDigit(letter) ? letter : ' '))} ";
        return cues.Any(cue => words.Contains($" {cue} ", StringComparison.Ordinal));
    }
}
