/*
 * Checks the end of a game from the message to the wallet and the page, and then the ways on:
 * home, playing again, sharing. Announce feeds in a result with chosen places and shares, while
 * Finish and PlayUntil let the server's own board produce one. The bet is taken when the player
 * sits down, so sums start from Start less Testgame.Bet, that is 24,500. Several tests deliver the
 * same prize twice, by a repeated result or a profile, and expect it to be booked once.
 */
using Avalonia.Input;
using Avalonia.Media.Imaging;
using Rules;

namespace Game.Tests;

/// <summary>The right coins for the own place, once, and the way on from there.</summary>
public sealed class ResultTests
{
    const long Start = 25_000;
    /// <summary>
    /// A piece of JSON that begins with a comma, because it is appended to the fields of an
    /// announced result.
    /// </summary>
    const string Points = ""","nuzoPoints":{"first":12,"second":6,"third":3},"gameTime":100""";

    /// <summary>
    /// A prize is the share of the whole pot: second of three gets 40 percent of 1,500, which is
    /// 600. In a team game the partners halve it, so 90 percent of 2,000 gives 900 each, and the
    /// seats are team numbers. Third of three gets no coins despite a share of 10 percent, but does
    /// get points. A place of -1 is still open and shown as "****".
    /// </summary>
    [AvaloniaTheory]
    [InlineData(2, false, new[] { 0, 2 }, new[] { 100, 0 }, 1000, 12, "You Won")]
    [InlineData(2, false, new[] { 2, 0 }, new[] { 90, 10 }, 100, 0, " Won")]
    [InlineData(3, false, new[] { 2, 0, 1 }, new[] { 60, 40 }, 600, 6, "900")]
    [InlineData(3, false, new[] { 2, 1, 0 }, new[] { 60, 30, 10 }, 0, 3, "450")]
    [InlineData(4, false, new[] { 3, 1, 0, 2 }, new[] { 50, 35, 15 }, 300, 3, "700")]
    [InlineData(4, false, new[] { 3, 1, 2, -1 }, new[] { 50, 35, 15 }, 0, 0, "****")]
    [InlineData(4, true, new[] { 1, 2 }, new[] { 90, 0 }, 900, 12, "Team B Lose")]
    [InlineData(4, true, new[] { 2, 1 }, new[] { 100, 0 }, 0, 0, "Team B Won")]
    public void A_place_is_paid_once_if_told_thrice(
        int players, bool isTeam, int[] seats, int[] shares, int prize, int points, string shown)
    {
        using var game = Testgame.OnBoard(players: players, isTeam: isTeam);
        Withdrawmanager.instance.isWithdrawEnabled = true;
        Withdrawmanager.instance.isLoyal = true;
        Assert.Equal(Start - Testgame.Bet, Wallet.coins);

        // The last repetition uses the other message name, so being paid once must hold across
        // both kinds of result.
        game.Announce(seats, shares, more: Points).Announce(seats, shares, more: Points).Announce(seats, shares, "gameEndedForWinner");

        Assert.Equal((Start - Testgame.Bet + prize, points, 1), (Wallet.coins, Wallet.nuzoPoints, Wallet.gamePlayed));
        Assert.Equal(isTeam && prize > 0 ? 1 : 0, Wallet.teamWon);
        Assert.True(game.Sees(shown));
        Assert.False(game.Sees("Game in Progress"));
    }

    [AvaloniaTheory]
    [InlineData(4, true, new[] { 1, 2 }, new[] { 100, 0 }, "You Won", true)]
    [InlineData(4, true, new[] { 2, 1 }, new[] { 100, 0 }, "Better luck next time", false)]
    [InlineData(2, false, new[] { 2, 0 }, new[] { 100, 0 }, "Better luck next time", false)]
    [InlineData(3, false, new[] { 2, 0, 1 }, new[] { 60, 40 }, "You came second", false)]
    public void The_page_says_how_the_player_did_and_only_a_winner_gets_the_feast(
        int players, bool isTeam, int[] seats, int[] shares, string verdict, bool hasFeast)
    {
        using var game = Testgame.OnBoard(players: players, isTeam: isTeam);

        var page = game.Announce(seats, shares).Find<ResultView>();

        Assert.True(game.Sees(verdict));
        Assert.Equal(hasFeast, page.glory.IsVisible);
        // The plus belongs to winners: second of three has a prize too, but shows it without one.
        Assert.Equal(hasFeast, page.prizeText.Text!.StartsWith('+'));
    }

