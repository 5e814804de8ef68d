/*
 * Checks how a seat passes to the server when its time runs out and how the player takes it back.
 * Tests on Testgame.OnBoard let the simulated server play by itself, while those on Scripted feed
 * the client chosen messages through SendPass, SendRoll, SendMove or the wire. Where such a
 * message stands in for the server's answer, the real request is dropped first so that it cannot
 * be answered twice. Many tests separate the moment when the seat becomes a bot from the moment
 * when the server has played, because switching off has different effects before and after it.
 */
using Avalonia.Input;
using Rules;

namespace Game.Tests;

public class AutoplayTests : BoardTests
{
    [AvaloniaFact]
    public void The_own_ring_warns_three_seconds_before_its_end_and_locks_the_seat_at_four_percent()
    {
        using var game = Scripted([]);
        game.Pass(10);
        Assert.DoesNotContain(Clip.Warning, game.Speaker.Played);
        Assert.False(game.Board.ownDice.autoOn);

        SendPass(game, 0, milliseconds: 15_000);

        // With 15 seconds in the ring, a warning 3 seconds before the end is due after 12.
        Assert.InRange(game.PassUntil(() => game.Speaker.Played.Contains(Clip.Warning)), 11.9, 12.15);
        Assert.True(game.Table.seat(0).isRingLit);
        // Four percent of 15 seconds is .6, so the die locks 2.4 seconds after the warning.
        // Locking must not send a roll in the player's name.
        Assert.InRange(game.PassUntil(() => !Die(game).canRoll), 2.3, 2.5);
        Assert.False(game.Table.seat(0).isRingLit);
        Assert.Empty(game.World.Wire.Received("rollDice"));
    }

