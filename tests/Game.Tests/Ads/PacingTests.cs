/*
 * Checks when ads may come unasked and when they must stay away: interstitials on closing the
 * set-up and after a game, the banner on a board, and the card that offers a rewarded ad. A test
 * goes home with ads on, sets how many games were played or which trouble the sponsor network has,
 * and moves the clock by hand. ClosingSetUpShowsAd is the common probe for an interstitial, and it
 * also watches the ad to its end.
 */
using Avalonia.Input;
using Server;

namespace Game.Tests;

public sealed class PacingTests : IDisposable
{
    const string Card = "Watch an ad for a reward";

    readonly Testgame _game = new();

    static bool HasBanner => GoogleAdMobController.adMobController.isBannerShown;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The limit is three games: a guest with two sees no ad, a guest with three does. Members and
    /// payers have the three games as well, so only their standing can keep the ads away.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("guest", 2, false)]
    [InlineData("guest", 3, true)]
    [InlineData("member", 3, false)]
    [InlineData("payer", 3, false)]
    public void Ads_come_unasked_only_after_three_games_and_never_to_members_or_payers(string who, int games, bool seesAds)
    {
        _game.GoHomeWithAds(gamesPlayed: games);
        State.firstInAppPurchaseStatus = who == "payer";
        if (who == "member")
            _game.AsMember();

        Assert.Equal(seesAds, ClosingSetUpShowsAd());
        _game.Press(PhysicalKey.Escape);
        _game.Pass(.5);
        // Of the three, only a guest who presses Escape is shown the crown.
        Assert.Equal(who == "guest", _game.Sees("Wear the crown"));
        _game.TapEach("Stay");
        _game.SitDown();
        Assert.Equal(seesAds, HasBanner);
        // The card is there for everyone, members and payers too, because its ad starts only when
        // the player asks.
        Assert.True(_game.CanTap(Card));
    }

    [AvaloniaFact]
    public void Ten_minutes_lie_between_two_interstitials_also_over_a_restart_and_a_rewarded_ad_starts_them_anew()
    {
        // Longer frames let the many minutes below pass in fewer steps.
        _game.GoHomeWithAds(gamesPlayed: 3).FrameSeconds = .25;
        Assert.True(ClosingSetUpShowsAd());
        _game.Pass(590);
        Assert.False(ClosingSetUpShowsAd());
        // About 900 s have now gone by since the interstitial, so the next one would be due. The
        // rewarded ad for the free six starts the count anew, and closing the set-up shows
        // nothing.
        _game.Pass(310);
        _game.SetUp().TapForAd("Free six");
        _game.TapEach("Close");
        Assert.False(Adstep.isOnScreen);
        _game.Pass(900);
        Assert.True(ClosingSetUpShowsAd());

        _game.Kill();
        // Only about a minute lies between the last interstitial and this new run. A count kept in
        // memory alone would be lost with the program and let an ad through.
        _game.Pass(60);
        _game.GoHome();
        Assert.False(ClosingSetUpShowsAd());
    }

    [AvaloniaTheory]
    [InlineData("Home", Adtrouble.none)]
    [InlineData("Play again", Adtrouble.none)]
    [InlineData("Home", Adtrouble.failsToOpen)]
    [InlineData("Play again", Adtrouble.notReady)]
    public void The_lobby_waits_for_the_ad_after_a_game_and_never_for_one_that_fails(string key, Adtrouble trouble)
    {
        _game.GoHomeWithAds(end: "none", gamesPlayed: 3).SitDown().Finish().Pass(2);
        Assert.False(HasBanner);
        Sponsornetwork.instance.trouble = trouble;
        _game.Tap(key);
        if (trouble == Adtrouble.none)
        {
            // The ad is left open for a minute on a cut line. The player must stay on the board,
            // and no request for a new one may go out until the ad has been watched.
            _game.World.Wire.Cut();
            _game.Pass(60);
            Assert.True(Scenemanager.onBoard);
            Assert.Empty(_game.World.Wire.Received("joinPublicBoard"));
            _game.WatchAd();
        }

        _game.Pass(1);
        Assert.True(Scenemanager.inLobby);
        Assert.Equal(key == "Home" ? 0 : 1, _game.World.Wire.Received("joinPublicBoard").Count);
        // The ad is tracked in all four cases, also when it failed to open or was not ready.
        Assert.Contains("showinterad_game_end", _game.Tracked());
    }

