namespace Game.Tests;

public class ProfanityfilterTests
{
    [Theory]
    [InlineData(true, "Chutiya", "you CHUTIYA!", "what the FuUuck", "motherfucker", "sh1t happens", "so Sexy")]
    [InlineData(true, "Call  Girl", "moot", "GAAND ke dhakan")]
    [InlineData(true, "يا شرموطة", "أنت ياشرموطه", "شَرْمُــوط", "هذا ابن الكلب", "والقحبة", "se\u200Bx")]
    [InlineData(true, "sexgod", "XxSexGodxX", "iamgay", "callgirl99")]
    [InlineData(false, "I live in Essex", "a sextant", "Gaya plays", "Gayle", "a moot point", "Hi Rand")]
    [InlineData(false, "Gandhi", "chutney", "Scunthorpe", "shiitake", "as if")]
    [InlineData(false, "كسبت اللعبة", "مكسور", "زبدة", "الكس", "دخول", "تكتيك", "ميكانيكي", "خراب", "السلام عليكم", "", "😄", "6 6 3")]
    public void Bad_words_are_found_in_any_disguise_and_harmless_ones_pass(bool isRejected, params string[] lines) =>
        Assert.All(lines, line => Assert.Equal(
            isRejected, Profanityfilter.intance.isThisStringClean(line) || Profanityfilter.intance.isThisStringCleanFromSexEtc(line)));
}
