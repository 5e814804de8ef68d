/*
 * Checks the lobby's game set-up: how amounts are shortened, how the bet steps, and what Start
 * does with the chosen mode, privacy and teams. The tests that need a screen begin at
 * Testgame.AtHome, steer the static State, such as the purse or the next game, and let game time
 * run with Pass before they look. They read the result from the screen, from State or from the
 * requests that reached the server. State is set before the panel opens or the scene loads, except
 * where a purse changes under an open panel.
 */
using Avalonia.Input;

namespace Game.Tests;

public sealed class SetUpTests
{
    /// <summary>
    /// The unit is picked before rounding, so 999,999 becomes 1000K in the one-decimal shop form
    /// and not 1M. Ties go to the even digit: 1.2345 gives 1.234 and 1.2355 gives 1.236. At 1e21
    /// the QT unit simply counts on to 1000, and the negative amount stays unshortened.
    /// </summary>
    [Theory]
    [InlineData(0, "0", "0")]
    [InlineData(999, "999", "999")]
    [InlineData(1001, "1.001K", "1K")]
    [InlineData(1250, "1.25K", "1.2K")]
    [InlineData(1350, "1.35K", "1.4K")]
    [InlineData(999_999, "999.999K", "1000K")]
    [InlineData(1_234_500, "1.234M", "1.2M")]
    [InlineData(1_235_500, "1.236M", "1.2M")]
    [InlineData(123_456_789, "123.457M", "123.5M")]
    [InlineData(int.MaxValue, "2.147B", "2.1B")]
    [InlineData(2.5e18f, "2.5QT", "2.5QT")]
    [InlineData(1e21f, "1000QT", "1000QT")]
    [InlineData(-5000, "-5000", "-5000")]
    public void Amounts_are_shortened(float amount, string text, string shopText) =>
        Assert.Equal((text, shopText), (Matchmaking.getBetAmuntInKM(amount), Matchmaking.getBetAmuntInKMShop(amount)));

    /// <summary>
    /// The expected bets have one entry more than there are steps, because the first is read before
    /// a step is made. Steps stop at both ends: public classic stays at 500 on the first minus and
    /// at 5000 on the third plus. Quick and arrow pass over the 500, and a private game starts from
    /// 0.
    /// </summary>
    [AvaloniaFact]
    public void The_bet_steps_through_the_servers_list()
    {
        using var game = Testgame.AtHome();
        State.bestAmountList = [500, 1000, 5000];
        (string mode, bool isPrivate, string steps, int[] bets)[] cases =
        [
            ("classic", false, "-+++-", [500, 500, 1000, 5000, 5000, 1000]),
            ("quick", false, "-++", [1000, 1000, 5000, 5000]),
            ("arrow", true, "+--", [0, 1000, 0, 0]),
            ("classic", true, "+-", [0, 500, 0]),
        ];
        foreach (var (mode, isPrivate, steps, bets) in cases)
        {
            var choice = new Matchmaking();
            choice.initialBetPlacement(mode, isPrivate);
            List<int> seen = [choice.bet];
            foreach (char step in steps)
            {
                (step == '+' ? (Action)choice.increaseBet : choice.decreaseBet)();
                seen.Add(choice.bet);
            }

            Assert.Equal(bets, seen);
        }
    }

    /// <summary>
    /// The prize is 90 percent of the pot: 3.6K is what two bets of 2000 leave. The same figure
    /// must stand in the set-up panel and, after Start, in the versus panel.
    /// </summary>
    [AvaloniaFact]
    public void Set_up_and_versus_panel_promise_the_same_prize()
    {
        using var game = Testgame.AtHome();
        State.twoplayersprize = 90;
        game.SetUp("2 Players", "Quick");
        Assert.True(game.Sees("3.6K"));
        game.Tap("Start");
        game.Pass(.5);
        Assert.True(game.Sees("REWARD  3.6K"));
    }

