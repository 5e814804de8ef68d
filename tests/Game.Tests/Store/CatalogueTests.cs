/*
 * Checks how the game fetches, keeps and reads its shop and dice catalogues. Announce scripts the
 * answer for a path at the test server and makes the rules name that path, and GoHome then starts
 * the game, which reads the rules and asks for the catalogue. The results are looked up in the
 * shared StoreManager and State, or on the screen. Announce has to run before the start it is
 * meant for, and Kill followed by GoHome plays a restart on the same device.
 */
using System.Text.Json.Nodes;

namespace Game.Tests;

public sealed class CatalogueTests
{
    /// <summary>
    /// One good package, three bundles that must be dropped and one plain product. "broken" has
    /// neither a price nor a quantity of coins, "loss" has a negative price and "debt" a negative
    /// quantity. Tests address the bundles by index (0 is the package, 4 the coins) and replace
    /// pieces of this text, so its order and spelling matter.
    /// </summary>
    const string Shop = """
        {"bundles":[
          {"_id":"p","storeId":"offer","imageId":"2","price":{"quantity":4.99,"discount":50},
           "product":[{"name":"coins","quantity":9},{"name":"dice","id":"d1"},{"name":"dice","id":"d2"},{"name":"coins","quantity":1}]},
          {"_id":"broken","storeId":"broken","imageId":0,"product":[{"name":"coins"}]},
          {"_id":"loss","storeId":"loss","imageId":0,"price":{"quantity":-3},"product":[{"name":"coins","quantity":50}]},
          {"_id":"debt","storeId":"debt","imageId":0,"price":{"quantity":3},"product":[{"name":"coins","quantity":-50}]},
          {"_id":"b","storeId":"coins","imageId":0,"isDefault":true,"price":{"quantity":2},"product":[{"name":"coins","quantity":1500}]}],
         "memberships":[{"_id":"m","name":"VIP","storeId":"vip","price":3.49,"freeTrial":604800,"benefit":[
           {"name":"xpBoosters","quantity":47,"imageId":0},{"name":"xpBoosters","quantity":48,"imageId":0},
           {"name":"videoCredits","quantity":90,"imageId":0},{"name":"diamonds","quantity":1000,"imageId":0}]}],
         "firstPurchaseReward":[],"membershipCount":"12"}
        """;

    /// <summary>
    /// A property rather than a field, so that each use asks for the current instance instead of
    /// one held from an earlier start.
    /// </summary>
    static StoreManager Store => StoreManager.storeManager;

    [AvaloniaFact]
    public void The_store_is_read_once_in_a_run_and_without_its_broken_entries()
    {
        using var game = new Testgame();
        Announce(game, "shop", "/shop-1", Shop);
        game.GoHome();
        // The second catalogue is empty. The new rules make the game fetch it, as the one request
        // shows, yet the running store must go on showing the first.
        Announce(game, "shop", "/shop-2", """{"bundles":[],"memberships":[]}""");
        Connection.emit("sendRules", "{}");
        game.Pass(1);

        Assert.Equal(1, game.World.Wire.RequestsFor("/shop-2"));
        var (package, product, membership) = (Store.packages.Single(), Store.products.Single(), Store.subscriptionProducts.Single());
        // The first entry for coins wins: 9 stays, and the later 1 is neither added nor listed.
        // Dice count as the same only if their ids agree, so d1 and d2 both stay, with a quantity
        // of 1 where none is given.
        Assert.Equal([new("coins", 9), new("dice", 1, "d1"), new("dice", 1, "d2")], package.items);
        Assert.Equal(("$4.99", 2, 50m, "1.5K Coins"), (package.priceTxt, package.imgID, package.discount, product.rewardText));
        // The trial of 604800 seconds is 7 × 86400, hence "7 Days".
        Assert.Equal(("$3.49/7 Days", "7 Days"), (membership.priceTxt, membership.trialPeriod));
        // Boosters count in hours and whole days are rounded down, so 47 gives "1 Day" and 48
        // gives "2 Days". Video credits count in minutes: 90 gives "1.5 Hours". Gems stay "1000",
        // although 1500 coins are shortened to "1.5K".
        Assert.Equal(["1 Day", "2 Days", "1.5 Hours", "1000 Gems"], membership.subscriptionBenifits.Select(gain => gain.rewardText));
        // An empty list of first purchase rewards still yields one entry, "noadlogo", and the
        // count of members is read although it comes as the text "12".
        Assert.Equal(("noadlogo", 12), (Store.firstinappReward.Single().name, Store.totalVipMemebers));
    }

