/*
 * Checks what a pawn's move does: which value it uses, the path it reports, captures, extra rolls,
 * locks, places and sounds. Arrange puts the pawns of each seat on given squares with values in
 * hand, Move or a click plays them, and the result is read from the client's table, the movePawn
 * messages and the server's position. Pawns are numbered through the seats, four to each, so pawn
 * 8 is the first of seat 2. Home is square 57, and the base squares of seat 0 begin at 76.
 */
using Rules;

namespace Game.Tests;

public class MoveTests : BoardTests
{
    /// <summary>
    /// Equal values count as one, so 6, 6 moves at once. From 55 the 5 would overshoot 57, which
    /// leaves 1 and 2 to choose from; from 56 neither 2 nor 3 fits; from the base square 76 only
    /// the 6 does.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(10, new[] { 6, 3 }, new[] { 6, 3 })]
    [InlineData(10, new[] { 6, 6 }, new[] { 6 })]
    [InlineData(55, new[] { 1, 2, 5 }, new[] { 1, 2 })]
    [InlineData(55, new[] { 5, 2 }, new[] { 2 })]
    [InlineData(56, new[] { 2, 3 }, new int[0])]
    [InlineData(76, new[] { 3, 6 }, new[] { 6 })]
    public void A_tap_moves_at_once_with_the_one_value_that_fits_and_asks_when_several_do(int square, int[] hand, int[] fitting)
    {
        using var game = Testgame.OnBoard().Arrange(MoveDue(0, hand), [[square, 20]]);

        game.Click(game.Table.pawn(0));

        Assert.Equal(fitting.Length > 1, game.Table.bubblePawn == 0);
        Assert.Equal(fitting.Length > 1 ? fitting.Length : 0, game.Table.bubbleValues.Children.Count);
        // With several fitting values nothing may be sent until one is picked in the bubble.
        Assert.Equal(fitting.Length == 1 ? fitting : [], Reported(game).Select(move => move["diceNumberUsed"][0].Int!.Value));
    }

    [AvaloniaFact]
    public void A_picked_value_is_reported_walked_step_by_step_and_the_rest_is_offered_when_the_pawn_stands()
    {
        using var game = Testgame.OnBoard().Arrange(MoveDue(0, 6, 3), [[76, 77, 5]]);
        game.Speaker.Played.Clear();

        game.Move(2, 3);

        Assert.Equal("""{"pawnId":2,"locationId":0,"pawnPath":[5,6,7,8],"boardState":[],"diceNumberUsed":[3]}""", Reported(game)[0].Json);
        // The 6 is still in hand but is not offered while the pawn walks. Once it stands on 8, all
        // four pawns can use the 6.
        Assert.Empty(LitPawns(game));
        game.PassUntil(() => LitPawns(game).Length == 4, 1);
        Assert.Equal(8, game.Table.squareOf(2));
        Assert.Equal([Clip.Step1, Clip.Step2, Clip.Step3], game.Speaker.Played);
        Assert.Equal([6], game.Board.playerdicenumbers.ToArray());
    }

