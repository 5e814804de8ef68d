/*
 * Holds two filters to different standards. Names go through isBadName, which has to see through
 * disguises yet spare real names and words that merely contain a bad one. Lines at the table go
 * through two list checks that depend on exact spelling.
 */
namespace Game.Tests;

public class ProfanityfilterTests
{
    /// <summary>
    /// Among the disguises are repeated letters, digits for letters, Arabic vowel marks and an
    /// invisible character inside a word. "sextape" is caught while "sextant" passes, so a bare
    /// substring search would not do.
    /// </summary>
    [Theory]
    [InlineData(true, "Chutiya", "you CHUTIYA!", "what the FuUuck", "motherfucker", "sh1t happens", "so Sexy")]
    [InlineData(true, "Call  Girl", "moot", "GAAND ke dhakan")]
    [InlineData(true, "يا شرموطة", "أنت ياشرموطه", "شَرْمُــوط", "هذا ابن الكلب", "والقحبة", "se\u200Bx")]
    [InlineData(true, "sexgod", "XxSexGodxX", "iamgay", "callgirl99", "sextape", "gayass", "gayest", "lolgay")]
    [InlineData(false, "I live in Essex", "a sextant", "Gaya plays", "Gayle", "a moot point", "Hi Rand")]
    [InlineData(false, "Gayasuddin", "gayatri", "Gaydos", "Sagayaraj", "Sangay", "Tugay", "Mott", "FK Ajman", "Call girlfriend")]
    [InlineData(false, "Gandhi", "chutney", "Scunthorpe", "shiitake", "as if")]
    [InlineData(false, "كسبت اللعبة", "مكسور", "زبدة", "الكس", "دخول", "تكتيك", "ميكانيكي", "خراب", "السلام عليكم", "", "😄", "6 6 3")]
    public void In_names_bad_words_are_found_in_any_disguise_and_harmless_ones_pass(bool isRejected, params string[] names) =>
        Assert.All(names, name => Assert.Equal(isRejected, Profanityfilter.intance.isBadName(name)));

    /// <summary>
    /// Despite their names, both methods return true for a line that is to be rejected. Capitals
    /// count: "Randi" is rejected and "randi" is not.
    /// </summary>
    [Theory]
    [InlineData(true, "Randi", "FK", "call girl", "GAAND MEIN KIDA", "so sexy", "what the fuck", "are you gay?", "my call boy", "send sextapes")]
    [InlineData(false, "ho gayi", "hogay", "agay barho", "lag gaye", "Gayle", "Tugay", "I live in Essex", "i will call boyfriend")]
    [InlineData(false, "randi", "Hi Randi", "GAY", "So Sexy", "tatti", "shit happens", "خرا")]
    public void A_line_at_the_table_is_rejected_only_as_it_is_spelt_in_the_lists(bool isRejected, params string[] lines) =>
        Assert.All(lines, line => Assert.Equal(
            isRejected, Profanityfilter.intance.isThisStringClean(line) || Profanityfilter.intance.isThisStringCleanFromSexEtc(line)));
}