    [AvaloniaFact]
    public void Of_a_catalogue_without_end_no_more_is_kept_than_a_page_can_show()
    {
        using var game = new Testgame();
        var shop = JsonNode.Parse(Shop)!;
        // Each entry is a clone because a JsonNode can have only one parent; adding the same node
        // a second time would throw.
        JsonArray endless(JsonNode entry) => [.. Enumerable.Range(0, 5000).Select(_ => entry.DeepClone())];
        shop["firstPurchaseReward"] = endless(shop["bundles"]![0]!["product"]![0]!);
        shop["bundles"] = endless(shop["bundles"]![4]!);
        Announce(game, "shop", "/shop-1", shop.ToJsonString());
        game.GoHome();

        // The lower bounds keep the limit from cutting into a catalogue of reasonable size, the
        // upper ones keep 5000 entries from getting through.
        Assert.InRange(Store.products.Count, 100, 300);
        Assert.InRange(Store.firstinappReward.Count, 20, 200);
    }

    [AvaloniaFact]
    public void An_unchanged_catalogue_is_not_downloaded_again()
    {
        using var game = new Testgame();
        Announce(game, "shop", "/shop-1", Shop);
        // The rules still name the same url and time at the second start, so the stored copy has
        // to do and the count of requests stays at 1.
        game.GoHome().Kill();
        game.GoHome();
        Assert.Equal((1, true), (game.World.Wire.RequestsFor("/shop-1"), Store.isDataFetched));
        // The text of the catalogue must be stored elsewhere than in the preferences.
        Assert.DoesNotContain("bundles", File.ReadAllText(Device.Files.PathOf("preferences.json")));
    }

    [AvaloniaFact]
    public void A_catalogue_that_an_earlier_version_kept_in_the_preferences_moves_out_and_still_counts()
    {
        using var game = Testgame.AtHome();
        // Rebuilds the old layout: no file of catalogues, the text under "shop" and its mark under
        // "shoprefreshtime". The mark equals the time that Announce writes into the rules, so the
        // old copy counts as current.
        Device.Files.Delete("catalogues");
        Device.Preferences.SetText("shop", Shop);
        Device.Preferences.SetText("shoprefreshtime", "/shop-1");

        // The first start moves the text out of the preferences. The second can find it only where
        // the first has put it, since the server answers 404 throughout.
        for (int start = 0; start < 2; start++)
        {
            game.Kill();
            Announce(game, "shop", "/shop-1", "", 404);
            game.GoHome();
            Assert.Equal("$4.99", Store.packages.Single().priceTxt);
            Assert.False(Device.Preferences.Has("shop"));
        }

        Assert.Equal(0, game.World.Wire.RequestsFor("/shop-1"));
    }

    /// <summary>
    /// Not only a failed request counts as broken: an answer of 200 may hold no JSON, an empty list
    /// or a dice that has nothing but its id.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(200, "<html>")]
    [InlineData(200, "[]")]
    [InlineData(200, """[{"_id":"d1"}]""")]
    [InlineData(503, "")]
    public void A_broken_catalogue_leaves_the_last_good_one_and_is_asked_for_calmly(int status, string body)
    {
        using var game = Testgame.AtHome();
        var good = State.dicesFromServer;
        game.Kill();
        Announce(game, "dice", "/dice-2", body, status);
        game.GoHome().Pass(20);

        Assert.Equal(good, State.dicesFromServer);
        // Within 20 seconds the game has to try again, but with pauses: fewer than 3 requests
        // would mean giving up, more than 6 pressing the server.
        Assert.InRange(game.World.Wire.RequestsFor("/dice-2"), 3, 6);
        Assert.All(good, dice => Assert.NotNull(ShopManager.GetSpriteByName(State.getdiceNameById(dice.id))));
    }

    [AvaloniaTheory]
    [InlineData("dice")]
    [InlineData("shop")]
    public void A_paid_game_opens_at_once_even_without_its_catalogue(string catalogue)
    {
        using var game = new Testgame();
        Announce(game, catalogue, "/gone", "", 404);
        Assert.InRange(game.GoHome().StartBoard(), 2, 3);
    }

