using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Wire;

/// <summary>
/// All checks answer true for a text that must be rejected. A line at a table is rejected only if it is spelt as in the lists. In a name
/// bad words are found whatever their letter case, stretching or vowel marks, but as whole words, so that a cocktail passes.
/// </summary>
public sealed partial class Profanityfilter
{
    const string lookalikes = "013$@أإآىة";
    const string plainLetters = "oiesaااايه";
    const string neverPartOfAWord = "fuck";

    /// <summary>Gayatri, Gayasuddin and many more are called so.</summary>
    const string harmlessBeginning = "gaya";

    /// <summary>Behind an article, a shorter Arabic word would be found in harmless ones.</summary>
    const int shortestWithPrefix = 4;

    public static readonly Profanityfilter intance = new();

    static readonly string[] arabicPrefixes = ["وال", "ال", "يا", "و"];

    readonly string[] slangWords = textsIn(
        "Sixe Boii, Sixe Boyy, Sixe Boy, Sixe Boi, Sexi Boi, Sexi Boy, Call girl, call girl, prostitute, Raand, Randi Baj, Lodu, JHAAT",
        "chut, Chut ke dhakkan, Chut ke gulam, Chutiya, GAAND ke dhakan, GAAND MEIN KIDA, Gaand, Gaandu, Gaandfat, Gand, Gandu, Gannd",
        "Ganndd, Bhosadike, Bhen chod, Beti chod, Bhadhava, Chodu, Saala kutta, Saali kutti, Tatti, Chinaal, Chudai khana, Maderchod",
        "Ullu ke pathe, Phudii");

    static readonly string[] blockedInNames = ["sex", "gay", "lesbian", "callboy", "callgirl"];

    static readonly HashSet<string> harmlessWords =
    [
        .. ("essex sussex wessex middlesex unisex sextant sextants sextet sextets sexton sextuple sextuplet sextuplets sextillion "
            + "sexagenarian gaydos gaye gayla gayle gaylene gaylord gaynor gayo ilgay olgay sagayaraj sangay tugay turgay")
            .Split(' ').Select(squeezed),
    ];

    /// <summary>Insults when they stand alone; within a sentence they are names or ordinary words.</summary>
    readonly string[] slangAlone = textsIn("FK, Rand, Randi, Lode, Gadha, Lauda, Hijra, Paad, Kamina, Moot, Lun");

    readonly string[] neverInNames = textsIn(
        "sex, sexy, sexual, sexting, call boy, call boys, call girl, call girls, lesbian, lesbians, gay, gays, gayass",
        "shit, shitty, bullshit, bitch, bitches, bastard, asshole, assholes, cunt, dickhead, whore, slut, wanker, porn, nigger, faggot",
        "شرموط, شرموطة, قحبة, عاهرة, منيوك, متناك, عرص, خول, كس, كسمك, كسختك, طيز, طيزك, زب, زبي, نيك, سكس, خرا, ابن الكلب, يلعن");

    public bool isThisStringClean(string text) => slangWords.Contains(text) || slangAlone.Contains(text);

    public bool isThisStringCleanFromSexEtc(string text) => blockedPhrases().IsMatch(text);

    public bool isBadName(string text)
    {
        string[] words = wordsOf(text);
        return slangAlone.Contains(text.Trim(), StringComparer.OrdinalIgnoreCase)
            || slangWords.Concat(neverInNames).Any(phrase => holds(words, wordsOf(phrase)))
            || words.Select(squeezed).Any(isBlocked);
    }

    /// <summary>Within a word only what is hardly ever a part of another: "ho gayi" is everyday Hindi.</summary>
    [GeneratedRegex(@"fuck|\b(sex|lesbian|(gay|call boy|call girl)s?\b)")]
    private static partial Regex blockedPhrases();

    static bool isBlocked(string word) => word.Contains(neverPartOfAWord, StringComparison.Ordinal)
        || (!harmlessWords.Contains(word) && !word.StartsWith(harmlessBeginning, StringComparison.Ordinal)
            && blockedInNames.Any(part => word.Contains(squeezed(part), StringComparison.Ordinal)));

    static string[] textsIn(params string[] lines) => [.. lines.SelectMany(line => line.Split(", "))];

    static string[] wordsOf(string text)
    {
        var plain = new StringBuilder();
        foreach (char letter in text.ToLowerInvariant().Where(letter => !isOrnament(letter)))
        {
            int lookalike = lookalikes.IndexOf(letter);
            plain.Append(lookalike >= 0 ? plainLetters[lookalike] : char.IsLetter(letter) ? letter : ' ');
        }

        return plain.ToString().Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    static bool isOrnament(char letter) =>
        letter == 'ـ' || char.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.Format;

    static bool holds(string[] words, string[] phrase) => Enumerable.Range(0, Math.Max(0, words.Length - phrase.Length + 1))
        .Any(start => phrase.Index().All(bad => readsAs(words[start + bad.Index], bad.Item)));

    static bool readsAs(string word, string bad) => isStretched(word, bad) || (bad.Length >= shortestWithPrefix
        && arabicPrefixes.Any(prefix => word.StartsWith(prefix, StringComparison.Ordinal) && isStretched(word[prefix.Length..], bad)));

    static bool isStretched(string word, string bad) => word.Length >= bad.Length && squeezed(word) == squeezed(bad);

    static string squeezed(string word) => string.Concat(word.Where((letter, at) => at == 0 || letter != word[at - 1]));
}
