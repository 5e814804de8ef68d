/*
 * Checks that an Arabic noun in square brackets takes the form its number calls for, and that the
 * embedded Arabic lists mark such nouns and use only words the table knows. The first test works
 * on finished texts, the second on the rows of the lists.
 */
using System.Text.RegularExpressions;

namespace Game.Tests;

public sealed partial class CountedwordsTests
{
    /// <summary>
    /// The last two digits decide for 105, which reads like 5, but 102 and 1,002 keep number and
    /// base word. A plain 2 vanishes into the dual, whose ending differs after a line break.
    /// Brackets without a number, such as a name, stay.
    /// </summary>
    [Theory]
    [InlineData("1 [يوم]", "1 يوم")]
    [InlineData("2 [يوم]", "يومين")]
    [InlineData("2\n[جوهرة]", "جوهرتان")]
    [InlineData("دفع 2 [جوهرة]", "دفع جوهرتين")]
    [InlineData("3 [يوم]", "3 أيام")]
    [InlineData("10 [جوهرة]", "10 جواهر")]
    [InlineData("11 [يوم]", "11 يومًا")]
    [InlineData("20 [جوهرة]", "20 جوهرة")]
    [InlineData("5000\n[عملة]", "5000\nعملة")]
    [InlineData("5K [عملة]", "5K عملة")]
    [InlineData("1.5 [شهر]", "1.5 شهر")]
    [InlineData("105 [نقطة] و3 [جوهرة]", "105 نقاط و3 جواهر")]
    [InlineData("102 [عملة]", "102 عملة")]
    [InlineData("1,002 [عملة]", "1,002 عملة")]
    [InlineData("2K [عملة]", "2K عملة")]
    [InlineData("[Omar] 5", "[Omar] 5")]
    [InlineData("[Omar]: 5 [جوهرة]", "[Omar]: 5 جواهر")]
    [InlineData("[Omar: 5 [جوهرة]", "[Omar: 5 جواهر")]
    public void The_number_chooses_the_form(string text, string read) => Assert.Equal(read, Countedwords.agree(text));

    [Fact]
    public void Every_counted_word_of_the_list_is_marked_and_known()
    {
        string[] forms = [.. Countedwords.table.SelectMany(word => (string[])[word.Key, word.Value.fewForm, word.Value.manyForm])];
        var faults =
            from row in Rows()
            let isUnmarked = Counted().Matches(row).Any(word => forms.Contains(word.Groups[1].Value))
            let isUnknown = Marked().Matches(row).Any(word => !Countedwords.table.ContainsKey(word.Groups[1].Value))
            where isUnmarked || isUnknown
            select row;
        Assert.Empty(faults);
    }

    static IEnumerable<string> Rows()
    {
        var game = typeof(Countedwords).Assembly;
        return game.GetManifestResourceNames().Where(name => name.EndsWith("Arabic.tsv", StringComparison.Ordinal)).SelectMany(name =>
        {
            using var list = new StreamReader(game.GetManifestResourceStream(name)!);
            return list.ReadToEnd().Split('\n');
        });
    }

    /// <summary>
    /// Finds a word right behind a placeholder. A marked word starts with a bracket, which \w does
    /// not match, so a hit from the table is an unmarked one.
    /// </summary>
    [GeneratedRegex(@"\{\d\} (\w+)")]
    private static partial Regex Counted();

    [GeneratedRegex(@"\t.*?\[(.*?)\]")]
    private static partial Regex Marked();
}
