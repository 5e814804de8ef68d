/*
 * Checks where pawns may go: the squares of a walk, the values that fit, and the geometry of the
 * board. It also checks that impossible input is refused, since Moves.Replay and Position.From
 * take squares that were computed elsewhere.
 */
namespace Rules.Tests;

public class RouteTests
{
    /// <summary>
    /// Blue skips 51 and turns from 50 into 52, while red passes 50 and wraps from 51 to 0. In
    /// Quick, blue without a capture walks on past 50, and blue's capture does not help yellow. A
    /// pawn already on 53 continues inward even without one, and one on 51 has missed the turn and
    /// goes round. Nest 90 is 76 + 14, pawn y2.
    /// </summary>
    [Theory]
    [InlineData(Mode.Classic, "b0=48", "b0", 6, "48 49 50 52 53 54 55")]
    [InlineData(Mode.Classic, "r0=10", "r0", 3, "10 11 58 59")]
    [InlineData(Mode.Classic, "r0=50", "r0", 3, "50 51 0 1")]
    [InlineData(Mode.Classic, "g1=24", "g1", 6, "24 64 65 66 67 68 69")]
    [InlineData(Mode.Classic, "b0=55", "b0", 2, "55 56 57")]
    [InlineData(Mode.Classic, "", "y2", 6, "90 39")]
    [InlineData(Mode.Quick, "", "y2", 6, "90 39")]
    [InlineData(Mode.Arrow, "b0=3", "b0", 2, "3 4 5")]
    [InlineData(Mode.Quick, "b0=48", "b0", 6, "48 49 50 51 0 1 2")]
    [InlineData(Mode.Quick, "y0=36 b!", "y0", 3, "36 37 38 39")]
    [InlineData(Mode.Quick, "b0=48 b!", "b0", 4, "48 49 50 52 53")]
    [InlineData(Mode.Quick, "b0=51 b!", "b0", 3, "51 0 1 2")]
    [InlineData(Mode.Quick, "b0=53", "b0", 2, "53 54 55")]
    public void A_pawn_walks_its_own_route(Mode mode, string before, string pawn, int value, string path)
    {
        var position = Positions.Of(before, mode);
        Assert.True(Moves.Fits(position, Positions.Move(pawn, value)));
        Assert.Equal(path, string.Join(' ', Moves.Path(position, Positions.Move(pawn, value))));
    }

    /// <summary>
    /// The hand's order and its duplicates are kept: a nested pawn can use both sixes of "3 6 6".
    /// From 55 two steps remain, so 6 and 3 drop out.
    /// </summary>
    [Theory]
    [InlineData("", "3 6 6", "6 6")]
    [InlineData("", "4", "")]
    [InlineData("b0=55", "6 3 2 1", "2 1")]
    [InlineData("b0=57", "1", "")]
    [InlineData("b0=50", "6 5", "6 5")]
    public void A_pawn_is_offered_only_the_values_that_fit(string before, string hand, string usable)
    {
        var values = Hand.Of(hand.Split(' ').Select(int.Parse));
        Assert.Equal(usable, string.Join(' ', Moves.Usable(Positions.Of(before), 0, 0, values).ToArray()));
    }

    [Fact]
    public void Every_route_leads_over_neighbouring_cells_and_no_two_squares_share_one()
    {
        Assert.Equal(Squares.Count, Enumerable.Range(0, Squares.Count).Select(Squares.CellOf).Distinct().Count());
        Assert.Equal([new(1, 6), new(8, 1), new(13, 8), new Cell(8, 7)], new[] { 13, 26, 39, 75 }.Select(Squares.CellOf));
        // LoopOf adds the full lap, because an ordinary route turns off before the track ends.
        foreach (int[] route in Seats.InPlay(4).SelectMany(seat => new[] { Routes.Ordinary(seat, 0)[1..], LoopOf(seat) }))
        {
            var cells = route.Select(Squares.CellOf).ToArray();
            // The larger of the row and column differences must be 1, so diagonal steps count as
            // neighbouring.
            Assert.All(cells.Zip(cells[1..]), step =>
                Assert.Equal(1, Math.Max(Math.Abs(step.First.Row - step.Second.Row), Math.Abs(step.First.Column - step.Second.Column))));
        }
    }

    /// <summary>
    /// In turn: no step at all, a start where the pawn does not stand, a walk into a nest, a square
    /// off the board, and a pawn number beyond 3. Each gives null, not an exception.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { 3 })]
    [InlineData(0, new[] { 50, 58 })]
    [InlineData(0, new[] { 3, 76 })]
    [InlineData(0, new[] { 3, -1 })]
    [InlineData(4, new[] { 3, 4 })]
    public void A_path_that_no_pawn_could_walk_is_not_replayed(int pawn, int[] path) =>
        Assert.Null(Moves.Replay(Positions.Of("b0=3"), 0, pawn, path));

    [Fact]
    public void A_broken_board_state_is_refused()
    {
        // Square 60 lies in red's home column, where blue can never stand. Positions.Of builds it
        // without complaint; Position.From must refuse it, and a list of the wrong length too.
        int[] squares = Positions.Of("b0=60").ToArray();
        Assert.Throws<ArgumentException>(() => Position.From(squares, Mode.Classic));
        Assert.Throws<ArgumentException>(() => Position.From([], Mode.Classic));
    }

    static int[] LoopOf(int seat) =>
        [.. Enumerable.Range(0, Squares.TrackLength).Select(steps => Routes.Round(Squares.Start(seat), steps))];
}