    [AvaloniaFact]
    public void A_banner_that_fails_is_tried_again_while_the_board_lasts()
    {
        _game.GoHomeWithAds(gamesPlayed: 3);
        Sponsornetwork.instance.trouble = Adtrouble.notReady;
        _game.SitDown();
        Assert.False(HasBanner);

        Sponsornetwork.instance.trouble = Adtrouble.none;
        // The retry must come within 3.5 s. After leaving, a longer wait of 4 s shows that no
        // retry goes on in the lobby.
        _game.Pass(3.5);
        Assert.True(_game.Sees("Ad"));
        _game.Leave();
        _game.Pass(4);
        Assert.False(HasBanner);
    }

    [AvaloniaFact]
    public void A_game_that_runs_on_over_midnight_shows_no_banner_once_the_operator_has_switched_ads_off()
    {
        _game.GoHomeWithAds(gamesPlayed: 3).Ads.IsOn = false;
        // Ads are switched off only after the client went home with them on. A stay of 24 hours
        // crosses midnight at whatever time it begins.
        _game.StayHours(24);

        _game.SitDown();

        Assert.False(HasBanner);
    }

    [AvaloniaFact]
    public void The_card_on_a_board_waits_for_the_free_six_pays_each_row_and_then_counts_down()
    {
        // Two rows, of which only the coins have a time. One ad must send a claim for each row,
        // while the ledger books just the coins; the card then stays away for the 4 seconds of
        // that row.
        _game.World.Wire.Edit("rulesSent", rules => rules["rewardedInterstitialAdRewards"]?["game"] = System.Text.Json.Nodes.JsonNode.Parse(
            """[{"name":"diamonds","quantity":5},{"name":"coins","quantity":100,"time":4}]"""));
        _game.GoHomeWithAds().SitDown(extras: new Extras(FreeSix: true));
        Assert.False(_game.Sees(Card));
        // Uses up the free six, which held the card back until now.
        _game.Roll(6);

        _game.Tap(Card);
        _game.WatchAd();
        _game.Pass(.2);
        var claims = _game.World.Wire.Received("collectRewardedInterstitialAdReward");
        Assert.Equal(["diamonds", "coins"], claims.Select(claim => claim["name"].Text));
        Assert.Equal([new("coins", 100)], _game.Paid(Reasons.AdInGame));
        Assert.False(_game.CanTap(Card));
        _game.Pass(4);
        Assert.True(_game.CanTap(Card));
    }

    [AvaloniaFact]
    public void The_card_steps_aside_for_a_call_and_comes_back_after_it()
    {
        _game.GoHomeWithAds().SitDown().PassUntil(() => _game.Sees(Card));
        _game.CallResident();
        Assert.False(_game.Sees(Card));
        _game.Tap("End the call");
        // The card returns about one second after the call, between .6 and 1.4 s.
        Assert.Equal(1, _game.PassUntil(() => _game.Sees(Card), 2), tolerance: .4);
    }

    [AvaloniaFact]
    public void The_card_says_when_no_ad_is_ready_and_pays_nothing_for_one_that_fails()
    {
        _game.GoHomeWithAds().SitDown();
        // An ad that fails to open comes first, then one that is not ready. The card must survive
        // both and stay open to a tap.
        Sponsornetwork.instance.trouble = Adtrouble.failsToOpen;
        _game.TapEach(Card);
        Sponsornetwork.instance.trouble = Adtrouble.notReady;
        _game.TapEach(Card);

        Assert.True(_game.Sees("Ad is not ready!"));
        Assert.True(_game.CanTap(Card));
        Assert.Empty(_game.Paid(Reasons.AdInGame));
    }

    /// <summary>
    /// Any ad is watched to the end before this returns, so the screen is free again, but a true
    /// answer also means that the interval between interstitials has started anew.
    /// </summary>
    bool ClosingSetUpShowsAd()
    {
        _game.SetUp().TapEach("Close");
        bool isShown = Adstep.isOnScreen;
        if (isShown)
            _game.WatchAd();
        _game.Pass(.5);
        return isShown;
    }
}
