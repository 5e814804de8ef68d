/*
 * Covers games that the server began or ended while the client did not know of it: after a search
 * was given up, with the line gone, with the program ended, or on another computer. GivenUp and
 * BeginElsewhere bring about such a state, and the tests then mend the line or launch again. A
 * running game must be opened, a finished one told, and a game that never had its first roll must
 * give back its bet. The purse is checked against the server's account, which starts at 25,000
 * coins.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>A search was given up on a slow line, and its game has begun meanwhile.</summary>
public sealed class UnseenGameTests
{
    /// <summary>
    /// Maps a case name to the steps that bring the player there. The keys feed the theories
    /// through PlaceNames, so a new entry adds a case to each of them. Some names are also written
    /// out in InlineData or compared in a test; renaming one here means changing it there too.
    /// </summary>
    static readonly Dictionary<string, Action<Testgame>> Places = new()
    {
        ["home"] = _ => { },
        ["clubs"] = game => game.Tap("Clubs"),
        ["programme"] = game => game.Act(() => Scenemanager.load(Scene.cash)),
        ["tutorial"] = game => game.Act(() => Scenemanager.load(Scene.tutorial)),
        ["shop"] = game => game.Tap("Shop"),
        ["settings"] = game => game.Tap("Settings"),
        ["next search"] = game => game.SetUp("4 Players", "Quick").Tap("Start"),
    };

    public static TheoryData<string> PlaceNames => [.. Places.Keys];

    [AvaloniaTheory]
    [MemberData(nameof(PlaceNames))]
    public void Whoever_sits_in_a_running_game_is_led_there_from_anywhere(string place)
    {
        using var game = GivenUp(hasRolled: true);
        // The board is remembered now so that the check at the end can tell it from a new one. In
        // the case "next search" the client has asked for another game, and must still end up in
        // this one.
        var board = game.SeatedAt;
        game.Pass(.5);
        Places[place](game);
        game.Pass(1);

        game.World.Wire.Mend();
        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(3);

        Assert.Same(board, game.SeatedAt);
        // Two checks in one: the account equals 25,000 less one bet, and the client's purse equals
        // the account. A second bet for the next search would break the first.
        Assert.Equal((25_000 - Testgame.Bet, game.Account.Coins), (game.Account.Coins, Wallet.coins));
        Assert.True(game.Board.isRunning);
    }

    [AvaloniaTheory]
    [InlineData("clubs")]
    [InlineData("programme")]
    [InlineData("tutorial")]
    public void A_game_that_is_opening_opens_also_for_who_goes_home_just_then(string place)
    {
        using var game = GivenUp(hasRolled: true);
        game.Pass(.5);
        Places[place](game);
        game.Pass(1);
        game.World.Wire.Mend();
        // The test needs the short moment in which the board is being opened. Going home then must
        // not cancel it, as the player already has a seat in a running game.
        game.PassUntil(() => Lobby.lobby.attempt is { isOpening: true });

        game.Act(Scenemanager.goHome);
        game.PassUntil(() => Scenemanager.onBoard, atMost: 3);
        game.Pass(3);
        Assert.True(game.Board.isRunning);
    }

    [AvaloniaTheory]
    [MemberData(nameof(PlaceNames))]
    public void Before_the_first_roll_the_bet_comes_back_and_nobody_is_led_away(string place)
    {
        using var game = GivenUp(hasRolled: false);
        game.Pass(.5);
        Places[place](game);
        bool searchesAgain = place == "next search";
        // A new search has to wait until the old one is settled, and says so; elsewhere the player
        // is not bothered with it.
        Assert.Equal(searchesAgain, game.Sees("Your last search is being ended"));

        game.World.Wire.Mend();
        game.Pass(12);

        Assert.Equal(searchesAgain, Scenemanager.onBoard);
        // The first bet is missing from this sum because it was returned. Only the new search
        // costs anything, and its bet for four players in Quick is four times Testgame.Bet.
        Assert.Equal(25_000 - (searchesAgain ? Testgame.Bet * 4 : 0), game.Account.Coins);
        game.Act(() => Scenemanager.load(Scene.lobby));
        game.PassUntil(() => Wallet.coins == game.Account.Coins || searchesAgain);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_payment_is_finished_first_and_a_game_that_is_over_by_then_is_told(bool hasHeardOfGame)
    {
        using var game = GivenUp(hasRolled: true);
        game.OpenShop(Shopsection.coins).Tap("50K Coins, $6.99");
        game.PassUntil(() => Shopdoor.isProcessingPurchase);
        game.World.Wire.Mend();
        // With 15 s the client can hear of the running game before it ends; with 0 the game is
        // over almost as soon as the line is mended. The purchase must stay open in both cases.
        game.Pass(hasHeardOfGame ? 15 : 0);
        Assert.True(Scenemanager.inLobby && game.CanTap("Cancel"));

        var board = game.SeatedAt!;
        // The computer player leaves, so the player wins without a move.
        game.Act(() => board.Leave(board.Players.First(player => !player.IsPerson)));
        game.Pass(15);
        game.Tap("Cancel");

        game.PassUntil(() => game.Sees("The game that you had searched for is over. You won it!"));
        game.Pass(1);
        // The purse includes the win, and the game is counted exactly once.
        Assert.Equal((game.Account.Coins, 1), (Wallet.coins, Wallet.gamePlayed));
    }

    [AvaloniaTheory]
    [InlineData("lost")]
    [InlineData("freed")]
    [InlineData("left a game before")]
    public void Who_ends_the_program_in_a_search_reads_later_what_became_of_it(string fate)
    {
        using var game = new Testgame().GoHome();
        if (fate == "left a game before")
        {
            game.StartBoard();
            game.Pass(8);
            game.Leave();
            game.PassUntil(() => Scenemanager.inLobby);
        }

        game.SetUp().Tap("Start");
        // Only "lost" waits for the game to start. The other two end the program as soon as there
        // is a seat, so no started game is lost.
        game.PassUntil(() => fate == "lost" ? game.SeatedAt is { IsStarted: true } : game.SeatedAt is not null);
        game.Kill();
        game.Pass(1);
        // The server may have freed the seat after the program ended; then there is no board left
        // to leave.
        if (game.SeatedAt is { } board)
            game.Act(() => board.Leave(board.Players.First(player => player.IsPerson)));
        game.Launch();
        bool isTold = false;
        // The message may come and go, so it is looked for 80 times, 0.1 s apart, which makes 8 s.
        // Once seen, it stays noted in isTold.
        for (int moment = 0; moment < 80; moment++)
        {
            game.Pass(.1);
            isTold |= game.Sees("The game that you had searched for is over. You did not win it.");
        }

        Assert.Equal(fate == "lost", isTold);
    }

    [AvaloniaFact]
    public void What_was_earned_after_the_search_stays_when_its_game_is_told()
    {
        using var game = GivenUp(hasRolled: true);
        var board = game.SeatedAt!;
        game.Act(() => board.Leave(board.Players.First(player => !player.IsPerson)));
        // Earned after the search had begun, so it was not part of that game. Settling the game
        // later must not use it up.
        State.userHaveFreeUndo = true;
        game.World.Wire.Mend();

        game.PassUntil(() => game.Sees("The game that you had searched for is over. You won it!"), atMost: 90);
        Assert.True(State.extras.free.hasUndo);
    }

    [AvaloniaTheory]
    [InlineData("line gone", true)]
    [InlineData("line gone", false)]
    [InlineData("program ended", true)]
    [InlineData("program ended", false)]
    public void Who_comes_back_to_a_game_that_is_over_reads_how_it_ended(string away, bool isWon)
    {
        using var game = new Testgame().GoHome();

        // One game was asked for here, the other on another computer.
        if (away == "program ended")
            game.StartBoard();
        else
            game.SitDown();
        game.Pass(8);
        var board = game.SeatedAt!;
        if (away == "program ended")
            game.Kill();
        else
            game.World.Wire.IsOffline = true;
        game.Pass(1);
        // The one who leaves loses. With isWon true this picks the first player who is not a
        // person, with false the person.
        game.Act(() => board.Leave(board.Players.First(player => player.IsPerson != isWon)));
        game.Pass(20);

        if (away == "program ended")
            game.Launch();
        else
            game.World.Wire.IsOffline = false;

        game.PassUntil(() => game.Sees($"Your game ended while you were away. You {(isWon ? "won it!" : "did not win it.")}"));
        game.Pass(1);
        Assert.Equal((game.Account.Coins, 1), (Wallet.coins, Wallet.gamePlayed));
    }

    [AvaloniaFact]
    public void Who_went_on_playing_on_another_computer_reads_here_how_the_game_before_ended()
    {
        using var game = new Testgame().GoHome();
        game.StartBoard();
        game.Pass(8);
        game.Kill();
        // The first game must end before the next one begins, because SeatedAt would then give the
        // new board.
        game.Act(() => game.SeatedAt!.Leave(game.SeatedAt.Players.First(player => !player.IsPerson)));
        BeginElsewhere(game);

        game.Launch();
        game.PassUntil(() => game.Sees("Your game ended while you were away. You won it!"));
        game.PassUntil(() => Scenemanager.onBoard && game.Board.isRunning);
        // Read once the second game is running, when its bet is already paid. The win then adds
        // both bets, hence twice Testgame.Bet.
        long before = Wallet.coins;
        game.Finish();

        Assert.Equal((before + 2 * Testgame.Bet, 2), (Wallet.coins, Wallet.gamePlayed));
    }

    [AvaloniaFact]
    public void A_game_that_was_begun_on_another_computer_uses_up_nothing_that_was_earned_here()
    {
        using var game = new Testgame().GoHome();
        State.userHaveFreeUndo = true;
        game.Kill();
        BeginElsewhere(game);

        game.Launch();
        game.PassUntil(() => Scenemanager.onBoard && game.Board.isRunning);
        // The free undo is not offered in this game, which was begun without it, but it is not
        // spent either: it is back after leaving.
        Assert.False(State.userHaveFreeUndo);
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);

        Assert.True(State.userHaveFreeUndo);
    }

    [AvaloniaFact]
    public void Who_is_led_to_the_second_of_two_games_hears_of_the_first()
    {
        using var game = new Testgame().GoHome();
        var other = game.World.Join();
        game.Pass(.2);
        game.World.Wire.Delay(null, 7, Way.ToClient);
        game.SetUp().Tap("Start");
        // The other player joins and leaves at once, so the first game is won before the client, 7
        // s behind, has heard of it.
        game.Act(() => other.Seek());
        game.Act(() => other.Emit("leaveBoard"));

        // The request is repeated before the first answer comes, and the first game is over by then.
        game.PassUntil(() => Scenemanager.onBoard && game.Account.Stats.GamesPlayed == 1 && game.SeatedAt is not null);
        game.World.Wire.Mend();
        game.Pass(8);
        game.Leave();

        game.PassUntil(() => game.Sees("The game that you had searched for is over. You won it!"));
    }

    [AvaloniaFact]
    public void Who_plays_on_at_once_on_a_slow_line_reads_first_how_the_last_game_ended()
    {
        using var game = new Testgame().GoHome();
        game.StartBoard();
        game.Pass(8);
        game.World.Wire.Cut();
        game.Act(() => game.SeatedAt!.Leave(game.SeatedAt.Players.First(player => !player.IsPerson)));
        game.PassUntil(() => Scenemanager.inLobby);
        game.World.Wire.Delay(null, 14, Way.ToClient);

        game.SetUp().Tap("Start");

        game.PassUntil(() => game.Sees("Your game ended while you were away. You won it!"), atMost: 40);
        // The result must come before the new board, which would otherwise cover it. The long
        // limits allow for answers that each take 14 s.
        Assert.False(Scenemanager.onBoard);
        game.PassUntil(() => Scenemanager.onBoard, atMost: 40);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_left_alone_before_the_first_roll_has_everything_back(bool isOnBoard)
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome();
        State.userHaveFreeUndo = true;
        State.mysteryReward = new(Rewarditem.coins, 500);
        // The 500 coins of the reward are in the purse as well, hence the limit of 25,500 further
        // down.
        Wallet.coins += 500;
        var other = game.World.Join();
        game.Pass(.2);
        game.Act(() => other.Seek());
        game.SetUp().Tap("Start");
        // The other player leaves either when the board is already open or when the client knows
        // of the start but has not opened it.
        game.PassUntil(() => isOnBoard ? Scenemanager.onBoard : State.board.gameStarted);

        game.Act(() => other.Emit("leaveBoard", """{"isSearch":true}"""));

        game.PassUntil(() => game.Sees("The others have left before the first roll. Your bet is back."), atMost: 1);
        // For 4 s the coins shown may rise as the bet comes back, but must not drop in between or
        // go beyond 25,500, as they would if the bet were returned twice.
        for (int moment = 0; moment < 40; moment++)
        {
            long before = State.ownPurse.shown(Rewarditem.coins);
            game.Pass(.1);
            Assert.InRange(State.ownPurse.shown(Rewarditem.coins), before, 25_500);
        }

        if (!isOnBoard)
            game.SetUp();
        game.Tap("Start");
        game.PassUntil(() => game.SeatedAt is { IsStarted: true });
        // The next game starts with both extras, so the one that was broken off has used up
        // neither.
        Assert.Equal(new(FreeUndo: true, Mystery: Server.Reward.Coins(500)), game.SeatedAt!.PlayerOf(game.Account)!.Extras);
        Assert.Equal(25_000 + 500 - Testgame.Bet, game.Account.Coins);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_that_takes_the_bet_of_a_search_given_up_too_late_does_not_do_so_unsaid(bool losesLine)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        game.World.Wire.Delay(null, 14, Way.ToClient);
        game.SetUp().Tap("Start");
        game.Pass(.5);
        // The answer to this takes 14 s too, so it arrives after the search was given up and shows
        // a purse that is out of date.
        game.Act(() => State.requestOwnProfile());
        game.PassUntil(() => Lobby.lobby.mayGiveUp && game.SeatedAt is { IsStarted: true });
        game.Press(PhysicalKey.Escape);
        if (losesLine)
        {
            // A profile from before the game has come by then, and no word of the game.
            game.Pass(2.5);
            game.World.Wire.Mend();
            game.World.Wire.Cut();
        }

        // The bet is gone on the server, so the player must be told, even if the line was lost
        // before any news of the game came.
        game.PassUntil(() => game.Sees("You did not win it."), atMost: 60);
        Assert.Equal((25_000 - Testgame.Bet, game.Account.Coins), (game.Account.Coins, Wallet.coins));

        // What an ad has earned is often told in the same moment.
        game.Act(() => Genericbanner.banner.hideNotificationBanner("Reward Earned!"));
        Assert.False(game.Sees("You did not win it."));
        // The other banner may push the message aside for a while, but it must come up again.
        game.PassUntil(() => game.Sees("You did not win it."), atMost: 5);
    }

    /// <summary>
    /// Opens a game directly on the server, so the client has sent no request for it. The player is
    /// seated before the residents fill up, since they would take both seats; the start comes last.
    /// </summary>
    static void BeginElsewhere(Testgame game) => game.Act(() =>
    {
        game.ServerBoard = game.World.Server.Boards.Open(new(Rules.Mode.Classic, Testgame.Bet, SeatCount: 2));
        game.ServerBoard.Seat(game.Account);
        game.ServerBoard.FillWithResidents();
        game.ServerBoard.Start();
    });

    /// <summary>The player is home again. What the server says is still on its way.</summary>
    static Testgame GivenUp(bool hasRolled)
    {
        var game = new Testgame { HasPlainServer = false }.GoHome();
        // At 60 s the client hears nothing of its game until a test mends the line.
        game.World.Wire.Delay(null, 60, Way.ToClient);
        game.SetUp().Tap("Start");
        // Giving up must come after the server has started the game; before that it would be an
        // ordinary cancelled search.
        game.PassUntil(() => Lobby.lobby.mayGiveUp && game.SeatedAt is { IsStarted: true });
        // Position and turn are set to what they already are. The call is there to put the game
        // past its first roll, after which the bet is no longer returned.
        if (hasRolled)
            game.Act(() => game.SeatedAt!.Arrange(game.SeatedAt.Position, game.SeatedAt.Turn));
        game.Press(PhysicalKey.Escape);
        return game;
    }
}