    [AvaloniaFact]
    public void After_a_time_out_the_server_plays_until_the_switch_takes_the_seat_back()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        var autoSwitch = game.Table.bar.autoSwitch;
        for (int round = 1; round <= 2; round++)
        {
            game.PassUntil(() => game.Table.seat(0).isBot);
            game.PassUntil(() => !game.Board.isOwnTurn, 60);
            // The wait spans the other seat's turn, which has to last at least 1.8 seconds.
            Assert.InRange(game.PassUntil(() => game.Board.isOwnTurn, 60), 1.8, 60);
            Assert.Null(game.Board.offered);
            game.PassUntil(() => !game.Board.isOwnTurn, 60);
            Assert.True(game.Sees("Switch off to play yourself"));

            game.Click(autoSwitch);
            // The second click must have no effect of its own: a single updateAutoPlay is counted
            // for each round, not two.
            game.Click(autoSwitch);
            game.PassUntil(() => game.Board.isOwnTurn, 60);

            Assert.True(Die(game).canRoll);
            Assert.False(game.Table.seat(0).isBot || game.Table.bar.autoHint.IsVisible);
            Assert.Equal(game.ServerBoard.Position, game.Board.position);
            Assert.Equal(round, game.World.Wire.Received("updateAutoPlay").Count);
            // The counts cover both rounds. Switching off is logged each time, but the takeover
            // only once, even though the seat is taken over twice.
            Assert.Equal([round, 1], [Logged(game, "auto_disabled_manually"), Logged(game, "auto_enabled")]);
        }
    }

    /// <summary>
    /// The second round makes sure that taking the seat back leaves nothing behind that would
    /// swallow the tap after the next takeover.
    /// </summary>
    [AvaloniaFact]
    public void Each_time_that_the_seat_was_taken_over_one_tap_in_the_next_turn_is_enough()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        for (int round = 1; round <= 2; round++)
        {
            game.PassUntil(() => game.Table.seat(0).isBot);
            game.PassUntil(() => !game.Board.isOwnTurn, 60);
            game.Tap("Auto play");
            game.PassUntil(() => game.Board.isOwnTurn, 60);

            Assert.True(Die(game).canRoll);
            Assert.Equal(round, game.World.Wire.Received("updateAutoPlay").Count);
        }
    }

    [AvaloniaFact]
    public void A_turn_that_had_begun_before_the_switch_was_heard_is_shown_as_the_last_one()
    {
        using var game = Scripted([[10]]);
        game.Board.autoplay.enableAuto();
        // The real request is dropped, so the only answer is the autoPlayUpdated sent by hand
        // below.
        game.World.Wire.Drop("updateAutoPlay");
        game.Pass(.1);
        game.Tap("Auto play");
        game.World.Wire.Send("autoPlayUpdated");
        game.Pass(.1);

        // This pass still carries the auto play flag although the switch is confirmed as off, as
        // if the turn had begun before the server heard of it. The switch has to stay off while
        // the seat is still played for.
        SendPass(game, 0, isAutoPlay: true);
        game.Pass(.1);
        Assert.Null(game.Board.offered);
        Assert.True(game.Table.bar.autoSwitch.IsChecked == false && game.Sees("This turn is played for you"));

        SendPass(game, 2);
        game.Pass(.1);
        Assert.False(game.Table.seat(0).isBot || game.Sees("Auto play"));
    }

    /// <summary>
    /// With a delay of .3 the server has begun the turn but the client has not heard of it at the
    /// tap, .1 seconds later. With no delay the client already shows it as its own.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(.3, false)]
    [InlineData(0, true)]
    public void Until_the_server_has_rolled_one_tap_brings_the_begun_turn_back(double delay, bool isSeen)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        game.PassUntil(() => !game.Board.isOwnTurn, 60);
        // Armed only after the own turn is over, so that it holds back the pass that returns the
        // turn to seat 0.
        game.World.Wire.Delay("turnPassed", delay, Way.ToClient);
        game.PassUntil(() => game.ServerBoard.Turn.Seat == 0, 60);
        game.Pass(.1);

        Assert.Equal(isSeen, game.Board.isOwnTurn);
        game.Tap("Auto play");

        game.PassUntil(() => Die(game).canRoll, 1);
        // Five more seconds prove that the server does not play the turn after all.
        game.Pass(5);
        Assert.True(Die(game).canRoll && !game.Sees("Auto play"));
    }

    [AvaloniaTheory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_turn_that_the_server_plays_is_the_last_after_one_tap_or_key_and_no_lost_line_forgets_that(bool byKey, bool losesLine)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5], [], [30]]);
        // Waiting for serverPlaying, not merely for isBot, puts the tap after the point where this
        // turn could still be taken back.
        game.PassUntil(() => game.Board.autoplay.serverPlaying);
        SwitchOff(game, byKey);
        game.Pass(.2);
        // Nothing is sent yet. The wish is kept on the client and reported once by the next own
        // turn, so it also has to survive the line being cut in between.
        Assert.Empty(game.World.Wire.Received("updateAutoPlay"));
        Assert.True(game.Table.bar.autoSwitch.IsChecked == false && game.Sees("This turn is played for you"));

        if (losesLine)
            game.World.Wire.Cut();
        game.PassUntil(() => !game.Board.isOwnTurn, 60);
        game.PassUntil(() => game.Board.isOwnTurn, 60);

        Assert.True(Die(game).canRoll);
        Assert.Single(game.World.Wire.Received("updateAutoPlay"));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_comes_back_before_the_server_has_played_goes_on_with_the_same_turn(bool byKey)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5], [], [30]]);
        // Here the seat is a bot but the server has not yet played, so the same turn goes on.
        game.PassUntil(() => game.Table.seat(0).isBot);

        SwitchOff(game, byKey);
        game.PassUntil(() => Die(game).canRoll, 1);
        game.Pass(5);
        game.Roll(3);

        Assert.Equal([3], game.ServerBoard.Turn.Hand.ToArray());
        // Taking the turn back in time needs no updateAutoPlay, in contrast to a tap that comes
        // after the server has played.
        Assert.Empty(game.World.Wire.Received("updateAutoPlay"));
        Assert.False(game.Sees("Auto play"));
    }

    [AvaloniaFact]
    public void The_switch_keeps_the_focus_through_the_turns()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5], [], [30]]);
        game.PassUntil(() => game.CanTap("Auto play"));
        game.Table.bar.autoSwitch.Focus(NavigationMethod.Tab);

        game.PassUntil(() => !game.Board.isOwnTurn, 60);
        game.PassUntil(() => game.Board.isOwnTurn, 60);
        game.Pass(.5);

        // A control that is replaced or hidden loses the focus, so this fails if the switch is
        // rebuilt or removed when the turn changes.
        Assert.True(game.Table.bar.autoSwitch.IsFocused);
    }

    [AvaloniaFact]
    public void Auto_play_that_is_switched_off_after_the_own_turn_began_ends_with_that_turn()
    {
        using var game = Scripted([[10]]);
        SendPass(game, 0);
        SendRoll(game, 0, 3);
        game.Pass(1);

        // The confirmation arrives after the roll of 3 and before its move from 10 to 13, in the
        // middle of the turn. The seat stays a bot until the turn passes to seat 2.
        game.World.Wire.Send("autoPlayUpdated");
        SendMove(game, 0, 0, 10, 11, 12, 13);
        game.Pass(1);
        Assert.True(game.Table.seat(0).isBot && game.Sees("This turn is played for you"));
        Assert.Null(game.Board.offered);

        SendPass(game, 2);
        game.Pass(.1);
        Assert.False(game.Table.seat(0).isBot || game.Sees("Auto play"));
    }

    [AvaloniaFact]
    public void A_refusal_keeps_auto_play_on_says_why_and_frees_the_switch()
    {
        using var game = Scripted([]);
        var notices = new List<string>();
        game.Board.notice += notices.Add;
        game.Board.autoplay.enableAuto();
        game.World.Wire.Drop("updateAutoPlay");
        game.Pass(.1);
        game.Click(game.Table.bar.autoSwitch);

        game.World.Wire.Send("updateAutoPlayError", """{"message":"Not now"}""");
        game.Pass(.1);

        Assert.Equal(["Not now"], notices);
        // The switch goes back to on, and it stays usable for another try.
        Assert.True(game.Table.bar.autoSwitch is { IsChecked: true, IsEnabled: true });
    }

    [AvaloniaFact]
    public void A_move_that_reaches_the_server_too_late_is_taken_back_for_the_servers_own()
    {
        using var game = Testgame.OnBoard().Arrange(MoveDue(0, 2), [[10, 55]]);
        // The move is made after 8 seconds and needs 4.5 more to arrive, by which time the server
        // has played the turn itself.
        game.World.Wire.Delay("movePawn", 4.5, Way.ToServer);
        game.Pass(8);

        game.Move(0, 2);
        game.PassUntil(() => game.World.Wire.Sent("movePawnError").Count > 0);
        game.Pass(.7);

        // The client had moved pawn 0 from 10 towards 12. It has to return to 10, while the
        // server's choice takes pawn 1 from 55 to 57 with the same 2.
        Assert.Equal([10, 57], [game.Table.squareOf(0), game.Table.squareOf(1)]);
        Assert.True(game.Table.seat(0).isBot);
        Assert.Null(game.Board.offered);
    }

    [AvaloniaFact]
    public void The_switch_is_there_only_during_auto_play()
    {
        using var game = Testgame.OnBoard();
        Assert.False(game.Sees("Auto play"));
        game.PassUntil(() => game.CanTap("Auto play") && !game.Board.isOwnTurn, 60);
        game.TapEach("Auto play");
        Assert.False(game.Sees("Auto play"));
    }

    /// <summary>
    /// Neither way sets the focus first, so the key has to work wherever the focus happens to be.
    /// </summary>
    static void SwitchOff(Testgame game, bool byKey)
    {
        if (byKey)
            game.Press(PhysicalKey.Space);
        else
            game.Tap("Auto play");
    }
}
