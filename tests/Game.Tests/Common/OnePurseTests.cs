/*
 * Compares up to three figures for the same coins: the server's ledger in Account.Coins, the
 * client's Wallet.coins, and Shown, which is what the purse displays. The wallet may run ahead of
 * the purse while a reward waits to be claimed. Delays on the wire bring in profiles that were
 * written before the latest gift or payment. Several tests then advance the clock in tenths of a
 * second and check Shown each time, because a short drop or jump would no longer be visible at the
 * end.
 */
namespace Game.Tests;

/// <summary>One figure wherever a purse is drawn, and what it has shown is only taken away by a payment.</summary>
public sealed class OnePurseTests
{
    [AvaloniaFact]
    public void A_level_gained_in_a_game_is_in_the_purse_there_at_home_and_on_the_next_board()
    {
        using var game = new Testgame();
        game.AllowedPopups.Add(Popup.leveluppanel);
        game.GoHome().SitDown();
        // Booked straight into the ledger, so the client learns of the level only through later
        // messages.
        game.World.Server.Wallets.Book(game.Account, Server.Reasons.Play, give: [Server.Reward.Xp(25)]);
        game.Hear("minimalProfileData").Finish();
        State.requestOwnProfile();
        game.Pass(1);
        Assert.Equal(game.Account.Coins, Shown);

        game.TapWhenThere("Play again");
        game.PassUntil(() => Scenemanager.onBoard && game.Board.isRunning);
        game.Pass(1);

        Assert.Equal(game.Account.Coins, Shown);
        // With wallet and purse equal, nothing is being held back any more on the new board.
        Assert.Equal(Wallet.coins, Shown);
    }

