namespace Game;

/// <summary>The word list. Each feature keeps its rows beside its views, in a file Arabic.tsv: English, a tab, Arabic.</summary>
public static class ArabicDictionary
{
    static readonly Lazy<Dictionary<string, string>> letters = new(read);

    /// <summary>Capitals and blanks at the ends make no difference. A text without an entry stays as it is.</summary>
    public static string ChangeToArabic(string englishText) => letters.Value.GetValueOrDefault(englishText.Trim(' '), englishText);

    public static bool has(string englishText) => letters.Value.ContainsKey(englishText.Trim(' '));

    static Dictionary<string, string> read()
    {
        Dictionary<string, string> words = new(StringComparer.OrdinalIgnoreCase);
        var game = typeof(ArabicDictionary).Assembly;
        foreach (string list in game.GetManifestResourceNames().Where(name => name.EndsWith("Arabic.tsv", StringComparison.Ordinal)))
        {
            using var rows = new StreamReader(game.GetManifestResourceStream(list)!);
            while (rows.ReadLine() is { } row)
            {
                if (row.Replace("\\n", "\n").Split('\t') is [var english, var arabic])
                    words.TryAdd(english.Trim(' '), arabic);
            }
        }

        return words;
    }
}
