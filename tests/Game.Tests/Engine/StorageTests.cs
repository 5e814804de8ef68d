/*
 * Checks what the game keeps on the disk: the log file, the folders for each server, the
 * preferences with their spare copy and secrets, and plain files that somebody else holds open.
 * Each test works in a temporary folder of its own. The preferences live in the current game loop:
 * a step writes them, and disposing the loop writes what is still owed. Open therefore makes a new
 * loop each time and so plays a new start of the game on the same folder.
 */
using System.Text;

namespace Game.Tests;

public sealed class StorageTests : IDisposable
{
    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("zozi-");

    public StorageTests()
    {
        Log.Output = TextWriter.Null;
        // Trouble is kept in the static log, so what an earlier test left there has to be taken
        // away first.
        _ = Log.TakeTrouble();
    }

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void The_log_file_tells_the_time_keeps_the_latest_lines_and_stays_small()
    {
        var time = new Microsoft.Extensions.Time.Testing.FakeTimeProvider(new DateTimeOffset(2026, 3, 1, 18, 0, 0, TimeSpan.Zero));
        var files = new DataFolder(_folder.FullName);
        using var log = new LogFile(files, time, TextWriter.Null);

        // Five million characters come from several threads at once. Only between 1 and 2.1
        // million bytes may remain in all files together, and the last line must be among them.
        Parallel.For(0, 500, _ => log.WriteLine(new string('x', 10_000)));
        log.WriteLine("the last");
        log.Flush();

        Assert.Equal("2026-03-01 18:00:00.000Z the last", File.ReadLines(files.PathOf("zozi.log")).Last());
        Assert.InRange(_folder.GetFiles().Sum(file => file.Length), 1_000_000, 2_100_000);
    }

    [Fact]
    public void What_features_tell_of_their_steps_is_kept_in_the_log_file_and_leaves_the_terminal_alone()
    {
        var files = new DataFolder(_folder.FullName);
        var terminal = new StringWriter();
        Log.Output = new LogFile(files, TimeProvider.System, terminal);

        // A note goes to the file only, whereas a line goes to both; the terminal therefore shows
        // one sentence and the file two.
        Log.Note("loading");
        Log.Line("The server can't be reached.");
        Log.Output.Flush();

        Assert.Equal("The server can't be reached.", terminal.ToString().Trim());
        Assert.Collection(
            File.ReadLines(files.PathOf("zozi.log")),
            line => Assert.EndsWith("Z loading", line),
            line => Assert.EndsWith("Z The server can't be reached.", line));
    }

    /// <summary>As the window of Windows does while somebody selects text in it.</summary>
    [Fact]
    public void A_console_that_stands_still_stops_neither_the_program_nor_its_log_file()
    {
        var files = new DataFolder(_folder.FullName);
        using var console = new StillConsole();
        using var log = new LogFile(files, TimeProvider.System, console);

        log.WriteLine("one");
        log.WriteLine("two");
        // The console still blocks here, so the text can reach the file only if writing it doesn't
        // wait for the console. The file may not exist yet, hence the empty array for null.
        Assert.True(SpinWait.SpinUntil(() => Encoding.UTF8.GetString(files.Read("zozi.log") ?? []).Contains("two"), 5000));
        // The console has to be let go before Flush, after which both lines are expected to have
        // arrived there in order.
        console.GoOn.Set();
        log.Flush();

        Assert.Equal($"one{console.NewLine}two{console.NewLine}", console.ToString());
    }

    [Theory]
    [InlineData("http://example.test:4580/a", "http://example.test:4581/a")]
    [InlineData("http://example.test:4580", "http://other.test:4580")]
    [InlineData("http://example.test:4580/a", "http://example.test:4580/b")]
    [InlineData("http://example.test:4580/a", "http://example.test:4580")]
    public void A_server_finds_its_own_keys_again_also_those_of_an_earlier_version_and_never_those_of_another(string first, string second)
    {
        string stem = Path.Combine(_folder.FullName, "player-1");
        DataFolder At(string server) => new ServerFolders(stem).Open(new(server));
        // This older folder name holds only host and port, so in the last two pairs it would fit
        // both servers. It belongs to the one that opens it first, and the second has to find
        // nothing.
        new DataFolder(stem + "-at-example.test-4580").Write("key", [1]);

        Assert.Equal([1], At(first).Read("key"));
        Assert.Null(At(second).Read("key"));
        At(second).Write("key", [2]);

        // A slash at the end makes no other server: the first still finds its 1, untouched by the
        // 2 of the second.
        Assert.Equal([1], At(first + "/").Read("key"));
        Assert.Equal([2], At(second).Read("key"));
    }

