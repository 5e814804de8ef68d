/*
 * Checks how the client shows board events that arrive doubled, bunched, late, broken or not at
 * all. Most tests set up a position with Scripted, send rolls, moves, turn changes or results as
 * the server would, let time pass, and then look at squares, dice and the number of requests for
 * the board state. The events wait in line and are shown in order, so the exact times in the
 * assertions depend on how long a walk takes and how many events stand behind it.
 */
using Rules;

namespace Game.Tests;

public class ReplayTests : BoardTests
{
    /// <summary>
    /// The first pawn of seat 2: pawns are numbered through the seats, four to a seat, so 2 * 4 =
    /// 8, and Green + 1 is that seat's second pawn.
    /// </summary>
    const int Green = 8;

    [AvaloniaFact]
    public void A_capture_that_is_reported_twice_counts_once_and_the_next_of_the_same_pawn_counts_again()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Double("pawnKilled");

        // The second round repeats the same capture, 10 + 2 = 12. A client that ignored doubles by
        // remembering the captured pawn for good would stay at one here.
        for (int captures = 1; captures <= 2; captures++)
        {
            game.Arrange(new Turn(0), [[10], [], [12]]).Roll(2);
            game.PlayUntil(() => game.Board.turn.Due == Due.Roll, 5);
            game.Pass(2);

            Assert.Equal((captures, game.Account.Xp), (Wallet.pawnKilled, Wallet.xps));
        }
    }

    [AvaloniaFact]
    public void Events_that_arrive_together_are_shown_one_after_the_other()
    {
        using var game = Scripted([[], [], [30]]);
        var notices = new List<string>();
        game.Board.notice += notices.Add;
        SendRoll(game, 2, 4);
        game.Pass(.1);
        // The numbers after seat and pawn are the path, which begins with the square the pawn
        // stands on: 30 to 34 is a walk of four steps.
        SendMove(game, 2, 0, 30, 31, 32, 33, 34);
        SendPass(game, 0);

        game.PassUntil(() => game.Table.isMoving(Green));
        Assert.Equal(4, Die(game, 2).value);
        Assert.InRange(game.PassUntil(() => Die(game).canRoll), .55, .75);

        Assert.Equal(34, game.Table.squareOf(Green));
        Assert.Equal(0, Die(game, 2).value);
        Assert.Equal(["Connectivity Issue"], notices);
    }

    [AvaloniaFact]
    public void Behind_a_backlog_rolls_and_moves_are_put_in_place_and_only_the_last_move_walks()
    {
        using var game = Scripted([[33], [], [30, 40]]);
        SendRoll(game, 2, 3);
        SendMove(game, 2, 0, 30, 31, 32, 33);
        SendRoll(game, 2, 2);
        SendMove(game, 2, 1, 40, 41, 42);

        game.Pass(.55);

        // The first move ends on 33 and sends pawn 0 to 76. Its destination is read, not its
        // square, because it may still be on its way there.
        Assert.Equal([33, 76], [game.Table.squareOf(Green), game.Table.destinationOf(0)]);
        Assert.Equal(2, Die(game, 2).value);
        Assert.True(game.Table.isMoving(Green + 1));
        Assert.Equal(0, Requests(game));
    }

    [AvaloniaFact]
    public void Another_players_undo_takes_the_third_six_out_of_the_row()
    {
        using var game = Scripted([]);
        foreach (int[] hand in (int[][])[[6], [6, 6], [6, 6, 6]])
        {
            SendRoll(game, 2, hand);
            game.Pass(2);
        }

        // The third six ends the turn, so no timer runs. The undo must replace the whole hand by
        // 6, 6, 4 and give the clock back to seat 2.
        Assert.Null(game.Board.timer.seat);

        game.World.Wire.Send("diceRolled", """{"locationId":2,"number":4,"diceNumbers":[6,6,4],"isUndo":true,"isAutoPlay":false}""");
        game.Pass(.6);

        Assert.Equal([6, 6, 4], game.Board.playerdicenumbers.ToArray());
        Assert.Equal(2, game.Board.timer.seat);
        Assert.Contains(Clip.Undo, game.Speaker.Played);
    }

    [AvaloniaFact]
    public void A_fifth_waiting_event_is_dropped_and_the_board_state_is_asked_for_until_it_comes()
    {
        using var game = Scripted([[], [], [27]]);
        game.World.Wire.Drop("boardStateLiteSent", times: 2);
        SendRoll(game, 2, 1);
        for (int square = 27; square < 33; square++)
            SendMove(game, 2, 0, square, square + 1);

        game.Pass(1);
        // The roll and three moves of one step fill the four places, 27 + 3 = 30, and the later
        // moves are lost. The server's own pawn never left 27, so the pawn returns there with the
        // third request, the first whose answer is not dropped.
        Assert.Equal([30, 1], [game.Table.squareOf(Green), Requests(game)]);
        Assert.False(Watchdog.isPanelShown);
        game.Pass(12);

        Assert.Equal([27, 3], [game.Table.squareOf(Green), Requests(game)]);
        Assert.False(State.board.isPaused);
    }

    [AvaloniaFact]
    public void A_doubled_move_captures_only_once_and_one_used_six_leaves_the_other()
    {
        using var game = Scripted([[33], [33], [27]], players: 4);
        SendRoll(game, 2, 6, 3, 6);
        SendMove(game, 2, 0, 27, 28, 29, 30, 31, 32, 33);
        SendMove(game, 2, 0, 27, 28, 29, 30, 31, 32, 33);

        game.Pass(3);

        // Two pawns stand on 33. The first handling captures pawn 0 and uses one six; handling the
        // double as well would cost pawn 4 its square and the hand its other six.
        Assert.Equal([76, 33], [game.Table.squareOf(0), game.Table.squareOf(4)]);
        Assert.Equal([3, 6], game.Board.playerdicenumbers.ToArray());
    }

    /// <summary>
    /// Three broken paths: one with no step in it, one that jumps from 30 to 52, and one that leads
    /// to a square far off the board.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(new[] { 30 })]
    [InlineData(new[] { 30, 52 })]
    [InlineData(new[] { 30, 999 })]
    public void A_path_that_cannot_be_walked_holds_nothing_up_and_the_board_state_is_asked_for(int[] path)
    {
        using var game = Scripted([[], [], [30]]);
        game.World.Wire.Drop("boardStateLiteSent");
        SendMove(game, 2, 0, path);
        SendPass(game, 0);

        game.Pass(.2);

        Assert.Equal([30, 1], [game.Table.squareOf(Green), Requests(game)]);
        Assert.True(Die(game).canRoll);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_result_comes_once_after_the_last_walk_and_no_pause_loses_it(bool isPaused)
    {
        using var game = Scripted([[], [], [64]]);
        var wasWalking = new List<bool>();
        game.Board.gameEndReached += _ => wasWalking.Add(game.Table.anyMoving);
        if (isPaused)
            Watchdog.pause();
        SendMove(game, 2, 0, 64, 65, 66, 67, 68, 69);
        SendEnd(game);
        SendEnd(game);

        game.Pass(2);

        // One entry means that the result came once, in spite of two messages, and false means
        // that no pawn was walking any more when it came.
        Assert.Equal([false], wasWalking);
        Assert.Equal([0, 1], [State.board.gamestatus, Logged(game, "game_end_panel_display")]);
        Assert.Null(game.Board.timer.seat);
    }

    [AvaloniaFact]
    public void A_lost_capture_is_noticed_at_the_next_turn_and_the_lock_opens()
    {
        using var game = Testgame.OnBoard(Mode.Quick).Arrange(MoveDue(2, 2), [[29], [], [27]]);
        // The client hears neither of the move nor of the capture that opens the lock of seat 2,
        // so it can find out only by comparing itself with the server when the turn changes.
        game.World.Wire.Drop("pawnMoved");
        game.World.Wire.Drop("pawnKilled");

        game.PassUntil(() => game.Board.isOwnTurn);
        game.Pass(.7);

        Assert.False(game.Table.isLocked(2));
        Assert.True(Die(game).canRoll);
    }

    [AvaloniaFact]
    public void A_turn_change_from_an_earlier_round_does_not_lock_the_player_in_the_own_turn()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        game.NextRolls.Enqueue(3);
        game.Click(Die(game));

        // Announces seat 2 although the player has just rolled and still has to move. Pawn 0 must
        // stay lit, or the player could not finish the turn.
        SendPass(game, 2);
        game.Pass(2);

        Assert.Equal([0], LitPawns(game));
    }

    [AvaloniaFact]
    public void A_board_that_is_left_in_the_middle_of_a_walk_leaves_nothing_to_the_next()
    {
        using var game = Scripted([[], [], [27]]);
        SendMove(game, 2, 0, 27, 28, 29, 30, 31, 32);
        SendEnd(game);
        game.Pass(.2);
        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(0)!);
        game.PassUntil(() => Scenemanager.inLobby, .2);
        // One result was still waiting behind the walk when the board was left, and this one
        // arrives in the lobby. Neither may end the game that is begun next.
        SendEnd(game);
        game.Pass(1);

        game.SitDown();
        game.Roll(1);
        game.PassUntil(() => Die(game, 2).value > 0);

        Assert.True(game.Board.isRunning);
    }
}
