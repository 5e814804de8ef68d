using Rules;

namespace Game.Tests;

/// <summary>In each case the player does nothing more, so all the time passes that the server grants.</summary>
public class TimeToActTests : BoardTests
{
    /// <summary>The end of the server's clock comes this long after the ring's at most.</summary>
    const double LongestLock = 5;

    static readonly Dictionary<string, Action<Testgame>> Phases = new()
    {
        ["at the start of the turn"] = _ => { },
        ["before a move"] = game => game.Roll(3),
        ["while the dice tumbles"] = game =>
        {
            game.Pass(1);
            game.NextRolls.Enqueue(3);
            game.Click(Die(game));
        },
        ["in the walk"] = game =>
        {
            game.Roll(6);
            game.Roll(3);
            game.Pass(1);
            game.Move(0, 6);
        },
        ["in the last seconds"] = game => game.PassUntil(() => game.Board.timer.totaltime < 1.5),
    };

    public static TheoryData<string, double> Sleeps
    {
        get
        {
            var cases = new MatrixTheoryData<string, double>(Phases.Keys.SkipLast(1), [3, 4.9, 5.1, 6, 7, 8.9, 9.1]);
            var all = new TheoryData<string, double> { { "in the last seconds", 1.6 }, { "in the last seconds", 3 } };
            foreach (var row in cases)
                all.Add(row);
            return all;
        }
    }

    [AvaloniaTheory]
    [MemberData(nameof(Sleeps))]
    public void After_a_sleep_of_any_length_there_is_time_to_act_for_as_long_as_the_server_waits(string phase, double seconds)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        Phases[phase](game);

        game.Time.Advance(TimeSpan.FromSeconds(seconds));

        CheckTimeToAct(game);
    }

    static void CheckTimeToAct(Testgame game)
    {
        var own = game.ServerBoard.PlayerAt(game.Board.ownSeat)!;
        double open = 0;
        double locked = 0;
        double longestLock = 0;
        double ring = 0;
        Assert.False(own.IsAutoPlay);
        game.PassUntil(atMost: 60, hasHappened: () =>
        {
            if (own.IsAutoPlay)
                return true;
            bool mayAct = game.Board.offered is not null;
            open += mayAct ? game.FrameSeconds : 0;
            locked = mayAct ? 0 : locked + game.FrameSeconds;
            longestLock = Math.Max(longestLock, locked);
            ring = game.Board.timer.seat is null ? 0 : game.Board.timer.totaltime;
            return false;
        });

        Assert.True(open > 7 && longestLock < LongestLock && ring <= 0, $"open {open:0.0} s, locked {longestLock:0.0} s, ring {ring:0.0} s");
    }
}