    [Fact]
    public void Values_are_on_the_disk_a_frame_later_and_secrets_not_in_the_clear()
    {
        var preferences = Open();
        preferences.SetText("name", "ليلى");
        preferences.SetInt("level", -1);
        preferences.SetReal("height", 812.5);
        preferences.SetSecret("token", "open-sesame");
        // One step has to be enough. The old loop is not disposed before the files are opened
        // again, just as after a crash.
        GameLoop.Current.Step();

        var afterCrash = Open();
        Assert.Equal(("ليلى", -1, 812.5), (afterCrash.GetText("name"), afterCrash.GetInt("level"), afterCrash.GetReal("height")));
        // The name is no number, so reading it as one gives the fallback of 7.
        Assert.Equal(("open-sesame", 7), (afterCrash.GetSecret("token"), afterCrash.GetInt("name", 7)));
        var files = _folder.GetFiles("*", SearchOption.AllDirectories);
        Assert.All(files, file => Assert.DoesNotContain("sesame", File.ReadAllText(file.FullName)));
    }

    [Theory]
    [InlineData("preferences.json", 7, "restored")]
    [InlineData("preferences*.json", 0, "fresh settings")]
    public void A_broken_file_is_said_and_its_copy_used(string broken, int level, string sentence)
    {
        Open().SetInt("level", 7);
        // Ends the first run before its files are touched, so that nothing is written over the
        // damage later.
        GameLoop.Current.Dispose();
        foreach (var file in _folder.GetFiles(broken))
            File.WriteAllText(file.FullName, "{\"level\":");

        Assert.Equal(level, Open().GetInt("level"));
        Assert.Contains(sentence, Log.TakeTrouble());
    }

    [Theory]
    [InlineData("preferences.json")]
    [InlineData("preferences.spare.json")]
    [InlineData("keys/*.xml")]
    public void Wherever_a_file_has_wrong_bytes_the_account_opens_and_the_values_are_there(string damaged)
    {
        var preferences = Open();
        preferences.SetInt("level", 7);
        preferences.SetSecret("deviceId", "open-sesame");
        GameLoop.Current.Dispose();
        // Single also makes sure that the pattern hits exactly one file; with none or several the
        // test would stop here.
        string file = _folder.GetFiles(damaged).Single().FullName;
        byte[] sound = File.ReadAllBytes(file);

        // Four bytes are overwritten at 0, 7, 14 and so on, each time in a fresh copy of the sound
        // file. The condition keeps the last stretch inside the array.
        for (int place = 0; place + 4 <= sound.Length; place += 7)
        {
            byte[] wrong = [.. sound];
            // A digit is an ordinary character in such files, so the damaged text can still be
            // readable and merely say something wrong.
            wrong.AsSpan(place, 4).Fill((byte)'5');
            File.WriteAllBytes(file, wrong);
            preferences = Open();

            // The place is part of both tuples only so that a failure tells where the damage was.
            Assert.Equal((place, "open-sesame", 7), (place, preferences.GetSecret("deviceId"), preferences.GetInt("level")));
            GameLoop.Current.Dispose();
        }
    }

    [Fact]
    public void A_file_of_an_earlier_version_has_no_sum_and_is_as_good()
    {
        File.WriteAllText(Path.Combine(_folder.FullName, "preferences.json"), """{"level":"7"}""");
        // The spare copy says 6, so the 7 proves that the main file was accepted without a sum.
        File.WriteAllText(Path.Combine(_folder.FullName, "preferences.spare.json"), """{"level":"6"}""");

        Assert.Equal(7, Open().GetInt("level"));
        Assert.Null(Log.TakeTrouble());
    }

