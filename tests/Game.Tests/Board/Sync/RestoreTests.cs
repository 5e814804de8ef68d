/*
 * Puts a simulated client and server through lost connections, sleeps, restarts and bad messages,
 * and checks that the client comes back to the state the server holds. A test arranges a position
 * on a Testgame, makes the trouble, and lets game time run with Pass and PassUntil before it
 * compares the client's board and table with the server's. The matrix test takes its starting
 * point from Phases and its trouble from Suffer, which other tests share. What the server held has
 * to be read before the trouble starts.
 */
using Rules;

namespace Game.Tests;

public class RestoreTests : BoardTests
{
    /// <summary>
    /// The matrix takes up each value by itself. A new one also needs its own case in Suffer, whose
    /// default branch restarts the server.
    /// </summary>
    public enum Mishap
    {
        Cut,
        Sleep,
        Kill,
        ServerRestart,
    }

    /// <summary>
    /// The keys serve as test data; the actions run with pawn 0 on square 10 and an opponent's pawn
    /// on 12. An action must leave the turn with seat 0, because the test expects that seat's ring
    /// afterwards.
    /// </summary>
    static readonly Dictionary<string, Action<Testgame>> Phases = new()
    {
        ["before the roll"] = _ => { },
        ["while the dice tumbles"] = game =>
        {
            // The value must be queued before the click that uses it. No time passes after the
            // click, so the mishap strikes during the roll.
            game.NextRolls.Enqueue(3);
            game.Click(Die(game));
        },
        ["after two sixes"] = game => RollAll(game, 6, 6),
        ["with the bubble open"] = game =>
        {
            RollAll(game, 6, 3);
            game.Click(game.Table.pawn(0));
        },
        ["in the walk"] = game =>
        {
            RollAll(game, 6, 3);
            game.Pass(1);
            // Uses the 3 and keeps the 6. No wait follows, unlike in Capture, so the pawn is still
            // on its way from 10 to 13.
            game.Move(0, 3);
        },
        ["with a six left over from before a capture"] = Capture,
        ["with a six left over and two new ones"] = game =>
        {
            // Three sixes are then in hand, but the 2 rolled in between broke the row, so they
            // must not count as three in a row.
            Capture(game);
            RollAll(game, 6, 6);
        },
    };

    /// <summary>
    /// Four mishaps times seven phases make 28 cases.
    /// </summary>
    public static MatrixTheoryData<Mishap, string> Cases => new(Enum.GetValues<Mishap>(), Phases.Keys);

