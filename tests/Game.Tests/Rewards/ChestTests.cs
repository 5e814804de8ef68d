/*
 * Opens chests against a server whose answer is late, cut off or a refusal, and compares what the
 * player is told with what the account holds. A second test follows the purse on the home page,
 * which may only move when the player collects.
 */
namespace Game.Tests;

/// <summary>The server opens a chest once, and the player sees what was in it however slow the line is.</summary>
public sealed class ChestTests
{
    [AvaloniaTheory]
    [InlineData("slow", "Tap Again To Open Chest")]
    [InlineData("cut", "The chest was opened. All of it is in your purse.")]
    [InlineData("refused", "Cannot Open Chest")]
    public void A_chest_that_the_server_has_opened_is_never_said_to_be_closed(string trouble, string said)
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome();
        game.Own(Server.Reward.Chests(1)).TapWhenThere("Open");
        var wire = game.World.Wire;
        if (trouble == "slow")
            wire.Delay("chestOpened", 14, Way.ToClient);
        else if (trouble == "cut")
            wire.CutAt("chestOpened");
        else
            game.World.Set(game.Account, Server.Reward.Chests(0));

        game.TapWhenThere("Tap To Open Chest");
        // Gathered at each check of the wait, since a false refusal that vanished before the
        // awaited words came would otherwise be missed.
        bool wasBlamed = false;
        game.PassUntil(() =>
        {
            wasBlamed |= game.Sees("Cannot Open Chest");
            return game.Sees(said);
        });

        Assert.Equal(trouble == "refused", wasBlamed);
        game.Pass(3);
        // No chest is left in any of the three cases, and the client's wallet agrees with the
        // account.
        Assert.Equal((game.Account.Coins, game.Account.Diamonds, 0), (Wallet.coins, Wallet.diamonds, Wallet.chests));
    }

    [AvaloniaFact]
    public void The_purse_counts_what_was_in_a_chest_once_the_player_collects_it()
    {
        using var game = Testgame.AtHome();
        long before = Shared.purse.shown(Rewarditem.coins);

        game.OpenChest();
        Assert.Equal(before, Shared.purse.shown(Rewarditem.coins));

        game.TapWhenThere("Collect").Pass(3);
        Assert.Equal(game.Account.Coins, Shared.purse.shown(Rewarditem.coins));
        Assert.True(game.Account.Coins > before);
    }
}
