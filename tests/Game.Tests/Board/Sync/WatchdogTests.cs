/*
 * Disturbs the traffic between a player and a simulated server and checks when the watchdog covers
 * the board, when it asks for the board state, and when it must do neither. A test sets up a game,
 * delays, drops or cuts something on the wire, and then lets game time run with Pass or PassUntil.
 * PassUntil returns the seconds it took, which is how the deadlines are measured. The outcome is
 * read from Watchdog.isPanelShown and from the number of requests the server has received.
 */
using Rules;

namespace Game.Tests;

public class WatchdogTests : BoardTests
{
    /// <summary>
    /// The request goes out at whichever comes first: the late acknowledgement or one second of
    /// cover. An acknowledgement after 8.5 seconds gives 8.5, and one after 60 seconds gives 8 + 1
    /// = 9.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(8.5, 8.5)]
    [InlineData(60, 9)]
    public void An_overdue_acknowledgement_covers_the_board_and_the_turn_goes_on_from_the_board_state(double ackDelay, double asksAfter)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        game.World.Wire.DelayAcks("rollDice", ackDelay);
        game.NextRolls.Enqueue(3);
        game.Click(Die(game));

        Assert.InRange(game.PassUntil(() => Watchdog.isPanelShown), 7.9, 8.1);
        Assert.True(game.Sees("Reconnecting"));
        // This wait starts when the panel appears, so the 8 seconds before it are added to compare
        // with the time since the click.
        Assert.InRange(8 + game.PassUntil(() => Requests(game) > 0), asksAfter - .15, asksAfter + .15);
        game.Pass(.7);