    // Blue's first pawn walks two squares with a five left in hand. Green's pawns stand where they may be captured.
    [AvaloniaTheory]
    [InlineData(Mode.Classic, 1, new[] { 3 }, 3, 0.0, new[] { Clip.Capture })]
    [InlineData(Mode.Classic, 1, new[] { 3, 3 }, 3, null, new Clip[0])]
    [InlineData(Mode.Classic, 6, new[] { 8 }, 8, null, new Clip[0])]
    [InlineData(Mode.Classic, 3, new int[0], 5, null, new Clip[0])]
    [InlineData(Mode.Arrow, 3, new int[0], 9, .5, new[] { Clip.Arrow })]
    [InlineData(Mode.Arrow, 3, new[] { 5, 9 }, 9, .5, new[] { Clip.Capture, Clip.Arrow, Clip.Capture })]
    [InlineData(Mode.Classic, 55, new int[0], 57, 1.0, new[] { Clip.Home })]
    public void The_end_of_a_move_earns_at_most_one_roll_which_comes_before_the_values_left(
        Mode mode, int from, int[] green, int to, double? secondsUntilRoll, Clip[] sounds)
    {
        using var game = Testgame.OnBoard(mode).Arrange(MoveDue(0, 2, 5), [[from, 30], [], green]);
        game.Speaker.Played.Clear();

        game.Move(0, 2);
        // The second step's sound marks the arrival, so the time measured from here is only the
        // pause before the next offer.
        game.PassUntil(() => game.Speaker.Played.Contains(Clip.Step2));
        double waited = game.PassUntil(() => game.Board.offered is not null);

        Assert.Equal(secondsUntilRoll is not null, Die(game).canRoll);
        Assert.InRange(waited, (secondsUntilRoll ?? 0) - .01, (secondsUntilRoll ?? 0) + .15);
        // The earned roll is used up first. After it the 5 is still in hand, so a move is due in
        // every row.
        if (secondsUntilRoll is not null)
            game.Roll(1);
        game.Pass(2);
        Assert.Equal(Due.Move, game.Board.offered);
        // The order counts: in the arrow row with two green pawns, one is captured on 5 and one on
        // 9 after the flight, yet only a single roll is earned.
        Assert.Equal(sounds, game.Speaker.Played.Where(clip => clip is Clip.Capture or Clip.Arrow or Clip.Home));
        Assert.Equal(to, game.Table.squareOf(0));
        Assert.Equal(game.ServerBoard.Position.ToArray(), Enumerable.Range(0, Seats.AllPawns).Select(game.Table.squareOf));
    }

    [AvaloniaFact]
    public void The_roll_for_a_pawn_at_home_does_not_come_once_the_turn_has_passed()
    {
        using var game = Testgame.OnBoard().Arrange(MoveDue(0, 2), [[55]]);
        game.Move(0, 2);
        // The roll for a pawn at home comes a second after its arrival, so the turn passes while
        // it is still pending.
        game.Pass(.5);

        SendPass(game, 2);
        game.Pass(2);

        Assert.False(Die(game).canRoll);
        Assert.Equal(2, game.Board.timer.seat);
    }

    [AvaloniaFact]
    public void In_quick_mode_a_pawn_circles_until_its_seat_has_captured()
    {
        using var game = Testgame.OnBoard(Mode.Quick).Arrange(MoveDue(0, 4, 2), [[49, 49], [], [3]]);
        int captures = Wallet.pawnKilled;

        game.Move(0, 4);
        game.PassUntil(() => game.Board.offered == Due.Move);
        Assert.True(game.Table.isLocked(0));
        game.Move(0, 2);
        game.Roll(3);
        game.Move(1, 3);
        game.Pass(2);

        // Locked, the pawn goes past 50 over 51 and 0 to 1. Its next move captures on 3 and opens
        // the lock for the seat, so the second pawn turns from 50 straight to 52.
        Assert.Equal([[49, 50, 51, 0, 1], [1, 2, 3], [49, 50, 52, 53]], Reported(game).Select(move => move["pawnPath"].Ints!));
        Assert.Equal([false, true], [game.Table.isLocked(0), game.Table.isLocked(2)]);
        Assert.Equal(captures + 1, Wallet.pawnKilled);
    }

