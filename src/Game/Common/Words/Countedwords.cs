using System.Globalization;

namespace Game;

/// <summary>
/// Arabic has a word of its own for two of a thing, a form for three to ten, and for some words another up to ninety-nine. The word list
/// marks what is counted, "{0} [عملة]", and the number before it chooses the form.
/// </summary>
public static class Countedwords
{
    const char opens = '[';
    const char closes = ']';
    const string aloneEnding = "ان";
    const string innerEnding = "ين";

    /// <summary>By the word for one thing, or a hundred. The word for two needs no number, and times have it as they stand in a sentence.</summary>
    public static readonly IReadOnlyDictionary<string, (string two, string fewForm, string manyForm)> table =
        new Dictionary<string, (string, string, string)>
        {
            ["عملة"] = ("عملتان", "عملات", "عملة"),
            ["جوهرة"] = ("جوهرتان", "جواهر", "جوهرة"),
            ["نقطة"] = ("نقطتان", "نقاط", "نقطة"),
            ["نجمة"] = ("نجمتان", "نجوم", "نجمة"),
            ["ثانية"] = ("ثانيتين", "ثوانٍ", "ثانية"),
            ["يوم"] = ("يومين", "أيام", "يومًا"),
            ["شهر"] = ("شهرين", "أشهر", "شهرًا"),
            ["ميل"] = ("ميلان", "أميال", "ميلًا"),
            ["لاعب"] = ("لاعبان", "لاعبين", "لاعبًا"),
            ["إعلان"] = ("إعلانان", "إعلانات", "إعلانًا"),
        };

    /// <summary>Puts the right form in the place of each marked word.</summary>
    public static string agree(string text)
    {
        int start = text.IndexOf(opens);
        int end = start < 0 ? -1 : text.IndexOf(closes, start);
        if (end < 0)
            return text;
        string word = text[(start + 1)..end];
        return table.TryGetValue(word, out var forms)
            ? counted(text[..start], word, forms) + agree(text[(end + 1)..])
            : text[..(start + 1)] + agree(text[(start + 1)..]);
    }

    static string counted(string before, string word, (string two, string fewForm, string manyForm) forms)
    {
        string withNumber = before.TrimEnd(' ', '\n', Words.leftToRightMark[0]);
        string sentence = withNumber.TrimEnd([.. "0123456789,."]);
        return amountOf(withNumber[sentence.Length..]) switch
        {
            2 => sentence + inSentence(sentence, forms.two),
            long amount => before + (amount % 100) switch
            {
                >= 3 and <= 10 => forms.fewForm,
                >= 11 => forms.manyForm,
                _ => word,
            },
        };
    }

    /// <summary>An amount in short, such as 5K, ends in a hundred, and a broken one counts like one.</summary>
    static long amountOf(string number) =>
        long.TryParse(number, NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out long amount) ? amount : 1;

    /// <summary>After another word, two of a thing end otherwise than alone.</summary>
    static string inSentence(string sentence, string two) =>
        char.IsLetter(sentence.TrimEnd().LastOrDefault()) && two.EndsWith(aloneEnding) ? two[..^aloneEnding.Length] + innerEnding : two;
}
