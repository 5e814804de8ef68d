/*
 * Follows a VIP membership from its free trial through renewal, cancelling, expiry and restoring,
 * including a server that fails or knows no local store. Most tests open the shop's VIP section,
 * buy the trial and use Return to close the game, move the clock and start it again. The outcome
 * is read from Wallet on the client and from the account and its spent cents on the server. Time
 * matters throughout, since a membership lasts one week.
 */
using Avalonia;

namespace Game.Tests;

public sealed class MembershipTests
{
    const string Address = "/localStore/memberships";

    static readonly TimeSpan Week = TimeSpan.FromDays(7);

    [AvaloniaFact]
    public void The_trial_is_free_renews_quietly_and_runs_out_once_it_is_cancelled()
    {
        using var game = Subscribed();
        Assert.True(game.Sees("Subscribed!") && Wallet.hasMembership);
        Assert.Equal(0, Spent(game));

        // The game comes back 27 days after the trial began, 20 days after its end. One week is
        // charged, 349 cents, and not one for each week that went by.
        Return(game, Week + TimeSpan.FromDays(20));
        Assert.Equal((true, 349, false), (Wallet.hasMembership, Spent(game), game.Sees("VIP Subscription")));

        game.TapEach("Settings", "My subscription", "Unsubscribe");
        Assert.True(game.Sees("Your membership will not renew."));
        // The paid week counts from the previous return, so 30 seconds before its end the
        // membership still holds although it is cancelled. The 30 seconds passed below then use it
        // up.
        Return(game, Week - TimeSpan.FromSeconds(30));
        Assert.True(Wallet.hasMembership);
        game.OpenShop(Shopsection.vip).Pass(30);
        Assert.Equal((false, 349), (Wallet.hasMembership, Spent(game)));
        // The trial is granted once, so the shop now offers the paid subscription.
        Assert.True(game.CanTap("subscribe!") && !game.Sees("Try it free"));
    }

