using System.Globalization;
using System.Text;

namespace Wire;

/// <summary>
/// Finds bad words whatever their letter case, stretching or vowel marks. It compares whole words, so that a cocktail passes. Only the
/// blocked phrases count inside a word too, unless that is a known harmless one.
/// Both checks answer true for a text that must be rejected.
/// </summary>
public sealed class Profanityfilter
{
    const string lookalikes = "013$@أإآىة";
    const string plainLetters = "oiesaااايه";
    const string neverPartOfAWord = "fuck";

    /// <summary>Behind an article, a shorter Arabic word would be found in harmless ones.</summary>
    const int shortestWithPrefix = 4;

    public static readonly Profanityfilter intance = new();

    static readonly string[] arabicPrefixes = ["وال", "ال", "يا", "و"];

    readonly string[][] slangWords = listOf(
        "FK, Sixe Boii, Sixe Boyy, Sixe Boy, Sixe Boi, Sexi Boi, Sexi Boy, prostitute, Raand, Randi Baj, Lodu, JHAAT, chut, Gand",
        "Bhosadike, Bhen chod, Beti chod, Bhadhava, Chodu, Chutiya, Gaand, Gaandu, Saala kutta, Saali kutti, Tatti, Chinaal, Chudai khana",
        "Maderchod, Gaandfat, Ullu ke pathe, Gandu, Phudii",
        "shit, shitty, bullshit, bitch, bitches, bastard, asshole, assholes, cunt, dickhead, whore, slut, wanker, porn, nigger, faggot",
        "شرموط, شرموطة, قحبة, عاهرة, منيوك, متناك, عرص, خول, كس, كسمك, كسختك, طيز, طيزك, زب, زبي, نيك, سكس, خرا, ابن الكلب, يلعن");

    /// <summary>Insults when they stand alone; within a sentence they are names or ordinary words.</summary>
    readonly string[][] slangAlone = listOf("Rand, Randi, Lode, Gadha, Lauda, Hijra, Paad, Kamina, Moot, Lun");

    readonly string[][] blockedPhrases = listOf(
        "sex, sexy, sexual, sexting, call boy, call boys, call girl, call girls, lesbian, lesbians, gay, gays");

    static readonly string[] blockedInWords = ["sex", "gay", "lesbian", "callboy", "callgirl"];

    static readonly HashSet<string> harmlessWords =
    [
        .. ("essex sussex wessex middlesex unisex sextant sextants sextet sextets sexton sextuple sextuplet sextuplets sextillion "
            + "sexagenarian gaya gayan gayane gayathri gayatri gaye gayla gayle gaylene gaylord gaynor gayo ilgay olgay sangay tugay")
            .Split(' ').Select(squeezed),
    ];

    public bool isThisStringClean(string text)
    {
        string[] words = wordsOf(text);
        return slangWords.Any(phrase => holds(words, phrase)) || (words.Length == 1 && slangAlone.Any(phrase => holds(words, phrase)));
    }

    public bool isThisStringCleanFromSexEtc(string text)
    {
        string[] words = wordsOf(text);
        return blockedPhrases.Any(phrase => holds(words, phrase))
            || words.Select(squeezed).Any(word => word.Contains(neverPartOfAWord, StringComparison.Ordinal)
                || (!harmlessWords.Contains(word) && blockedInWords.Any(part => word.Contains(squeezed(part), StringComparison.Ordinal))));
    }

    static string[][] listOf(params string[] lines) => [.. lines.SelectMany(line => line.Split(',')).Select(wordsOf)];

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
