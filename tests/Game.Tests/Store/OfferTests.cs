/*
 * Checks when promotional and seasonal offers appear, how often they return and what they promise
 * and deliver. A test allows the popup it is about through AllowedPopups, sets the rules or the
 * season's theme at the test server, and then asks SeesAfter whether a title appears after a
 * restart some time later. SeesAfter moves the same clock on at each call, so the order of the
 * calls and the sum of their times decide what is expected.
 */
namespace Game.Tests;

public sealed class OfferTests
{
    [AvaloniaTheory]
    [InlineData(Popup.onetimeoffer, "oneTimeOffer", "One time Offer", "dice-candy")]
    [InlineData(Popup.specialofferpromotion, "specialOffer", "Special Offer", "dice-gold")]
    public void A_package_is_offered_once_a_day_while_the_rules_allow_it(Popup popup, string rule, string title, string dice)
    {
        using var game = new Testgame();
        game.AllowedPopups.UnionWith([popup, Popup.shopitems]);
        Assert.False(SeesAfter(game, TimeSpan.Zero, title));
        // Even a popup that is already in the queue must not open under a rule that is off, so the
        // rule has to be checked again when its turn comes.
        State.queuePopup(popup);
        game.Pass(2);
        Assert.False(game.Sees(title), "It was switched off while it waited for its turn.");
        game.World.Wire.Edit("rulesSent", rules => rules["promotionPanel"]![rule] = true);

        Assert.True(SeesAfter(game, TimeSpan.Zero, title));
        // The hours add up: 23.9 after the first showing is too early, and 0.1 more makes the full
        // 24. The refused look in between must not start the interval anew.
        Assert.False(SeesAfter(game, TimeSpan.FromHours(23.9), title));
        Assert.True(SeesAfter(game, TimeSpan.FromHours(.1), title));

        game.Buy("Buy for $4.99").PassUntil(() => game.Sees("Thank you! It is all yours."));
        Assert.Contains(dice, game.Account.OwnedDice);
    }