    [AvaloniaFact]
    public void A_membership_that_was_paid_just_before_the_end_of_the_program_arrives_at_the_next_start()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.vip);
        // The first request fails and the game is closed, so the payment must survive on the
        // device and be sent by the next start.
        game.World.Wire.Answer(Address, 503, times: 1);
        game.Buy("Try it free");

        Return(game, TimeSpan.FromMinutes(1));

        Assert.True(Wallet.hasMembership);
        // The minute away may cost the player no more than that minute of the week.
        Assert.InRange(game.Account.MembershipEnd - game.World.Server.Now, Week - TimeSpan.FromMinutes(1), Week);
    }

    [AvaloniaFact]
    public void Restoring_brings_back_the_rest_of_the_week_or_says_that_there_is_nothing()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.vip);
        game.TapEach("Restore");
        Assert.True(game.Sees("There is nothing to restore."));
        game.Buy("Try it free").TapWhenOffered("OK");
        var end = game.Account.MembershipEnd;
        // Takes the membership away at the server while the purchase stays known, so that there is
        // something to restore.
        game.World.Server.Commands.SetMembership(game.Account, TimeSpan.Zero);
        Return(game, TimeSpan.FromDays(2));

        game.OpenShop(Shopsection.vip).Tap("Restore");
        game.TapWhenOffered("OK");

        Assert.True(Wallet.hasMembership);
        // Restoring gives back the old end, not a fresh week: after 2 days about 5 are left.
        Assert.Equal(end, game.Account.MembershipEnd, TimeSpan.FromSeconds(2));
    }

    [AvaloniaFact]
    public void A_server_that_knows_no_local_store_decides_by_its_profile()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.vip);
        game.World.Wire.Answer(Address, 404);
        game.Buy("Try it free");
        // The 404 is not final at once: the game gives the profile about 3 seconds to show a
        // membership before it reports failure.
        Assert.InRange(game.PassUntil(() => game.Sees("Failed to subscribe")), 2.8, 3.5);

        game.Pass(5);
        Assert.True(game.CanTap("Try it free"));
        game.Act(Shopdoor.showSubscription);
        Assert.True(game.Sees("You have no subscription."));
    }

    [AvaloniaTheory]
    [InlineData("US")]
    [InlineData("SA")]
    [InlineData("PK")]
    public void No_benefit_runs_under_the_count_of_members(string country)
    {
        using var game = new Testgame { StoreCountry = country }.GoHome().OpenShop(Shopsection.vip);
        var view = game.Find<MembershipView>();
        // One round more than there are benefits, so that the first is measured again after the
        // ring has gone all the way round.
        for (int benefit = 0; benefit <= view.ring.Length; benefit++)
        {
            // The lower edge of the text, translated from its own coordinates into those of the
            // view, has to stay above the line with the count.
            double end = view.benefitText.TranslatePoint(new(0, view.benefitText.Bounds.Height), view)!.Value.Y;
            Assert.InRange(end, 0, view.totalMemberShips.Bounds.Top);
            game.Click(view.ring[0]);
            game.Pass(.5);
        }
    }

    [AvaloniaFact]
    public void A_server_that_never_hears_of_memberships_says_so_before_anything_is_paid()
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome().OpenShop(Shopsection.vip);
        game.TapEach("Try it free");
        Assert.True(game.Sees("No membership can be bought on this server.") && !game.Sees("Test store"));
    }

    [AvaloniaTheory]
    [InlineData("Try it free")]
    [InlineData("Restore")]
    public void Who_taps_again_while_the_server_is_silent_is_reassured_and_does_not_pay_again(string key)
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.vip);
        game.World.Wire.Answer(Address, 503);
        game.Buy("Try it free").Pass(20);
        // The notice has gone after 20 seconds, so seeing it below proves that the new tap brought
        // it back.
        Assert.False(game.Sees("Your purchase is safe."));

        game.TapEach(key);

        Assert.True(game.Sees("Your purchase is safe.") && !game.Sees("Test store"));
        game.World.Wire.Mend();
        game.PassUntil(() => Wallet.hasMembership, atMost: 60);
        // The trial costs nothing, and a second purchase would have shown up here.
        Assert.Equal(0, Spent(game));
    }

    [AvaloniaFact]
    public void A_renewal_does_not_end_the_payment_that_is_open_at_that_moment()
    {
        using var game = Subscribed();
        // Leaves about 90 seconds of the trial, so that the renewal falls into the 40 seconds
        // passed below, while the payment for coins is open and unpaid.
        Return(game, Week - TimeSpan.FromSeconds(90));
        game.OpenShop(Shopsection.coins).TapEach("50K Coins, $6.99");
        Assert.Equal(0, Spent(game));

        game.Pass(40);

        // The 349 cents are the renewal alone. The payment for coins must still be in progress
        // afterwards.
        Assert.Equal((349, true), (Spent(game), Shopdoor.isProcessingPurchase));
    }

    [AvaloniaFact]
    public void A_member_stays_one_through_a_renewal_on_the_cash_dashboard()
    {
        using var game = Subscribed();
        Return(game, Week - TimeSpan.FromSeconds(90));
        // Waits 120 seconds, which carries the game past the old end that was about 90 seconds
        // away.
        game.OpenDashboard().Pass(120);
        Assert.Equal((349, true), (Spent(game), Wallet.hasMembership));
    }

    static long Spent(Testgame game) => game.World.CentsSpentBy(game.Account);

    /// <summary>
    /// Also checks the advertised terms, so a changed price or trial fails here before the test
    /// proper. The caller owns the game and has to dispose of it.
    /// </summary>
    static Testgame Subscribed()
    {
        var game = Testgame.AtHome().OpenShop(Shopsection.vip);
        Assert.True(game.Sees("worth around $11.35!") && game.Sees("7 Days Free, then $3.49/7 Days"));
        game.Buy("Try it free").TapWhenOffered("OK");
        return game;
    }

    /// <summary>
    /// The clock moves while the game is closed, so the time away is noticed at the start and not
    /// by running timers. The 2 seconds after it let the first answers arrive.
    /// </summary>
    static void Return(Testgame game, TimeSpan later)
    {
        game.Kill();
        game.Time.Advance(later);
        game.GoHome().Pass(2);
    }
}