    [AvaloniaFact]
    public void A_finished_partner_rolls_on_and_moves_the_other_colour_by_that_colours_lock()
    {
        // Seat 0 has captured before and needs just one step from 56 to finish, while its partner,
        // seat 2, is still locked.
        using var game = Testgame.OnBoard(Mode.Quick, 4, isTeam: true).Arrange(MoveDue(0, 1), [[56, 10], [27], [23]], haveCaptured: 0);

        game.Move(0, 1);
        game.Roll(4);
        Assert.Equal([8], LitPawns(game));
        game.Move(8, 4);
        game.PassUntil(() => Die(game).canRoll);

        Assert.Equal(2, Reported(game)[1]["locationId"].Int);
        // The partner's pawn captures on 27, which opens the lock of seat 2. The move is reported
        // under location 2 although seat 0 made it.
        Assert.Equal([23, 24, 25, 26, 27], Reported(game)[1]["pawnPath"].Ints!);
        Assert.False(game.Table.isLocked(2));
        Assert.Equal([77, 0], [game.Table.squareOf(1), game.Table.seat(0).place]);
        Assert.Equal(game.ServerBoard.Position, game.Board.position);
    }

    [AvaloniaFact]
    public void A_capture_reported_after_its_seat_has_finished_leaves_the_partners_column_locked()
    {
        using var game = Testgame.OnBoard(Mode.Quick, 4, isTeam: true).Arrange(MoveDue(0, 2), [[56, 10], [12], [23]], haveCaptured: 0);
        // The capture on 12 is reported only after seat 0 has finished and plays for seat 2. It
        // must count for the seat that made it, so the partner's lock stays shut.
        game.World.Wire.Reorder("pawnKilled", 2.5);

        game.Move(1, 2);
        game.Roll(1);
        game.Move(0, 1);
        game.PassUntil(() => Wallet.pawnKilled > 0);

        Assert.True(game.Table.isLocked(2));
        Assert.Equal(game.ServerBoard.Position, game.Board.position);
    }

    /// <summary>
    /// The client records first place in both games, but the seat shows a badge only with four
    /// players. The 5 left in hand is no longer offered.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(4, 1)]
    [InlineData(2, 0)]
    public void The_last_pawn_at_home_gives_a_place_and_no_roll(int players, int badge)
    {
        using var game = Testgame.OnBoard(players: players).Arrange(MoveDue(0, 2, 5), [[55, 57, 57, 57]]);

        game.Move(0, 2);
        game.Pass(2);

        Assert.Equal([1, badge], [game.Board.winnerList[0], game.Table.seat(0).place]);
        Assert.Null(game.Board.offered);
    }

    [AvaloniaFact]
    public void A_seat_that_leaves_takes_its_pawns_along()
    {
        using var game = Testgame.OnBoard(players: 4).Arrange(new Turn(0), [[], [15, 20]]);

        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(1)!);
        game.Pass(1);

        // Pawns 4 and 5 go back to base, on 76 plus their own number. The turn of seat 0 must go
        // on undisturbed.
        Assert.Equal([80, 81], [game.Table.squareOf(4), game.Table.squareOf(5)]);
        Assert.True(game.Table.seat(1).hasLeft);
        Assert.Contains(Clip.Left, game.Speaker.Played);
        Assert.True(Die(game).canRoll);
    }

    /// <summary>
    /// The wire is read anew at each use, so an earlier call does not hold back later moves.
    /// </summary>
    static IReadOnlyList<Payload> Reported(Testgame game) => game.World.Wire.Received("movePawn");

    [AvaloniaTheory]
    [InlineData(9, 5, false)]
    [InlineData(53, 4, false)]
    [InlineData(53, 4, true)]
    public void The_roll_that_a_capture_or_a_pawn_at_home_earns_has_the_turn_sound(int square, int value, bool isTeam)
    {
        using var game = Testgame.OnBoard(players: 4, isTeam: isTeam).Arrange(new Turn(0), [[square], [14]]);
        game.Roll(value);
        // Cleared after the roll, so that only a turn sound belonging to the earned roll can
        // satisfy the check. PlayUntil makes the move itself: 9 + 5 captures on 14, 53 + 4 reaches
        // home.
        game.Speaker.Played.Clear();

        game.PlayUntil(() => game.Board.offered == Due.Roll, 5);

        Assert.Contains(Clip.Turn, game.Speaker.Played);
    }
}