    [AvaloniaFact]
    public void The_shops_video_tab_opens_the_one_time_offer_each_time_whatever_the_rules_promote()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        // Two visits in a row prove that neither the daily limit nor the promotion rule, which is
        // not set here, holds back an offer the player asks for.
        for (int visit = 0; visit < 2; visit++)
        {
            game.TapEach("Video");
            game.PassUntil(() => game.CanTap("Buy for $4.99"), atMost: 2);
            game.TapEach("Close", "Coins");
        }
    }

    [AvaloniaFact]
    public void The_old_price_of_the_one_time_offer_is_what_its_parts_cost_alone()
    {
        using var game = Testgame.AtHome();
        // The packages and their prices exist only after the catalogue has been read, so the test
        // has to wait for it.
        game.PassUntil(() => StoreManager.storeManager.isDataFetched);
        var store = StoreManager.storeManager;
        var offer = store.packageOf(StoreManager.oneTimeOfferId)!;
        // Adds up the local prices of the bundles that sell the single parts. A part that no
        // bundle sells counts as 0.
        Assert.Equal(offer.asPrice(offer.items.Sum(item => store.findBundle(item)?.localizedPrice ?? 0)), offer.discountedPriceTxt);
    }

    [AvaloniaFact]
    public void Ramadan_greets_once_even_if_the_theme_comes_after_the_rules_and_leads_to_its_dice()
    {
        using var game = InSeason("ramadan", Popup.ramadanpanel);
        // Delays the theme by 2 seconds so that the rules arrive first; the greeting must still
        // come.
        game.World.Wire.DelayAnswer("/deployments/buildInfo", 2);
        game.GoHome().TapWhenOffered("Buy");
        Assert.True(game.Sees("Ramadan") && game.CanTap("Purchase"));

        game.TapEach("Close", "Home");
        Assert.False(State.anyQueuePanelActive);
        // Unlike the daily offers, this greeting does not return, even two days later.
        Assert.False(SeesAfter(game, TimeSpan.FromDays(2), "Ramadan Kareem"));
    }

    [AvaloniaFact]
    public void Eid_greets_after_the_first_session_and_then_once_in_its_interval()
    {
        using var game = InSeason("eid", Popup.eidpanel);
        // The player's first session is not over yet, so the theme alone does not bring the
        // greeting.
        Assert.False(SeesAfter(game, TimeSpan.Zero, "Eid Mubarak"));
        // Marks the first session as over. The key begins with the user's name, so the mark
        // belongs to one player.
        Device.Preferences.SetText(Connection.getuserName() + "firstsession", "no");

        Assert.True(SeesAfter(game, TimeSpan.Zero, "Eid Mubarak"));
        Assert.False(SeesAfter(game, TimeSpan.FromHours(23), "Eid Mubarak"));
        // 23 hours and 1 more make 24 since the last greeting, which is when it may come again.
        Assert.True(SeesAfter(game, TimeSpan.FromHours(1), "Eid Mubarak"));
        game.TapEach("Special Offer, $4.99");
        Assert.True(game.CanTap("Pay $4.99"));
    }

    [AvaloniaTheory]
    [InlineData("ramadan", Popup.ramadanpanel, "Ramadan", "Ramadan Kareem", false)]
    [InlineData("eid", Popup.eidpanel, "Eid", "Eid Mubarak", true)]
    public void Who_owns_the_seasons_dice_is_greeted_only_if_there_is_a_package_too(
        string theme, Popup popup, string dice, string greeting, bool hasPackage)
    {
        using var game = new Testgame().GoHome();
        // The dice is looked up by name in the list from the server, which has to be filled first.
        game.PassUntil(() => State.dicePopulated);
        game.Own(Server.Reward.Dice(State.dicesFromServer.Single(one => one.name == dice).id));
        game.World.Server.Deployment.Theme = theme;
        game.AllowedPopups.Add(popup);
        // Without this mark the Eid greeting would stay away for another reason than the one
        // tested.
        Device.Preferences.SetText(Connection.getuserName() + "firstsession", "no");

        // Ramadan has nothing left to sell once its dice is owned, so it stays silent. Eid still
        // has its package and greets, with the dice marked "Yours" as a label that cannot be
        // tapped.
        Assert.Equal(hasPackage, SeesAfter(game, TimeSpan.FromDays(2), greeting));
        Assert.Equal(hasPackage, game.Sees("Yours") && game.CanTap("Special Offer, $4.99"));
        Assert.False(game.CanTap("Yours"));
    }

    [AvaloniaFact]
    public void Without_a_price_beside_it_the_key_for_the_dice_fills_its_row()
    {
        using var game = Gallery.Open("store-offer-eid-owned", Language.english);
        var view = game.Find<SeasonofferView>();

        // The key must take the full width of the row, for which the package's key is the measure.
        Assert.Equal(view.package.Bounds.Width, view.buyDiceKey.Bounds.Width);
    }

    [AvaloniaFact]
    public void A_package_promises_and_brings_only_what_the_player_has_not()
    {
        using var game = new Testgame();
        game.AllowedPopups.Add(Popup.shopitems);
        game.GoHome().OpenShop(Shopsection.boosters);
        Assert.True(game.Sees("Gold dice"));

        game.Buy("Special Offer").TapWhenThere("OK").Pass(1);
        // The first purchase has brought the gold dice, so the same package now promises the gems
        // alone.
        Assert.True(game.Sees("500") && !game.Sees("Gold dice"));

        game.Buy("Special Offer").Await("Thank you! It is all yours.");
        // Looks for the shorter "Gold", so that the thanks for the second purchase may not name
        // the dice in any wording.
        Assert.True(game.Sees("500") && !game.Sees("Gold"));
    }

    /// <summary>The catalogue is read once in a run, and the season's event changes under a window that stays open.</summary>
    [AvaloniaFact]
    public void A_package_leaves_out_the_events_board_once_an_event_runs_that_does_not_lay_it()
    {
        using var game = new Testgame().InSeason("miles").GoHome().OpenShop(Shopsection.boosters);
        Assert.True(game.Sees("Cricket Theme"));

        game.InSeason("cash");
        // The changed season reaches the open window with the rules, so they are requested again
        // in place of a restart.
        game.Act(Connection.requestRules);
        game.Pass(1);

        Assert.True(game.Sees("Gold dice") && !game.Sees("Cricket Theme"));
    }

    /// <summary>
    /// Sets the season before the first start and leaves GoHome to the caller, who may still want
    /// to script delays.
    /// </summary>
    static Testgame InSeason(string theme, Popup popup)
    {
        var game = new Testgame();
        game.World.Server.Deployment.Theme = theme;
        game.AllowedPopups.Add(popup);
        return game;
    }

    /// <summary>
    /// Time passes while the game is closed, then it starts and gets 2 seconds to show its popup. A
    /// zero span is a plain restart.
    /// </summary>
    static bool SeesAfter(Testgame game, TimeSpan away, string title)
    {
        game.Kill();
        game.Time.Advance(away);
        game.GoHome().Pass(2);
        return game.Sees(title);
    }
}
