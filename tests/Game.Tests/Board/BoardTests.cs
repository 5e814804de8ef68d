/*
 * Gives the board tests short ways to read the table, to set up a position and to send the news a
 * server would send. A test usually begins with Scripted, which silences the server's own plan,
 * and then plays the other side with SendRoll, SendMove, SendPass and SendEnd.
 */
using Rules;

namespace Game.Tests;

/// <summary>What the tests of the board ask of the table and the wire.</summary>
public abstract class BoardTests
{
    protected static Reconnecting Watchdog => Reconnecting.reconnecting!;

    protected static int[] LitPawns(Testgame game) => [.. Enumerable.Range(0, Seats.AllPawns).Where(id => game.Table.pawn(id).IsEnabled)];

    protected static DieKey Die(Testgame game, int seat = 0) => game.Table.seat(seat).die;

    protected static bool CanUndo(Testgame game) => game.Table.bar.undoKey.IsVisible;

    /// <summary>
    /// Counts how often the client has asked for the state of the board since the wire last forgot
    /// its traffic.
    /// </summary>
    protected static int Requests(Testgame game) => game.World.Wire.Received("sendBoardStateLite").Count;

    protected static int Logged(Testgame game, string eventName) => game.Tracked().Count(name => name == eventName);

    protected static Turn MoveDue(int seat, params int[] values) => new(seat, Due.Move, Hand.Of(values));

    /// <summary>Seat 2 is on turn with these pawns, and the server does nothing by itself: the test speaks for it.</summary>
    protected static Testgame Scripted(int[][] pawns, Mode mode = Mode.Classic, int players = 2)
    {
        var game = Testgame.OnBoard(mode, players).Arrange(new Turn(2), pawns);
        game.ServerBoard.CancelPlan();
        // Drops the traffic of sitting down, so that counts begin at zero for the test.
        game.World.Wire.Forget();
        return game;
    }

    /// <summary>
    /// The last value is the roll just made and the whole list is the hand: 6, 3 sends number 3
    /// with dice [6,3]. At least one value is needed, as hand[^1] throws on an empty array.
    /// </summary>
    protected static void SendRoll(Testgame game, int seat, params int[] hand) => game.World.Wire.Send("diceRolled", $$"""
        {"locationId":{{seat}},"number":{{hand[^1]}},"diceNumbers":[{{string.Join(',', hand)}}],
         "isUndo":false,"isAutoPlay":{{(seat == game.Board.ownSeat ? "true" : "false")}}}
        """);

    /// <summary>
    /// The path includes the field the pawn stands on, so the die used is one less than its length:
    /// 10, 11, 12, 13 is a move by 3.
    /// </summary>
    protected static void SendMove(Testgame game, int seat, int pawn, params int[] path) => game.World.Wire.Send("pawnMoved", $$"""
        {"locationId":{{seat}},"pawnMoverLocationId":{{seat}},"pawnId":{{pawn}},
         "pawnPath":[{{string.Join(',', path)}}],"diceNumberUsed":[{{path.Length - 1}}]}
        """);

    protected static void SendPass(Testgame game, int seat, int milliseconds = 10_000, bool isAutoPlay = false) => game.World.Wire.Send("turnPassed", $$"""
        {"locationId":{{seat}},"boardState":[],"rollDiceAllowedTime":{{milliseconds}},"isAutoPlay":{{(isAutoPlay ? "true" : "false")}}}
        """);

    protected static void SendEnd(Testgame game) =>
        game.World.Wire.Send("gameEnded", """{"positions":{"first":2,"second":0},"prizes":{"first":100,"second":0}}""");
}