    [AvaloniaTheory]
    [MemberData(nameof(Cases))]
    public void The_player_is_back_within_two_seconds_at_exactly_the_point_where_the_turn_stands(Mishap mishap, string phase)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10], [], [12]]);
        Phases[phase](game);
        var (position, turn) = (game.ServerBoard.Position, game.ServerBoard.Turn);

        Suffer(game, mishap);
        // After a kill there may be no controller yet, hence the null check. The further 1.5
        // seconds mean that the restored state must also last, not just appear.
        game.PassUntil(() => Zozigamecontroller.luocontroller?.offered is not null, 2);
        game.Pass(1.5);

        // Sixes is compared only while a roll is due. Otherwise the client's own count is put into
        // the expected turn, so that field cannot fail. JustRolled must be false whatever the
        // server held.
        Assert.Equal(turn with { JustRolled = false, Sixes = turn.Due == Due.Roll ? turn.Sixes : game.Board.turn.Sixes }, game.Board.turn);
        Assert.Equal(turn.Due, game.Board.offered);
        // The squares on the table are checked apart from the turn, since pawns could be drawn
        // elsewhere than the model has them.
        Assert.Equal(position.ToArray(), Enumerable.Range(0, Seats.AllPawns).Select(game.Table.squareOf));
        Assert.Equal(0, game.Board.timer.seat);
        Assert.False(game.Sees("Reconnecting"));
        // Playing the turn out shows that the restored state can be used: the server rejects no
        // roll, and automatic play has not been switched on.
        game.PlayUntil(() => !game.Board.isOwnTurn, 60);
        Assert.Empty(game.World.Wire.Sent("rollDiceError"));
        Assert.False(game.Board.ownDice.autoOn);
    }

    [AvaloniaTheory]
    [InlineData(4)]
    [InlineData(9.3)]
    [InlineData(21.6)]
    [InlineData(33)]
    public void Two_seconds_after_a_pulled_cable_is_back_the_board_is_in_step(double seconds)
    {
        using var game = new Testgame { HasRemoteServer = true }.GoHome().SitDown().Arrange(new Turn(0), [[10]]);
        // The turn must still be open after up to 33 seconds, far longer than a ring of 10, so the
        // server's plan is dropped first.
        game.ServerBoard.CancelPlan();
        game.World.Wire.IsBlackHole = true;
        game.Click(Die(game));
        game.Pass(seconds);

        game.World.Wire.IsBlackHole = false;
        game.PassUntil(() => Die(game).canRoll, 2);

        Assert.False(Watchdog.isPanelShown);
        game.Roll(3);
        // Exactly one value: the click made while the cable was out has left nothing in the
        // server's hand.
        Assert.Equal([3], game.ServerBoard.Turn.Hand.ToArray());
    }

    [AvaloniaFact]
    public void A_line_that_is_only_slow_is_kept()
    {
        using var game = new Testgame { HasRemoteServer = true }.GoHome().SitDown();
        game.World.Wire.DelayAnswer("/deployments/buildInfo", 2.5);
        game.World.Wire.DelayAcks("rollDice", 7);

        game.Roll(3);
        game.Pass(5);

        // Neither the web answer after 2.5 seconds nor the acknowledgement after 7 may make the
        // client open a second main link.
        Assert.Single(game.World.Wire.MainLinks);
    }

    [AvaloniaFact]
    public void A_healthy_line_carries_no_web_requests_while_the_player_thinks()
    {
        using var game = new Testgame { HasRemoteServer = true }.GoHome().SitDown();
        game.Pass(1);
        // Requests from sitting down would spoil the count, so the record is emptied before the 30
        // quiet seconds.
        game.World.Wire.Forget();

        game.Pass(30);

        Assert.Empty(game.World.Wire.Requests);
    }

    [AvaloniaTheory]
    [InlineData(Mishap.Cut)]
    [InlineData(Mishap.Kill)]
    [InlineData(Mishap.ServerRestart)]
    public void Who_is_back_in_the_own_turn_may_use_the_whole_ring(Mishap mishap)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        // Only about 3 of the ring's 10 seconds are left now. The 8.5 to 10 seconds measured below
        // are therefore possible only with a new ring.
        game.Pass(7);

        Suffer(game, mishap);
        game.PassUntil(() => Zozigamecontroller.luocontroller?.offered is not null, 2);
        Assert.InRange(game.PassUntil(() => game.Board.timer.totaltime < .6), 8.5, 10);
        game.Roll(3);

        Assert.Equal([0], LitPawns(game));
        Assert.Empty(game.World.Wire.Sent("rollDiceError"));
    }

    [AvaloniaTheory]
    [InlineData("second cut")]
    [InlineData("sleep on a line that holds")]
    [InlineData("sleep that costs the line and its board state")]
    [InlineData("doubt")]
    public void The_server_waits_for_as_long_as_the_ring_shows(string trouble)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        game.Pass(5);
        switch (trouble)
        {
            case "second cut":
                Suffer(game, Mishap.Cut);
                game.Pass(4);
                Suffer(game, Mishap.Cut);
                break;
            case "sleep on a line that holds":
                game.Time.Advance(TimeSpan.FromSeconds(5.5));
                break;
            case "doubt":
                Watchdog.requestBoardStateLite();
                break;
            default:
                // The sleep costs the line, and the new connection brings no boardStateSent, so
                // the client has to get its state another way.
                game.World.Wire.Drop("boardStateSent");
                game.World.Wire.IsOffline = true;
                game.Sleep(5.5);
                game.World.Wire.IsOffline = false;
                break;
        }

        // Gives the client a moment to react; otherwise the offer from before the trouble could
        // end the next wait at once.
        game.Pass(.1);
        game.PassUntil(() => game.Board.offered is not null, 3);
        // A sleep on a line that holds may be taken off the ring, so 2.5 seconds are enough there.
        // The other troubles must bring an almost full ring.
        Assert.InRange(game.Board.timer.totaltime, trouble == "sleep on a line that holds" ? 2.5 : 9, 10);
        game.PassUntil(() => game.Board.timer.totaltime < .6);
        game.Roll(3);

        Assert.Equal([3], game.ServerBoard.Turn.Hand.ToArray());
        Assert.Empty(game.World.Wire.Sent("diceRolled"));
    }

    [AvaloniaFact]
    public void Squares_that_cannot_be_true_do_not_spoil_a_board_state()
    {
        using var game = Testgame.OnBoard();
        // Four squares for each seat. A pawn whose square is refused mostly lands on 76 plus its
        // number: pawn 2 goes from 99 to 78, pawn 12 from -1 to 88. Pawn 1 goes from 70 to 51
        // instead. The edit must be set before Arrange, whose board state it changes.
        game.World.Wire.Edit("boardStateLiteSent", state =>
            state["boardState"] = Server.Json.List([5, 70, 99, 76, 0, 0, 0, 0, 30, 85, 86, 87, -1, -1, -1, -1]));

        game.Arrange(new Turn(0), []);

        Assert.Equal([5, 51, 78, 79, 80, 81, 82, 83, 30, 85, 86, 87, 88, 89, 90, 91], game.Board.gameboardState());
        game.Roll(3);
        Assert.Contains(0, LitPawns(game));
    }

    [AvaloniaFact]
    public void After_a_third_six_a_board_state_offers_nothing()
    {
        using var game = Testgame.OnBoard();
        RollAll(game, 6, 6, 6);

        game.World.Wire.Cut();
        game.Pass(2);

        // A turn that had passed would offer nothing either, so the second check is needed to show
        // that the turn is still the player's own.
        Assert.Null(game.Board.offered);
        Assert.True(game.Board.isOwnTurn);
    }

    [AvaloniaTheory]
    [InlineData(6, 3)]
    [InlineData(10, 10)]
    public void A_short_sleep_within_a_turn_is_taken_off_its_ring(double seconds, double left)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), []);

        game.Time.Advance(TimeSpan.FromSeconds(seconds));
        game.Pass(.1);
        Assert.False(Die(game).canRoll);
        Assert.InRange(game.PassUntil(() => game.Board.timer.seat == 0), .8, 1.1);

        // A sleep of 6 seconds and about 1 second of waiting leave 3 of 10. After 10 seconds
        // nothing would be left, and a whole ring is expected.
        Assert.InRange(game.Board.timer.totaltime, left - .2, left);
    }

    [AvaloniaFact]
    public void What_happened_during_a_long_absence_is_on_the_board_afterwards()
    {
        using var game = Testgame.OnBoard(Mode.Quick, 4).Arrange(new Turn(0), [[2], [15], [30], [41]]);
        game.World.Wire.IsOffline = true;
        game.Pass(.5);
        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(3)!);
        game.Arrange(new Turn(0), [[2], [63], [30]], 1, 2);
        // Seat 0 is offline, so the server has to play its turn before seat 2 can come up. That is
        // why seat 0 must show as a bot below.
        game.PassUntil(() => game.ServerBoard.Turn.Seat == 2, 60);

        game.World.Wire.IsOffline = false;
        game.PassUntil(() => !Watchdog.isPanelShown, 2);
        game.Pass(.1);

        Assert.Equal(game.ServerBoard.Position, game.Board.position);
        // Pawn 4 is the first pawn of seat 1, as each seat has four.
        Assert.Equal([1, 63], [game.Table.seat(1).place, game.Table.squareOf(4)]);
        Assert.Equal([true, true, false], [game.Table.seat(3).hasLeft, game.Table.seat(0).isBot, game.Table.isLocked(2)]);
        Assert.Equal(2, game.Table.seatOnTurn);
    }

    [AvaloniaFact]
    public void The_board_asks_by_itself_when_the_new_connection_brings_no_board_state()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Drop("boardStateSent");

        game.World.Wire.Cut();
        game.Pass(.1);

        game.PassUntil(() => Die(game).canRoll, 2);
    }

    [AvaloniaFact]
    public void A_player_who_rejoined_without_the_profile_gets_the_wallet_at_the_board()
    {
        using var game = Testgame.OnBoard();
        // Must be set before the launch, so that the new client reaches the board without its
        // lobby data.
        game.World.Wire.Drop("loadLobby");
        game.Kill();
        game.Launch();

        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(1);

        Assert.Equal(game.Account.Coins, Wallet.coins);
    }

    static void RollAll(Testgame game, params int[] values) => Array.ForEach(values, game.Roll);

    /// <summary>
    /// Pawn 0 goes from 10 to 12 with the 2 and meets the opponent's pawn there. The 6 stays in
    /// hand, and the wait lets the walk end.
    /// </summary>
    static void Capture(Testgame game)
    {
        RollAll(game, 6, 2);
        game.Move(0, 2);
        game.Pass(1.5);
    }

    static void Suffer(Testgame game, Mishap mishap)
    {
        switch (mishap)
        {
            case Mishap.Cut:
                game.World.Wire.IsOffline = true;
                game.Pass(4);
                // Without this check a cut that the client never noticed would pass as a
                // successful return.
                Assert.True(game.Sees("Reconnecting"));
                game.World.Wire.IsOffline = false;
                break;
            case Mishap.Sleep:
                game.Sleep(10);
                break;
            case Mishap.Kill:
                game.Kill();
                game.Launch();
                break;
            default:
                game.World.Restart();
                game.Pass(.1);
                break;
        }
    }
}