    [AvaloniaFact]
    public void The_top_bar_and_the_set_up_panel_show_the_same_while_a_level_waits_to_be_celebrated()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.leveluppanel);
        game.SetUp();
        game.Act(() => game.World.Server.Commands.Win(game.Account, Server.Reward.Xp(150)));
        game.Pass(2);

        // Makes sure that the coins of the level are really being held back. If wallet and purse
        // agreed, the comparison below could not tell which of them the panel uses.
        Assert.NotEqual(Wallet.coins, Shown);
        string figure = Matchmaking.getBetAmuntInKM(Shown);
        Assert.Equal(figure, game.Find<GametypeView>().coinsonGameSelectPanel.Text);
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(1.5)]
    public void A_level_of_the_last_game_is_celebrated_before_the_next_is_set_up(double delay)
    {
        using var game = new Testgame().GoHome();
        game.AllowedPopups.UnionWith([Popup.leveluppanel, Popup.dailyrewardpanel]);
        // No message is named, so the delay is not tied to one kind. At 1.5 seconds the news of
        // the level can come well after the game has ended.
        game.World.Wire.Delay(null, delay);
        game.SitDown();
        game.World.Server.Wallets.Book(game.Account, Server.Reasons.Play, give: [Server.Reward.Xp(25)]);
        game.Finish();
        game.TapWhenThere("Home").TapWhenThere("Claim").TapWhenThere("Close").Pass(1);

        Assert.Equal((game.Account.Coins, game.Account.Coins), (Wallet.coins, Shown));
        Assert.True(game.CanTap("Start"));
    }

    [AvaloniaTheory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void The_prize_is_counted_once_though_a_profile_brings_it_before_the_result(bool hasPlainServer, bool isBoardOpen)
    {
        using var game = new Testgame { HasPlainServer = hasPlainServer }.GoHome();
        var other = game.World.Join();
        game.Pass(.2);
        game.SetUp().Tap("Start");
        game.Act(() => other.Seek());
        // Picks the moment at which the opponent leaves: on the running board, or as soon as the
        // client knows that the game has started.
        game.PassUntil(() => isBoardOpen ? Scenemanager.onBoard && game.Board.isRunning : State.board.gameStarted);

        // Both go out in the same step, so the profile with the prize can overtake the result of
        // the game.
        game.Act(() =>
        {
            other.Emit("leaveBoard");
            State.requestOwnProfile();
        });

        for (int moment = 0; moment < 120; moment++)
        {
            game.Pass(.1);
            // The lower end is the purse with the stake paid, the upper end the purse after the
            // win. The prize is thus two bets, and counting it twice would end at 25,000 plus
            // three bets, outside the range.
            Assert.InRange(Shown, 25_000 - Testgame.Bet, 25_000 + Testgame.Bet);
        }

        Assert.True(State.board.gameEndDispalyed);
        Assert.Equal((game.Account.Coins, 1), (Shown, Wallet.gamePlayed));
    }

    [AvaloniaFact]
    public void Who_wins_what_others_have_left_in_the_pot_sees_all_of_it_at_once()
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome().Host();
        var (starter, leaver) = (game.Admit("Omar"), game.Admit("Lina"));
        game.OtherSays(starter, "startGame");
        game.OtherSays(leaver, "leaveBoard", """{"isSearch":true}""");

        game.Finish();

        // Shown is compared with a fixed sum and with the ledger, so an error common to purse and
        // server is noticed too.
        Assert.Equal((25_000 + Testgame.Bet, game.Account.Coins), (Shown, Shown));
        Assert.True(game.Sees("+1K"));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_bonus_for_a_first_purchase_made_at_a_board_is_in_the_purse_once_it_is_collected_at_home(bool endsBefore)
    {
        using var game = Testgame.OnBoard();
        game.AllowedPopups.Add(Popup.firstinappreward);
        game.Act(() => Shopdoor.offerMissing(Shopsection.coins, Popuppoint.top));
        game.Pass(1);
        game.Click(game.Find<PurchasepopupView>().buyKey);
        game.Pass(1);
        game.Click(game.Find<PaymentView>().payKey);
        game.Pass(4);

        // The program may end between the purchase and the collecting. The bonus must then still
        // be waiting, and still be missing from the purse, after the restart.
        if (endsBefore)
        {
            game.Kill();
            game.World.Wire.Delay(null, 1, Way.ToClient);
            // A freshly started client has no coins until its first profile arrives, so the board
            // alone is not enough to wait for.
            game.Launch().PassUntil(() => Scenemanager.onBoard && Wallet.coins > 0);
            game.Pass(4);
        }

        Assert.True(game.Account.Coins > 30_000);
        // The ledger already holds the bonus of 5,000, but the purse leaves it out until it is
        // collected.
        Assert.Equal(game.Account.Coins - 5_000, Shown);

        game.Leave();
        game.TapWhenThere("Collect").Pass(3);
        Assert.Equal((game.Account.Coins, game.Account.Coins), (Wallet.coins, Shown));
    }

    [AvaloniaFact]
    public void What_was_paid_at_a_board_does_not_come_back_with_a_profile_that_was_written_before()
    {
        using var game = Testgame.OnBoard(players: 4);
        // The profile is asked for before the gift is paid and arrives about 2 seconds later, so
        // it still carries the higher sum.
        game.World.Wire.Delay("profileSent", 2, Way.ToClient);
        State.requestOwnProfile();
        game.Pass(.5);
        game.TapEach("Gifts", $"To {game.ServerBoard.PlayerAt(3)!.Account.Name}", "Rose");
        game.Pass(.2);
        // Taken from the ledger once the server has booked the rose. The loop then watches for 8
        // seconds, well past the arrival of the old profile.
        long left = game.Account.Coins;

        for (int moment = 0; moment < 80; moment++)
        {
            game.Pass(.1);
            Assert.Equal(left, Shown);
        }
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_profile_that_was_written_before_a_gift_was_collected_does_not_take_it_away(bool asksForAnother)
    {
        using var game = new Testgame { HasPlainServer = false }.GoHomeWithAds();
        if (asksForAnother)
            game.GiveUpGame();
        else
            game.OpenShop(Shopsection.coins);
        // The old profile has to land after the gift. The way through the video and its claim
        // takes longer, so it is held back for 9 seconds instead of 2.
        game.World.Wire.Delay("profileSent", asksForAnother ? 9 : 2, Way.ToClient);
        game.Act(() => State.requestOwnProfile());
        game.Pass(.2);
        long before = Shown;
        game.TapForAd(asksForAnother ? "Watch a video for 250" : "Free");
        if (asksForAnother)
            game.TapWhenThere("Claim");

        // 200 steps of a tenth make 20 seconds, which covers the longer delay. The purse may stand
        // still or rise, but not fall.
        for (int moment = 0; moment < 200; moment++)
        {
            long last = Shown;
            game.Pass(.1);
            Assert.True(Shown >= last);
        }

        Assert.Equal(before + (asksForAnother ? 250 : 200), Shown);
    }

    /// <summary>
    /// The sign of the change picks the way: 200 is the free gift in the shop, -5,000 the price of
    /// the wooden dice. An old profile would lower the purse in the first case and raise it in the
    /// second.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(200)]
    [InlineData(-5_000)]
    public void Where_nothing_tells_that_a_profile_is_older_it_undoes_neither_a_gift_nor_a_purchase(int change)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        if (change > 0)
            game.OpenShop(Shopsection.coins);
        else
            game.TapEach("Dice", "Wood, locked", "Purchase");
        game.World.Wire.Delay(null, 3, Way.ToClient);
        game.Act(() => State.requestOwnProfile());
        game.Pass(.5);
        if (change > 0)
            game.TapForAd("Free");
        else
            game.TapEach("Buy");

        for (int moment = 0; moment < 120; moment++)
        {
            long last = Shown;
            game.Pass(.1);
            // A gift allows no step down and a purchase no step up, so an old figure is caught
            // even if it is corrected later.
            Assert.True(change > 0 ? Shown >= last : Shown <= last);
        }

        Assert.Equal((25_000 + change, game.Account.Coins), (Shown, Shown));
    }

    /// <summary>
    /// Read anew at each use, so two uses around a Pass can differ.
    /// </summary>
    static long Shown => Shared.purse.shown(Rewarditem.coins);
}
