/*
 * Checks that what is paid for arrives exactly once, through crashes, refusals, changes of account
 * and joined boards, and that free videos keep to their window. A payment is first written to the
 * local books, then posted to the server, which books it on the account, and finally confirmed in
 * those books. Tests break this path through the Wire, the files or a restart and compare the
 * account on the server with Wallet and with the coins on screen. The screen may lag behind Wallet
 * on purpose, because a bonus is held back until it is collected.
 */
using Server;

namespace Game.Tests;

public sealed class PurchaseTests
{
    const string Address = "/purchases";
    const string Product = "50K Coins, $6.99";
    const long Start = 25_000;
    /// <summary>
    /// The first purchase brings 50,000 coins and a bonus of 5,000, so 25,000 become 80,000.
    /// </summary>
    const long WithGoodsAndBonus = Start + 50_000 + 5_000;

    /// <summary>
    /// The order of the steps counts, since the test compares them with &lt;=.
    /// </summary>
    public enum Step
    {
        /// <summary>The server has not heard of it.</summary>
        Paid,

        /// <summary>The server has booked it, and its answer is lost.</summary>
        Posted,

        /// <summary>The answer has come, and the confirmation has not reached the disk.</summary>
        Answered,

        /// <summary>Only the profile is missing.</summary>
        Confirmed,
    }

    /// <summary>
    /// The text on the page, not the balance: with 80,000 in the wallet it reads "75K" until the
    /// bonus is collected.
    /// </summary>
    static string Shown => Main.main_!.view.totalCoins.Text!;

    [AvaloniaTheory]
    [InlineData(Step.Paid, false)]
    [InlineData(Step.Paid, true)]
    [InlineData(Step.Posted, false)]
    [InlineData(Step.Posted, true)]
    [InlineData(Step.Answered, false)]
    [InlineData(Step.Answered, true)]
    [InlineData(Step.Confirmed, false)]
    [InlineData(Step.Confirmed, true)]
    public void A_purchase_arrives_exactly_once_whoever_is_killed_after_whichever_step(Step step, bool killsServer)
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        var wire = game.World.Wire;
        // Up to Posted the game's own request fails once with 502; for the later steps zero
        // failures are scripted and the request goes through.
        wire.Answer(Address, 502, times: step <= Step.Posted ? 1 : 0);
        // Without the profile the game cannot learn the new balance by that way before it is
        // killed.
        wire.Drop("profileSent");
        game.TapEach(Product);
        byte[]? unconfirmed = null;
        // Copies the local books at the moment of booking, when the game has not yet had the
        // answer. The copy therefore still lists the purchase as pending.
        game.World.Server.Feature<Purchases>().Booked += (_, _) => unconfirmed = Device.Files.Read(Localbooks.fileName);
        game.Click(game.Find<PaymentView>().payKey);
        game.Pass(.2);
        // Hands the failed request to the server directly: it is booked, but the game has seen
        // nothing but the 502.
        if (step == Step.Posted)
            game.World.Server.Answer(wire.Requests[^1]);
        // Puts the earlier books back, as if the program had ended before the confirmation was
        // saved. The next start must send the purchase again without it being booked twice.
        if (step == Step.Answered)
            Device.Files.Write(Localbooks.fileName, unconfirmed!);
        Assert.Equal(step == Step.Paid ? Start : WithGoodsAndBonus, game.Account.Coins);

        if (killsServer)
        {
            // The game keeps running while the server is away for 20 seconds, and has to deliver
            // the purchase by itself once it is back.
            game.World.Stop();
            game.Pass(20);
            wire.Mend();
            game.World.Start();
            game.PassUntil(() => Wallet.coins == WithGoodsAndBonus, atMost: 60);
        }

        // The first start completes the purchase. The second shows that nothing is left pending
        // and nothing is added again.
        for (int start = 0; start < 2; start++)
        {
            game.Kill();
            wire.Mend();
            game.GoHome().Pass(2);
            Assert.Equal((WithGoodsAndBonus, WithGoodsAndBonus), (game.Account.Coins, Wallet.coins));
            Assert.Empty(Localbooks.load().pending);
            // 80,000 less the uncollected bonus of 5,000.
            Assert.Equal("75K", Shown);
        }

