namespace Game.Tests;

/// <summary>
/// Many short lives, most of them with some trouble. What a player can do lies in <see cref="Deeds"/>, what befalls them in
/// <see cref="Troubles"/>, and what must hold in <see cref="Truths"/>: each is a list that takes another row.
/// ZOZI_LIVES=7,20-40 leads those lives alone, and tells all that is wrong, known or not; of a single one it shows every message.
/// ZOZI_LONG_RUN=1 leads thousands.
/// </summary>
public class LivesTests(ITestOutputHelper output)
{
    const int LivesATest = 10;

    /// <summary>One life in so many is led with a server of another make.</summary>
    const int LivesAPlainServer = 5;

    static readonly string? Chosen = Environment.GetEnvironmentVariable("ZOZI_LIVES");

    /// <summary>The first seed and the last one of each test.</summary>
    public static TheoryData<int, int> Seeds
    {
        get
        {
            int lives = Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 4000 : 300;
            var tests = new TheoryData<int, int>();
            if (Chosen is null)
                Add(1, lives);
            foreach (int[] range in (Chosen ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(ReadRange))
                Add(range[0], range[^1]);
            return tests;

            void Add(int first, int last)
            {
                for (; first <= last; first += LivesATest)
                    tests.Add(first, Math.Min(last, first + LivesATest - 1));
            }

            static int[] ReadRange(string range) => [.. range.Split('-').Select(int.Parse)];
        }
    }

    [AvaloniaTheory]
    [MemberData(nameof(Seeds))]
    public void Nothing_is_lost_and_nothing_outlasts_its_reason(int firstSeed, int lastSeed)
    {
        List<string> wrong = [];
        for (int seed = firstSeed; seed <= lastSeed; seed++)
        {
            using var game = new Testgame(seed) { HasPlainServer = seed % LivesAPlainServer == 0 };
            var life = new Life(game, seed);
            life.Lead();
            if (Chosen is not null)
                output.WriteLine(int.TryParse(Chosen, out _) ? life.StoryWithMessages : life.Story);
            if (life.Broken.Any(truth => Chosen is not null || !Truths.NotYet.Contains(truth)))
                wrong.Add(life.Story);
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
}
