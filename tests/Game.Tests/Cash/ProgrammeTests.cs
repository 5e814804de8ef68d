/*
 * Takes players into and out of the cash programme and checks that coins, points and loyalty come
 * out right on both sides. The server's view is read from CashProgramme and game.Account, the
 * client's from Withdrawmanager.instance and State.users, and the balance checks compare the two.
 * Faults on the wire, kills and restarts are placed between a request and its answer, where
 * something could be booked twice or lost. Insist repeats a tap where a cut may have swallowed the
 * request.
 */
using Server;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class ProgrammeTests
{
    /// <summary>
    /// The coins that joining freezes and leaving gives back. The purchase further down adds the
    /// same amount again.
    /// </summary>
    const long Bought = 50_000;

    static bool IsLoyal(Testgame game) => game.World.Server.Feature<CashProgramme>().IsLoyal(game.Account);

    [AvaloniaTheory]
    [InlineData("")]
    [InlineData("joinNuzoProgram")]
    [InlineData("nuzoProgramJoined")]
    [InlineData("leaveNuzoProgram")]
    [InlineData("nuzoProgramLeft")]
    public void Bought_coins_are_frozen_and_given_back_once_on_a_wire_that_doubles_and_is_cut_at(string cutAt)
    {
        using var game = Testgame.AtHome().JoinAsPayingPlayer();
        long whileLoyal = game.Account.Coins;
        game.OpenDashboard();
        game.World.Wire.CutAt(cutAt);
        game.World.Wire.Double(null);

        game.TapEach("Leave the programme");
        Insist(game, "Leave", until: () => !Withdrawmanager.instance.isLoyal);
        // Leaving must add the frozen coins exactly once although messages arrive doubled: 30,000
        // while loyal become 80,000. A repeat that was booked again would show as 130,000.
        Assert.Equal((false, whileLoyal + Bought, whileLoyal + Bought), (IsLoyal(game), game.Account.Coins, State.users.coins));

        game.TapEach("Free Join", "Accept");
        // The question is worked out from the balance of 80,000: 50,000 will be frozen and 30,000
        // are left, which is the amount the player had while loyal before.
        Assert.True(game.Sees("You will lose 50K coins and 0 gems and your new balance will be 30K coins  and "
            + $"{game.Account.Diamonds} gems"));
        Insist(game, "Accept", until: () => Withdrawmanager.instance.isLoyal);
        Assert.Equal((true, whileLoyal, whileLoyal), (IsLoyal(game), game.Account.Coins, State.users.coins));
        Assert.Equal(Tables.WelcomePoints, State.users.nuzoPoints);
    }

    [AvaloniaTheory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_loyal_player_leaves_by_buying_coins_only_after_a_yes_and_the_payment(bool isOnBoard, bool isKilledAfterPaying)
    {
        using var game = Testgame.AtHome().JoinAsPayingPlayer();
        if (isOnBoard)
            game.SitDown();
        // Read after sitting down, so that whatever a seat at the table does to the balance is
        // already in the figure compared below.
        long whileLoyal = game.Account.Coins;
        // Neither turning the question down nor cancelling the payment after a yes may end the
        // loyalty.
        Ask("Stay");
        Ask("Leave and buy", "Cancel");
        Assert.True(IsLoyal(game));

        // In the killed case the first report of the purchase fails with a 502, so the payment is
        // still unsettled when the game dies and has to be completed after the restart. With times
        // at 0 the wire answers normally.
        game.World.Wire.Answer("/purchases", 502, times: isKilledAfterPaying ? 1 : 0);
        Ask("Leave and buy");
        game.Click(game.Find<PaymentView>().payKey);
        if (isKilledAfterPaying)
        {
            game.Pass(.2);
            game.Kill();
            game.GoHome();
        }

        game.Pass(3);
        Assert.False(IsLoyal(game) || Withdrawmanager.instance.isLoyal);
        // One Bought is the frozen amount coming back, the other is the purchase itself. A player
        // with 30,000 while loyal ends up with 130,000.
        Assert.Equal((whileLoyal + 2 * Bought, whileLoyal + 2 * Bought), (game.Account.Coins, State.users.coins));
        Assert.True(State.checkPanelExisInPanelQueue(Popup.gemsandcoinsaddbackack));

        void Ask(params string[] answers)
        {
            game.AskFor(Shopsection.coins);
            game.TapEach(answers);
        }
    }

    [AvaloniaFact]
    public void Video_credit_is_sold_to_a_loyal_player_without_a_question_and_ends_nothing()
    {
        using var game = Testgame.AtHome().JoinAsPayingPlayer();
        game.AskFor(Shopsection.video);
        game.Click(game.Find<PaymentView>().payKey);
        game.Pass(3);
        Assert.True(IsLoyal(game) && game.Account.HasVideoCredit(game.World.Server.Now));
    }

    [AvaloniaFact]
    public void A_token_that_runs_out_on_the_dashboard_leads_home_instead_of_covering_the_page_for_ever()
    {
        using var game = Testgame.AtHome().JoinAsPayingPlayer().OpenDashboard();
        // The token is refused while the dashboard is already open, so the page is left waiting
        // for answers it will not get.
        game.World.Server.Commands.Refuse(game.Account);
        game.Pass(10);
        game.ExpectUsableHome();
    }

    [AvaloniaFact]
    public void A_join_with_a_cost_needs_the_points_takes_them_once_and_gives_them_back_when_it_is_refused()
    {
        using var game = new Testgame();
        var programme = game.World.Server.Feature<CashProgramme>();
        programme.Cost = 40;
        game.GoHome().OpenDashboard().TapEach("Join");
        Assert.True(game.Sees("Not Enough Nuzo Points!"));

        game.Own(Server.Reward.Points(40));
        // The programme closes after the dashboard has been opened, so Join is still offered and
        // the refusal comes from the server. The 40 points must be back afterwards.
        programme.IsOpen = false;
        game.TapEach("Join", "Accept");
        Assert.True(game.Sees("Cannot Join NuzoCash Withdrawal Program"));
        Assert.Equal(40, State.users.nuzoPoints);

        programme.IsOpen = true;
        // The delay leaves a gap in which the accept key is clicked a second time. The 40 points
        // must go once, leaving 0, before the welcome points arrive.
        game.World.Wire.Delay("nuzoProgramJoined", 2);
        game.TapEach("Join", "Accept");
        game.Click(game.Find<CashinfoView>().acceptKey);
        Assert.Equal(0, State.users.nuzoPoints);
        game.PassUntil(() => Withdrawmanager.instance.isLoyal);
        Assert.Equal(Tables.WelcomePoints, State.users.nuzoPoints);
    }

    [AvaloniaFact]
    public void The_invitation_comes_once_a_day_while_the_rules_allow_it_and_never_to_a_formerly_loyal_player()
    {
        using var game = Testgame.AtHome();
        Assert.False(IsInvited());
        game.World.Wire.Edit("rulesSent", rules => rules["promotionPanel"]!["cashWithDraw"] = true);
        game.Account.Stats.GamesPlayed = Tables.GamesBeforeProgrammeInvitation;
        // The array is filled from left to right and the clock moves on with each call. The
        // invitation comes at once, is held back 23 hours later, and returns after 2 more, 25
        // hours after the first.
        Assert.Equal([true, false, true], [IsInvitedAfter(hours: 0), IsInvitedAfter(hours: 23), IsInvitedAfter(hours: 2)]);

        game.OpenDashboard().JoinProgramme().TapEach("Leave the programme", "Leave");
        // Another 25 hours would satisfy the daily limit, so it is the former loyalty that keeps
        // the invitation away.
        Assert.False(IsInvitedAfter(hours: 25));

        static bool IsInvited() => State.checkPanelExisInPanelQueue(Popup.cashwithdraw);

        // Each look is a fresh start: the clock is moved while the game is dead, and the popup
        // queue is read once the player is home again.
        bool IsInvitedAfter(int hours)
        {
            game.World.Server.Accounts.Save(game.Account);
            game.Kill();
            game.Time.Advance(TimeSpan.FromHours(hours));
            game.GoHome();
            return IsInvited();
        }
    }

    [AvaloniaFact]
    public void A_new_loyal_player_finds_points_in_the_daily_gifts_and_is_loyal_still_after_a_restart_for_maintenance()
    {
        using var game = Testgame.AtHome().ComeBack(days: 1).OpenDashboard().JoinProgramme();
        game.TapEach("Back");
        Assert.Contains(Withdrawmanager.instance.nuzocashdailyrewards[0].rewards, item => item.name == Rewarditem.nuzoPoints);

        // The soft restart rebuilds the client's state, and the loyalty must be there again
        // without the player joining anew.
        Main.softRestGame();
        game.Pass(.2);
        Assert.True(Withdrawmanager.instance.isLoyal);
    }

    [AvaloniaFact]
    public void While_the_programme_is_closed_its_key_is_gone_and_an_address_can_be_left()
    {
        using var game = new Testgame();
        game.World.Server.Feature<CashProgramme>().IsOpen = false;
        Assert.False(game.GoHome().Sees("Points"));

        game.TapEach("Rewards", "NuzoCash");
        // A blank text and a malformed address get different banners, and the address that is
        // accepted comes last.
        foreach (var (typed, banner) in new[]
            { (" ", "Enter Valid Email Address"), ("layla", "Invalid Email Address"), (Testgame.TypedEmail, "Email Updated!") })
        {
            game.Type("Email", typed);
            game.TapEach("Update");
            Assert.True(game.Sees(banner), banner);
        }
    }

    /// <summary>Taps the key of a question again if the first request has not arrived.</summary>
    static void Insist(Testgame game, string key, Func<bool> until)
    {
        game.TapEach(key);
        game.Pass(12);
        // The condition is checked before the second tap, because a request that did get through
        // has already moved the player on and the key may be gone.
        if (!until())
            game.TapEach(key);
        game.PassUntil(until);
        // One more second lets doubled messages arrive before the caller compares balances.
        game.Pass(1);
    }
}
