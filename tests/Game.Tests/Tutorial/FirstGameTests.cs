/*
 * Plays through the offer of a first game: when it is shown, which game it starts, and that it
 * stays away once declined. Each test drives a Testgame of its own by taps and keys, lets time run
 * with Pass or PassUntil, and then looks at the screen, the tracked names, the wire or the static
 * State and Scenemanager. Tests that go on from the offer to the mode tabs share OpenTabs.
 */
using Avalonia.Input;

namespace Game.Tests;

public class FirstGameTests
{
    [AvaloniaFact]
    public void Whoever_ends_the_program_early_is_offered_what_is_still_to_come_and_nothing_twice()
    {
        using var game = new Testgame { OffersTutorial = true }.Launch();
        game.AllowedPopups.Add(Popup.loginrewards);
        game.Tap("Play as guest");
        // Each offer is only seen, not answered, before the program is killed, so the following
        // start has to go on to the next one in this order.
        foreach (string offer in (string[])["Welcome gift", "New here?", "Your first game"])
        {
            game.PassUntil(() => game.Sees(offer));
            game.Kill();
            game.Launch();
        }

        game.Pass(10);
        Assert.True(game.CanTap("4 Players"));
        // Other names may be tracked as well; this one must occur exactly once over all the
        // starts.
        Assert.Single(game.Tracked(), "tutorial_panel_display");
    }

    [AvaloniaFact]
    public void Who_has_found_a_board_alone_is_not_taken_for_a_newcomer_at_the_next_start()
    {
        using var game = new Testgame { OffersTutorial = true }.GoHome().SitDown();
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);
        game.Kill();
        game.Launch().Pass(10);
        Assert.True(game.CanTap("4 Players"));
    }

    [AvaloniaFact]
    public void A_new_guest_is_at_home_at_once_and_who_starts_a_game_there_is_not_interrupted()
    {
        using var game = new Testgame { OffersTutorial = true }.Launch();

        game.Tap("Play as guest");
        game.PassUntil(() => game.CanTap("2 Players"), atMost: .5);
        game.Tap("2 Players");
        // Lingering at the tabs gives a late offer time to push in before the game is started.
        game.Pass(6);
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(.5);

        Assert.False(State.checkPanelExisInPanelQueue(Popup.tutorialpanel));
    }

    [AvaloniaTheory]
    [InlineData("Classic", "500", "1k", "classic", 500, "classic_one_vs_one_videocall")]
    [InlineData("Blitz", "2k", "4k", "arrow", 2000, "blitz_one_vs_one_videocall")]
    [InlineData("Quick", "2k", "4k", "quick", 2000, "quick_one_vs_one_videocall")]
    public void The_first_game_is_the_one_that_the_tabs_show(string tab, string entry, string reward, string mode, int bet, string tracked)
    {
        using var game = new Testgame().GoToTutorialOffer();
        game.Tap("Skip");
        OpenTabs(game);

        // Going by way of Quick makes Classic and Blitz a real change of tab; the Quick row taps
        // the same tab twice.
        game.Tap("Quick");
        game.Tap(tab);
        // The first argument is the larger set: these three labels must be among the names on
        // screen, and others may be too.
        Assert.Subset(game.Names().ToHashSet(), new HashSet<string> { "25K", entry, reward });
        game.PassUntil(() => game.ScreenReader.Said.Exists(said => said.StartsWith($"YOUR BET: {entry}. WINNER TAKES: {reward}.")));
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => Scenemanager.onBoard);

        var request = Assert.Single(game.World.Wire.Received("joinPublicBoard"));
        Assert.Equal((2, mode, bet), (request["playerType"].Int, request["modeType"].Text, request["betAmount"].Int));
        string[] names =
        [
            "tutorial_skiped_from_lobby", "two_players_button_forcefully", "started_game_forcefully",
            "two_players", "total_game_types", "two_players", tracked, "Total_Games_Started",
        ];
        // The filter keeps order and repetitions, so two_players has to come up twice, around
        // total_game_types, and unlisted names do not matter.
        Assert.Equal(names, game.Tracked().Where(name => names.Contains(name)));
        Assert.Empty(State.panelsQueue);
    }

    /// <summary>
    /// The rows lie on both sides of the lowest entry, 500, and the last has plenty of coins but
    /// one game played.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(499, 0, false)]
    [InlineData(500, 0, true)]
    [InlineData(25_000, 1, false)]
    public void After_the_tutorial_a_game_is_offered_to_who_can_pay_and_has_never_played(int coins, int played, bool isOffered)
    {
        using var game = new Testgame().TakeTutorial();
        game.World.Set(game.Account, Server.Reward.Coins(coins));
        game.Account.Stats.GamesPlayed = played;

        game.Press(PhysicalKey.Escape);
        game.Pass(3);

        Assert.Equal((isOffered, isOffered), (game.Sees("Your first game"), State.startGameAfterFirtTutorial));
        if (!isOffered)
            return;
        OpenTabs(game);
        // Only the row with 500 coins gets here: it can pay 500 for Classic, but not the 2k of
        // Blitz or Quick.
        Assert.Equal((true, false, false), (game.CanTap("Classic"), game.CanTap("Blitz"), game.CanTap("Quick")));
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(2)]
    public void However_many_profiles_arrive_a_declined_first_game_does_not_come_back(int profilesWhileOpen)
    {
        using var game = new Testgame().GoToTutorialOffer();
        game.Press(PhysicalKey.Escape);
        game.PassUntil(() => game.Sees("Your first game"));
        for (int i = 0; i < profilesWhileOpen; i++)
            game.World.Server.Profiles.SendOwn(game.Account);
        game.Pass(1);

        // One more profile follows directly on the refusal, so the offer must stay away even when
        // the account still shows no game played.
        game.Press(PhysicalKey.Escape);
        game.World.Server.Profiles.SendOwn(game.Account);
        game.Pass(3);

        Assert.True(game.CanTap("4 Players"));
    }

    /// <summary>Enter would answer the panel.</summary>
    [AvaloniaFact]
    public void The_page_and_its_question_are_not_read_out_while_the_first_game_covers_them()
    {
        string[] covered = ["Home", "May we tell you when a game begins while you are in another window?"];
        using var game = new Testgame().TakeTutorial();
        game.Press(PhysicalKey.Escape);
        game.ScreenReader.Said.Clear();
        Device.Announcer.NoteReading(new string('x', 60));
        game.PassUntil(() => game.Sees(covered[1]));
        game.PassUntil(() => game.Sees("Your first game"));
        game.Pass(10);
        Assert.Empty(game.ScreenReader.Said.Intersect(covered));

        game.Press(PhysicalKey.Escape);
        game.Pass(5);
        // Intersect keeps the order in which things were said, so this also demands the page's
        // name before its question.
        Assert.Equal(covered, game.ScreenReader.Said.Intersect(covered));
    }

    /// <summary>
    /// Needs the offer on screen or on its way, and fails if the tabs are not ready soon after the
    /// tap.
    /// </summary>
    static void OpenTabs(Testgame game)
    {
        game.PassUntil(() => game.Sees("Your first game"));
        game.Tap("2 Players");
        game.PassUntil(() => game.CanTap("Start"), atMost: .6);
    }
}