    /// <summary>
    /// The first row empties the memberships and leaves the rest valid JSON by moving the old entry
    /// under "others". The second spoils the price of the coins alone, which then appears as
    /// "$ask".
    /// </summary>
    [AvaloniaTheory]
    [InlineData("\"memberships\":[{", "\"memberships\":[],\"others\":[{", "1.5K Coins, $2.00")]
    [InlineData("\"quantity\":2}", "\"quantity\":\"ask\"}", "1.5K Coins, $ask")]
    public void What_the_catalogue_lacks_costs_only_itself(string good, string bad, string product)
    {
        using var game = new Testgame();
        Announce(game, "shop", "/shop-1", Shop.Replace(good, bad));
        game.GoHome().TapEach("Shop");

        Assert.Equal(Store.membership is not null, game.Names().Contains("VIP"));
        game.TapEach(product);
        // The membership tells the two rows apart: where it is null the price is intact and can be
        // paid, otherwise the price is "ask" and the tap must end in an error.
        Assert.True(game.Sees(Store.membership is null ? "Pay $2.00" : "Error Occured!"));
    }

    [AvaloniaFact]
    public void The_shop_waits_for_a_slow_catalogue_and_a_closed_store_says_so()
    {
        using var game = new Testgame();
        Announce(game, "shop", "/slow", "");
        // The answer takes 4 seconds, so the store view opens before it and must show that it is
        // waiting.
        game.World.Wire.DelayAnswer("/slow", 4);
        game.GoHome().TapEach("Go VIP");
        Assert.True(game.Find<StoreView>().waiting.IsVisible);

        game.Kill();
        game.World.Wire.Mend();
        Assert.Equal("Done.", new Server.TypedCommands(game.World.Server).Obey("store closed"));
        game.GoHome().TapEach("Shop");
        Assert.True(game.Sees("Items not available") && game.Usable().All(key => key.GetName() != "Gems"));
    }

    [AvaloniaFact]
    public void A_catalogue_that_comes_as_an_event_counts_while_there_is_no_other()
    {
        using var game = new Testgame();
        Announce(game, "shop", "/gone", "", 404);
        // The catalogue travels as a string inside the event's JSON, not as a nested object. The
        // download has failed with 404, so this copy is the one that counts.
        game.GoHome().Hear("inAppDetailSent", new JsonObject { ["inAppDetail"] = Shop }.ToJsonString());
        Assert.Single(Store.products);
    }

    /// <summary>
    /// The old price is the local price divided by what the discount leaves: 4.99 / 0.5 = 9.98, and
    /// 4.99 / 0.625 = 7.984, written as 7.98. It keeps the currency and the decimal sign of the
    /// local price.
    /// </summary>
    [Theory]
    [InlineData("US", "50", "$4.99", "$9.98")]
    [InlineData("US", "37.5", "$4.99", "$7.98")]
    [InlineData("DE", "50", "4,99 €", "9,98 €")]
    [InlineData("SA", "50", "SAR 18.99", "SAR 37.98")]
    public void The_price_before_the_discount_is_written_like_the_local_one(string country, string discount, string price, string before)
    {
        // The replacement also hits the quantity of the "loss" bundle, which does no harm because
        // bundle 0 alone is read.
        var package = StoreProducts.read(Payload.Parse(Shop.Replace(":50}", $":{discount}}}"))["bundles"][0]);
        var local = Localprices.of(package.dollars, country);
        package.GetLocalizedValues(local.amount, local.text);
        Assert.Equal((price, before), (package.priceTxt, package.discountedPriceTxt));
    }

    static void Announce(Testgame game, string catalogue, string path, string body, int status = 200)
    {
        var wire = game.World.Wire;
        // Mend clears what was scripted earlier, so it comes before the new answer; after it, it
        // would take that answer back.
        wire.Mend();
        wire.Answer(path, status, body);
        wire.Edit("rulesSent", rules =>
        {
            rules["s3Urls"]![catalogue]!["url"] = new Uri(game.World.Address, path).ToString();
            // The path doubles as the mark of the version: a new path means a changed catalogue,
            // the same path an unchanged one.
            rules["s3Urls"]![catalogue]!["time"] = path;
        });
    }
}
