/*
 * Checks who ends up with an extra earned from an ad when a search or game dies, ends, is called
 * off or is stopped by a maintenance. A typical test earns the extra by setting State, starts a
 * search, lets something befall it, goes home and starts another game. ExtrasOfNextGame then reads
 * at the server what that second request brought along, so the verdict rests on what was sent and
 * not on what the program shows. The fates are put together from small steps such as MissStart,
 * StayAway and Win, whose order matters.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>What ads have earned for the next game is used up by the game that was asked for with it, and by no other.</summary>
public sealed class ExtrasTests
{
    /// <summary>What becomes of a search that was begun with a free undo, and whether the player still has that afterwards.</summary>
    static readonly Dictionary<string, (Action<Testgame> Befall, bool IsKept)> Fates = new()
    {
        ["it died"] = (game => StayAway(game), true),
        ["it died, and another game that was begun elsewhere runs"] = (game => StayAway(game, PlayElsewhere), true),
        ["its game runs"] = (game => StayAway(MissStart(game)), false),
        ["its game is over"] = (game => StayAway(MissStart(game), Win), false),
        ["a maintenance ended it"] = (Maintain, true),
        ["a maintenance ended its game"] = (game => Maintain(AwaitFirstTurn(game)), true),
        ["a maintenance ended its game after the undo"] = (game =>
        {
            // The undo is truly used here: a roll gives something to take back, and the pause lets
            // it be done before the maintenance begins. That is why this fate alone of the three
            // maintenances loses the extra.
            AwaitFirstTurn(game).Roll(3);
            game.Click(game.Table.bar.undoKey);
            game.Pass(2);
            Maintain(game);
        }, false),
    };

    /// <summary>Here only a server that tells whose game it was can say what the player still has.</summary>
    static readonly Dictionary<string, (Action<Testgame> Befall, bool IsKept)> FatesElsewhere = new()
    {
        ["it died, and another game is over"] = (game => StayAway(game, PlayElsewhere, Win), true),
        ["it died, and another game runs that has a free undo too"] = (game => StayAway(game, PlayElsewhereWithUndo), true),
        ["it died, and another game is over that had a free undo too"] = (game => StayAway(game, PlayElsewhereWithUndo, Win), true),
        ["its game is over, and another runs"] = (game => StayAway(MissStart(game), Win, PlayElsewhere), false),
        ["its game is over, and so is another"] = (game => StayAway(MissStart(game), Win, PlayElsewhere, Win), false),
        ["its game was called off unheard"] = (LoseOpponentUnheard, true),
    };

    /// <summary>
    /// Fates run against both kinds of server, those in FatesElsewhere only against the one that is
    /// not plain: 7 + 7 + 6 makes 20 cases.
    /// </summary>
    public static TheoryData<string, bool> FateNames =>
    [
        .. Fates.Keys.Select(fate => (fate, false)), .. Fates.Keys.Select(fate => (fate, true)), .. FatesElsewhere.Keys.Select(fate => (fate, false)),
    ];

    /// <summary>
    /// Waits for the seat before anything befalls the search, so that the request with the undo has
    /// surely reached the server.
    /// </summary>
    [AvaloniaTheory]
    [MemberData(nameof(FateNames))]
    public void A_free_undo_goes_with_the_game_that_was_asked_for_with_it(string fate, bool isPlainServer)
    {
        using var game = new Testgame { HasPlainServer = isPlainServer }.GoHome();
        State.userHaveFreeUndo = true;
        game.SetUp().Tap("Start");
        game.PassUntil(() => game.SeatedAt is not null);

        // Looks in Fates first and falls back on FatesElsewhere. A name found in neither would
        // give a null action, and the call below would throw.
        var (befall, isKept) = Fates.GetValueOrDefault(fate, FatesElsewhere.GetValueOrDefault(fate));
        befall(game);
        game.Pass(3);
        GoHome(game);

        // The second value is false throughout, since no free six was ever earned here.
        Assert.Equal((isKept, false), ExtrasOfNextGame(game));
    }

    /// <summary>
    /// The undo left with the first request, while the six is earned only after the player gave
    /// that search up. Although the game went on at the server, unheard by the program, it may take
    /// the undo only, and the next request must bring the six.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_earned_after_a_search_was_given_up_is_not_for_its_game(bool isPlainServer)
    {
        using var game = new Testgame { HasPlainServer = isPlainServer }.GoHome();
        State.userHaveFreeUndo = true;
        game.SetUp().Tap("Start");
        MissStart(game);
        game.Act(() => game.SeatedAt!.Arrange(game.SeatedAt.Position, game.SeatedAt.Turn));
        game.PassUntil(() => Lobby.lobby.mayGiveUp);
        game.Press(PhysicalKey.Escape);
        State.userHaveFreeSix = true;

        // Only now can the program hear of the game it gave up. The wait gives that news time to
        // do harm, if it could.
        game.World.Wire.Mend();
        game.Pass(15);
        GoHome(game);

        Assert.Equal((false, true), ExtrasOfNextGame(game));
    }

    /// <summary>
    /// The 300 coins of the box are added to the wallet alone, not to the account at the server.
    /// When a maintenance ends the game, the bet comes back, and the box must stay open for the
    /// next game to bring along.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false, 24_800)]
    [InlineData(true, 24_800)]
    [InlineData(false, 0)]
    public void A_box_that_was_paid_for_a_game_which_a_maintenance_ended_is_paid_for_the_next_one(bool hasServerRestarted, int coinsLeft)
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome();
        State.mysteryReward = new(Rewarditem.coins, 300);
        Wallet.coins += 300;
        game.SetUp().Tap("Start");
        AwaitFirstTurn(game);
        // Sets a known balance after the bet was taken, so that the sums below depend on nothing
        // earlier. Zero checks a player who has staked everything.
        game.World.Set(game.Account, Server.Reward.Coins(coinsLeft));
        if (hasServerRestarted)
        {
            // The program has to be signed in to the new server before the maintenance, or it
            // would not hear of it.
            game.World.Restart();
            game.PassUntil(() => Connection.isAuthenticated);
            game.Pass(2);
        }

        Maintain(game);
        GoHome(game);

        // With 0 coins left, the account must hold the bet less 300 and the wallet the whole bet:
        // the server still lacks the 300 that the program already shows.
        Assert.Equal((coinsLeft + Testgame.Bet - 300, coinsLeft + Testgame.Bet), (game.Account.Coins, Wallet.coins));
        Assert.Equal(300, State.mysteryReward?.quantity);
    }

    /// <summary>
    /// Extras are kept for each player of the computer. Layla's undo must be gone while Omar plays
    /// and be back when she returns, without the six that Omar earned in between.
    /// </summary>
    [AvaloniaFact]
    public void Nobody_gets_what_another_player_of_this_computer_has_earned()
    {
        using var game = Testgame.AtHome().SignInAsNew("Layla");
        State.userHaveFreeUndo = true;
        game.LogOut();
        game.SignInAsNew("Omar");
        Assert.False(State.userHaveFreeUndo);

        State.userHaveFreeSix = true;
        game.LogOut();
        game.OpenSignIn();
        game.SignInBy("Continue as Layla");
        Assert.Equal((true, false), ExtrasOfNextGame(game));
    }

    /// <summary>
    /// Reaches the home page from a board, or from the lobby with a panel open. If the player
    /// choice can't be tapped, something covers it, and Escape closes that.
    /// </summary>
    static void GoHome(Testgame game)
    {
        if (Scenemanager.onBoard)
            game.Leave();
        game.PassUntil(() => Scenemanager.inLobby && Connection.isLobbyLoaded);
        if (!game.CanTap("2 Players"))
            game.Press(PhysicalKey.Escape);
        game.Pass(3);
    }

    /// <summary>
    /// Starts a real game from home and so uses the extras up: it can be asked once in a test, at
    /// the end.
    /// </summary>
    static (bool HasUndo, bool HasSix) ExtrasOfNextGame(Testgame game)
    {
        game.SetUp().Tap("Start");
        game.PassUntil(() => game.SeatedAt is not null);
        var extras = game.SeatedAt!.PlayerOf(game.Account)!.Extras;
        return (extras.FreeUndo, extras.FreeSix);
    }

    /// <summary>The program is killed, and started again when all this has happened.</summary>
    static void StayAway(Testgame game, params Action<Testgame>[] events)
    {
        // The kill comes before the mending, so that the old program can't hear over the mended
        // line what was held back from it. The events then happen in their order while no program
        // runs.
        game.Kill();
        game.World.Wire.Mend();
        game.Pass(1);
        Array.ForEach(events, happen => happen(game));
        game.Launch();
    }

    /// <summary>
    /// Lets the game start at the server while the program hears nothing of it: the delay is set
    /// first and is far longer than the wait for the start.
    /// </summary>
    static Testgame MissStart(Testgame game)
    {
        game.World.Wire.Delay(null, 60, Way.ToClient);
        game.PassUntil(() => game.SeatedAt is { IsStarted: true });
        return game;
    }

    /// <summary>
    /// Waits for the program's own turn timer, not for the server, so the player has really seen
    /// the game begin.
    /// </summary>
    static Testgame AwaitFirstTurn(Testgame game)
    {
        game.PassUntil(() => Zozigamecontroller.luocontroller?.timer.seat is not null);
        return game;
    }

    static void PlayElsewhere(Testgame game) => PlayElsewhere(game, "");

    static void PlayElsewhereWithUndo(Testgame game) => PlayElsewhere(game, ",\"freeUndo\":true");

    /// <summary>
    /// The extras are put into the JSON as they stand, right behind the bet, so they must be empty
    /// or begin with a comma, as ,"freeUndo":true does.
    /// </summary>
    static void PlayElsewhere(Testgame game, string extras)
    {
        game.SignInElsewhere().Emit("joinPublicBoard", $$"""{"playerType":2,"modeType":"classic","betAmount":500{{extras}}}""");
        game.PassUntil(() => game.SeatedAt is { IsStarted: true });
    }

    /// <summary>
    /// Takes the first rival that is no person off the board, which leaves the player as winner. It
    /// needs such a rival, since First throws without one. The board is looked up anew on each
    /// call, so a second Win after PlayElsewhere ends the later game.
    /// </summary>
    static void Win(Testgame game) => game.Act(() => game.SeatedAt!.Leave(game.SeatedAt.Players.First(player => !player.IsPerson)));

    /// <summary>
    /// A second person seeks a game and becomes the opponent. The program goes offline before that
    /// person leaves, so it misses the news and has to learn the end of the game after it is back.
    /// </summary>
    static void LoseOpponentUnheard(Testgame game)
    {
        var other = game.World.Join();
        game.Act(() => other.Seek());
        game.PassUntil(() => State.board.gameStarted);
        game.World.Wire.IsOffline = true;
        game.Act(() => other.Emit("leaveBoard", """{"isSearch":true}"""));
        game.Pass(2);
        game.World.Wire.IsOffline = false;
        game.Pass(10);
        Assert.False(game.CanTap("Free undo"));
    }

    /// <summary>
    /// Begins and ends a maintenance, then waits until the program has signed in again, for which
    /// it gets more time than a single attempt may need.
    /// </summary>
    static void Maintain(Testgame game)
    {
        game.World.Server.Commands.BeginMaintenance("Back soon");
        game.Pass(5);
        game.World.Server.Commands.EndMaintenance();
        game.PassUntil(() => Connection.isAuthenticated, 30);
    }
}
