/*
 * Checks Match over whole turns: what is due after each roll, undo and move, how leaving and
 * finishing decide a game, and which move the bot prefers. Play feeds a match from short step
 * words, so most cases read as a small script. The last test guards the move search against heap
 * allocations.
 */
namespace Rules.Tests;

public class TurnTests
{
    /// <summary>Steps are "6" for a roll, "u3" for an undo that gives 3, and "b0:3" for a move.</summary>
    [Theory]
    [InlineData("", "4", Due.Pass, "[4]", true)]
    [InlineData("", "6 6", Due.Roll, "[6 6]", true)]
    [InlineData("", "6 6 3", Due.Move, "[6 6 3]", true)]
    [InlineData("", "6 6 3 b0:6", Due.Move, "[6 3]", false)]
    [InlineData("", "6 3 b0:6 b0:3", Due.Pass, "[]", false)]
    [InlineData("b0=1", "6 6 6", Due.Pass, "[6 6 6]", true)]
    [InlineData("b0=1", "6 6 6 u2", Due.Move, "[6 6 2]", true)]
    [InlineData("b0=1", "3 u2 u1", Due.Move, "[1]", false)]
    [InlineData("b0=1 r0=4", "6 6 3 b0:3 6", Due.Roll, "[6 6 6]", true)]
    [InlineData("b0=1 r0=4", "1 u2 u3 b0:3 1", Due.Move, "[1]", true)]
    [InlineData("b0=2", "1 u2 u3 b0:3 1", Due.Move, "[1]", false)]
    [InlineData("b0=56 b1=57 b2=57 b3=57", "6 1 b0:1", Due.Pass, "[]", false)]
    public void A_turn_knows_what_comes_next(string before, string steps, Due due, string hand, bool mayUndo)
    {
        // Compare the cases with "1 u2 u3 b0:3 1": from 1 the pawn captures on 4 and the undos are
        // restored, but from 2 it only rides the arrow on 5 and they stay spent. A move also
        // restarts the count of sixes, so the six after b0:3 is a first one and asks for a roll,
        // not a pass.
        var turn = Play(new Match(Positions.Of(before, Mode.Arrow), new Turn(0), [0, 1, 2], [], []), steps).Turn;
        Assert.Equal((due, hand, mayUndo), (turn.Due, turn.Hand.ToString(), turn.MayUndo));
    }

    [Fact]
    public void A_finished_partner_goes_on_with_the_other_colour_under_that_colours_lock()
    {
        // Blue finishes with the 1 and then moves green. Green has captured nothing, so g0 walks
        // from 22 past its entry 24 to 26 instead of turning into 64; blue's capture does not open
        // green's column.
        var match = new Match(Positions.Of("b0=56 g0=22 b!", Mode.Quick, isTeam: true), new Turn(0), [0, 1, 2, 3], [], []);
        Play(match, "1 b0:1 4 g0:4");
        Assert.Equal((26, false), (match.Position[2, 0], match.IsOver));
    }

    [Fact]
    public void Leavers_come_last_and_the_last_player_ends_the_game()
    {
        // Blue finishes first and keeps that place after leaving. Red's pawn vanishes when red
        // leaves, and the pass skips to seat 2. When green leaves too, yellow is the last player
        // and comes second; the leavers follow, latest first.
        var match = Play(new Match(Positions.Of("b0=56 r0=5", Mode.Quick), new Turn(0), [0, 1, 2, 3], [], []), "1 b0:1");
        match.Leave(0);
        match.Leave(1);
        match.Pass();
        Assert.Equal((2, Positions.Of("b0=57", Mode.Quick)), (match.Turn.Seat, match.Position));
        match.Leave(2);
        Assert.True(match.IsOver);
        Assert.Equal([0, 3, 2, 1], match.Ranking());
    }

    [Fact]
    public void A_team_does_not_win_by_leaving_but_loses_when_both_have_left()
    {
        // Blue is already home, so green's leaving could be mistaken for a finished team.
        var match = new Match(Positions.Of("b0=57 g0=30", Mode.Quick, isTeam: true), new Turn(1), [0, 1, 2, 3], [0], []);
        match.Leave(2);
        Assert.False(match.IsOver);
        match.Leave(0);
        Assert.Equal((true, 1), (match.IsOver, match.WinningTeam));
    }

    /// <summary>
    /// Each case sets one aim against the next. A capture on 3 beats going home from 55, and home
    /// beats the arrow on 5. Leaving the nest beats the arrow on 18, an arrow beats shelter on 21,
    /// and shelter on 8 beats a plain step. Last, b1 flees from red six squares behind.
    /// </summary>
    [Theory]
    [InlineData("b0=55 b1=1 r0=3", 2, "b1")]
    [InlineData("b0=55 b1=3", 2, "b0")]
    [InlineData("b0=57 b1=12 b3=57", 6, "b2")]
    [InlineData("b0=19 b1=3", 2, "b1")]
    [InlineData("b0=28 b1=6", 2, "b1")]
    [InlineData("b0=40 b1=15 r0=9", 1, "b1")]
    public void The_bot_captures_comes_home_comes_out_rides_shelters_and_flees_in_this_order(string before, int value, string pawn) =>
        Assert.Equal(Positions.Move(pawn, value), Bot.Choose(Positions.Of(before, Mode.Arrow), new Turn(0, Due.Move, Hand.Of(value))));

    [Fact]
    public void Asking_for_the_legal_moves_allocates_nothing()
    {
        var position = Positions.Of("b0=3 b1=55");
        var hand = Hand.Of(6, 6, 2);
        Span<Move> moves = stackalloc Move[Moves.Most];
        // A first call outside the measurement, so that one-time allocations are not counted.
        Moves.Legal(position, 0, hand, moves);
        long before = GC.GetAllocatedBytesForCurrentThread();
        int count = Moves.Legal(position, 0, hand, moves);
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        // Five moves: the 6 suits b0, b2 and b3, the 2 suits b0 and b1; the second 6 adds none.
        Assert.Equal((5, 0), (count, allocated));
    }

    static Match Play(Match match, string steps)
    {
        foreach (string step in steps.Split(' '))
        {
            // The value is the last character, so a step can carry one digit only.
            int value = step[^1] - '0';
            if (step.Contains(':'))
                match.Move(Positions.Move(step, value));
            else if (step[0] == 'u')
                match.Undo(value);
            else
                match.Roll(value);
        }
        return match;
    }
}
