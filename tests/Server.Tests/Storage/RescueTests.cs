/*
 * Damages the database file, its log or its copy of the day before in many ways and checks which
 * names and coins a server started on them still tells. A test takes bytes from the shared
 * FortyPlayers, damages its own array, lays the files down with Leave and opens them with Start,
 * which returns what the server knows. Leave empties the folder first, so a damaged log has to be
 * written after it. Messages of the opening gather in _log, which some tests read to learn whether
 * a rescue took place.
 */
using System.Text;

namespace Server.Tests;

/// <summary>
/// The fixture is one object for all tests here, while xUnit makes a new instance of this class for
/// each test case. So folder and log start empty, but the fixture's arrays must be copied before a
/// byte is changed, or later cases would start from damaged data.
/// </summary>
public sealed class RescueTests(FortyPlayers players) : IClassFixture<FortyPlayers>, IDisposable
{
    const int PageSize = 4096;
    const int WrongBytes = 16;
    const int HeaderSize = 100;

    readonly string _folder = Directory.CreateTempSubdirectory("zozi-").FullName;
    readonly List<string> _log = [];

    /// <summary>
    /// The full path. Inside this class the bare name means this string, so the type has to be
    /// written as Storage.Database.
    /// </summary>
    string Database => Path.Combine(_folder, GameServer.DatabaseFile);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whichever_page_of_a_table_or_an_index_has_wrong_bytes_all_players_keep_name_and_coins(bool hasCopy)
    {
        for (int page = 0; page < players.Database.Length / PageSize; page++)
        {
            byte[] damaged = [.. players.Database];
            // The place moves on by 97 bytes with each page, so that different parts of pages are
            // hit: page 1 at 97, page 43 at 4171 % 4080 = 91. The remainder keeps all 16 bytes
            // within the page.
            int place = page * 97 % (PageSize - WrongBytes);
            damaged.AsSpan((page * PageSize) + place, WrongBytes).Fill(0x5A);
            Leave(damaged, hasCopy ? players.Copy : null);

            // The page number stands on both sides only so that a failure tells which page it was.
            Assert.Equal([$"page {page}", .. players.Names], [$"page {page}", .. Start()]);
        }
    }

    /// <summary>There stands where the page's rows are, or the pages below it. What else is left on it can be older than what lies there.</summary>
    [Fact]
    public void Nor_do_wrong_bytes_at_the_beginning_of_a_page()
    {
        // Page 0 is left out because it begins with the header of the file, which has a test of
        // its own.
        for (int page = 1; page < players.Database.Length / PageSize; page++)
        {
            byte[] damaged = [.. players.Database];
            damaged.AsSpan(page * PageSize, WrongBytes).Fill(0x5A);
            Leave(damaged, copy: null);

            Assert.Equal([$"page {page}", .. players.Names], [$"page {page}", .. Start()]);
        }
    }

    /// <summary>There stand id, name and device. The copy doesn't know the player yet, but records do.</summary>
    [Fact]
    public void Nor_does_one_wrong_bit_beside_a_new_players_record()
    {
        const int BesideRecord = 106;
        const int Step = 3;
        string name = players.Names[^1].Split(' ')[0];
        int inRecord = players.Database.AsSpan().IndexOf(Encoding.UTF8.GetBytes($"\"Username\":\"{name}\""));
        // The search goes backwards from the name to the nearest beginning of a record, as the
        // name stands somewhere inside it. The bytes before that beginning are the ones to be hit.
        int record = players.Database.AsSpan(0, inRecord).LastIndexOf("{\"Id\""u8);
        // From 106 bytes before the record up to the last byte before it, in steps of 3, which
        // makes 36 places. The record itself stays whole.
        for (int place = record - BesideRecord; place < record; place += Step)
        {
            byte[] damaged = [.. players.Database];
            damaged[place] ^= 1;
            Leave(damaged, players.Copy);

            Assert.Equal([$"place {place}", .. players.Names], [$"place {place}", .. Start()]);
        }
    }

    /// <summary>It is on the first page and wherever such a text stands.</summary>
    [Theory]
    [InlineData(0x00)]
    [InlineData(0x5A)]
    public void Nor_does_the_loss_of_a_whole_page_that_tells_what_the_tables_are(byte filling)
    {
        for (int page = 0; page < players.Database.Length / PageSize; page++)
        {
            byte[] damaged = [.. players.Database];
            var lost = damaged.AsSpan(page * PageSize, PageSize);
            // The first page is lost in any case. Others count only if a table's definition can be
            // read on them, and the rest are skipped.
            if (page > 0 && lost.IndexOf("CREATE TABLE"u8) < 0)
                continue;
            lost.Fill(filling);
            Leave(damaged, copy: null);

            Assert.Equal([$"page {page}", .. players.Names], [$"page {page}", .. Start()]);
        }
    }

    [Fact]
    public void Nor_does_a_wrong_byte_in_the_header()
    {
        // Each of the 100 bytes with which an SQLite file begins is replaced alone, so one field
        // at a time is wrong.
        for (int place = 0; place < HeaderSize; place++)
        {
            byte[] damaged = [.. players.Database];
            damaged[place] = 0x5A;
            Leave(damaged, copy: null);

            Assert.Equal([$"place {place}", .. players.Names], [$"place {place}", .. Start()]);
        }
    }

