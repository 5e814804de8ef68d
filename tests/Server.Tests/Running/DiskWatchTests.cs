/*
 * Runs a server on a real database file in a temporary folder, with a clock the tests control, and
 * checks what happens when saving fails and when the day's copy is made. What was saved is judged
 * by opening files again: the copy itself, or a second server started on duplicates of the first
 * one's files.
 */
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class DiskWatchTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("zozi-").FullName;
    readonly FakeTimeProvider _time = new(new(2026, 3, 1, 18, 0, 0, TimeSpan.Zero));

    string File => Path.Combine(_folder, GameServer.DatabaseFile);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void Players_hear_of_a_disk_that_stays_full_and_once_there_is_room_all_is_saved_without_an_end()
    {
        using var world = new ServerWorld(null, _time, seed: 1, File);
        var present = world.Join();
        // A folder where the draft file belongs blocks that file, and query_only refuses writes to
        // the open database, so both ways of saving are shut.
        var obstacle = Directory.CreateDirectory($"{File}.next.draft");
        world.Server.Database.Execute("PRAGMA query_only = ON");
        world.Server.Commands.Win(present.Account, Reward.Coins(7));
        world.Pass(3);
        Assert.Empty(present.All("errorMessageSent"));

        world.Pass(3);
        var newcomer = world.Join();
        Assert.All([present, newcomer], player => Assert.Contains("may be lost", player.Last("errorMessageSent")["message"].Text));

        // Only the folder goes. The test leaves query_only on, so the recovery can't wait for that
        // connection to become writable.
        obstacle.Delete();
        world.Pass(2);
        Assert.All([present, newcomer], player => Assert.Contains("saves again", player.Last("errorMessageSent")["message"].Text));
        Assert.Equal(present.Account.Coins, CoinsAfterKill(present.Id));
    }

    [Fact]
    public void The_copy_beside_the_file_is_renewed_at_midnight()
    {
        string newcomer;
        using (var world = new ServerWorld(null, _time, seed: 1, File))
        {
            world.Pass(1);
            newcomer = world.Join().Id;
            _time.Advance(TimeSpan.FromDays(1));
            world.Join();
            world.Pass(1);
        }

        using var copy = Database.Open($"{File}.yesterday", Assert.Fail);
        Assert.Equal(1, copy.Number("SELECT count(*) FROM accounts WHERE id = ?1", newcomer));
    }

    long CoinsAfterKill(string account)
    {
        string left = Directory.CreateDirectory(Path.Combine(_folder, "left")).FullName;
        // Copied while the first server still runs, so nothing that an orderly end would write can
        // help.
        foreach (string file in Directory.GetFiles(_folder))
            System.IO.File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
        using var world = new ServerWorld(null, _time, seed: 2, Path.Combine(left, GameServer.DatabaseFile));
        return world.Server.Accounts.Find(account)!.Coins;
    }
}
