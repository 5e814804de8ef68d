/*
 * Checks two limits of account keeping: naming a guest when the short numbers are used up, and
 * letting go of accounts that nobody needs in memory.
 */
using System.Runtime.CompilerServices;

namespace Server.Tests;

public sealed class ManyAccountsTests : WorldTests
{
    [Fact(Timeout = 600_000)]
    public async Task A_guest_gets_a_name_when_all_short_ones_are_taken()
    {
        // Rows go straight into the table, one for each number from 10000 to 999999, so no name
        // with five or six digits is left.
        World.Server.Database.Execute("""
            WITH RECURSIVE numbers (n) AS (SELECT 10000 UNION ALL SELECT n + 1 FROM numbers WHERE n < 999999)
            INSERT INTO accounts (id, username, record) SELECT n, 'Guest' || n, '{"Id":"old","Username":"","Name":""}' FROM numbers
            """);

        // Joining blocks, so it runs on another thread; the timeout can step in only while the
        // test is awaiting.
        var guest = await Task.Run(() => World.Join());

        Assert.Matches("^Guest[0-9]{7,}$", guest.Account.Username);
    }

    [Fact]
    public void An_account_leaves_memory_only_when_neither_session_nor_board_holds_it()
    {
        var online = World.Join();
        var seated = World.Join();
        var gone = World.Join();
        seated.Seek();
        World.Pass(20);
        seated.Disconnect();
        gone.Disconnect();
        var goneAccount = Watch(gone);
        World.Pass(1);

        for (int guest = 0; guest < 1100; guest++)
            Post("/users/createToken", $$"""{"deviceId":"passing-device-{{guest}}"}""");
        GC.Collect();

        // The player object is still in use below, so its Account must not hold the instance
        // itself. Coins are read only after this check, as reading them needs the account again.
        Assert.False(goneAccount.IsAlive);
        Assert.Equal(25_000, gone.Account.Coins);
        Assert.Same(World.Server.Main.SessionOf(online.Id)!.Account, online.Account);
        Assert.NotNull(World.Server.Boards.Of(seated.Account));
    }

    /// <summary>
    /// Without inlining, no strong reference to the account lingers in the caller's frame, where it
    /// could keep the object alive through the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Watch(ScriptedPlayer player) => new(player.Account);
}