        Assert.False(game.Sees("Reconnecting"));
        Assert.Equal([0], LitPawns(game));
        Assert.Equal([3], game.Board.playerdicenumbers.ToArray());
        // The roll must be recovered from the board state, not by sending rollDice a second time.
        Assert.Single(game.World.Wire.Received("rollDice"));
    }

    [AvaloniaFact]
    public void Fifteen_seconds_of_silence_cover_the_board_and_the_next_event_starts_the_repair()
    {
        using var game = Scripted([]);
        game.Pass(10);
        // The event after ten seconds restarts the count, so the cover is due 15 seconds after
        // this roll and not 5.
        SendRoll(game, 2, 1);

        Assert.InRange(game.PassUntil(() => Watchdog.isPanelShown), 14.9, 15.2);
        Assert.Equal(0, Requests(game));
        SendRoll(game, 2, 2);
        game.Pass(.1);

        Assert.Equal(1, Requests(game));
        Assert.False(Watchdog.isPanelShown);
    }

    [AvaloniaTheory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Eight_seconds_after_the_server_played_for_the_player_it_is_asked_unless_the_turn_has_passed(bool passes, int requests)
    {
        // Seat 0 gets the turn and is then rolled for without a click. The checks at 7.8 and 8.2
        // seconds after that roll enclose the limit of eight, and a pass to seat 2 in between
        // cancels the request.
        using var game = Scripted([]);
        SendPass(game, 0);
        game.Pass(.1);
        SendRoll(game, 0, 1);
        game.Pass(7.8);
        Assert.Equal(0, Requests(game));
        if (passes)
            SendPass(game, 2);

        game.Pass(.4);

        Assert.Equal(requests, Requests(game));
    }

    [AvaloniaFact]
    public void A_player_who_lets_the_first_turn_run_out_is_not_told_of_a_bad_connection()
    {
        using var game = Testgame.OnBoard();

        // Stops at whichever comes first, the panel or a value on the player's die, so the next
        // assertion tells which one it was.
        game.PassUntil(() => Watchdog.isPanelShown || Die(game).value > 0);

        Assert.False(Watchdog.isPanelShown);
        Assert.Equal(0, Requests(game));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_waits_for_an_idle_person_is_not_told_of_a_bad_connection(bool comesBackMeanwhile)
    {
        using var game = Testgame.AtHome();
        var idler = game.World.Join();
        game.Pass(.1);
        var board = game.World.Server.Boards.Open(new(Mode.Classic, Testgame.Bet, 2));
        board.Seat(idler.Account);
        board.Seat(game.Account);
        board.Start();
        game.PassUntil(() => Scenemanager.onBoard);
        if (comesBackMeanwhile)
        {
            game.Pass(9);
            idler.Cut();
            idler.Connect();
            game.Pass(.2);
            Assert.InRange(game.Board.timer.totaltime, 9.5, 10);
        }

        game.PassUntil(() => Watchdog.isPanelShown || Die(game).value > 0);

        Assert.False(Watchdog.isPanelShown);
    }

    [AvaloniaFact]
    public void A_maintenance_that_began_while_the_line_was_down_is_explained_and_waited_out()
    {
        using var game = Testgame.OnBoard();
        // Taken while the bet is still staked: the player must end up in the lobby with the bet
        // paid back.
        long coins = game.Account.Coins + Testgame.Bet;
        game.World.Wire.IsOffline = true;
        game.Pass(1);
        // Begins while the line is down, so the client has to find out about it after the line
        // returns.
        game.World.Server.Commands.BeginMaintenance();
        game.World.Wire.IsOffline = false;

        game.PassUntil(() => Checkforupdates.checkforupdates is { showsMaintenance: true }, 12);
        game.World.Server.Commands.EndMaintenance();

        game.PassUntil(() => Scenemanager.inLobby && Connection.isAuthenticated && Wallet.coins == coins, 15);
    }

    [AvaloniaFact]
    public void A_late_answer_is_thrown_away_and_asked_for_again_seven_seconds_later()
    {
        using var game = Scripted([]);
        // The answer comes after 3.5 seconds and is not accepted. The next request follows seven
        // seconds later, at 10.5, which lies between the checks at 10.3 and 10.7.
        game.World.Wire.Delay("boardStateLiteSent", 3.5, times: 1);
        Watchdog.requestBoardStateLite();

        game.Pass(10.3);
        Assert.Equal(1, Requests(game));
        Assert.True(Watchdog.isPanelShown);
        game.Pass(.4);

        Assert.Equal(2, Requests(game));
        Assert.False(Watchdog.isPanelShown);
    }

    [AvaloniaFact]
    public void A_prompt_answer_counts_although_the_one_before_it_was_overdue()
    {
        using var game = Scripted([]);
        game.World.Wire.Drop("boardStateLiteSent", times: 1);
        Watchdog.requestBoardStateLite();
        game.Pass(3.5);

        // With the first answer lost, this event sets off the second request. Its answer arrives
        // promptly and must lift the cover.
        SendRoll(game, 2, 1);
        game.Pass(.2);

        Assert.Equal(2, Requests(game));
        Assert.False(Watchdog.isPanelShown);
    }

    [AvaloniaFact]
    public void A_team_board_that_hears_nothing_at_its_start_asks_once_after_fifteen_seconds()
    {
        using var game = Testgame.OnBoard(players: 4, isTeam: true, seat: 1);
        // Without its plan the server's board stays silent, so the request can only come from the
        // client's own count.
        game.ServerBoard.CancelPlan();

        Assert.InRange(game.PassUntil(() => Requests(game) > 0), 14.8, 15.1);
        game.Pass(10);

        Assert.Equal(1, Requests(game));
    }

    [AvaloniaFact]
    public void A_board_state_that_is_older_than_the_own_move_does_not_take_it_back()
    {
        using var game = Testgame.OnBoard().Arrange(MoveDue(0, 2, 3), [[10]]);
        // The last state sent before the move, with pawn 0 still on 10. It is replayed while
        // movePawn needs a second to reach the server, so it contradicts the 12 that the client
        // already shows.
        string before = game.World.Wire.Sent("boardStateLiteSent")[^1].Json;
        game.World.Wire.Delay("movePawn", 1, Way.ToServer);
        game.Move(0, 2);

        game.World.Wire.Send("boardStateLiteSent", before);
        game.Pass(.6);
        Assert.Equal(12, game.Table.squareOf(0));
        // By now 1.8 seconds have gone by, the server has received the move, and both sides must
        // agree on the turn.
        game.Pass(1.2);

        Assert.Equal(game.ServerBoard.Turn, game.Board.turn);
        Assert.Equal([0], LitPawns(game));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Maintenance_leads_off_the_board_even_when_the_request_to_leave_is_held_back(bool hasJustRolled)
    {
        using var game = Testgame.OnBoard();
        if (hasJustRolled)
            game.Click(Die(game));

        game.World.Server.Commands.BeginMaintenance();

        game.PassUntil(() => Scenemanager.inLobby, 4);
        Assert.True(Socketevenetstracker.instance.dontMakeConection);
    }

    [AvaloniaFact]
    public void A_lost_result_does_not_leave_the_player_at_a_dead_board()
    {
        // Seat 2 has three pawns on 69 and the last on 68 with a 1 to play, so its next step ends
        // the game, and the message that says so is dropped.
        using var game = Testgame.OnBoard().Arrange(MoveDue(2, 1), [[], [], [68, 69, 69, 69]]);
        game.World.Wire.Drop("gameEnded");
        bool isGone = false;
        game.Board.gameIsGone += () => isGone = true;

        game.PassUntil(() => isGone, 21);

        Assert.False(Watchdog.isPanelShown);
    }
}
