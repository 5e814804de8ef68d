namespace Game.Tests;

public sealed class CatalogueTests
{
    const string Shop = """
        {"bundles":[
          {"_id":"p","storeId":"offer","imageId":"2","price":{"quantity":4.99,"discount":50},
           "product":[{"name":"coins","quantity":9},{"name":"dice","id":"d1"},{"name":"dice","id":"d2"},{"name":"coins","quantity":1}]},
          {"_id":"b","storeId":"coins","imageId":0,"isDefault":true,"price":{"quantity":2},"product":[{"name":"coins","quantity":1500}]}],
         "memberships":[{"_id":"m","name":"VIP","storeId":"vip","price":3.49,"freeTrial":604800,"benefit":[
           {"name":"xpBoosters","quantity":47,"imageId":0},{"name":"xpBoosters","quantity":48,"imageId":0},
           {"name":"videoCredits","quantity":90,"imageId":0},{"name":"diamonds","quantity":1000,"imageId":0}]}],
         "firstPurchaseReward":[],"membershipCount":"12"}
        """;

    static StoreManager Store => StoreManager.storeManager;

    [AvaloniaFact]
    public void The_store_is_read_once_in_a_run()
    {
        using var game = new Testgame();
        Announce(game, "shop", "/shop-1", Shop);
        game.GoHome();
        Announce(game, "shop", "/shop-2", """{"bundles":[],"memberships":[]}""");
        Connection.emit("sendRules", "{}");
        game.Pass(1);

        Assert.Equal(1, game.World.Wire.RequestsFor("/shop-2"));
        var (package, product, membership) = (Store.packages.Single(), Store.products.Single(), Store.subscriptionProducts.Single());
        Assert.Equal([("coins", 9), ("d1", -1), ("d2", -1)], package.purchaseGain.Select(gain => (gain.Key, gain.Value)));
        Assert.Equal(("$4.99", 2, 50, "1.5K Coins"), (package.priceTxt, package.imgID, package.discount, product.rewardText));
        Assert.Equal(("$3.49/7 Days", "7 Days"), (membership.priceTxt, membership.trialPeriod));
        Assert.Equal(["1 Day", "2 Days", "1.5 Hours", "1000 Gems"], membership.subscriptionBenifits.Select(gain => gain.rewardText));
        Assert.Equal(("noadlogo", 12), (Store.firstinappReward.Single().rewardname, Store.totalVipMemebers));
    }

    [AvaloniaFact]
    public void An_unchanged_catalogue_is_not_downloaded_again()
    {
        using var game = new Testgame();
        Announce(game, "shop", "/shop-1", Shop);
        game.GoHome().Kill();
        game.GoHome();
        Assert.Equal((1, true), (game.World.Wire.RequestsFor("/shop-1"), Store.isDataFetched));
        Assert.DoesNotContain("bundles", File.ReadAllText(Device.Files.PathOf("preferences.json")));
    }

    [AvaloniaFact]
    public void A_catalogue_that_an_earlier_version_kept_in_the_preferences_moves_out_and_still_counts()
    {
        using var game = Testgame.AtHome();
        Device.Files.Delete("catalogues");
        Device.Preferences.SetText("shop", Shop);
        Device.Preferences.SetText("shoprefreshtime", "/shop-1");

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
        Assert.InRange(game.World.Wire.RequestsFor("/dice-2"), 3, 6);
        Assert.All(good, dice => Assert.NotNull(ShopManager.GetSpriteByName(ShopManager.getdiceNameById(dice.id))));
    }

    [AvaloniaTheory]
    [InlineData("dice", 2, 3)]
    [InlineData("shop", 9, 12)]
    public void A_paid_game_opens_even_without_its_catalogue(string catalogue, double earliest, double latest)
    {
        using var game = new Testgame();
        Announce(game, catalogue, "/gone", "", 404);
        Assert.InRange(game.GoHome().StartBoard(), earliest, latest);
    }

    static void Announce(Testgame game, string catalogue, string path, string body, int status = 200)
    {
        var wire = game.World.Wire;
        wire.Mend();
        wire.Answer(path, status, body);
        wire.Edit("rulesSent", rules =>
        {
            rules["s3Urls"]![catalogue]!["url"] = new Uri(game.World.Address, path).ToString();
            rules["s3Urls"]![catalogue]!["time"] = path;
        });
    }
}
