/*
 * Measures how long a player can really act after a sleep, a late start or trouble on the line, up
 * to the moment the server plays in their place. Phases and Troubles hold named actions that bring
 * an arranged game to the point of interest. Each test then hands over to SecondsToAct, which lets
 * time run without any input and adds up the frames in which the client offers something. The
 * result must lie in a range, and the ring must have run out just before the server takes over.
 */
using Rules;

namespace Game.Tests;

/// <summary>In each case the player does nothing more, so all the time passes that the server grants.</summary>
public class TimeToActTests : BoardTests
{
    /// <summary>The server's clock may run for this much longer than the ring.</summary>
    const double LongestLock = 5;

    static readonly Dictionary<string, Action<Testgame>> Phases = new()
    {
        ["before a roll"] = _ => { },
        ["before a move"] = game => game.Roll(3),
        ["while the dice tumbles"] = game =>
        {
            game.Pass(1);
            game.NextRolls.Enqueue(3);
            game.Click(Die(game));
        },
        ["in the walk"] = game =>
        {
            // With 6 and 3 in hand the move uses the 6, so a 3 is left to play when the walk from
            // 10 to 16 ends.
            game.Roll(6);
            game.Roll(3);
            game.Pass(1);
            game.Move(0, 6);
        },
    };

    static readonly Dictionary<string, Action<Testgame>> Troubles = new()
    {
        ["a short sleep in the last seconds"] = game =>
        {
            // Less than 1.5 seconds remain and the clock jumps by 2, so the ring's end falls
            // within the sleep.
            game.PassUntil(() => game.Board.timer.totaltime < 1.5);
            game.Time.Advance(TimeSpan.FromSeconds(2));
        },
        ["a lost answer in the last seconds"] = game =>
        {
            game.PassUntil(() => game.Board.timer.totaltime < 2);
            // Just one answer is lost; a later request can get through.
            game.World.Wire.Drop("boardStateLiteSent", times: 1);
            Watchdog.fetchBoardState();
        },
        ["a lost connection"] = game =>
        {
            // Three seconds offline out of fewer than four bring the line back just before the
            // ring ends.
            game.PassUntil(() => game.Board.timer.totaltime < 4);
            game.World.Wire.IsOffline = true;
            game.Pass(3);
            game.World.Wire.IsOffline = false;
        },
        ["a slow acknowledgement"] = game =>
        {
            game.World.Wire.DelayAcks("rollDice", 7, times: 1);
            game.Roll(3);
        },
        ["a line that stalls while the turn comes"] = game =>
        {
            // Another seat has the turn first. Its diceRolled message comes 8 seconds late, which
            // holds up what the client learns about its own turn.
            game.Arrange(new Turn(2), [[10]]);
            game.World.Wire.Delay("diceRolled", 8, times: 1);
            game.PassUntil(() => game.Board.isOwnTurn);
        },
    };

    /// <summary>
    /// Four phases times six lengths make 24 cases. The lengths include pairs just below and above
    /// 5 and 9 seconds.
    /// </summary>
    public static MatrixTheoryData<string, double> Sleeps => new(Phases.Keys, [3, 4.9, 5.1, 7, 8.9, 9.1]);

    public static TheoryData<string> Others => [.. Troubles.Keys];

    [AvaloniaTheory]
    [MemberData(nameof(Sleeps))]
    public void After_a_sleep_of_any_length_there_is_time_to_act_for_as_long_as_the_server_waits(string phase, double seconds)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        Phases[phase](game);

        game.Time.Advance(TimeSpan.FromSeconds(seconds));

        Assert.InRange(SecondsToAct(game), 7, 25);
    }

    [AvaloniaTheory]
    [InlineData(0, 3)]
    [InlineData(0, 7)]
    [InlineData(2, 7)]
    [InlineData(2, 20)]
    public void A_sleep_through_the_opening_of_the_game_costs_no_time_either(int seat, double seconds)
    {
        using var game = Testgame.OnBoard(seat: seat);

        game.Time.Advance(TimeSpan.FromSeconds(seconds));
        // SecondsToAct counts time without an offer as locked and gives up after 5 seconds, so
        // another seat's turn has to be over before it starts.
        game.PassUntil(() => game.Board.offered is not null);

        Assert.InRange(SecondsToAct(game), 7, 25);
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(4.5)]
    [InlineData(9)]
    public void A_board_that_opens_late_still_gives_time_to_act(double seconds)
    {
        using var game = Testgame.AtHome();
        game.ServerBoard = game.World.Server.Boards.Open(new(Mode.Classic, Testgame.Bet, 2));
        game.ServerBoard.Seat(game.Account, seat: 0);
        game.ServerBoard.Start();
        game.Pass(.5);
        // The game has already started on the server, so this jump uses up turn time while the
        // client is still opening the board.
        game.Time.Advance(TimeSpan.FromSeconds(seconds));
        game.PassUntil(() => Zozigamecontroller.luocontroller?.offered is not null);

        Assert.InRange(SecondsToAct(game), 7, 25);
    }

    [AvaloniaTheory]
    [MemberData(nameof(Others))]
    public void After_any_other_trouble_there_is_time_to_act_for_as_long_as_the_server_waits(string trouble)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);

        Troubles[trouble](game);

        Assert.InRange(SecondsToAct(game), 7, 25);
    }

    [AvaloniaTheory]
    [InlineData(true, 2)]
    [InlineData(false, 6)]
    public void A_server_that_gives_no_more_time_says_what_is_left(bool sleeps, double secondsBetween)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        for (int returns = 0; returns < 4; returns++)
        {
            game.Pass(secondsBetween);
            if (sleeps)
                game.Time.Advance(TimeSpan.FromSeconds(5.5));
            else
                game.World.Wire.Cut();
            // The old offer must go first, or the next wait would end at once without a return
            // having taken place.
            game.PassUntil(() => game.Board.offered is null);
            game.PassUntil(() => game.Board.offered is not null);
        }

        // After four returns the time left may be below the 7 seconds required elsewhere, but at
        // least one second must be usable.
        Assert.InRange(SecondsToAct(game), 1, 7);
    }

    /// <summary>Until the server plays. Only after the ring's end, and only for a moment, the player may be locked meanwhile.</summary>
    static double SecondsToAct(Testgame game)
    {
        var own = game.ServerBoard.PlayerAt(game.Board.ownSeat)!;
        double open = 0;
        double locked = 0;
        double ring = 0;
        Assert.False(own.IsAutoPlay);
        game.PassUntil(atMost: 60, hasHappened: () =>
        {
            // Leaves before the values are updated, so ring keeps the reading of the last frame
            // before the server took over.
            if (own.IsAutoPlay)
                return true;
            bool mayAct = game.Board.offered is not null;
            open += mayAct ? game.FrameSeconds : 0;
            // Counts only the current stretch and starts again with each offer: 3 seconds locked,
            // an offer and 4 more locked stay below the limit of 5, whereas open adds up over the
            // whole wait.
            locked = mayAct ? 0 : locked + game.FrameSeconds;
            ring = game.Board.timer.seat is null ? 0 : game.Board.timer.totaltime;
            return locked > LongestLock;
        });
        // The wait also ends when the lock lasts too long, and only this check tells the two
        // endings apart.
        Assert.True(own.IsAutoPlay, $"The player is locked, and nobody plays. Before that there were {open:0.0} s to act.");
        // If the server plays while the ring still shows time, the test fails, however long the
        // player could act.
        Assert.Equal(0, ring);
        return open;
    }
}
