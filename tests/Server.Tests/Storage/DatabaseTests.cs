using Microsoft.Data.Sqlite;

namespace Server.Tests;

public sealed class DatabaseTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so no case meets the files or messages of
    /// another.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("zozi-").FullName;
    readonly List<string> _log = [];

    /// <summary>
    /// SQLite's write-ahead log: committed changes lie here until they are moved into the database
    /// file.
    /// </summary>
    string Log => Path.Combine(_folder, $"{GameServer.DatabaseFile}-wal");

    /// <summary>
    /// Runs after the test method has returned, when its using variables are closed. A test that
    /// holds a database without using has to dispose it itself, since Windows deletes no file that
    /// is open.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_transaction_that_fails_writes_nothing_not_even_its_inner_ones()
    {
        using var database = WithNotes(_folder);

        Assert.Throws<FormatException>(() => database.Transaction(() =>
        {
            // The inner transaction returns normally, yet its write hangs on the outer one, which
            // fails on the next line.
            database.Transaction(() => Write(database, "inner"));
            throw new FormatException();
        }));
        // Would fail or be lost if the failed transaction had been left open.
        database.Transaction(() => Write(database, "next"));

        Assert.Equal(["next"], Notes(database));
    }

    [Fact]
    public void A_part_that_fails_takes_its_own_writes_and_news_back_and_no_others()
    {
        using var database = WithNotes(_folder);
        List<string> news = [];
        int undone = 0;

        database.Transaction(() =>
        {
            Write(database, "before");
            database.AfterCommit(() => news.Add("before"));
            database.OnRollback(() => undone++);
            // The exception is caught here, inside the outer transaction, so only the part fails
            // and the outer one goes on to commit.
            Assert.Throws<FormatException>(() => database.Part(() =>
            {
                database.Transaction(() => Write(database, "inner"));
                database.AfterCommit(() => news.Add("inner"));
                database.OnRollback(() => undone++);
                throw new FormatException();
            }));
            Write(database, "after");
        });

        Assert.Equal(["before", "after"], Notes(database));
        Assert.Equal(["before"], news);
        // One of two handlers ran: the one registered in the failed part. The outer one belongs to
        // a transaction that was committed.
        Assert.Equal(1, undone);
    }

    [Theory]
    [InlineData("PRAGMA max_page_count = 2", "the disk is full")]
    [InlineData("PRAGMA query_only = ON", "can't be written to")]
    public void When_the_disk_fails_in_a_transaction_all_of_it_goes_on_in_memory(string failure, string reason)
    {
        using var database = WithNotes(_folder);
        // Takes more than twelve pages of 4096 bytes, so it can't be stored without new pages,
        // which the page limit refuses.
        string large = new('x', 50_000);
        Write(database, "yesterday");
        database.Execute(failure);

        database.Transaction(() =>
        {
            Write(database, "small");
            Write(database, large);
        });
        Write(database, "later");

        // "small" came before the large note in the same transaction and must be neither lost nor
        // written twice when the work moves into memory.
        Assert.Equal(["yesterday", "small", large, "later"], Notes(database));
        Assert.Contains(reason, Assert.Single(_log));
    }

    /// <summary>SQLite numbers the same fault in more detail when it copies a whole file.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(10 + (3 << 8))]
    [InlineData(13 + (1 << 8))]
    public void A_fault_of_the_disk_is_known_by_all_its_numbers(int number)
    {
        using var database = WithNotes(_folder);
        Write(database, "yesterday");
        // SQLite keeps the general code in the lowest byte: 10 + (3 << 8) is 778, and 778 & 255 is
        // 10 again; 13 + (1 << 8) is 269, which gives 13. A comparison with the plain 10 or 13
        // would miss both.
        var faults = new Queue<SqliteException>([new("", number)]);

        // The first row read throws the only fault in the queue. The result can be complete only
        // if Query then runs the statement again, when the queue is empty and the row is returned.
        var notes = database.Query("SELECT note FROM notes", row => faults.TryDequeue(out var fault) ? throw fault : row.GetString(0));

        Assert.Equal(["yesterday"], notes);
        Assert.Contains("keeps trying", Assert.Single(_log));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_the_disk_refused_for_a_while_is_in_the_file_afterwards(bool isKilled)
    {
        var database = WithNotes(_folder);
        Write(database, "yesterday");
        database.Execute("PRAGMA query_only = ON");
        // A folder under the name of the draft keeps a file from being created there, so Save has
        // to return false. It is put there before the first refused write, so no earlier attempt
        // to save can succeed.
        var obstacle = Directory.CreateDirectory(Path.Combine(_folder, $"{GameServer.DatabaseFile}.next.draft"));
        Write(database, "meanwhile");
        Assert.False(database.Save());
        Write(database, "still refused");

        obstacle.Delete();
        // A killed program gets no Dispose, so Save must have brought the waiting notes into the
        // file by itself, and "later" must reach the disk the ordinary way again. Otherwise
        // Dispose has to do the saving.
        if (isKilled)
        {
            Assert.True(database.Save());
            Write(database, "later");
        }
        else
        {
            database.Dispose();
        }

        // The copy is taken while the database is open if it was killed, and after it was closed
        // if not.
        using var tomorrow = WithNotes(AsLeftBehind());
        Assert.Equal(["yesterday", "meanwhile", "still refused", .. isKilled ? ["later"] : Array.Empty<string>()], Notes(tomorrow));
        // The order counts: one message when the trouble begins and one when it is over, none for
        // each refused note.
        Assert.Collection(_log, line => Assert.Contains("keeps trying", line), line => Assert.Contains("Nothing was lost", line));
        // In the case that wasn't killed this is the second call, so Dispose has to bear being
        // repeated.
        database.Dispose();
    }

    [Fact]
    public void A_program_that_ends_while_the_disk_still_refuses_says_what_is_lost()
    {
        var database = WithNotes(_folder);
        database.Execute("PRAGMA query_only = ON");
        Write(database, "lost");
        // Makes the last attempt to save, which Dispose undertakes, fail as well.
        Directory.CreateDirectory(Path.Combine(_folder, $"{GameServer.DatabaseFile}.next.draft"));
        database.Dispose();

        Assert.Contains("is lost", _log[^1]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_power_cut_while_the_file_was_being_replaced_the_new_one_takes_its_place(bool isOldThere)
    {
        var database = WithNotes(_folder);
        Write(database, "new");
        string next = Path.Combine(_folder, $"{GameServer.DatabaseFile}.next");
        // Writes a complete copy under the name of the new file, which is the state between
        // writing it and putting it in the place of the old one.
        database.Execute("VACUUM INTO ?1", next);
        // This goes into the old file's log after the copy was made. It would show up below if the
        // old file were preferred, or if its log were applied to the new one.
        Write(database, "of the old file's log");
        string left = AsLeftBehind();
        // Without the old file, its log still lies beside the new one and must not be taken for
        // the new one's.
        if (!isOldThere)
            File.Delete(Path.Combine(left, GameServer.DatabaseFile));

        using var tomorrow = WithNotes(left);

        Assert.Equal(["new"], Notes(tomorrow));
        Assert.Empty(_log);
        database.Dispose();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5000)]
    public void A_new_file_that_was_damaged_before_it_could_take_its_place_leaves_it_to_the_old_one(int length)
    {
        using (var database = WithNotes(_folder))
            Write(database, "old");
        // Length 0 gives an empty file, which SQLite by itself would accept as an empty database
        // and so hide the old notes. Length 5000 is more than a page, but has no SQLite header.
        File.WriteAllBytes(Path.Combine(_folder, $"{GameServer.DatabaseFile}.next"), [.. Enumerable.Repeat((byte)0x5A, length)]);

        // The second start shows that the first has dealt with the damaged file: the notes are
        // still there and the message isn't repeated.
        for (int start = 0; start < 2; start++)
        {
            using var database = WithNotes(_folder);
            Assert.Equal(["old"], Notes(database));
        }

        Assert.Contains("latest changes", Assert.Single(_log));
    }

    /// <summary>As a file is that belongs to somebody else.</summary>
    [Fact]
    public void Nor_does_a_new_file_that_cannot_be_opened_hide_the_old_one()
    {
        using (var database = WithNotes(_folder))
            Write(database, "old");
        // The link leads into a folder that doesn't exist, so the file can be neither opened nor
        // created through it.
        Link($"{GameServer.DatabaseFile}.next", Path.Combine(_folder, "nowhere", "file"));

        // As above, the second start must find the same notes and add no second message.
        for (int start = 0; start < 2; start++)
        {
            using var database = WithNotes(_folder);
            Assert.Equal(["old"], Notes(database));
        }

        Assert.Contains("latest changes", Assert.Single(_log));
    }

    [Fact]
    public void A_file_that_lies_on_another_disk_behind_a_link_keeps_everything()
    {
        string disk = Directory.CreateDirectory(Path.Combine(_folder, "disk")).FullName;
        // SQLite takes an empty file for an empty database, so the first start can begin here.
        File.WriteAllBytes(Path.Combine(disk, "accounts"), []);
        Link(GameServer.DatabaseFile, Path.Combine(disk, "accounts"));
        _log.Clear();
        for (int start = 0; start < 3; start++)
        {
            using var database = WithNotes(_folder);
            // Each start adds one note, so start 0 finds none, start 1 finds one and start 2 finds
            // two. A file replaced or left behind on the way would break the count.
            Assert.Equal(start, Notes(database).Count);
            Write(database, $"{start}");
        }

        Assert.Single(_log);
    }

    [Fact]
    public void A_file_that_could_not_be_seen_at_the_start_is_not_overwritten_when_it_comes_back()
    {
        string disk = Path.Combine(_folder, "disk");
        string away = Path.Combine(_folder, "away");
        // The folder doesn't exist yet, so opening has to create it.
        using (var database = WithNotes(disk))
            Write(database, "yesterday");
        Directory.Move(disk, away);
        // A plain file in place of the folder keeps the folder from being created anew, so the
        // database can work only in memory.
        File.WriteAllText(disk, "");
        using (var database = WithNotes(disk))
        {
            Write(database, "meanwhile");
            // The folder with yesterday's file comes back while the program runs. What is in
            // memory was never joined with that file, so saving over it would destroy "yesterday";
            // Save has to refuse.
            File.Delete(disk);
            Directory.Move(away, disk);
            Assert.False(database.Save());
        }

        // The price of sparing the old file is "meanwhile", and the last message has to say so.
        Assert.Contains("is lost", _log[^1]);
        using var tomorrow = WithNotes(disk);
        Assert.Equal(["yesterday"], Notes(tomorrow));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_folder_that_is_deleted_while_the_program_runs_is_written_anew(bool isEnd)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows deletes no file that is in use.");
        string folder = Path.Combine(_folder, "data");
        var database = WithNotes(folder);
        Write(database, "before");
        // On Unix deleted files stay usable for whoever has them open, so SQLite goes on writing
        // without an error into files that no later start can find.
        Directory.Delete(folder, recursive: true);
        // With isEnd nothing is written after the deletion, so Dispose alone has to notice it and
        // write the file again.
        if (!isEnd)
        {
            Write(database, "after");
            Assert.True(database.Save());
        }

        database.Dispose();

        using var tomorrow = WithNotes(folder);
        Assert.Equal(isEnd ? ["before"] : ["before", "after"], Notes(tomorrow));
        Assert.Collection(_log, line => Assert.Contains("deleted", line), line => Assert.Contains("Nothing was lost", line));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4096)]
    public void A_broken_file_is_put_aside_and_a_new_one_keeps_what_follows(int brokenFrom)
    {
        string file = Path.Combine(_folder, GameServer.DatabaseFile);
        // Opening and closing once leaves a whole file with its tables, which is then broken on
        // purpose.
        WithNotes(_folder).Dispose();
        byte[] broken = File.ReadAllBytes(file);
        // From 0 on, the header is destroyed too. From 4096 on, the first page stays whole, so the
        // file still looks like a database until its tables are read.
        broken.AsSpan(brokenFrom).Fill(0x5A);
        File.WriteAllBytes(file, broken);

        using (var database = WithNotes(_folder))
            Write(database, "today");
        using var tomorrow = WithNotes(_folder);

        Assert.Equal(["today"], Notes(tomorrow));
        Assert.Contains("broken", Assert.Single(_log));
        // The broken file must be kept byte for byte, so that something may still be rescued from
        // it.
        Assert.Equal(broken, File.ReadAllBytes(Assert.Single(Directory.GetFiles(_folder, "*.broken-*"))));
    }

    /// <summary>Where the file says which steps have been done, and the index of that.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_file_that_no_longer_knows_how_old_its_tables_are_opens_today_and_tomorrow(bool hasRows)
    {
        string file = Path.Combine(_folder, GameServer.DatabaseFile);
        using (var database = WithPets())
        {
            if (hasRows)
                database.Execute("INSERT INTO pets VALUES ('Minka', 3)");
        }

        byte[] damaged = File.ReadAllBytes(file);
        // Clears the second and third pages, bytes 4096 to 12287, and leaves the pages of the pets
        // table as they are.
        damaged.AsSpan(4096, 2 * 4096).Clear();
        File.WriteAllBytes(file, damaged);

        for (int start = 0; start < 2; start++)
        {
            using var database = WithPets();
            // The query fails if the column legs is missing, so it also proves the second step
            // without rows, where Number gives 0.
            Assert.Equal(hasRows ? 3 : 0, database.Number("SELECT legs FROM pets"));
        }

        // One message for three openings: the second start after the damage finds nothing left to
        // mend.
        Assert.Single(_log);

        // Neither step can simply be repeated: SQLite refuses to create a table that exists or to
        // add a column twice.
        Database WithPets()
        {
            var database = Database.Open(file, _log.Add);
            database.Upgrade("pets", "CREATE TABLE pets (name TEXT)", "ALTER TABLE pets ADD legs INTEGER");
            return database;
        }
    }

    [Fact]
    public void A_file_that_says_its_tables_are_older_than_they_are_opens_all_the_same()
    {
        // Repeated on finished tables, each step fails in its own way: the table, the column and
        // the index exist already, and the row breaks the primary key.
        string[] steps =
        [
            "CREATE TABLE pets (name TEXT PRIMARY KEY)", "ALTER TABLE pets ADD legs INTEGER",
            "CREATE INDEX pets_by_legs ON pets (legs)", "INSERT INTO pets VALUES ('Minka', 3)",
        ];
        using var database = WithNotes(_folder);
        database.Upgrade("pets", steps);
        // Makes all four steps look as if they had yet to be done, though all were.
        database.Execute("UPDATE versions SET steps = 0");

        database.Upgrade("pets", steps);

        // A second Minka would make the sum 6, and a table made anew without her row would not
        // give 3.
        Assert.Equal(3, database.Number("SELECT sum(legs) FROM pets"));
    }

    /// <summary>
    /// After the greatest number SQLite refuses further rows in a table with AUTOINCREMENT, and
    /// picks random free numbers in one without it.
    /// </summary>
    [Theory]
    [InlineData("id INTEGER PRIMARY KEY AUTOINCREMENT")]
    [InlineData("number INTEGER PRIMARY KEY")]
    public void After_a_row_with_the_greatest_of_all_numbers_the_next_ones_are_counted_on(string key)
    {
        using (var database = WithPets())
        {
            Add(database, "Minka", "Rex", "Lora");
            database.Execute("UPDATE pets SET rowid = ?1 WHERE name = 'Lora'", long.MaxValue);
            // An UPDATE of the rowid leaves the AUTOINCREMENT counter as it was; only inserts
            // raise it. It is set by hand to look as if the row had been inserted with that
            // number.
            if (key.Contains("AUTOINCREMENT"))
                database.Execute("UPDATE sqlite_sequence SET seq = ?1", long.MaxValue);
        }

        using var tomorrow = WithPets();
        Add(tomorrow, "Momo", "Kiki");

        // Lora has lost 9223372036854775807 and follows Rex again as 3, so Momo and Kiki get 4 and
        // 5.
        Assert.Equal(["1 Minka", "2 Rex", "3 Lora", "4 Momo", "5 Kiki"], tomorrow.Query("SELECT rowid, name FROM pets", row => $"{row.GetInt64(0)} {row.GetString(1)}"));
        Assert.Empty(_log);

        Database WithPets()
        {
            var database = WithNotes(_folder);
            database.Upgrade("pets", $"CREATE TABLE pets ({key}, name TEXT NOT NULL)");
            return database;
        }

        static void Add(Database database, params string[] names) =>
            Array.ForEach(names, name => database.Execute("INSERT INTO pets (name) VALUES (?1)", name));
    }

    [Fact]
    public void Damage_that_shows_in_use_is_mended_without_the_loss_of_a_row()
    {
        using var database = WithNotes(_folder);
        string[] notes = Fill(database);
        Damage();

        database.Transaction(() =>
        {
            Write(database, "in the open transaction");
            // Reading all notes runs into the damaged page in the middle of a transaction. The
            // mended database has to hold the rows of the file as well as the one that isn't
            // committed yet.
            Assert.Equal([.. notes, "in the open transaction"], Notes(database));
        });
        Write(database, "later");

        Assert.Equal([.. notes, "in the open transaction", "later"], Notes(database));
        // The number is that of the rows from Fill; the one from the open transaction isn't
        // counted.
        Assert.Contains("3,000 rows were saved", Assert.Single(_log));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(0)]
    [InlineData(10)]
    [InlineData(5000)]
    public void Whoever_deletes_or_cuts_the_log_of_a_killed_program_hears_once_that_the_latest_is_missing(int? length)
    {
        // Puts the table into the file first, so the log of the second opening holds only what is
        // written next.
        WithNotes(_folder).Dispose();
        var database = WithNotes(_folder);
        Write(database, "in the log");
        Write(database, "at its end");
        string left = AsLeftBehind();
        string log = Path.Combine(left, $"{GameServer.DatabaseFile}-wal");
        // 0 leaves an empty log, 10 less than its 32-byte header. 5000 keeps the header and one
        // whole page record (32 + 24 + 4096 = 4152 bytes), but cuts the second.
        if (length is { } rest)
            File.WriteAllBytes(log, File.ReadAllBytes(log)[..rest]);
        else
            File.Delete(log);

        WithNotes(left).Dispose();
        Assert.Contains("latest changes", Assert.Single(_log));
        // The second start must not repeat the message, so the first has to leave the files in a
        // state that counts as complete.
        WithNotes(left).Dispose();
        Assert.Single(_log);
        database.Dispose();
    }

    /// <summary>After a long day, of which most has been moved into the file.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void So_does_who_deletes_only_the_last_change_or_all_since_they_were_last_moved(bool isAll)
    {
        var database = WithNotes(_folder);
        for (int note = 0; note < 1500; note++)
            Write(database, $"{note} {new string('x', 1000)}");
        // Measured just before the last note, so that cutting the log to this length takes away
        // that one change and nothing else.
        long before = new FileInfo(Log).Length;
        Write(database, "at the end");
        string left = AsLeftBehind();
        // Only the copy is cut; the open database keeps its own log.
        using (var log = File.OpenHandle(Path.Combine(left, Path.GetFileName(Log)), access: FileAccess.Write))
            RandomAccess.SetLength(log, isAll ? 0 : before);

        WithNotes(left).Dispose();

        Assert.Contains("latest changes", Assert.Single(_log));
        database.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(1500)]
    public void Nothing_is_missing_if_another_program_has_moved_the_log_of_a_killed_one_into_the_file(int changes)
    {
        var database = WithNotes(_folder);
        string[] notes = [.. Enumerable.Range(0, changes).Select(number => $"{number} {new string('x', 1000)}")];
        Array.ForEach(notes, note => Write(database, note));
        string left = AsLeftBehind();
        // Plain SQLite reads the log on opening and, as the last connection to close, moves it
        // into the file and deletes it. Without Pooling=False the connection would stay open in
        // the pool and the log would remain.
        using (var other = new SqliteConnection($"Data Source={Path.Combine(left, GameServer.DatabaseFile)};Pooling=False"))
        {
            other.Open();
            using var command = other.CreateCommand();
            command.CommandText = "SELECT count(*) FROM notes";
            Assert.Equal((long)changes, command.ExecuteScalar());
        }

        // The log is missing here just as if somebody had deleted it, yet its changes are in the
        // file. The start below must tell the two apart and stay silent.
        Assert.Empty(Directory.GetFiles(left, "*-wal"));
        using (var tomorrow = WithNotes(left))
            Assert.Equal(notes, Notes(tomorrow));
        Assert.Empty(_log);
        database.Dispose();
    }

    /// <summary>Everybody waits for the disk while they are moved, and the more there are, the longer.</summary>
    [Fact]
    public void Changes_are_moved_into_the_file_only_now_and_then_but_never_pile_up()
    {
        using var database = WithNotes(_folder);
        List<long> lengths = [];
        // Each note is a transaction of its own, so the log has 3000 occasions to grow or to be
        // emptied.
        for (int note = 0; note < 3000; note++)
        {
            Write(database, new('x', 1000));
            lengths.Add(new FileInfo(Log).Length);
        }

        Assert.InRange(lengths.Max(), 1, 5_000_000);
        // Each length is paired with the next, and a drop means that the log was emptied: lengths
        // 8, 12, 4 give the pairs (8, 12) and (12, 4), so one drop. None would mean that it piles
        // up, many that everybody waits too often.
        Assert.InRange(lengths.Zip(lengths.Skip(1)).Count(pair => pair.Second < pair.First), 1, 5);
    }

    [Fact]
    public void What_the_disk_refused_until_the_program_was_killed_is_missed_at_the_next_start()
    {
        var database = WithNotes(_folder);
        Write(database, "saved");
        database.Execute("PRAGMA query_only = ON");
        Write(database, "refused");
        // Drops the message about the refusal, so that the assert below sees only what the next
        // start says.
        _log.Clear();

        // The refused note existed only in memory, so the files left behind are sound in
        // themselves and still have to show that something is missing.
        using var tomorrow = WithNotes(AsLeftBehind());

        Assert.Equal(["saved"], Notes(tomorrow));
        Assert.Contains("latest changes", Assert.Single(_log));
        database.Dispose();
    }

    [Fact]
    public void A_program_that_is_killed_before_it_has_written_anything_has_lost_nothing()
    {
        WithNotes(_folder).Dispose();
        // CREATE TABLE IF NOT EXISTS changes nothing the second time, so this run ends without a
        // change of its own.
        var database = WithNotes(_folder);

        WithNotes(AsLeftBehind()).Dispose();

        Assert.Empty(_log);
        database.Dispose();
    }

    [Fact]
    public void A_server_that_is_killed_anywhere_in_its_first_start_leaves_a_sound_file()
    {
        // Whenever the starting server asks for the time or a timer, the folder is copied as a
        // kill at that moment would leave it, and the copy is opened. The copy is deleted each
        // time, because AsLeftBehind overwrites no file.
        var clock = new WatchedClock(() =>
        {
            string left = AsLeftBehind();
            Database.Open(Path.Combine(left, GameServer.DatabaseFile), _log.Add).Dispose();
            Directory.Delete(left, recursive: true);
        });

        new GameServer(new() { DataFolder = _folder, Time = clock }, _ => { }).Dispose();

        Assert.Empty(_log);
    }

    [Fact]
    public void A_broken_file_that_the_full_disk_keeps_from_being_replaced_is_replaced_later()
    {
        string[] notes;
        using (var whole = WithNotes(_folder))
            notes = Fill(whole);
        Damage();
        // Blocks the name of the new file itself, so the mended database can't be put on the disk
        // yet.
        var obstacle = Directory.CreateDirectory(Path.Combine(_folder, $"{GameServer.DatabaseFile}.next"));

        using (var database = WithNotes(_folder))
        {
            // The rows rescued from the broken file must be readable although they can't be saved.
            Assert.Equal(notes, Notes(database));
            Assert.False(database.Save());
            // Removed before the using block ends, so that Dispose can save after all.
            obstacle.Delete();
        }

        using var tomorrow = WithNotes(_folder);
        Assert.Equal(notes, Notes(tomorrow));
        Assert.Collection(
            _log,
            line => Assert.Contains("3,000 rows were saved", line),
            line => Assert.Contains("keeps trying", line),
            line => Assert.Contains("Nothing was lost", line));
    }

    [Fact]
    public void The_copy_is_renewed_while_the_database_is_in_use_but_never_by_a_broken_one()
    {
        string copy = Path.Combine(_folder, $"{GameServer.DatabaseFile}.yesterday");
        using var database = WithNotes(_folder);
        string[] notes = Fill(database);
        // True means that the copy isn't finished, so the next note falls between two steps and
        // still has to be in it.
        Assert.True(database.CopyFurther());
        Write(database, "between two steps");
        Assert.True(RenewCopy());
        // Assert.Fail takes the messages, so the copy must open without a single complaint.
        using (var other = Database.Open(copy, Assert.Fail))
            Assert.Equal([.. notes, "between two steps"], Notes(other));

        byte[] good = File.ReadAllBytes(copy);
        Damage();
        // The copying reads the damaged page. KeepCopy must then refuse, or the last good copy
        // would be replaced by a broken one.
        Assert.False(RenewCopy());
        Assert.Equal(good, File.ReadAllBytes(copy));

        bool RenewCopy()
        {
            while (database.CopyFurther())
            {
                // Others would have their turn here.
            }

            return database.KeepCopy();
        }
    }

    /// <summary>On Windows SQLite would open such a file for reading only, and keep it so.</summary>
    [Fact]
    public void Its_files_are_used_all_the_same_though_a_virus_scanner_holds_each_for_a_moment()
    {
        using (var yesterday = WithNotes(_folder))
            Write(yesterday, "yesterday");

        // The empty name stands for the database file itself, which is held while it is being
        // opened.
        using var database = WhileHeld("", () => WithNotes(_folder));
        Write(database, "today");
        Assert.Empty(_log);

        while (database.CopyFurther())
        {
            // All at once.
        }

        Assert.True(WhileHeld(".yesterday.draft", database.KeepCopy));
        using (var copy = Database.Open(Path.Combine(_folder, $"{GameServer.DatabaseFile}.yesterday"), Assert.Fail))
            Assert.Equal(["yesterday", "today"], Notes(copy));

        database.Execute("PRAGMA query_only = ON");
        Write(database, "refused");
        Assert.True(WhileHeld(".next.draft", database.Save));

        // Holds the file against all others and lets it go after half a second from a timer, while
        // work is already running. So work succeeds only if it waits or tries again. OpenOrCreate
        // also makes a draft that doesn't exist yet, which work then finds in its way.
        T WhileHeld<T>(string name, Func<T> work)
        {
            using var scanner = File.Open(Path.Combine(_folder, GameServer.DatabaseFile + name), FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
            using var end = new Timer(_ => scanner.Dispose(), null, dueTime: 500, Timeout.Infinite);
            return work();
        }
    }

    [Fact]
    public void Without_a_usable_folder_the_server_says_so_and_works()
    {
        // A file can't serve as a folder, so nothing can be created below it.
        string notAFolder = Path.Combine(_folder, "file");
        File.WriteAllText(notAFolder, "");

        using var database = WithNotes(notAFolder);
        Write(database, "today");

        Assert.Equal(["today"], Notes(database));
        Assert.Contains("only until it ends", Assert.Single(_log));
    }

    [Theory]
    [InlineData("-journal")]
    [InlineData("-wal")]
    public void A_folder_where_SQLite_wants_a_log_is_told_and_costs_nothing_once_it_is_gone(string name)
    {
        using (var database = WithNotes(_folder))
            Write(database, "yesterday");
        // SQLite can't open a folder as its log, though the database file beside it is whole.
        var folder = Directory.CreateDirectory(Path.Combine(_folder, $"{GameServer.DatabaseFile}{name}"));

        using (var database = WithNotes(_folder))
        {
            Write(database, "today");
            Assert.False(database.Save());
            // The message must name the folder, so that whoever runs the server knows what to
            // remove.
            Assert.Contains(folder.FullName, Assert.Single(_log));
            folder.Delete();
        }

        using var tomorrow = WithNotes(_folder);
        Assert.Equal(["yesterday", "today"], Notes(tomorrow));
        // The fault lay in the folder, so the sound database must not have been put aside as
        // broken.
        Assert.Empty(Directory.GetFiles(_folder, "*.broken-*"));
    }

    [Fact]
    public void A_second_server_on_the_same_folder_leaves_the_file_to_the_first()
    {
        WithNotes(_folder).Dispose();
        using (var first = WithNotes(_folder))
        {
            // Closed before the first, so its Dispose too has to leave the file alone while the
            // first is using it.
            using var second = WithNotes(_folder);
            Write(second, "second");
            Write(first, "first");
        }

        using var tomorrow = WithNotes(_folder);

        Assert.Equal(["first"], Notes(tomorrow));
        Assert.Contains("another program", Assert.Single(_log));
    }

    /// <summary>As Windows refuses to open what another program writes. SQLite's own lock isn't there while the disk refuses to save.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void It_leaves_it_alone_too_when_only_the_mark_of_the_first_tells_that_there_is_one(bool canBeRead)
    {
        using (var first = WithNotes(_folder))
        {
            Write(first, "first");
            if (canBeRead)
            {
                // Makes the first work in memory, without SQLite's lock on the file. A second one
                // that trusted that lock alone would take the file over.
                first.Execute("PRAGMA query_only = ON");
                Write(first, "refused");
                _log.Clear();
                OpenSecond();
            }
        }

        if (!canBeRead)
        {
            // Holds the mark so that nobody else can open it. The first is closed by now, so only
            // this refusal tells of another program.
            using var mark = File.Open(Path.Combine(_folder, $"{GameServer.DatabaseFile}.open"), FileMode.Create, FileAccess.Write, FileShare.None);
            OpenSecond();
        }

        using var tomorrow = WithNotes(_folder);
        // "refused" reaches the file when the first is disposed, after the second has gone. The
        // second's note must appear in neither case.
        Assert.Equal(canBeRead ? ["first", "refused"] : ["first"], Notes(tomorrow));

        void OpenSecond()
        {
            using var second = WithNotes(_folder);
            Write(second, "second");
            Assert.False(second.Save());
            Assert.Contains("another program", Assert.Single(_log));
        }
    }

    static void Write(Database database, string note) => database.Execute("INSERT INTO notes VALUES (?1)", note);

    /// <summary>
    /// Without ORDER BY SQLite reads the table by rowid, here the order of writing, which the
    /// asserts rely on.
    /// </summary>
    static List<string> Notes(Database database) => database.Query("SELECT note FROM notes", row => row.GetString(0));

    /// <summary>More than SQLite keeps in memory.</summary>
    static string[] Fill(Database database)
    {
        string[] notes = [.. Enumerable.Range(0, 3000).Select(number => $"{number} {new string('x', 1000)}")];
        // One transaction for all, so there is one commit instead of 3000.
        database.Transaction(() => Array.ForEach(notes, note => Write(database, note)));
        // Moves the pages from the log into the file. Otherwise SQLite would go on reading them
        // from the log, and Damage would hit a place that nobody reads.
        database.Execute("PRAGMA wal_checkpoint(TRUNCATE)");
        return notes;
    }

    void Link(string name, string target) =>
        Assert.SkipUnless(TestFiles.Link(Path.Combine(_folder, name), target), "Only an administrator or a developer may make links here.");

    /// <summary>At the beginning of a page that SQLite has to read again.</summary>
    void Damage()
    {
        // The database may be open at the time, so the file has to be shared for reading and
        // writing.
        using var file = File.OpenHandle(Path.Combine(_folder, GameServer.DatabaseFile), FileMode.Open, FileAccess.Write, FileShare.ReadWrite);
        // Byte 81,920 begins the 21st page; the 16 zeros wipe out the page header, without which
        // SQLite can't read the page.
        RandomAccess.Write(file, new byte[16], 20 * 4096);
    }

    /// <summary>The folder as it is after the program has been killed now.</summary>
    string AsLeftBehind()
    {
        // Lies inside _folder, so Dispose removes it too. GetFiles doesn't look into subfolders,
        // so the copy never contains itself.
        string left = Directory.CreateDirectory(Path.Combine(_folder, "left")).FullName;
        // File.Copy doesn't overwrite, so a second call in one test needs the folder deleted
        // first.
        foreach (string file in Directory.GetFiles(_folder))
            File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
        return left;
    }

    Database WithNotes(string folder)
    {
        var database = Database.Open(Path.Combine(folder, GameServer.DatabaseFile), _log.Add);
        // Does nothing if the table is there, so the same method serves the first start and later
        // ones.
        database.Execute("CREATE TABLE IF NOT EXISTS notes (note TEXT)");
        return database;
    }

    /// <summary>Features ask it for the time and for timers while the server starts.</summary>
    sealed class WatchedClock(Action asked) : TimeProvider
    {
        /// <summary>
        /// Calls back before it answers, so the files are looked at as they are when the question
        /// is asked.
        /// </summary>
        public override DateTimeOffset GetUtcNow()
        {
            asked();
            return base.GetUtcNow();
        }

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            asked();
            return base.CreateTimer(callback, state, dueTime, period);
        }
    }
}
