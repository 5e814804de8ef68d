/*
 * Holds the English and Arabic lines from which RoomLife.LineOf picks one at random, before
 * string.Format puts the name in. A literal brace must therefore be doubled, and {0} is the only
 * placeholder that gets a value, though a line may do without it. The two lists needn't match in
 * length, but neither may be empty, or the pick throws.
 */
namespace Server;

/// <summary>What residents write in a club room. {0} is the name of whom they mean.</summary>
static class RoomRemarks
{
    public static readonly Remark Welcome = new(
        ["Welcome, {0}! 👋", "Hello {0}, come and sit with us", "{0}! Good to see you", "Hi {0}, the tea is still warm ☕"],
        ["أهلاً {0}! 👋", "مرحباً {0}، المكان مكانك", "{0}! سعدنا برؤيتك", "يا هلا {0}، الشاي ما زال ساخناً ☕"], []);

    /// <summary>
    /// For the first person in the room, when a resident comes in as the only one. Once both lines
    /// are among the remembered, LineOf picks from both again.
    /// </summary>
    public static readonly Remark FirstGuest = new(
        ["Hello, {0}! What a lovely room", "Is this your club, {0}? I like it"],
        ["مرحباً {0}! غرفة جميلة", "أهذا ناديك يا {0}؟ أعجبني"], []);

    /// <summary>
    /// {0} is a person who has taken a seat, not a resident.
    /// </summary>
    public static readonly Remark Seated = new(
        ["The stage is yours, {0} 🎤", "We're all ears, {0}", "Quiet, everybody, {0} has the mic"],
        ["الميكروفون لك يا {0} 🎤", "كلنا آذان يا {0}", "هدوء يا جماعة، الميكروفون مع {0}"], []);

    /// <summary>
    /// {0} is a humming resident other than the writer. While there is one, Chat praises one time
    /// in four.
    /// </summary>
    public static readonly Remark Praise = new(
        ["Sing that one again, {0}!", "{0}, what a voice 😍", "I know that tune, {0}!", "Bravo, {0} 👏", "{0} could hum all night"],
        ["مرة أخرى يا {0}!", "يا له من صوت يا {0} 😍", "أعرف هذا اللحن يا {0}!", "برافو يا {0} 👏", "لا نملّ من صوت {0}"], []);

    /// <summary>
    /// {0} is the giver. The line goes out through RoomGifts.Reply with the gift's form, not
    /// through Say.
    /// </summary>
    public static readonly Remark Thanks = new(
        ["For me? Thank you, {0}! 😊", "{0}, you made my evening", "How kind, {0} ❤️", "Thank you, {0}!"],
        ["لي أنا؟ شكراً يا {0}! 😊", "أسعدتني هديتك يا {0}", "هذا من لطفك يا {0} ❤️", "شكراً يا {0}!"], []);

    public static readonly Remark Nod = new(
        ["😄", "Well said!", "Tell us more, {0}", "I was just thinking that", "You fit right in here, {0}"],
        ["😄", "كلام جميل!", "نريد التفاصيل يا {0}", "كنت أفكر في الشيء نفسه", "مكانك بيننا يا {0}"], []);

    /// <summary>
    /// {0} can be anybody in the room but the writer, resident or person, so a line has to suit
    /// both.
    /// </summary>
    public static readonly Remark Chatter = new(
        [
            "Who plays a team game after this song?", "Three sixes in a row today. Three! 😭", "I lost one square before home",
            "Tea, anyone? ☕", "My grandmother beats me every time", "This is my favourite room", "Never leave a pawn in front of {0} 😂",
            "One more song, then I'll sleep", "Which dice do you play with, {0}?", "It's raining here. Perfect weather for a game",
            "I finally won a game of four 🏆", "{0}, you still owe me a rematch", "Red is my lucky colour", "Who is up next on the mic?",
            "The dice love {0} tonight", "I said one game. That was two hours ago", "Greetings from the balcony 🌙",
        ],
        [
            "من يلعب مباراة فرق بعد هذه الأغنية؟", "ثلاث ستات متتالية اليوم. ثلاث! 😭", "خسرت قبل البيت بخانة واحدة",
            "من يريد شاياً؟ ☕", "جدتي تهزمني كل مرة", "هذه غرفتي المفضلة", "لا تتركوا حجراً أمام {0} 😂",
            "أغنية أخيرة ثم أنام", "ما نردك المفضل يا {0}؟", "المطر ينزل عندنا. جو مثالي للعب",
            "أخيراً فزت بلعبة رباعية 🏆", "لي عندك جولة ثأر يا {0}", "الأحمر لون حظي", "من التالي على الميكروفون؟",
            "النرد يحب {0} الليلة", "قلت جولة واحدة. كان ذلك قبل ساعتين", "تحياتي من الشرفة 🌙",
        ], []);
}