        // The price is charged once, however often the purchase was sent.
        Assert.Equal(699, game.World.CentsSpentBy(game.Account));
    }

    [AvaloniaFact]
    public void The_first_purchase_shows_its_goods_and_then_its_bonus_which_no_profile_lets_in_early()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins).Buy(Product);
        game.PassUntil(() => game.Sees("Thank you! It is all yours."));
        // The wallet's news from the server includes the bonus already; the page must go on
        // holding it back.
        game.AsMember();
        Assert.Equal("75K", Shown);

        game.TapWhenOffered("OK");
        Assert.Equal("75K", Shown);
        game.TapWhenOffered("Collect");
        Assert.Equal("80K", Shown);

        game.Buy("10K Coins, $1.99").PassUntil(() => game.Sees("20K Coins"));
        game.TapWhenOffered("OK");
        // 80K and the 20K of this purchase. The bonus belongs to the first purchase, so there is
        // nothing to collect this time.
        Assert.Equal(("100K", false), (Shown, game.Sees("Collect")));
        Assert.Contains("iAP_20KCoins_Purchased", game.Tracked());
    }

    [AvaloniaFact]
    public void A_bonus_that_arrives_while_its_promise_is_being_read_can_still_be_collected()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        // Keeps the purchase from arriving, so that the player can open the promise of the bonus
        // first.
        game.World.Wire.Answer(Address, 503);
        game.Buy(Product).Pass(9);
        game.TapEach("See the bonus");
        game.World.Wire.Mend();
        game.PassUntil(() => Wallet.coins == WithGoodsAndBonus, atMost: 60);

        // The first OK closes the promise that is still open, the next one the goods that came
        // meanwhile, and then the bonus can be collected.
        foreach (string key in new[] { "OK", "OK", "Collect" })
            game.TapWhenOffered(key);

        Assert.Equal("80K", Shown);
    }

    [AvaloniaFact]
    public void The_bonus_is_shown_at_a_tap_while_a_more_urgent_popup_waits_for_the_home_page()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        game.AllowedPopups.Add(Popup.leveluppanel);
        // Puts a level-up into the queue, which waits for the home page while the player is in the
        // shop.
        game.Own(Server.Reward.Xp(Levels.FirstXp(1))).Pass(1);

        game.TapEach("See the bonus");
        Assert.True(game.Sees("Buy anything, and all of this comes on top."));
        game.TapEach("OK", "Home");

        game.Await("Level up!");
    }

    [AvaloniaFact]
    public void A_purchase_waits_for_the_account_that_paid()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        var (payer, device) = (game.Account, Connection.deviceId);
        game.World.Wire.Answer(Address, 500);
        game.Buy(Product).Pass(1);
        Main.resetGame();
        // A second after the payment it is still being sent, so the reset must not change the
        // user.
        Assert.Equal(payer.Id, Connection.getuserId());

        game.Pass(8);
        // The reversed id is that of another device and so signs in to another account. Neither
        // account may receive the coins there.
        SignInWith(game, string.Concat(device.Reverse()));
        Assert.Equal((Start, Start), (payer.Coins, game.Account.Coins));

        SignInWith(game, device);
        // Back on the first device the kept purchase goes to the account that paid.
        Assert.Equal(WithGoodsAndBonus, Wallet.coins);
    }

    /// <summary>
    /// 503 and 429 are passing troubles and are tried again, 5 to 7 times in this span. 409 is a
    /// refusal and is sent once, yet the purchase stays in the books.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(503, "Your purchase is safe.", 5, 7)]
    [InlineData(429, "Your purchase is safe.", 5, 7)]
    [InlineData(409, "The server has not accepted your purchase.", 1, 1)]
    public void A_purchase_that_the_server_does_not_take_is_explained_frees_the_screen_and_is_kept(
        int status, string sentence, int fewest, int most)
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        game.World.Wire.Answer(Address, status, "No");
        game.Buy(Product).PassUntil(() => game.Sees(sentence), atMost: 9);
        game.Pass(30);
        Assert.True(game.CanTap(Product));
        Assert.InRange(game.World.Wire.RequestsFor(Address), fewest, most);

        game.Kill();
        game.World.Wire.Mend();
        // The next start sends the kept purchase again, in the refused case too.
        game.GoHome().PassUntil(() => Wallet.coins == WithGoodsAndBonus);
    }

    [AvaloniaTheory]
    [InlineData("Cancel")]
    [InlineData("Decline the card")]
    [InlineData("Pay $6.99")]
    public void A_payment_that_is_cancelled_declined_or_cannot_be_written_down_buys_nothing(string key)
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        // A directory in the place of the file makes writing the books fail. A payment that cannot
        // be recorded must not go through, or a crash could lose it.
        if (key.StartsWith("Pay"))
            Directory.CreateDirectory(Device.Files.PathOf(Localbooks.fileName));
        game.TapEach(Product, key);

        Assert.True(game.Sees("Purchase Failed!") && game.CanTap(Product));
        Assert.Equal(0, game.World.Wire.RequestsFor(Address));
        Log.TakeTrouble();
    }

    [AvaloniaTheory]
    [InlineData("an invitation", "Cancel")]
    [InlineData("an invitation", "Pay $6.99")]
    [InlineData("a link", "Cancel")]
    [InlineData("a link", "Pay $6.99")]
    public void A_board_that_is_joined_during_a_payment_waits_for_its_end(string way, string end)
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar");
        // The link is made before the payment opens, so that joining is the one thing that happens
        // during it.
        string link = game.LinkToBoardOf(omar, bet: 0);
        game.OpenShop(Shopsection.coins).Tap("50K Coins, $6.99");
        game.Pass(1);
        game.JoinFriend(omar, way == "a link" ? link : null);

        game.Pass(20);
        // For 20 seconds the open payment holds the player back; leaving now would tear it away.
        Assert.Null(game.SeatedAt);

        // Cancelled or paid, the end of the payment releases the board that was waiting.
        game.Tap(end);
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Same(game.World.Server.Boards.Of(omar.Account), game.SeatedAt);
    }

    [AvaloniaFact]
    public void What_is_missing_for_a_gift_is_bought_without_leaving_the_board()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.firstinappreward);
        game.World.Set(game.Account, Server.Reward.Diamonds(0));
        game.StartBoard();
        // Sets the client's own balance to match the server's 0, so that the gift is out of reach.
        Wallet.diamonds = 0;
        game.TapEach("Gift", "2 gems");
        Assert.True(game.Sees("Not enough gems"));

        game.Buy("Buy for $4.99").Pass(1);

        // The purchase brings 500 gems and a bonus of 50. The wallet has all 550, while the purse
        // shows 500 until the bonus is collected.
        Assert.Equal((true, 550, 500), (Scenemanager.onBoard, Wallet.diamonds, Shared.purse.shown(Rewarditem.diamonds)));
        Assert.False(game.Sees("Not enough gems"));
    }

    [AvaloniaFact]
    public void Free_videos_pay_until_the_window_is_used_up_and_again_after_it()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        // A skipped video must neither pay nor use up one of the window's videos.
        game.TapForAd("Free", Adoutcome.skipped);
        for (int video = 0; video < Tables.ShopVideosInWindow; video++)
            game.TapForAd("Free");
        game.Pass(2);
        // The window's videos pay 1,000 coins in all; the first one after it, below, pays 200.
        Assert.Equal((26_000, "26K"), (game.Account.Coins, Shown));
        Assert.True(game.Sees("Next ad in: 23 HRS") && !game.CanTap("Free"));

        game.Kill();
        game.Time.Advance(TimeSpan.FromHours(24));
        game.GoHome().OpenShop(Shopsection.coins).Pass(2);
        game.TapForAd("Free");
        Assert.Equal(26_200, game.Account.Coins);
    }

    [AvaloniaFact]
    public void A_second_computer_offers_only_the_free_videos_that_are_left()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        for (int left = Tables.ShopVideosInWindow; left > 0; left--)
        {
            // Removing both stored values leaves the device as a new computer would be, so the
            // number of videos left has to come from the server.
            foreach (string key in new[] { "timeremaningtowatchcoinsshop", "coinsadsremaningshop" })
                Device.Preferences.Delete(key + Connection.getuserName());
            game.Kill();
            game.GoHome().OpenShop(Shopsection.coins).Pass(1.5);
            Assert.True(game.Sees(Words.of("Videos left: {0}", left)));
            game.TapForAd("Free");
        }

        game.Pass(2);
        Assert.True(game.Sees("Next ad in: 23 HRS") && !game.CanTap("Free"));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_clock_that_was_once_years_ahead_does_not_lock_the_free_videos_for_years()
    {
        using var game = Testgame.AtHome();
        string name = Connection.getuserName();
        // Stores a moment 4000 days ahead, as a wrong clock would have left it. The game must not
        // take it at its word.
        Storedmoment.write("timeremaningtowatchcoinsshop" + name, GameLoop.Now.AddDays(4000));
        Device.Preferences.SetInt("coinsadsremaningshop" + name, Tables.ShopVideosInWindow);

        game.OpenShop(Shopsection.coins).Pass(2);

        Assert.True(game.CanTap("Free"));
    }

    [AvaloniaFact]
    public void A_wish_for_the_shop_from_another_scene_waits_for_the_lobby()
    {
        using var game = Testgame.OnBoard();
        // The lobby does not exist while the board is open, so the wish has to be kept until the
        // player is back.
        Shopdoor.open(Shopsection.coins);
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);
        game.Pass(2);
        Assert.Equal((Tab.shop, Shopsection.coins), (Main.main_!.tab, StoreUiManager.storeui!.selectedShopCategoryIndex));
    }

    /// <summary>
    /// The id is stored before GoHome, which signs in with it. The wire is mended and 30 seconds
    /// pass, so that a purchase which does not arrive has had its chance.
    /// </summary>
    static void SignInWith(Testgame game, string deviceId)
    {
        Main.resetGame();
        Device.Preferences.SetSecret("deviceId", deviceId);
        game.Pass(1);
        game.World.Wire.Mend();
        game.GoHome().Pass(30);
    }
}
