/*
 * Plays one game for each row through the headless board to its result, then compares the client's
 * position and pawns with the server's and requires that no notice or correcting message was
 * needed on the way.
 */
using Rules;

namespace Game.Tests;

[Trait("Server", "any")]
public class WholeGameTests
{
    [AvaloniaTheory]
    [InlineData(Mode.Classic, 2, false, 0)]
    [InlineData(Mode.Arrow, 3, false, 2)]
    [InlineData(Mode.Quick, 4, false, 3)]
    [InlineData(Mode.Quick, 4, true, 1)]
    public void On_a_good_wire_a_game_is_played_to_its_result_without_any_repair(Mode mode, int players, bool isTeam, int seat)
    {
        using var game = Testgame.OnBoard(mode, players, isTeam, seat);
        var notices = new List<string>();
        game.Board.notice += notices.Add;

        game.PlayUntil(() => game.Board.isOver);

        Assert.Equal(1, Wallet.gamePlayed);
        Assert.Equal(game.ServerBoard.Position, game.Board.position);
        Assert.Equal(game.Board.gameboardState(), Enumerable.Range(0, Seats.AllPawns).Select(game.Table.destinationOf));
        Assert.Empty(notices);
        Assert.Empty(game.World.Wire.Sent("boardStateLiteSent"));
        Assert.Empty(game.World.Wire.Sent("rollDiceError"));
        // The player's own rolls must not come back as diceRolled, so a roll that names this seat
        // fails the test.
        Assert.DoesNotContain(game.World.Wire.Sent("diceRolled"), roll => roll["locationId"].Int == seat);
    }
}
