/*
 * Plays through the dice shop by its visible labels: buying with coins, being short of coins or
 * gems, unlocking by ads and paging through the preview. After the taps each test compares the
 * screen or the client's state with the account, the messages or the catalogue of the test server,
 * so that both sides have to agree.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public sealed class DiceshopTests
{
    [AvaloniaFact]
    public void A_dice_is_bought_selected_and_seen_at_the_table_by_the_others()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Dice", "Wood, locked", "Purchase", "Buy");
        // Wood costs 5,000 of the 25,000 coins at the start. The account still has the classic
        // dice, because buying does not select.
        Assert.Equal((20_000, 20_000, "dice-classic"), (Wallet.coins, game.Account.Coins, game.Account.Dice));
        game.TapEach("Select", "Close");
        Assert.True(game.Sees("Wood, selected") && game.Sees("Classic, yours"));

        game.TapEach("Home");
        var guest = game.Host().Admit("Omar");
        // The guest has to hear of the new dice before the match starts.
        Assert.Contains(guest.Heard, message => message.Body.Json.Contains("dice-wood"));
        game.TapEach("Start");
        game.Pass(3);
        Assert.Equal("wood", game.Board.table.seat(game.Board.ownSeat).die.art.Skin);
    }

    [AvaloniaTheory]
    [InlineData("Cake", Shopsection.coins, "Not enough coins")]
    [InlineData("Honey", Shopsection.gems, "Not Enought Gems")]
    public void Who_cannot_pay_is_led_to_what_is_missing(string dice, Shopsection section, string reason)
    {
        using var game = Testgame.AtHome();
        game.TapEach("Dice", dice, "Purchase", "Buy");
        Assert.Equal((Tab.shop, section, true), (Main.main_!.tab, StoreUiManager.storeui!.selectedShopCategoryIndex, game.Sees(reason)));
        // The game itself refuses the purchase, so no request may reach the server.
        Assert.Empty(game.World.Wire.Received("purchaseDice"));
    }

    [AvaloniaFact]
    public void Ads_unlock_the_dice_that_they_were_watched_for_wherever_the_preview_has_gone()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Dice", "Melon");
        game.TapForAd("Watch");
        // A skipped ad does not count: three taps so far, but 2 of 3 ads watched.
        game.TapForAd("Watch", Adoutcome.skipped);
        game.TapForAd("Watch");
        Assert.True(game.Sees("2/3"));

        game.TapForAd("Watch");
        // The preview moves on before the unlocking is reported, and the reward must still go to
        // Melon and not to the dice now in view.
        game.Tap("Next");
        game.PassUntil(() => game.Sees("Melon unlocked"));
        Assert.Equal(["dice-classic", "dice-melon"], State.playerPurchasedDices);
        Assert.Equal(State.playerPurchasedDices, game.Account.OwnedDice);
    }

    [AvaloniaFact]
    public void The_preview_needs_no_list_of_ads_and_goes_round_through_dice_that_all_have_their_own_pictures()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Drop("dicesAdsDetailSent");
        game.TapEach("Dice", "Classic", "Previous");

        // Previous from Classic leads round to Sultan, which can be bought even though the details
        // of the ads were dropped.
        Assert.True(game.Sees("Sultan") && game.CanTap("Purchase"));
        var looks = Diceshop.availableItemsList.Select(dice => DieArt.Of(dice.imageName)).Distinct();
        // Two dice that shared a picture would make the distinct looks fewer than the dice on the
        // server.
        Assert.Equal(Server.Catalogue.AllDice.Count, looks.Count());
    }
}
