/*
 * Changes what the simulated server sends, within what another server might do, and checks that
 * the game relies on the content and not on habits. Partial profiles, a late reward list, a reused
 * picture address, prizes out of order and other prices are put in by Wire.Edit, Wire.Answer or
 * Hear. SendOnlyWhatIsAsked is shared by the first two tests and depends on a profile request
 * having been received before a profile passes. Changes to rules and catalogues come before
 * GoHome, because the login reads them.
 */
using System.Text.Json.Nodes;
using Avalonia.Media.Imaging;

namespace Game.Tests;

/// <summary>What our server happens to do, another need not.</summary>
public class OtherHabitsTests
{
    [AvaloniaFact]
    public void The_dashboard_learns_of_a_lost_join_from_a_profile_that_holds_only_what_was_asked_for()
    {
        using var game = Testgame.AtHome().OpenDashboard();
        game.World.Wire.Drop("nuzoProgramJoined");
        // With the join's own answer lost, Withdraw can appear only through a profile, and that
        // profile holds just the fields the game named. The test fails if the dashboard reads a
        // field that it did not ask for.
        SendOnlyWhatIsAsked(game.World.Wire);

        game.JoinProgramme().PassUntil(() => game.CanTap("Withdraw"));
    }

    [AvaloniaFact]
    public void The_board_takes_the_purse_from_such_a_profile_and_stops_asking()
    {
        using var game = Testgame.OnBoard();
        SendOnlyWhatIsAsked(game.World.Wire);
        // Seven gems that the server knows nothing of. They must give way to the account's figure,
        // which shows that the profile was really applied.
        game.Act(() => State.ownPurse.add(Rewarditem.diamonds, 7));

        game.Act(() => State.requestOwnProfile());
        game.Pass(1);

        Assert.Equal(game.Account.Diamonds, Wallet.diamonds);
        Assert.False(State.awaitsOwnProfile);
    }

    [AvaloniaFact]
    public void A_withdrawal_names_only_its_package_unless_the_server_asks_for_more()
    {
        using var game = Testgame.AtHome().Own(Server.Reward.Points(500));
        // Without this mark in the answer the game has to leave out any extra member, as a strict
        // server might refuse it.
        game.World.Wire.Edit("withDrawalPackagesSent", answer => answer.Remove("takesRequestIds"));
        game.PrepareWithdrawal().TapEach("Buy");

        Assert.Equal(["id"], game.World.Wire.Received("purchaseWithDrawPackage").Single().Members.Select(member => member.Key));
        Assert.True(game.Sees("On its way!"));
    }