    [Fact]
    public void Nor_do_wrong_bytes_in_the_log_of_a_killed_server_cost_anybody_anything()
    {
        var (database, log) = players.WhenKilled;
        // The first place, 16, lies in the 32 bytes that head an SQLite log, where its salts and
        // checksums stand. About forty places are spread over the rest.
        for (int place = WrongBytes; place < log.Length; place += log.Length / 40)
        {
            Leave(database, players.Copy);
            byte[] damaged = [.. log];
            damaged.AsSpan(place, WrongBytes).Fill(0x5A);
            File.WriteAllBytes($"{Database}-wal", damaged);

            Assert.Equal([$"place {place}", .. players.Names], [$"place {place}", .. Start()]);
        }
    }

    /// <summary>Such a page looks to SQLite as if an earlier log had left it behind, and all that follows too.</summary>
    [Fact]
    public void Nor_does_a_wrong_bit_by_which_a_page_no_longer_belongs_to_the_log()
    {
        // In the log each page follows a head of 24 bytes.
        const int FrameSize = PageSize + 24;
        // The log's own head takes 32 bytes, and a frame's salt begins 8 bytes into the frame: 32
        // + 8 = 40. SQLite only accepts frames whose salt equals that of the log.
        const int FirstMark = 40;
        var (database, log) = players.WhenKilled;
        // The step is a whole number of frames, so the same field is hit in about eight of them.
        // With fewer than eight frames in the log the step would be zero and the loop endless.
        for (int place = FirstMark; place < log.Length; place += log.Length / FrameSize / 8 * FrameSize)
        {
            Leave(database, players.Copy);
            byte[] damaged = [.. log];
            damaged[place] ^= 1;
            File.WriteAllBytes($"{Database}-wal", damaged);

            Assert.Equal([$"place {place}", .. players.Names], [$"place {place}", .. Start()]);
        }
    }

    /// <summary>Linux has a file that fails when it is read, like one on a bad place of the disk.</summary>
    [Fact]
    public void Nor_does_a_log_that_cannot_be_read()
    {
        const string Unreadable = "/sys/class/net/lo/speed";
        Assert.SkipUnless(File.Exists(Unreadable), "Only Linux has such a file.");
        Leave(players.Database, players.Copy);
        File.CreateSymbolicLink($"{Database}-wal", Unreadable);

        Assert.Equal(players.Names, Start());
    }

    /// <summary>
    /// No length means that there is no file at all, 0 an empty one, and the last case keeps the
    /// first twenty pages.
    /// </summary>
    [Theory]
    [InlineData(null, "missing")]
    [InlineData(0, "broken")]
    [InlineData(20 * PageSize, "broken")]
    public void Of_a_file_that_is_gone_or_cut_off_the_copy_brings_back_yesterday(int? length, string state)
    {
        Leave(length is { } rest ? players.Database[..rest] : null, players.Copy);

        string[] names = Start();
        // Only the first twenty are compared, since the copy is of the day before and needn't hold
        // what came later.
        Assert.Equal(players.Names[..20], names[..20]);
        Assert.Contains(state, Assert.Single(_log));

        // The second start finds what the first one left. It must tell the same and log nothing,
        // which shows that the rescue was written down and isn't done again.
        _log.Clear();
        Assert.Equal(names, Start());
        Assert.Empty(_log);
    }

    [Theory]
    [InlineData(.6, false)]
    [InlineData(.003, false)]
    [InlineData(1, true)]
    public void A_copy_that_is_broken_too_takes_nothing_from_what_the_file_still_holds(double rest, bool isWrong)
    {
        byte[] copy = players.Copy[..(int)(players.Copy.Length * rest)];
        // From byte 0 on every 409th byte is wrong, about ten on each page, so no page of the copy
        // stays whole.
        for (int place = 0; isWrong && place < copy.Length; place += PageSize / 10)
            copy[place] = 0x5A;
        byte[] database = players.Database[..(players.Database.Length * 6 / 10)];
        Leave(database, copy: null);
        // What the cut file gives without any copy is the measure. With the broken copy beside it
        // the result must be the same.
        string[] names = Start();
        Leave(database, copy);

        Assert.Equal(names, Start());
    }

    [Fact]
    public void If_nothing_but_a_damaged_copy_is_left_all_of_yesterdays_players_are_back()
    {
        for (int page = 0; page < players.Copy.Length / PageSize; page += 4)
        {
            byte[] copy = [.. players.Copy];
            copy.AsSpan((page * PageSize) + (page * 97 % (PageSize - WrongBytes)), WrongBytes).Clear();
            Leave(database: null, copy);

            Assert.Equal([$"page {page}", .. players.Names[..20]], [$"page {page}", .. Start()[..20]]);
        }
    }

