/*
 * Tests that a booking changes the account, the ledger and the once key together or not at all,
 * and that a database without a ledger opens with its balances. AssertCoins does the common check:
 * the coins in memory first, then those in the account and the ledger after a restart. Tests read
 * Wallets through the property, so that after a restart they use the server that World then holds.
 */
namespace Server.Tests;

public sealed class WalletTests : WorldTests
{
    const long Start = 25_000;

    readonly ScriptedPlayer _player;

    public WalletTests() => _player = World.Join();

    Wallets Wallets => World.Server.Wallets;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_transaction_that_fails_leaves_memory_disk_and_key_as_they_were(bool failsLater)
    {
        List<LedgerRow> told = [];
        Wallets.Booked += (_, row) => told.Add(row);

        Assert.Throws<InvalidOperationException>(() => World.Server.Database.Transaction(() =>
        {
            // When failsLater is false, the booking itself fails through alsoWrite. When it is
            // true, the booking succeeds and the skin changes before the Fail below breaks the
            // transaction around them.
            Wallets.Book(_player.Account, Reasons.Operator, give: [Reward.Coins(1000)], once: "gift", alsoWrite: failsLater ? null : Fail);
            _player.Account.BoardSkin = Catalogue.EventBoard;
            Fail();
        }));

        Assert.Empty(told);
        // Must come before AssertCoins, whose restart would replace the account in memory that is
        // tested here.
        Assert.Equal(Catalogue.PlainBoard, _player.Account.BoardSkin);
        AssertCoins(Start);
        // The answer is Done and not Repeated, so the key "gift" was rolled back with the rest.
        Assert.Equal(Booking.Done, Wallets.Book(_player.Account, Reasons.Operator, give: [Reward.Coins(1)], once: "gift"));

        static void Fail() => throw new InvalidOperationException();
    }

    [Fact]
    public void A_key_pays_each_account_once_also_after_a_restart()
    {
        Booking Collect(ScriptedPlayer player) => Wallets.Book(player.Account, Reasons.Operator, give: [Reward.Coins(7)], once: "daily");

        Collect(_player);
        World.Restart();

        // The items run from left to right: the first player's key is still known after the
        // restart, while a new player can use the same key.
        Assert.Equal([Booking.Repeated, Booking.Done], [Collect(_player), Collect(World.Join())]);
        AssertCoins(Start + 7);
    }

    [Fact]
    public void Nothing_moves_for_a_negative_amount_or_a_price_that_is_too_high_in_sum()
    {
        Assert.Throws<ArgumentException>(() => Wallets.Book(_player.Account, Reasons.Operator, give: [Reward.Coins(-5)]));
        // Each price alone can be paid, but together they make 25,001 of 25,000 coins.
        var result = Wallets.Book(_player.Account, Reasons.Gift, give: [Reward.Diamonds(1)], take: [Reward.Coins(Start), Reward.Coins(1)]);

        // 50 gems is what the player joined with, so the one gem on offer was not given either.
        Assert.Equal((Booking.TooPoor, 50), (result, _player.Account.Diamonds));
        AssertCoins(Start);
    }

    [Fact]
    public void A_file_from_before_the_ledger_opens_with_its_coins()
    {
        using var database = Database.Open(null, _ => { });
        database.Execute("CREATE TABLE accounts (id TEXT PRIMARY KEY, username TEXT NOT NULL UNIQUE, device_hash TEXT, record TEXT)");
        database.Execute("CREATE TABLE boards (id TEXT PRIMARY KEY, record TEXT NOT NULL)");
        // Written before the server opens the database, so the server finds balances in the record
        // but no ledger rows to back them.
        database.Execute("INSERT INTO accounts VALUES ('a', 'Guest1', 'h', ?1)", """
            {"Id":"a","Username":"Guest1","Name":"Guest1","Coins":31500,"Diamonds":48,"Xp":12,"Chests":0,"Stats":{"GamesPlayed":3},
             "OwnedDice":["dice-classic","dice-ruby"],"MembershipEnd":"2099-01-01T00:00:00+00:00","HasConnected":true}
            """);

        using var server = new GameServer(new(), _ => { }, database);

        var account = server.Accounts.Find("a")!;
        Assert.Equal((31_500, 48, 2, true), (account.Coins, account.Diamonds, account.OwnedDice.Count, account.IsMember(server.Now)));
        // The ledger must add up to the old balances, although no booking ever made them.
        Assert.Equal((31_500, 48), (server.Ledger.Sum(account, Reward.CoinsName), server.Ledger.Sum(account, Reward.DiamondsName)));
    }

    void AssertCoins(long coins)
    {
        // Looks at memory before the restart, because afterwards the account shows only what was
        // stored.
        Assert.Equal(coins, _player.Account.Coins);
        World.Restart();
        Assert.Equal((coins, coins), (_player.Account.Coins, World.Server.Ledger.Sum(_player.Account, Reward.CoinsName)));
    }
}