    [Fact]
    public void A_disk_that_takes_nothing_is_said_once_and_values_last_for_the_run()
    {
        // A plain file stands where a folder would be needed, so "file/folder" can't be created.
        File.WriteAllText(Path.Combine(_folder.FullName, "file"), "");
        var preferences = Open("file/folder");
        preferences.SetSecret("token", "open-sesame");
        preferences.SetInt("level", 7);
        GameLoop.Current.Step();

        Assert.Equal(("open-sesame", 7), (preferences.GetSecret("token"), preferences.GetInt("level")));
        Assert.Contains("nothing is saved", Log.TakeTrouble());
        // Taking the trouble also clears it. Null shows that the two refused values led to one
        // message, not to a second.
        Assert.Null(Log.TakeTrouble());
    }

    [Fact]
    public void What_the_disk_refused_is_saved_at_the_end_if_it_has_recovered()
    {
        // A folder with the file's name keeps the preferences from being written until it is
        // deleted.
        var obstacle = _folder.CreateSubdirectory("preferences.json");
        Open().SetInt("level", 7);
        GameLoop.Current.Step();
        Assert.NotNull(Log.TakeTrouble());
        // GetFiles leaves folders out, so this says that the failed attempt left no half-written
        // file behind.
        Assert.Empty(_folder.GetFiles());

        obstacle.Delete();
        GameLoop.Current.Dispose();

        Assert.Equal(7, Open().GetInt("level"));
    }

    /// <summary>On Windows nobody else can then open, replace or delete it. Linux lets whoever likes replace and delete it.</summary>
    [Fact]
    public void A_file_that_a_virus_scanner_holds_for_a_moment_is_used_all_the_same()
    {
        var files = new DataFolder(_folder.FullName);
        (string Use, Func<bool> Work)[] uses =
        [
            ("write", () => files.Write("file", [1])),
            ("read", () => files.Read("file") is [1]),
            ("log", () => files.AppendToLog("file", "line")),
            ("delete", () => files.Delete("file")),
        ];
        files.Write("file", [0]);
        foreach (var (use, work) in uses)
        {
            var scanner = File.Open(files.PathOf("file"), FileMode.Open, FileAccess.Read, FileShare.None);
            // Lets go of the file after half a second, while the work is expected to be still
            // trying.
            using var end = new System.Threading.Timer(_ => scanner.Dispose(), null, dueTime: 500, Timeout.Infinite);

            Assert.Equal((use, true, null), (use, work(), Log.TakeTrouble()));
            // Where the lock doesn't hold the work up, it ends before the timer fires. The file
            // must be free before the next round opens it; disposing twice does no harm.
            scanner.Dispose();
        }
    }

    /// <summary>The sign-in looks at its files in each frame until it can read them.</summary>
    [Fact]
    public void One_that_stays_held_makes_the_game_wait_only_once()
    {
        var files = new DataFolder(_folder.FullName);
        files.Write("file", [1]);
        long start = Environment.TickCount64;
        using (File.Open(files.PathOf("file"), FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.All(Enumerable.Range(0, 20), _ => Assert.Null(files.Read("file")));

        Assert.Equal([1], files.Read("file"));
        // At least 2 seconds show that the first read did wait. If each of the 20 reads waited as
        // long, it would take 40 seconds and exceed the limit.
        Assert.InRange(Environment.TickCount64 - start, 2000, 30_000);
    }

    [Theory]
    [InlineData("../outside")]
    [InlineData("/etc/passwd")]
    public void No_name_leads_out_of_the_folder(string name) =>
        Assert.Throws<ArgumentException>(() => new DataFolder(_folder.FullName).Read(name));

    sealed class StillConsole : StringWriter
    {
        public ManualResetEventSlim GoOn { get; } = new();

        public override void WriteLine(string? value)
        {
            GoOn.Wait();
            base.WriteLine(value);
        }
    }

    /// <summary>
    /// Creating the loop makes it the current one, which AddForRun then uses, so the order of the
    /// two lines matters. An empty folder name means the test's folder itself.
    /// </summary>
    Preferences Open(string folder = "")
    {
        _ = new GameLoop(new GameThread(), TimeProvider.System) { KeepsWorkOnItsThread = true };
        return GameLoop.AddForRun(new Preferences(new DataFolder(Path.Combine(_folder.FullName, folder))));
    }
}
