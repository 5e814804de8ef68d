/*
 * Checks the Arabic word list against the sources on disk: texts that SpokenTexts finds must have
 * an entry in ArabicDictionary, and the rows of the list must be well formed and free of
 * contradictions. The tests read files under the folder that holds the solution, so they need the
 * source tree and not just the built assemblies. Each of these tests turns its findings into
 * complaints and hands them to FailFor; one further test tries SpokenTexts itself on a small
 * made-up source.
 */
namespace Game.Tests;

public class WordListTests
{
    /// <summary>
    /// Added by hand to the search, because only the Game project is read for calls of Words.of.
    /// </summary>
    static readonly string[] KitsOwn =
        [KitWords.Close, KitWords.Back, KitWords.Less, KitWords.More, KitWords.Cut, KitWords.Copy, KitWords.Paste, KitWords.SelectAll];

    /// <summary>
    /// Compared exactly, so the blank at the end of "Legend Point Added " matters.
    /// </summary>
    static readonly string[] NamesNotSaid = ["Zozi Nuzo", "World Cup", "Reward Day", "Duplicate request", "Legend Point Added ", "All Social"];

    /// <summary>What the server's operator reads; chat and its word filter, never translated; countries, which only flags show.</summary>
    static readonly string[] NotForTheWordList =
    [
        "Hosting", "Storage", "Lines", "TypedCommands.cs", "Remarks.cs", "RoomRemarks.cs", "ResidentClubs.cs", "Flags.cs",
        "Profanityfilter.cs",
    ];

    /// <summary>
    /// Climbs from the folder of the running tests to the nearest one with the solution file; First
    /// throws if there is none.
    /// </summary>
    internal static string Root =>
        Up(new DirectoryInfo(AppContext.BaseDirectory)).First(folder => folder.GetFiles("Zozi.slnx").Length > 0).FullName;

    static IEnumerable<(string File, string[] Cells)> Rows =>
        from list in Read("Arabic.tsv")
        from row in list.Source.Split('\n', StringSplitOptions.RemoveEmptyEntries)
        select (list.File, row.Split('\t'));

    /// <summary>
    /// Files are chosen by the call they contain, but then searched whole. They are joined after
    /// the IsForPlayers filter and so are not subject to NotForTheWordList.
    /// </summary>
    static IEnumerable<(string File, string Source)> Troubles =>
        Read("*.cs", "Engine").Concat(Read("*.cs", "Start")).Where(code => code.Source.Contains("Log.Trouble("));

    [Fact]
    public void Every_text_has_an_Arabic_entry() => FailFor(
        SpokenTexts.InCode(Read("*.cs")).Concat(SpokenTexts.InViews(Read("*.axaml")))
            .Concat(KitsOwn.Select(text => (Text: text, File: "src/Kit")))
            .Where(found => !ArabicDictionary.has(found.Text))
            .Select(found => $"{found.File}: no Arabic entry for \"{found.Text}\""));

    [Fact]
    public void Every_sentence_of_client_and_server_has_an_Arabic_entry() => FailFor(
        from found in SpokenTexts.Sentences(Read("*.cs").Concat(Read("*.cs", "Server")).Where(IsForPlayers).Concat(Troubles))
        where !ArabicDictionary.has(found.Text) && !NamesNotSaid.Contains(found.Text)
        select $"{found.File}: no Arabic entry for \"{found.Text}\"");

    [Fact]
    public void No_text_has_two_translations() => FailFor(
        from row in Rows
        group row by row.Cells[0].Trim().ToLowerInvariant() into rows
        where rows.DistinctBy(row => row.Cells[^1]).Count() > 1
        select $"\"{rows.First().Cells[0]}\" is {string.Join(" but ", rows.Select(row => $"\"{row.Cells[^1]}\" in {row.File}"))}");

    [Fact]
    public void Every_entry_has_two_cells_with_the_same_places_for_values() => FailFor(
        from row in Rows
        where row.Cells is not [var english, { Length: > 0 } arabic] || !PlacesIn(english).SetEquals(PlacesIn(arabic))
        select $"{row.File}: the entry for \"{row.Cells[0]}\" is malformed");

    [Fact]
    public void Texts_are_found_behind_choices_members_parameters_and_events()
    {
        const string Source = """
            static class Label { public static void say(this Control label, string english) => label.Text = Words.of(english); }
            class Screen
            {
                const string title = "Joined " + "title";
                event Action<string> notice;
                string news(string mode) => mode switch { "quick" => "Fast", _ => answer["message"].Text ?? "Slow" };
                void tell(string text, string picture = "speech") => label.say(text);
                void start()
                {
                    notice += tell;
                    notice?.Invoke("Raised");
                    tell(kind == "coins" ? title : news("quick"), picture: "coin");
                    label.say($"Level {level}");
                    Log.Line("Not for players");
                }
            }
            """;
        // Ordinal order puts the dollar sign first. The interpolated text appears as written,
        // quotes included.
        Assert.Equal(
            ["$\"Level {level}\"", "Fast", "Joined title", "Raised", "Slow"],
            SpokenTexts.InCode([("Screen.cs", Source)]).Select(found => found.Text).Order(StringComparer.Ordinal));
    }

    /// <summary>
    /// Compares whole path segments, so an entry can name a folder or a file but not part of a
    /// name.
    /// </summary>
    static bool IsForPlayers((string File, string Source) code) =>
        !code.File.Split(Path.DirectorySeparatorChar).Intersect(NotForTheWordList).Any();

    static HashSet<string> PlacesIn(string text) => [.. SpokenTexts.Places().Matches(text).Select(place => place.Value)];

    /// <summary>
    /// Nearest folder first, which lets Root stop at the innermost match.
    /// </summary>
    static IEnumerable<DirectoryInfo> Up(DirectoryInfo? folder) => folder is null ? [] : Up(folder.Parent).Prepend(folder);

    /// <summary>
    /// Paths are given relative to Root, so that complaints are short and IsForPlayers sees no
    /// folders above the solution.
    /// </summary>
    static IEnumerable<(string File, string Source)> Read(string pattern, string project = "Game") =>
        Directory.EnumerateFiles(Path.Combine(Root, "src", project), pattern, SearchOption.AllDirectories)
            .Select(file => (Path.GetRelativePath(Root, file), File.ReadAllText(file)));

    /// <summary>
    /// Collects all complaints into one failure, sorted and without repeats, so one run shows
    /// everything that is missing.
    /// </summary>
    static void FailFor(IEnumerable<string> complaints)
    {
        if (complaints.Distinct().Order().ToList() is [_, ..] all)
            Assert.Fail("\n" + string.Join('\n', all));
    }
}
