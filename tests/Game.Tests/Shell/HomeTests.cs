/*
 * Follows the home screen from the consent box through the first gift to the running times, the
 * reconnect and the banner. The tests act as a player on a Testgame and compare the labels of
 * Main.main_.view with what the server sent. Where a number has to stay put, the server's own
 * profile message is dropped or delayed first. Several limits on waiting matter as much as the
 * texts, because they state when the player may see a value.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Game.Tests;

[Trait("Server", "any")]
public class HomeTests
{
    [AvaloniaFact]
    public void Without_consent_the_login_is_refused_and_the_screen_stays_usable()
    {
        using var game = Testgame.Launched();
        // Tapping the box takes the consent away, so the login that follows is refused before any
        // account is asked for.
        game.TapEach("I accept the privacy policy and the terms", "Play as guest");
        Assert.True(game.Sees("Please Check Privacy Policy First"));
        Assert.Equal(0, game.World.Wire.RequestsFor("/users/createToken"));

        game.Kill();
        game.Launch().TapEach("I accept the privacy policy and the terms");
        // Enter pressed on the box itself has to log in, without a tap on a login key.
        game.Find<Avalonia.Controls.CheckBox>().Focus();
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 1);
    }

    [AvaloniaFact]
    public void What_a_booster_does_is_also_said()
    {
        using var game = Testgame.AtHome();
        game.Tap("XP booster");
        game.PassUntil(() => game.ScreenReader.Said.Contains("An XP booster doubles the XP that you earn."));
    }

    [AvaloniaFact]
    public void The_gift_flies_into_the_purse_once_and_tomorrow_the_game_opens_at_home()
    {
        using var game = Testgame.Launched();
        game.AllowedPopups.Add(Popup.loginrewards);
        game.Tap("Play as guest");
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 1);
        var purse = Main.main_!.view.totalCoins;
        Assert.Equal("0", purse.Text);
        game.PassUntil(() => game.Sees("Welcome! This is for you"), atMost: 1);
        // The gift is already on the account, but the purse must not give it away while the popup
        // waits to be collected.
        game.Pass(3);
        Assert.Equal("0", purse.Text);
        game.Tap("Collect");
        game.PassUntil(() => purse.Text == "25K", atMost: 3);

        game.Kill();
        game.Launch().PassUntil(() => game.CanTap("2 Players"), atMost: .6);
        game.Pass(1);
        // Read again from Main.main_, because the label kept in purse was fetched before the
        // relaunch.
        Assert.Equal("25K", Main.main_.view.totalCoins.Text);
        Assert.False(game.Sees("Welcome! This is for you"));
    }

    [AvaloniaFact]
    public void A_remembered_player_whose_sign_in_is_slow_can_tap_nothing_and_reads_a_tip()
    {
        using var game = Testgame.AtHome();
        game.Kill();
        game.World.Wire.Delay("profileSent", 3);
        game.Launch();
        // Waits for whichever comes first. The next line then shows that it was the tip and not a
        // usable lobby.
        game.PassUntil(() => game.CanTap("Team Up") || game.Sees("Tips: "), atMost: 1);
        Assert.False(game.CanTap("Team Up"));
        game.PassUntil(() => game.CanTap("Team Up"), atMost: 3);
    }

    [AvaloniaFact]
    public void The_purse_tells_the_truth_soon_even_if_the_gift_is_never_shown()
    {
        using var game = new Testgame();
        // No popup opens before the rules arrive, so the gift can never be collected. The purse
        // then has to show the 25K by itself.
        game.World.Wire.Drop("rulesSent");
        game.Launch().Tap("Play as guest");
        game.PassUntil(() => Main.main_!.view.totalCoins.Text == "25K", atMost: 3);
    }

    [AvaloniaFact]
    public void The_bars_follow_wallet_captures_and_running_times_also_through_sleep()
    {
        using var game = Testgame.AtHome().AsMember();
        var home = Main.main_!.view;
        Assert.Equal(("Unlimited", false), (home.remVideoTimeTxt.Text, game.Sees("Go VIP")));

        // A full profile would overwrite the numbers sent below, so it is kept from arriving.
        game.World.Wire.Drop("profileSent");
        Wallet.hasMembership = false;
        game.World.Wire.Send("minimalProfileData", """
            {"coins": 900, "chests": 2, "pawnKilled": 35, "xpBooster": 100, "VideoCredit": 4000}
            """);
        game.Pass(.2);
        // A chest takes 20 kills, so 35 kills show as 15 towards the next.
        Assert.Equal(("900", "15 /20 kills", "2"), (home.totalCoins.Text, Shows.GetWords(home.rewardboxBar), home.openChestKey.Badge));
        // 100 seconds are 1 minute and 40 seconds. 4000 seconds are 1 hour, 6 minutes and 40
        // seconds, of which only the two largest units are shown.
        Assert.Equal(("1 minute: 40 seconds", "1 hour: 6 minutes"), (home.remBoosterTimeTxt.Text, home.remVideoTimeTxt.Text));
        Assert.Equal(Art.Picture("credits-1"), home.remVideoTimeTxt.Picture);
        Assert.True(game.CanTap("Go VIP") && !game.CanTap("Buy an XP booster"));

        // Longer than the 100 seconds of the booster, which therefore runs out and can be bought
        // again. The video time falls to about 3880 seconds, which is 1 hour and 4 minutes.
        game.Sleep(120);
        Assert.Equal("1 hour: 4 minutes", home.remVideoTimeTxt.Text);
        game.PassUntil(() => game.CanTap("Buy an XP booster"));
    }

    /// <summary>
    /// A day has 86,400 seconds: 86,000 lie within the first day and 87,000 in the second. 605,000
    /// exceed the 604,800 of a week, beyond which the video picture returns to the plain one. The
    /// booster only tells none from some.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, "video", "bolt")]
    [InlineData(86_000, "credits-1", "boosters-1")]
    [InlineData(87_000, "credits-2", "boosters-1")]
    [InlineData(605_000, "video", "boosters-1")]
    public void The_pictures_of_the_running_times_tell_how_much_is_left(int seconds, string video, string booster)
    {
        using var game = Testgame.AtHome();
        game.Hear("minimalProfileData", $$"""{"xpBooster": {{seconds}}, "VideoCredit": {{seconds}}}""");

        Assert.Same(Art.Picture(video), Main.main_!.view.remVideoTimeTxt.Picture);
        Assert.Same(Art.Picture(booster), Main.main_.view.remBoosterTimeTxt.Picture);
    }

    [AvaloniaFact]
    public void A_return_to_the_lobby_without_a_connection_is_covered_and_asks_for_the_profile_once()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.IsOffline = true;
        game.World.Wire.Forget();
        Scenemanager.load(Scene.lobby);
        game.Pass(5);
        Assert.True(game.Sees("Connecting Please Wait.."));

        game.World.Set(game.Account, Server.Reward.Coins(700));
        game.World.Wire.IsOffline = false;
        game.PassUntil(() => Main.main_!.view.totalCoins.Text == "700" && game.CanTap("2 Players"));
        // However often the client tried while it was offline, the server may receive a single
        // request, and for the right player.
        Assert.Equal(game.Account.Id, Assert.Single(game.World.Wire.Received("sendProfile"))["id"].Text);
    }

    [AvaloniaFact]
    public void Every_tab_and_every_key_of_the_home_page_is_offered_by_a_feature()
    {
        using var game = Testgame.AtHome();
        // Kept as functions because the lobby is loaded anew for each key; a button fetched
        // beforehand would belong to an earlier view.
        Func<HomeView, Button>[] keys =
        [
            home => home.profileKey, home => home.freeGiftsKey, home => home.magicPickKey, home => home.pointsKey,
            home => home.openChestKey, home => home.leagueKey, home => home.RankMainButton, home => home.clubsKey,
        ];

        foreach (var tab in Enum.GetValues<Tab>())
            Main.main_!.showTab(tab);
        foreach (var keyOf in keys)
        {
            Scenemanager.load(Scene.lobby);
            game.Pass(1);
            // Raises the click directly, so the key need not be visible or within reach. There is
            // no assertion: the test fails when a tab or a key raises an error.
            keyOf(Main.main_!.view).RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
            game.Pass(1);
        }
    }

    [AvaloniaFact]
    public void A_newer_banner_gets_its_full_time()
    {
        using var game = Testgame.AtHome();
        // Shows the text and hides it later, in spite of its name.
        Genericbanner.banner.hideNotificationBanner("First");
        game.Pass(2.5);
        Genericbanner.banner.hideNotificationBanner("Second");
        game.Pass(2.5);
        // The second banner is 2.5 seconds old here and gone at 3.5. Had the timer of the first
        // one kept running, it would have taken the second away before this check.
        Assert.True(game.Sees("Second") && !game.Sees("First"));
        game.Pass(1);
        Assert.False(game.Sees("Second"));
    }
}
