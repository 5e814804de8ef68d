namespace Game;

/// <summary>
/// Arabic has a form of its own for three to ten of a thing, and for some words another up to ninety-nine. The word list marks what is
/// counted, "{0} [عملة]", and the number before it chooses the form.
/// </summary>
public static class Countedwords
{
    const char opens = '[';
    const char closes = ']';

    /// <summary>By the word for one thing, or a hundred.</summary>
    public static readonly IReadOnlyDictionary<string, (string fewForm, string manyForm)> table = new Dictionary<string, (string, string)>
    {
        ["عملة"] = ("عملات", "عملة"),
        ["جوهرة"] = ("جواهر", "جوهرة"),
        ["نقطة"] = ("نقاط", "نقطة"),
        ["نجمة"] = ("نجوم", "نجمة"),
        ["ثانية"] = ("ثوانٍ", "ثانية"),
        ["يوم"] = ("أيام", "يومًا"),
        ["شهر"] = ("أشهر", "شهرًا"),
        ["لاعب"] = ("لاعبين", "لاعبًا"),
        ["إعلان"] = ("إعلانات", "إعلانًا"),
    };

    /// <summary>Puts the right form in the place of each marked word.</summary>
    public static string agree(string text)
    {
        int start = text.IndexOf(opens);
        int end = start < 0 ? -1 : text.IndexOf(closes, start);
        if (end < 0 || !table.TryGetValue(text[(start + 1)..end], out var forms))
            return text;
        string word = (numberBefore(text, start) % 100) switch
        {
            >= 3 and <= 10 => forms.fewForm,
            >= 11 => forms.manyForm,
            _ => text[(start + 1)..end],
        };
        return text[..start] + word + agree(text[(end + 1)..]);
    }

    /// <summary>An amount in short, such as 5K, ends in a hundred, and a broken one counts like one.</summary>
    static int numberBefore(string text, int end)
    {
        string before = text[..end].TrimEnd(' ', '\n', Words.leftToRightMark[0]);
        int start = before.Length;
        while (start > 0 && char.IsAsciiDigit(before[start - 1]))
            start--;
        bool isBroken = start > 0 && before[start - 1] == '.';
        return !isBroken && int.TryParse(before[start..], out int number) ? number : 1;
    }
}
