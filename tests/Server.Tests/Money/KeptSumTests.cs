/*
 * Checks that the sums kept beside the ledger can be rebuilt from its rows. The test makes a
 * history, notes the sums, takes the database back to a state without them and restarts the
 * server. The sums must then read the same as before.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>Sums that grow with their rows, so that nobody's long history holds the others up.</summary>
public sealed class KeptSumTests : WorldTests
{
    [Fact]
    public void A_file_from_before_the_sums_opens_with_the_same_ones()
    {
        var player = World.Join();
        Buy(player, "coins.10k");
        // Moves coins without a purchase, so that the balance and the bought coins differ and
        // cannot be mistaken for each other.
        World.Set(player.Account, Reward.Coins(7_000));
        // Spreads the purchases over two days, so that boughtToday must leave out the first one.
        World.Server.Calendar.Advance(TimeSpan.FromDays(1));
        Buy(player, "coins.50k");
        Buy(player, "vip.week");
        World.Set(player.Account, Reward.Coins(2_000));
        World.Set(player.Account, Reward.Coins(90_000));
        Buy(player, "coins.10k");
        string before = Sums(player.Account);

        foreach (string table in new[] { "ledger_days", "bought_goods", "members" })
            World.Server.Database.Execute($"DROP TABLE {table}");
        World.Server.Database.Execute("DELETE FROM scores WHERE list = 'spenders'");
        // Setting the step counts back makes the restart run the later steps again, which fill
        // what was just dropped or deleted.
        World.Server.Database.Execute("UPDATE versions SET steps = 4 WHERE feature = 'ledger'");
        World.Server.Database.Execute("UPDATE versions SET steps = 3 WHERE feature = 'scores'");
        World.Server.Database.Execute("DELETE FROM versions WHERE feature IN ('boughtGoods', 'members')");
        World.Restart();

        Assert.Equal(before, Sums(player.Account));
        // Guards against a comparison of two empty results.
        Assert.Contains("\"purchasedCoins\":22000", before);
    }

    /// <summary>
    /// Each receipt gets a new number, so buying coins.10k twice counts as two purchases and not as
    /// a repeat.
    /// </summary>
    void Buy(ScriptedPlayer player, string bundle) =>
        World.Server.Answer(StoreTests.Receipt(World, player.Token, player.Id, bundle, Guid.NewGuid().ToString()));

    string Sums(Account account)
    {
        var server = World.Server;
        return new JsonObject
        {
            ["coins"] = server.Ledger.Sum(account, Reward.CoinsName),
            ["boughtToday"] = server.Ledger.Sum(account, Reward.CoinsName, Reasons.Purchase, server.Calendar.Today),
            ["spenders"] = string.Join(' ', server.Feature<Purchases>().Spenders()),
            ["shop"] = GetJson("/docs/shop.json").Json,
            ["balances"] = server.Feature<CashProgramme>().Balances(account),
        }.ToJsonString();
    }
}
