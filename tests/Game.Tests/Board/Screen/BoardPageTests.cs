/*
 * Plays the board page in a headless window against a server run by the test, and checks what the
 * player sees, hears and owns. Nearly all tests build a Testgame, bring it to a board, then either
 * act as the player or feed in a server message with Hear. Time moves on by Pass and PassUntil, so
 * the seconds given there are part of what is checked. Results are read from the window and from
 * static client state such as State and Wallet, which is why a test sets that state only once its
 * game exists.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Rules;

namespace Game.Tests;

public sealed class BoardPageTests
{
    /// <summary>
    /// Eight letters fit, and from nine on seven are kept before the dots. An emoji counts as one
    /// letter although it takes two chars: a cut after seven chars would keep "Farida" and half of
    /// the first emoji.
    /// </summary>
    [Theory]
    [InlineData("Mohammed", "Mohammed")]
    [InlineData("Alexandra", "Alexand...")]
    [InlineData("Farida😀😀😀", "Farida😀...")]
    public void A_long_name_is_cut_between_letters(string name, string shown) => Assert.Equal(shown, SeatPanel.shortened(name));

    [AvaloniaFact]
    public void Neither_the_notice_nor_the_key_of_an_ad_covers_a_hint()
    {
        using var game = new Testgame();
        game.GoHomeWithAds();
        // The notice has to be set before the player sits down, so that the page has a text to
        // show from the start.
        State.circularMessageFromServer = "Double prizes all weekend long!";
        game.SitDown();
        var page = Uicontroller.uicontroller!.view;
        // Bounds are relative to the parent, so parts of different parents can be compared only
        // after both are mapped to the window.
        Rect PlaceOf(Control part) => new Rect(part.Bounds.Size).TransformToAABB(part.TransformToVisual(game.Window)!.Value);

        foreach (var hint in new[] { game.Table.bar.keyHint, game.Table.bar.autoHint })
        {
            // A hint and the ad must be there at the same moment, otherwise there is nothing that
            // could overlap.
            game.PassUntil(() => hint.IsVisible && game.Sees("Watch an ad for a reward"), 30);
            game.Pass(.2);

            Control[] strip = [page.notificationPanel, page.besideNotice];
            // A faded part keeps its bounds, so parts with no opacity are left out of the
            // comparison.
            Assert.DoesNotContain(strip, part => part.Opacity > 0 && PlaceOf(part).Intersects(PlaceOf(hint)));
        }

        // No time has passed since the last check, so this shows that the notice was fully visible
        // beside the second hint and that its place was really compared.
        Assert.Equal(1, page.notificationPanel.Opacity);
    }

    /// <summary>
    /// With a bet of 500, three players make a pot of 1,500, of which 60 percent are 900. In a team
    /// game of four each winner gets half of 2,000.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Mode.Arrow, 3, false, "BLITZ", "900")]
    [InlineData(Mode.Quick, 4, true, "QUICK", "1K")]
    public void The_pot_tells_the_terms_for_two_seconds(Mode mode, int players, bool isTeam, string name, string prize)
    {
        using var game = Testgame.OnBoard(mode, players, isTeam);

        game.Tap("Mode, bet and prize");
        Assert.Subset(game.Names().ToHashSet(), new HashSet<string> { name, "500", prize, game.ServerBoard.Id });
        game.Pass(1.5);
        // The second tap comes after 1.5 seconds and the check about 2.3 seconds after the first
        // one, so a tap while the terms are shown must not start their two seconds anew.
        game.Tap("Mode, bet and prize");
        game.Pass(.8);

        Assert.False(game.Sees(name));
        game.PassUntil(() => game.ScreenReader.Said.Contains($"{name}. Bet: 500. First prize: {prize}"));
    }

    [AvaloniaTheory]
    [InlineData("ruby", "ruby")]
    [InlineData("../default", null)]
    public void A_seat_shows_its_team_and_the_dice_that_the_catalogue_names(string imageName, string? shownSkin)
    {
        using var game = Testgame.AtHome();
        game.Account.Dice = "bought";
        // The account holds only an id. The skin comes from the catalogue entry with that id, here
        // its image name, and a name that is a path must end as no skin.
        State.dicesFromServer = [new("bought", "Bought", 0, "coins", imageName)];

        game.SitDown(players: 4, isTeam: true, seat: 1);

        Assert.Equal(shownSkin, game.Table.seat(1).die.art.Skin);
        // The player sits at seat 1, yet the teams still alternate from seat 0.
        Assert.Equal(["A", "B", "A", "B"], Enumerable.Range(0, Seats.Count).Select(seat => game.Table.seat(seat).team));
    }

    [AvaloniaFact]
    public void Coming_back_to_a_running_game_costs_no_second_bet()
    {
        using var game = Testgame.OnBoard();
        game.Kill();

        game.Launch().PassUntil(() => Scenemanager.onBoard);
        game.Pass(2);

        // One bet of 500 from 25,000 leaves 24,500. A second one on the way back would show 24K.
        Assert.True(game.Sees("24.5K"));
    }

    [AvaloniaTheory]
    [InlineData("off", "event", false)]
    [InlineData("on", "classic", false)]
    [InlineData("on", "event", true)]
    public void The_event_board_needs_the_event_and_a_player_with_its_skin(string season, string chosen, bool isLaid)
    {
        using var game = new Testgame();
        var console = new Server.TypedCommands(game.World.Server);
        bool isOn = season == "on";
        console.Obey($"event {season}");
        console.Obey($"board {game.GoHome().Account.Username} event");
        console.Obey($"board {game.Account.Username} {chosen}");
        // The residents who fill the other seats get the plain board, so that the ring expected to
        // be missing at seat 2 does not depend on their own choice.
        foreach (var resident in game.World.Server.Residents.All)
            resident.BoardSkin = Server.Catalogue.PlainBoard;

        game.SitDown().Roll(6);

        Assert.Equal(isLaid ? BoardSkin.WorldCup : BoardSkin.Classic, game.Table.skin);
        Assert.Equal((isLaid, false), (game.Table.seat(0).hasEventRing, game.Table.seat(2).hasEventRing));
        // The score and the wording below follow the season alone: in the "on", "classic" row they
        // appear although the board stays classic.
        Assert.Equal(isOn, game.Sees("1 Score Earned"));
        game.Hear("ramadanRankStarsUpdated", """{"quantity":2}""");
        Assert.True(game.Sees(isOn ? "2 Ratings earned" : "2 stars earned"));
    }

    [AvaloniaFact]
    public void A_second_six_takes_the_place_of_the_first_ones_banner()
    {
        using var game = new Testgame();
        new Server.TypedCommands(game.World.Server).Obey("event on");
        game.GoHome().SitDown().Roll(6);
        game.Pass(.5);

        game.Roll(6);

        Assert.True(game.Sees("1 Score Earned"));
        // The first banner is only half a second old at the second six, so two would be found here
        // if the new one were added beside it.
        Assert.Single(game.Window.GetVisualDescendants().OfType<Xpbanner>());
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(2)]
    public void Banners_of_one_seat_never_cover_each_other_and_one_alone_hides_no_pawn_in_the_nest(int seat)
    {
        using var game = new Testgame();
        new Server.TypedCommands(game.World.Server).Obey("event on");
        // The client has to know that the event is on before a score is displayed.
        game.GoHome().SitDown().PassUntil(() => State.season.enableFreedomRanks);
        // Also checks that the score is still shown, so the second call proves that the experience
        // banner has not pushed it away.
        Rect[] Banners()
        {
            Assert.True(game.Sees("1 Score Earned"));
            return [.. game.Window.GetVisualDescendants().OfType<Xpbanner>().Select(banner => InWindow(game, banner.Content))];
        }

        game.Act(() => GameLoop.Current.Components.OfType<Seatbanners>().Single().displayBannerForScores(seat, 1));
        game.Pass(1.2);
        var alone = Banners().Single();
        // A seat owns four consecutive pawns: seat 2 has the pawns 8 to 11.
        Assert.DoesNotContain(Enumerable.Range(4 * seat, 4), pawn => alone.Intersects(InWindow(game, game.Table.pawn(pawn))));

        // Three dollar signs let the two closing braces of the JSON stand as text.
        game.Hear("xpsUpdated", $$$"""{"locationId":{{{seat}}},"reward":{"xps":9}}""").Pass(1.2);
        // False only for exactly two banners that do not overlap; one banner or three fail as
        // well.
        Assert.False(Banners() is not [var first, var second] || first.Intersects(second));
    }

    [AvaloniaFact]
    public void What_a_seat_says_can_still_be_read_when_it_earns_something()
    {
        using var game = Testgame.OnBoard();
        game.Hear("messageSent", """{"senderLocationId":2,"message":"Good luck!"}""").Pass(.5);
        Assert.True(game.Sees("Good luck!"));

        game.Hear("xpsUpdated", """{"locationId":2,"reward":{"xps":9}}""").Pass(1.2);

        Assert.True(game.Sees("9 xp earned"));
        Assert.False(InWindow(game, game.Find<Xpbanner>().Content).Intersects(InWindow(game, Uicontroller.uicontroller!.speech[2])));
    }

    /// <summary>
    /// Gives the place of a part in window coordinates. The part must be in the window's visual
    /// tree, as there is no transform otherwise; content that is no Visual gives an empty
    /// rectangle.
    /// </summary>
    static Rect InWindow(Testgame game, object? part) =>
        part is Visual visual ? new Rect(visual.Bounds.Size).TransformToAABB(visual.TransformToVisual(game.Window)!.Value) : default;

    [AvaloniaFact]
    public void Only_the_own_experience_counts_and_a_new_banner_gets_its_full_time()
    {
        using var game = Testgame.OnBoard();

        game.Hear("xpsUpdated", """{"locationId":2,"reward":{"xps":9}}""").Hear("xpsUpdated", """{"locationId":0,"reward":{"xps":3}}""");
        game.Pass(1.5);
        game.Hear("xpsUpdated", """{"locationId":0,"reward":{"xps":4}}""");

        // Only the 3 and the 4 of the own seat 0 are added up; the 9 of seat 2 is shown but not
        // counted.
        Assert.Equal(7, Wallet.xps);
        Assert.True(game.Sees("9 xp earned") && !game.Sees("3 xp earned"));
        // Measured from the second own banner. On the timer of the first, which has already run
        // for 1.5 seconds, it would vanish about halfway.
        Assert.InRange(game.PassUntil(() => !game.Sees("4 xp earned")), 2.8, 3.1);
    }

    [AvaloniaFact]
    public void A_profile_on_the_board_replaces_the_own_wallet_and_times_and_a_strangers_does_not()
    {
        using var game = Testgame.OnBoard();
        string Profile(string id, int coins) =>
            $$$"""{"id":"{{{id}}}","assets":{"coins":{{{coins}}}},"timeBasedAssets":{"Membership":100}}""";

        // Sent twice, because a profile states the balance: added instead of replaced, the coins
        // would not read 777.
        game.Hear("profileSent", Profile(game.Account.Id, 777)).Hear("profileSent", Profile(game.Account.Id, 777));
        game.Hear("profileSent", Profile("stranger", 5));

        Assert.True(game.Sees("777"));
        Assert.InRange(State.subscribtionTime.SecondsLeft, 98, 100);

        State.totalvidoCreditsTime = Countdown.Of(60);
        // A profile without assets or times must leave both as they are instead of setting them to
        // zero.
        game.Hear("profileSent", $$"""{"id":"{{game.Account.Id}}"}""");
        Assert.True(State.totalvidoCreditsTime.IsRunning && game.Sees("777"));
    }

    [AvaloniaFact]
    public void Gems_that_arrive_while_the_board_is_out_of_step_are_there_afterwards()
    {
        using var game = Testgame.OnBoard();
        // With its answer lost, the request for the board's state leaves the board paused, and the
        // gems arrive in that gap.
        game.World.Wire.Drop("boardStateLiteSent");
        Reconnecting.reconnecting!.requestBoardStateLite();

        game.World.Set(game.Account, Server.Reward.Diamonds(555));
        game.World.Server.Profiles.SendOwn(game.Account);
        game.Pass(1);
        game.World.Wire.Mend();
        game.PassUntil(() => !State.board.isPaused);
        game.Pass(1);

        Assert.Equal(555, Wallet.diamonds);
    }

    [AvaloniaFact]
    public void A_profile_that_comes_late_after_a_rejoin_is_not_taken_for_experience_of_this_game()
    {
        using var game = Testgame.OnBoard();
        game.World.Set(game.Account, Server.Reward.Xp(700));
        game.Kill();
        game.World.Wire.Drop("profileSent");
        game.Launch().PassUntil(() => Scenemanager.onBoard);
        game.World.Wire.Mend();
        game.PassUntil(() => Wallet.xps == 700);

        game.Hear("xpsUpdated", """{"locationId":0,"reward":{"xps":5}}""").Announce([0, 2], [100, 0]);

        // The 700 were earned before, so only the 5 count. A comparison with the wallet as it was
        // before the late profile would give 705.
        Assert.Equal("+5 XP", game.Find<ResultView>().levelBar.GetValue(Shows.WordsProperty));
    }

    [AvaloniaFact]
    public void A_lost_network_and_a_second_connection_are_said()
    {
        using var game = Testgame.OnBoard();

        Checkinternetconnectivity.instance.OnInternetConnectivityChange(false);
        game.PassUntil(() => game.Sees("No Internet Connection"), 6);
        Checkinternetconnectivity.instance.OnInternetConnectivityChange(true);
        game.PassUntil(() => !game.Sees("No Internet Connection"), 6);

        game.Hear("multipleConnectionsDetected").Tap("Quit");
        Assert.True(Desktop.current.hasQuit);
    }
}