    [AvaloniaFact]
    public void A_profile_between_the_last_move_and_the_result_does_not_make_the_prize_count_twice()
    {
        using var game = Testgame.OnBoard();
        // The opponent's leaving ends the game on the server, and the profile sent right after it
        // can already contain the prize.
        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(2)!);
        game.World.Server.Profiles.SendOwn(game.Account);

        game.PassUntil(() => State.board.gameEndDispalyed);
        game.Pass(1);

        // 24,500 and the prize of 1,000 make 25,500. Adding the result on top of a balance that
        // already has it would give 26,500.
        Assert.Equal((Start + Testgame.Bet, game.Account.Xp), (Wallet.coins, Wallet.xps));
        Assert.True(game.Sees($"+{game.Account.Xp} XP"));
    }

    [Fact]
    public void The_prize_of_a_huge_bet_does_not_overflow()
    {
        var message = Wire.Payload.Parse("""{"positions":{"first":2,"second":0},"prizes":{"first":100,"second":0}}""");
        // The whole pot of two bets is 4,000,000,000, more than an int can hold (2,147,483,647),
        // so the product has to be formed in a wider type.
        Assert.Equal(4_000_000_000, Gameresult.read(message, [0, 2], isTeam: false, bet: 2_000_000_000).of(2)!.coins);
    }

    [AvaloniaTheory]
    [InlineData(2, false, 2)]
    [InlineData(4, false, 1)]
    [InlineData(4, true, 3)]
    public void After_a_whole_game_the_purse_agrees_with_the_server(int players, bool isTeam, int seat)
    {
        using var game = Testgame.AtHome();

        // A new level pays coins of its own, which only the lobby's profile brings.
        Wallet.xps = Server.Levels.FirstXp(40);
        // Client and server must begin with the same experience and coins, since the end compares
        // the two and a difference from the start would look like a wrong payment.
        game.World.Set(game.Account, Server.Reward.Xp(Wallet.xps));
        Wallet.coins = game.Account.Coins;
        game.SitDown(Mode.Quick, players, isTeam, seat).PlayUntil(() => game.Board.isOver);

        Assert.Equal((game.Account.Coins, game.Account.Xp, 1), (Wallet.coins, Wallet.xps, Wallet.gamePlayed));
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_partner_who_left_is_not_among_the_winners_and_has_no_prize(int seat)
    {
        using var game = Testgame.OnBoard(players: 4, isTeam: true, seat: seat);
        var partner = game.ServerBoard.PlayerAt(Seats.Partner(seat))!;
        game.ServerBoard.Leave(partner);

        var page = game.Finish().Find<ResultView>();

        Assert.Equal(game.Account.Name, Assert.Single(page.winners.Children.OfType<WinnerView>()).nameText.Text);
        // The partner still has a row among the places, but with no coins.
        Assert.Equal("0", page.rows.Children.OfType<PlaceView>().Single(row => row.nameText.Text == partner.Account.Name).coins.Text);
        // What the server really paid is its balance now, less the balance after the bet; the page
        // must show that sum in its short form.
        Assert.Equal("+" + Matchmaking.getBetAmuntInKM(game.Account.Coins - Start + Testgame.Bet), page.prizeText.Text);
    }

    [AvaloniaFact]
    public void The_losers_get_neither_points_nor_a_second_place_when_a_winners_partner_has_left()
    {
        using var game = Testgame.OnBoard(players: 4, isTeam: true);
        Withdrawmanager.instance.isWithdrawEnabled = true;
        Withdrawmanager.instance.isLoyal = true;
        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(1)!);
        game.Pass(.5);

        // Team 2 wins although its player at seat 1 has left. The player at seat 0 is in team 1
        // and must stay a loser, not move up to the second place with its 6 points.
        game.Announce([2, 1], [100, 0], more: Points);

        Assert.Equal(0, Wallet.nuzoPoints);
        Assert.Contains("coins_500_spent_in_losing_game", game.Tracked());
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_early_finisher_is_paid_at_once_sees_the_open_places_filled_and_is_not_paid_again(bool asksForProfile)
    {
        using var game = Testgame.OnBoard(players: 3).Finish();
        Assert.True(game.Sees("You Won") && game.Sees("Game in Progress"));
        // First of three gets 60 percent of 1,500: 24,500 + 900 = 25,400.
        Assert.Equal(Start + 400, Wallet.coins);
        // The profile brings a balance that already includes the prize, which must not be added
        // again when the final result comes.
        if (asksForProfile)
            game.Act(() => State.requestOwnProfile());

        // The player's pawns stay level at the end, and each opponent has just one pawn that is a
        // step behind its other three, so the rest of the game is short.
        game.Arrange(new Turn(1), [[57, 57, 57, 57], [63, 63, 63, 62], [69, 69, 69, 68]]);
        game.PassUntil(() => game.ServerBoard.IsClosed, 600);
        game.Pass(.5);

        // The 600 for second place was unknown while the others played, so it shows that the open
        // places have been filled in.
        Assert.True(game.Sees("You Won") && game.Sees("600"));
        Assert.False(game.Sees("Game in Progress"));
        Assert.Equal((Start + 400, 1), (Wallet.coins, Wallet.gamePlayed));
    }

    [AvaloniaFact]
    public void An_early_finisher_of_a_short_game_reads_why_there_were_no_points_also_when_the_others_are_done()
    {
        const string reason = "No NuzoPoints rewarded as game lasted less than 60 seconds";
        using var game = Testgame.OnBoard(players: 3);
        Withdrawmanager.instance.isWithdrawEnabled = true;
        Withdrawmanager.instance.isLoyal = true;
        Withdrawmanager.instance.totalPlayTimeRequiredForNp = 60;

        // The places of -1 are still open, and 59 seconds are just below the required 60.
        game.Announce([0, -1, -1], [60, 40], "gameEndedForWinner", ""","gameTime":59""");
        Assert.True(game.Sees(reason));
        // The final result reports 200 seconds, the length of the whole game. The reason given to
        // the early finisher must outlast it.
        game.Announce([0, 2, 1], [60, 40], more: ""","gameTime":200""");

        Assert.True(game.Sees(reason) && !game.Sees("Game in Progress"));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_early_finisher_asks_for_nothing_more_and_keeps_the_result_if_the_line_breaks(bool breaks)
    {
        using var game = Testgame.OnBoard(players: 4).Finish();
        // Keeps the server from playing on, so the game stays unfinished for the whole 30 seconds.
        game.ServerBoard.CancelPlan();

        if (breaks)
            game.World.Wire.Cut();
        game.Pass(30);

        Assert.True(game.Sees("You Won") && game.CanTap("Home"));
        // Without a line nobody can tell whether the game still runs, so the note goes while the
        // result stays.
        Assert.Equal(!breaks, game.Sees("Game in Progress"));
        Assert.Empty(game.World.Wire.Received("sendBoardStateLite"));
    }

    [AvaloniaFact]
    public void Playing_again_asks_for_the_same_bet_also_when_the_list_no_longer_has_it()
    {
        using var game = Testgame.OnBoard().Finish();
        // Replaced only after the game, so the bet of 500 can come from nowhere but the game just
        // played.
        State.bestAmountList = [1000, 2000];
        game.PassUntil(() => game.CanTap("Play again"));

        game.TapEach("Play again");

        Assert.Equal(Testgame.Bet, Assert.Single(game.World.Wire.Received("joinPublicBoard"))["betAmount"].Int);
    }

    [AvaloniaFact]
    public void Playing_again_starts_the_same_game_on_a_clean_board_and_the_old_ones_result_stays_away()
    {
        using var game = Testgame.OnBoard(players: 4).AsMember().Finish();
        var old = game.ServerBoard;

        game.Tap("Play again");
        // Repeats the old result while the next game is being sought; it must neither open a
        // result page nor pay on the new board.
        game.Hear("gameEnded", game.World.Wire.Sent("gameEndedForWinner")[0].Json);
        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(2);

        var request = Assert.Single(game.World.Wire.Received("joinPublicBoard"));
        Assert.Equal((4, "classic", Testgame.Bet), (request["playerType"].Int, request["modeType"].Text, request["betAmount"].Int));
        // A new id proves that the player is not back on the old board, where the checks below
        // could partly hold as well.
        Assert.NotEqual(old.Id, State.board.boardId);
        Assert.Equal(game.Account.Coins, Wallet.coins);
        Assert.True(game.Board.isRunning && game.CanTap("Leave the game"));
    }

    [AvaloniaFact]
    public void The_last_places_may_come_while_an_early_finisher_is_on_the_way_home()
    {
        using var game = Testgame.OnBoard(players: 4).AsMember().Finish();
        string result = game.World.Wire.Sent("gameEndedForWinner")[0].Json;

        // Both happen in one step, so the result arrives when the way home has begun but the board
        // is not yet gone.
        game.Act(() =>
        {
            Uicontroller.uicontroller!.joinLobby(isLobbyBtn: true);
            game.World.Wire.Send("gameEnded", result);
        });
        game.PassUntil(() => Scenemanager.inLobby);

        Assert.Empty(game.TakeFaults());
    }

    [AvaloniaFact]
    public void Without_the_coins_for_the_bet_the_player_stays_at_the_result_and_home_offers_the_same_game()
    {
        using var game = Testgame.OnBoard().AsMember().Announce([2, 0], [100, 0]);
        // One coin short, the closest case in which a new game must be refused.
        Wallet.coins = Testgame.Bet - 1;

        game.Tap("Play again");
        game.Pass(.5);
        Assert.True(game.Sees("Not Enough Coins to replay") && Scenemanager.onBoard);

        game.Press(PhysicalKey.Escape);
        // "Start" is on the page where a game is set up, so home has opened with the choice
        // already made.
        game.PassUntil(() => game.CanTap("Start"), 2);
        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));
    }

    [AvaloniaFact]
    public void Who_is_no_member_waits_two_seconds_for_the_keys_and_a_short_game_says_why_it_gave_no_points()
    {
        using var game = Testgame.OnBoard();
        // Takes the membership away, as members are not made to wait.
        State.subscribtionTime = default;
        Withdrawmanager.instance.isWithdrawEnabled = true;
        Withdrawmanager.instance.isLoyal = true;
        Withdrawmanager.instance.totalPlayTimeRequiredForNp = 120;

        game.Announce([2, 0], [100, 0], more: Points);

        Assert.True(game.Sees("No NuzoPoints rewarded as game lasted less than 120 seconds"));
        // Counted from the return of Announce, not from the arrival of the result.
        Assert.InRange(game.PassUntil(() => game.CanTap("Home")), 1.3, 1.7);
    }

    [AvaloniaTheory]
    [InlineData(2, true)]
    [InlineData(1, false)]
    public void Only_the_winning_team_is_asked_for_a_verdict(int winningTeam, bool isAsked)
    {
        using var game = Testgame.OnBoard(players: 4, isTeam: true, seat: 1);

        // Seat 1 belongs to team 2. The expression 3 - winningTeam names the other team: 1 for 2,
        // and 2 for 1.
        game.Announce([winningTeam, 3 - winningTeam], [100, 0]).Pass(2.2);

        Assert.Equal(isAsked, game.Sees("Do you enjoy Zozi Nuzo?"));
    }

    [AvaloniaFact]
    public void A_result_that_cannot_be_read_pays_nothing_and_leads_home()
    {
        // The prizes are missing, so reading fails. That has to be reported as a single fault,
        // book nothing and still not leave the player stuck on the board.
        using var game = Testgame.OnBoard().Hear("gameEnded", """{"positions":{"first":0,"second":2}}""");

        Assert.Single(game.TakeFaults());
        Assert.Equal(Start - Testgame.Bet, Wallet.coins);
        Assert.True(game.Sees("The game has already ended"));
        game.PassUntil(() => Scenemanager.inLobby, 2);
    }

    [AvaloniaFact]
    public void Sharing_saves_the_page_says_where_and_gives_the_keys_back()
    {
        using var game = Testgame.OnBoard().AsMember().Announce([2, 0], [100, 0]);

        game.PassUntil(() => game.CanTap("Share"));
        game.Tap("Share");
        // The keys are hidden while the picture is made, so that they are not on it.
        Assert.False(game.Sees("Play again"));
        game.PassUntil(() => game.CanTap("Save"), 1.2);
        game.TapEach("Save", "Close");

        string file = Assert.Single(Directory.GetFiles(Device.OwnFolder(Environment.SpecialFolder.MyPictures)));
        // Opening the file shows that it is a readable picture and not merely that something was
        // written.
        using var picture = new Bitmap(file);
        Assert.Equal(new(540, 960), picture.PixelSize);
        Assert.True(game.Sees(file) && game.CanTap("Play again"));
    }
}
