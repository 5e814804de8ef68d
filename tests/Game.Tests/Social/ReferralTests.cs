/*
 * Covers the gems for inviting others: the gift to an invited newcomer, the reward to the one who
 * invited, the growing price and the popup that offers it. Balances are compared on both sides, in
 * the server's account and in the client's wallet, so a reward paid twice or shown wrongly is
 * noticed. Popups that a test expects are added to AllowedPopups first.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public sealed class ReferralTests
{
    [AvaloniaFact]
    public void A_link_opened_before_the_first_login_brings_the_gift_even_after_a_restart()
    {
        using var game = Testgame.Launched();
        var referrer = game.World.Join();
        game.AllowedPopups.Add(Popup.referralreward);
        game.OpenLink($"http://x/deepLinks/id{referrer.Id}").Pass(2);
        // The client ends before any login, so the referral has to outlast the process and be used
        // by the next start.
        game.Kill();
        game.GoHome().PassUntil(() => game.Sees("A gift for you"));
        game.TapEach("Collect");
        game.Pass(2);

        Assert.Equal((60, 60), (game.Account.Diamonds, Wallet.diamonds));
        Assert.Equal("", State.referralId);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_referrals_are_collected_once_also_when_the_answer_is_lost(bool losesAnswer)
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.referralrewardready);
        game.Refer("Omar");
        game.Refer("Lina");
        // With times 0 nothing is swallowed; with 1 the reward is paid but the client does not
        // hear of it and must ask again without being paid twice.
        game.World.Wire.SwallowAcks("collectReferralReward", times: losesAnswer ? 1 : 0);
        game.TapEach("Collect");
        Assert.True(game.Sees("Omar") && game.Sees("1 INVITE = 12 GEMS"));
        game.TapEach("Collect");
        if (!losesAnswer)
            game.TapEach("OK");
        game.Pass(10);

        // An invite is offered at 10 gems to a player without referrals and at 12 after two, so
        // this pair brings 10 + 11 = 21. Collecting it again would overshoot 71.
        Assert.Equal((71, 71), (game.Account.Diamonds, Wallet.diamonds));
        Assert.False(game.Sees("Omar") || game.CanTap("Collect"));
        Assert.True(game.Sees("1 INVITE = 12 GEMS"));
    }

    [Fact]
    public void Each_invite_earns_one_gem_more_up_to_the_cap()
    {
        var data = new Referralstate { minDiamonds = 10, maxDiamonds = 15, earnedDiamondStartValue = 3 };

        // The price is the minimum plus the start value plus the invites so far: 10 + 3 + 0 = 13,
        // then 14 and 15; the fourth would be 16 and is held at 15.
        Assert.Equal([13, 14, 15, 15], Enumerable.Range(0, 4).Select(data.calculateDiamonds));
    }

    [AvaloniaTheory]
    [InlineData(4, true)]
    [InlineData(5, false)]
    public void The_offer_comes_once_to_a_player_who_is_out_of_gems(int gems, bool comes)
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.refferalpopup);
        game.World.Set(game.Account, Server.Reward.Diamonds(gems));
        // The lobby is loaded twice. The offer may come the first time, if gems are few enough (4
        // but not 5), and never the second.
        foreach (bool isExpected in new[] { comes, false })
        {
            Scenemanager.load(Scene.lobby);
            game.Pass(3);
            Assert.Equal(isExpected, game.Sees("1 INVITE = 10 GEMS"));
        }
    }

    [AvaloniaFact]
    public void An_offer_whose_figures_never_come_lets_the_other_popups_pass()
    {
        using var game = new Testgame();
        game.World.Wire.Drop("referralsSent");
        game.GoHome().AllowedPopups.Add(Popup.refferalpopup);
        State.queuePopup(Popup.refferalpopup);
        game.Pass(11);

        // After eleven seconds the waiting offer must have given up its place in the queue, and as
        // nobody saw it, it must not count as displayed.
        Assert.False(State.anyQueuePanelActive);
        Assert.Equal(0, Device.Preferences.GetInt("refferalpopupdisplayed"));
    }
}
