/*
 * Checks what happens when a game starts, moves on or ends while the client is still opening the
 * board or sitting in the waiting room. Seat opens a board directly on the server and seats the
 * player; the test then starts it, changes it or drops messages before the board is up, and
 * compares the client with the server afterwards. Helpers such as Die, SendPass and SendEnd come
 * from BoardTests.
 */
using Rules;
using Server;

namespace Game.Tests;

public class OpeningTests : BoardTests
{
    [AvaloniaTheory]
    [InlineData(0, 1)]
    [InlineData(2, 0)]
    public void The_lowest_seat_begins_unannounced_the_own_one_after_a_second(int ownSeat, double seconds)
    {
        using var game = Testgame.AtHome();
        Seat(game, ownSeat).Start();
        game.PassUntil(() => Scenemanager.onBoard);

        // Seat 0 begins in both cases, and PassUntil returns the seconds it took: about one if the
        // seat is the player's own, none if it is the other's.
        Assert.InRange(game.PassUntil(() => game.Board.timer.seat == 0), seconds - .01, seconds + .1);
        Assert.Equal(ownSeat == 0, Die(game, ownSeat).canRoll);
        Assert.Equal(ownSeat == 0, game.Speaker.Played.Contains(Clip.Turn));
    }

    [AvaloniaFact]
    public void A_step_that_is_made_while_the_board_opens_is_not_lost()
    {
        using var game = Testgame.AtHome();
        var board = Seat(game, ownSeat: 2);
        board.Start();
        game.Pass(.2);
        // Losing one board state makes sure that the client cannot rest on the first one. The pawn
        // must still stand on square 4 once seat 2 may roll.
        game.World.Wire.Drop("boardStateLiteSent", times: 1);
        board.Arrange(board.Position.With(0, 0, 4), new Turn(2));
        SendPass(game, 2);

        game.PassUntil(() => Scenemanager.onBoard);
        game.PassUntil(() => Die(game, 2).canRoll, 1);

        Assert.Equal(4, game.Table.squareOf(0));
    }

    [AvaloniaFact]
    public void A_game_that_ends_while_its_board_opens_still_shows_its_result()
    {
        using var game = Testgame.AtHome();
        var board = Seat(game, ownSeat: 0);
        board.Start();
        game.Pass(.2);
        SendEnd(game);

        game.PassUntil(() => State.board.gameEndDispalyed, 5);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_waiting_room_that_missed_the_start_joins_the_game_at_the_turn_that_is_running(bool hasSlept)
    {
        using var game = Testgame.AtHome();
        game.StartBoard("Private", "Quick");
        game.PassUntil(() => Scenemanager.onBoard);
        var board = game.World.Server.Boards.Of(game.Account)!;
        game.World.Wire.Drop("gameStarted");
        game.World.Wire.Drop("boardTotalPlayers");
        game.World.Wire.Drop("boardStateLiteSent", times: 1);
        board.Start();
        // The position stays as it is and the turn goes to seat 2, so a client that simply assumed
        // the opening turn of seat 0 would fail the comparison below.
        board.Arrange(board.Position, new Turn(2));

        // The clock jumps six seconds in one go, like a device asleep. Waking must bring the
        // client into the game within 1.5 seconds, while without a sleep it may take up to 8 to
        // notice.
        if (hasSlept)
            game.Time.Advance(TimeSpan.FromSeconds(6));
        game.PassUntil(() => game.Board.isRunning, hasSlept ? 1.5 : 8);

        Assert.Equal((board.Turn.Seat, board.Position), (game.Board.playerturnNumber, game.Board.position));
        Assert.Equal([0, 2], State.board.locationIds);
        Assert.True(game.Table.pawn(8).IsVisible);
    }

    static Server.Board Seat(Testgame game, int ownSeat)
    {
        var board = game.World.Server.Boards.Open(new BoardTerms(Mode.Classic, Testgame.Bet, 2));
        board.Seat(game.Account, seat: ownSeat);
        return board;
    }
}