    /// <summary>To SQLite such a copy is sound.</summary>
    [Fact]
    public void Records_that_make_no_sense_in_the_copy_lock_nobody_out()
    {
        byte[] copy = [.. players.Copy];
        // Each opening brace before a quote becomes a Z. Lengths stay as they were, so only the
        // records inside the rows are unreadable and not the file's structure.
        for (int at = 0; copy.AsSpan(at).IndexOf("{\""u8) is >= 0 and var next; at += next + 1)
            copy[at + next] = (byte)'Z';
        Leave(database: null, copy);

        string[] names = Start();

        Assert.Equal(players.Names[..20], names[..20]);
        _log.Clear();
        Assert.Equal(names, Start());
        Assert.Empty(_log);
    }

    /// <summary>As when a large place on the disk can't be read. The rows of different tables can look alike, and like an index.</summary>
    [Fact]
    public void Of_a_file_that_lacks_many_pages_each_account_that_is_there_is_saved_and_no_table_gets_rows_of_another()
    {
        const int Lost = 50;
        Leave(players.Database, copy: null);
        var (filled, names) = Look();

        // The gap of 50 pages moves on by 12, so neighbouring gaps overlap. It starts behind page
        // 0, which is kept.
        for (int page = 1; page + Lost < players.Database.Length / PageSize; page += Lost / 4)
        {
            byte[] damaged = [.. players.Database];
            damaged.AsSpan(page * PageSize, Lost * PageSize).Clear();
            Leave(damaged, players.Copy);
            var (filledNow, namesNow) = Look();

            // A table that was empty in the whole file must still be empty. Rows in it could only
            // come from another table.
            Assert.Equal([$"page {page}"], [$"page {page}", .. filledNow.Except(filled)]);
            // Only accounts whose record can still be found in the damaged bytes are demanded, as
            // the others may be gone with their pages.
            Assert.Empty(names.FindAll(name => damaged.AsSpan().IndexOf(Encoding.UTF8.GetBytes($"\"Username\":\"{name}\"")) > 0).Except(namesNow));
        }

        (List<string> FilledTables, List<string> Names) Look()
        {
            using var database = Storage.Database.Open(Database, _log.Add);
            var tables = Texts("SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite%'");
            return (tables.FindAll(table => database.Number($"SELECT count(*) FROM {table}") > 0), Texts("SELECT username FROM accounts"));

            List<string> Texts(string query) => database.Query(query, row => row.GetString(0));
        }
    }

    /// <summary>What is written together lies together, and is lost together.</summary>
    [Fact]
    public void A_player_whose_record_and_ledger_are_both_lost_gets_what_the_sums_of_each_day_tell()
    {
        Leave(players.Database, copy: null);
        using (var database = Storage.Database.Open(Database, _log.Add))
        {
            // The file stays sound for SQLite, but no account has a usable record and only every
            // third ledger entry is left. The block closes the database before Start opens it
            // again.
            database.Execute("UPDATE accounts SET record = ' {}'");
            database.Execute("DELETE FROM ledger WHERE number % 3 > 0");
        }

        Assert.Equal(players.Names, Start());
    }

    /// <summary>To its players it would be another server.</summary>
    [Fact]
    public void Nor_do_wrong_bytes_cost_the_server_its_own_key()
    {
        // The text searched for has 17 bytes, so the damage begins 13 bytes into what follows it.
        const int BehindTitle = 30;
        Leave(players.Database, players.Copy);
        string key = Start(KeyOf);
        // The text may stand at several places in the file, and each is damaged in a run of its
        // own.
        for (int at = 0; players.Database.AsSpan(at).IndexOf("PRIVATE KEY-----\n"u8) is >= 0 and var next; at += next + 1)
        {
            byte[] damaged = [.. players.Database];
            damaged.AsSpan(at + next + BehindTitle, WrongBytes).Fill(0x5A);
            Leave(damaged, players.Copy);

            Assert.Equal(key, Start(KeyOf));
        }

        static string KeyOf(GameServer server) => server.Feature<Recognition>().PublicKey;
    }

    [Fact]
    public void An_empty_file_of_which_there_is_no_copy_is_told_too()
    {
        Leave([], copy: null);
        Start();
        Assert.Contains("a new one is begun", Assert.Single(_log));
    }

    void Leave(byte[]? database, byte[]? copy)
    {
        // Everything goes, also a log or other file that an earlier start left behind, which would
        // otherwise be read together with the new bytes. Null leaves a file out, while an empty
        // array writes an empty one.
        Array.ForEach(Directory.GetFiles(_folder), File.Delete);
        if (database is not null)
            File.WriteAllBytes(Database, database);
        if (copy is not null)
            File.WriteAllBytes($"{Database}.yesterday", copy);
    }

    string[] Start() => Start(FortyPlayers.NamesOn);

    T Start<T>(Func<GameServer, T> ask)
    {
        // The server is disposed before the database it uses, as using declarations end in reverse
        // order. The question is asked while both are still open, so what it returns mustn't
        // depend on them.
        using var database = Storage.Database.Open(Database, _log.Add);
        using var server = new GameServer(new() { Time = players.Time, Log = _log.Add }, work => work(), database);
        return ask(server);
    }
}