    [AvaloniaFact]
    public void A_reward_that_a_slow_server_still_lists_after_its_acknowledgement_is_not_offered_again()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.ranksreward);
        const string Profile = """{"rankReward":[{"type":"xp","position":1,"reward":[{"name":"coins","quantity":900}]}]}""";
        game.Hear("profileSent", Profile).TapWhenOffered("Collect");
        game.Pass(2);

        // The same list again, after the reward was collected and its claim had time to be
        // acknowledged. The game must remember the claim and not offer the 900 coins twice.
        game.Hear("profileSent", Profile).Pass(3);

        Assert.False(game.Sees("900 Coins"));
    }

    [AvaloniaFact]
    public void A_new_picture_under_the_old_address_is_shown()
    {
        using var game = Testgame.AtHome();
        // The address stays the same in both rounds while the picture behind it grows from 40 to
        // 80 wide. A picture cached by address alone would stay at 40, and the second wait would
        // run out.
        string change = $$"""{"image":"{{game.World.Address}}me.txt","displayMessage":true}""";
        foreach (int width in (int[])[40, 80])
        {
            game.World.Wire.Answer("/me.txt", 200, Convert.ToBase64String(TestPictures.TwoColours(width, 40)));
            game.Hear("profileUpdated", change);
            game.PassUntil(() => (Main.main_!.view.profilepic.Picture as Bitmap)?.PixelSize.Width == width, atMost: 5);
        }
    }

    [AvaloniaTheory]
    [InlineData("RS", "500 ≈  PKR 99")]
    [InlineData("EUR", "500 ≈ EUR 99")]
    public void Cash_prizes_go_by_their_places_and_not_by_their_order_in_any_currency(string currency, string pointsOfWinner)
    {
        using var game = new Testgame().InSeason("cash");
        // Place 2 is listed first on purpose, yet the list must begin with the 99 of place 1. The
        // 33.3333 also checks rounding to two decimals, and RS turns into PKR only in the text
        // with points.
        game.World.Wire.Edit("rulesSent", rules => rules["ramadanRankReward"] = JsonNode.Parse($$"""
            [{"position":2,"type":"ramadanDaily","currency":"{{currency}}","cash":33.3333},
             {"position":1,"type":"ramadanDaily","currency":"{{currency}}","cash":99}]
            """));
        game.GoHome();

        Assert.Equal([$"99 {currency}", $"33.33 {currency}"], State.season.getCashPrizesList(Season.daily));
        Assert.Equal(pointsOfWinner, State.season.pointsWithCash(500, State.season.cashpackages[1]));
    }

    [AvaloniaFact]
    public void The_plain_dice_may_be_called_default_and_the_members_need_not_be_counted()
    {
        using var game = new Testgame();
        game.World.Wire.Answer("/dice", 200, """
            [{"_id":"d1","name":"Plain","level":0,"price":{"name":"coins","quantity":0},"fileName":"default"}]
            """);
        // The membership carries no count of members, and the page must then leave the line out
        // instead of showing a zero.
        game.World.Wire.Answer("/shop", 200, """
            {"bundles":[],"memberships":[{"_id":"m","name":"VIP","storeId":"vip","price":3,"freeTrial":0,"benefit":[]}]}
            """);
        game.World.Wire.Edit("rulesSent", rules =>
        {
            foreach (string catalogue in (string[])["dice", "shop"])
                rules["s3Urls"]![catalogue]!["url"] = game.World.Address + catalogue;
        });

        game.GoHome().TapEach("Dice");
        Assert.True(game.Sees("Plain, locked"));
        game.TapEach("Shop");
        Assert.True(game.Sees("Restore") && !game.Sees("0 members"));
    }

    [AvaloniaFact]
    public void The_membership_promises_what_this_shop_gives_at_the_prices_it_has()
    {
        using var game = new Testgame();
        // The text begins with a byte order mark, which a JSON parser may refuse, so it has to be
        // skipped before parsing.
        game.World.Wire.Answer("/shop", 200, "\uFEFF" + """
            {"bundles":[
              {"_id":"c","storeId":"c","imageId":0,"price":{"quantity":1},"product":[{"name":"coins","quantity":1000}]},
              {"_id":"g","storeId":"g","imageId":0,"price":{"quantity":2},"product":[{"name":"diamonds","quantity":40}]}],
             "memberships":[{"_id":"m","name":"VIP","storeId":"vip","price":3,"freeTrial":0,"benefit":[
              {"name":"diamonds","quantity":10,"imageId":0},{"name":"coins","quantity":2500,"imageId":0}]}]}
            """);
        game.World.Wire.Edit("rulesSent", rules => rules["s3Urls"]!["shop"]!["url"] = game.World.Address + "shop");

        game.GoHome().OpenShop(Shopsection.vip);
        // Worked out from the bundles above: 10 gems at 40 for $2 are $0.50, and 2500 coins at
        // 1000 for $1 are $2.50. That makes $3.00 a day, and $21.00 is seven times that.
        Assert.True(game.Sees("worth around $21.00!"));
        game.TapEach("VIP DAILY BENIFITS");
        Assert.True(game.Sees("2500 coins and 10 gems daily"));
    }

    [AvaloniaFact]
    public void The_first_game_costs_and_pays_what_the_rules_say()
    {
        using var game = new Testgame();
        game.World.Wire.Edit("rulesSent", rules =>
        {
            rules["betAmounts"] = new JsonArray(100, 750);
            rules["prizes"]!["twoPlayer"]!["first"] = 90;
        });
        game.GoToTutorialOffer().TapWhenThere("Skip").TapWhenThere("2 Players").TapWhenThere("Quick");
        // The prize follows from the rules: two bets of 750 are 1500, and 90 percent of that is
        // 1350, shown as 1.35k. Assert.Subset looks for its second set within the first, so the
        // names on the page stand first.
        Assert.Subset(game.Names().ToHashSet(), new HashSet<string> { "750", "1.35k" });

        game.Tap("Start");
        game.PassUntil(() => game.World.Wire.Received("joinPublicBoard").Count == 1);
        Assert.Equal(750, game.World.Wire.Received("joinPublicBoard")[0]["betAmount"].Int);
    }

    [AvaloniaFact]
    public void An_amount_below_nothing_is_neither_a_bet_nor_a_price()
    {
        using var game = new Testgame();
        game.World.Wire.Edit("rulesSent", rules => rules["betAmounts"] = new JsonArray(-500, "ask", 100, 750));
        game.World.Wire.Edit("profileSent", profile => profile["imageUpdateCost"] = -5);
        game.GoHome();

        // Both the negative number and the word are left out of the bets, and the order of the
        // others stays. A negative picture price becomes 0, whereas a package with negative
        // amounts is refused as a whole.
        Assert.Equal([100, 750], State.bestAmountList);
        Assert.Equal(0, State.currentUploadProfilePictureCost);
        Assert.Null(WithdrawlPackages.read(Payload.Parse("""{"id":"p","nuzoPoints":-100,"cash":"-3"}""")));
    }

    /// <summary>
    /// Looks up the latest request when a profile passes, so later questions with other fields are
    /// respected. The indexer ^1 needs at least one request to have been received.
    /// </summary>
    static void SendOnlyWhatIsAsked(FaultyWire wire) => wire.Edit("profileSent", profile =>
    {
        string[] asked = wire.Received("sendProfile")[^1].NeedText("fields").Split(' ');
        // ToList is needed because the loop removes entries from the object that the query reads.
        foreach (string part in profile.Select(entry => entry.Key).Except(asked).ToList())
            profile.Remove(part);
    });
}