    /// <summary>
    /// One coin short of 2000, Blitz is refused even by the Enter key, and no request may leave.
    /// The panel stays open while the purse grows, so Start has to follow the purse without being
    /// reopened.
    /// </summary>
    [AvaloniaFact]
    public void Start_follows_the_purse_and_the_chosen_bet()
    {
        using var game = Testgame.AtHome();
        State.users.coins = 1999;
        game.SetUp();
        Assert.True(game.CanTap("Start"));

        game.Tap("Blitz");
        game.Press(PhysicalKey.Enter);
        Assert.True(game.Sees("Not enough coins"));
        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));

        State.users.coins = 2000;
        game.Pass(.1);
        Assert.True(game.CanTap("Start"));
    }

    [AvaloniaFact]
    public void A_public_game_waits_until_the_server_has_cleared_the_player()
    {
        using var game = Testgame.AtHome();
        State.usercanStartOrAcceptGameChallanges = false;
        game.Tap("2 Players");
        Assert.True(game.Sees("Loading Resources Please Wait.."));
        Assert.False(Gametypehandler.handler!.isOpen);
    }

    /// <summary>
    /// Private, Quick and teams are all chosen before Escape, so a choice that survived would show
    /// in the mode, the flags or the bet of the next public game.
    /// </summary>
    [AvaloniaFact]
    public void A_closed_panel_leaves_nothing_of_its_choice()
    {
        using var game = Testgame.AtHome();
        game.SetUp("Private", "Quick").Tap("Play in teams of two");
        game.Press(PhysicalKey.Escape);
        game.Pass(.3);
        game.Tap("4 Players");
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal(("classic", false, false, 500), (State.board.modeType, State.board.isTeam, State.board.isPrivate, State.board.currentBestAmount));
    }

    [AvaloniaFact]
    public void The_panel_that_reopens_after_a_game_reminds_of_the_video_call()
    {
        using var game = Testgame.AtHome();
        State.nextGame = new(Gameterms.usual with { players = 2 }, isReplay: false);
        Scenemanager.load(Scene.lobby);
        game.Pass(1);
        Assert.True(game.Sees("See and hear each other at the table"));
    }

    /// <summary>
    /// A replay keeps mode and bet, while a mere return falls back to the default bet: arrow at
    /// 2000 in public, classic at 0 in private. The row with 4999 coins is one short of its bet,
    /// and its null request means that nothing can be started.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true, false, false, 25_000, "joinPublicBoard", "arrow", 5000)]
    [InlineData(true, false, false, 4999, null, "arrow", 5000)]
    [InlineData(true, true, false, 25_000, "createPrivateBoard", "arrow", 5000)]
    [InlineData(true, true, true, 25_000, "createPrivateTeamBoard", "arrow", 5000)]
    [InlineData(true, false, true, 25_000, "createTeam", "arrow", 5000)]
    [InlineData(false, false, false, 25_000, "joinPublicBoard", "arrow", 2000)]
    [InlineData(false, true, true, 25_000, "createPrivateTeamBoard", "classic", 0)]
    public void Back_from_a_game_the_same_kind_is_ready(
        bool isReplay, bool isPrivate, bool isTeam, long coins, string? request, string mode, int bet)
    {
        using var game = Testgame.AtHome();
        State.nextGame = new(new("arrow", 5000, isPrivate && !isTeam ? 3 : 4, isPrivate, isTeam), isReplay);
        State.users.coins = coins;
        // The server's account gets the same sum as the client's purse, so that both sides judge
        // the bet alike.
        game.World.Set(game.Account, Server.Reward.Coins(coins));
        Scenemanager.load(Scene.lobby);
        game.Pass(.5);

        // Only the public replay joins without a tap; the private and team games wait for Start,
        // as does a game that is no replay.
        bool startsByItself = isReplay && request == "joinPublicBoard";
        Assert.Equal(startsByItself, Lobby.lobby.stage != Joinstage.none);
        if (request is null)
        {
            Assert.True(game.Sees("Not enough coins"));
            return;
        }

        if (!startsByItself)
            game.Tap("Start");
        game.Pass(.2);
        var sent = Assert.Single(game.World.Wire.Received(request));
        Assert.Equal((mode, bet), (sent["modeType"].Text, sent["betAmount"].Int));
    }

    [AvaloniaFact]
    public void A_private_game_without_a_bet_promises_no_prize()
    {
        using var game = Testgame.AtHome().SetUp("Private");
        Assert.True(game.Sees("Just for fun") && !game.Sees("WINNER TAKES"));
        game.Tap("Raise the bet");
        Assert.True(game.Sees("WINNER TAKES") && !game.Sees("Just for fun"));
    }
}
