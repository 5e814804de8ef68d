/*
 * Checks what happens when a pawn arrives on a square: captures, arrows, the opening of the home
 * column, finishing and the extra roll. Positions turns short words into boards, Moves.Play makes
 * one move, and the whole resulting position is compared, so an unwanted change to another pawn
 * fails too.
 */
namespace Rules.Tests;

public class ArrivalTests
{
    /// <summary>
    /// A colour can lose a pawn only if it has an odd number on the square: two reds block, three
    /// lose r1. Squares 8 and 13 allow no capture. Alone, the first odd colour in seat order pays.
    /// In teams green is blue's partner and is spared, and two odd opponents, as with r3 and y0,
    /// cancel the capture.
    /// </summary>
    [Theory]
    [InlineData("", 3, "", "")]
    [InlineData("r1=3", 3, "r1", "r1")]
    [InlineData("r1=8", 8, "", "")]
    [InlineData("y1=13", 13, "", "")]
    [InlineData("b1=3", 3, "", "")]
    [InlineData("g1=3", 3, "g1", "")]
    [InlineData("r1=3 r2=3", 3, "", "")]
    [InlineData("r1=3 r2=3 r3=3", 3, "r1", "r1")]
    [InlineData("r2=3 y0=3", 3, "r2", "")]
    [InlineData("r1=3 r2=3 y3=3", 3, "y3", "y3")]
    [InlineData("r3=3 g0=3 y0=3", 3, "r3", "")]
    [InlineData("g0=3 y2=3", 3, "g0", "y2")]
    public void Blue_captures_by_the_numbers_on_the_square(string others, int square, string alone, string inTeams)
    {
        foreach (var (isTeam, victim) in new[] { (false, alone), (true, inTeams) })
        {
            var before = Positions.Of($"b0={square - 1} {others}", isTeam: isTeam);
            var result = Moves.Play(before, Positions.Move("b0", 1));
            Assert.Equal(victim, Positions.Name(result.Captured));
            // Blue always ends on the square; a capture also nests the victim and marks blue as a
            // captor.
            var expected = before.With(0, 0, square);
            Assert.Equal(result.Captured is { } id ? expected.WithPawnInNest(id).WithCapture(0) : expected, result.After);
        }
    }

    /// <summary>
    /// Effects follow one another. In Arrow, b0 goes from 3 to 5, captures red, rides to 9 and
    /// captures green. In Quick, a capture on 50 opens blue's home column in time for the ride to
    /// 54; without it the pawn stays on 50. Finishing gives an extra roll only in a team whose
    /// partner still plays.
    /// </summary>
    [Theory]
    [InlineData(Mode.Classic, false, "b0=3", 2, "b0=5", false)]
    [InlineData(Mode.Classic, false, "b0=3 r0=4", 1, "b0=4 b!", true)]
    [InlineData(Mode.Arrow, false, "b0=3 r0=7", 2, "b0=9 r0=7", true)]
    [InlineData(Mode.Arrow, false, "b0=3 r0=5 g0=9", 2, "b0=9 b!", true)]
    [InlineData(Mode.Arrow, false, "b0=49", 1, "b0=54", true)]
    [InlineData(Mode.Arrow, false, "b0=10", 1, "b0=11", false)]
    [InlineData(Mode.Quick, false, "b0=49", 1, "b0=50", false)]
    [InlineData(Mode.Quick, false, "b0=49 r0=50", 1, "b0=54 b!", true)]
    [InlineData(Mode.Classic, false, "b0=56", 1, "b0=57", true)]
    [InlineData(Mode.Classic, false, "b0=56 b1=57 b2=57 b3=57", 1, "b0=57 b1=57 b2=57 b3=57", false)]
    [InlineData(Mode.Classic, true, "b0=56 b1=57 b2=57 b3=57", 1, "b0=57 b1=57 b2=57 b3=57", true)]
    [InlineData(Mode.Quick, false, "b0=56 b1=20 b!", 1, "b0=57 b!", false)]
    [InlineData(Mode.Quick, true, "b0=56 b1=20 b!", 1, "b0=57 b!", true)]
    [InlineData(Mode.Quick, true, "b0=56 g2=69 b!", 1, "b0=57 g2=69 b!", false)]
    public void One_move_gives_the_whole_chain(Mode mode, bool isTeam, string before, int value, string after, bool extraRoll)
    {
        var result = Moves.Play(Positions.Of(before, mode, isTeam), Positions.Move("b0", value));
        Assert.Equal((Positions.Of(after, mode, isTeam), extraRoll), (result.After, result.ExtraRoll));
    }

    /// <summary>
    /// Red's arrow starts on 11, its last track square, and the path includes that start.
    /// </summary>
    [Fact]
    public void A_private_arrow_leads_into_the_home_column() =>
        Assert.Equal([11, 58, 59, 60], Moves.Play(Positions.Of("r0=9", Mode.Arrow), Positions.Move("r0", 2)).ArrowPath);
}
