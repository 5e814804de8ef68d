/*
 * Checks the client's queue of outgoing events: what holds up the events behind it, what releases
 * them, and what survives an outage or a maintenance. Tests queue events with Send, State.send or
 * State.claim and delay, swallow or double acknowledgements on the simulated wire. They then
 * compare game.Arrived(), the names the server received, in order. Some events, called spaced
 * here, keep all later ones waiting, while ordinary ones do not.
 */
using static Game.Tests.Line;

namespace Game.Tests;

public sealed class QueueTests
{
    [AvaloniaTheory]
    [InlineData("rollDice")]
    [InlineData("movePawn")]
    [InlineData("leaveBoard")]
    [InlineData("collectReferralReward")]
    public void A_spaced_event_holds_up_all_behind_it_until_its_own_acknowledgement(string spaced)
    {
        using var game = Quiet();
        // The spaced event must not wait for the acknowledgement of the ordinary one. If it did,
        // it would leave after 1 second and be released after 4, too late for the check at 3.5.
        game.World.Wire.DelayAcks("before", 1);
        game.World.Wire.DelayAcks(spaced, 3);

        Send("before", spaced, "after", "last");
        game.Pass(2.5);
        Assert.Equal(["before", spaced], game.Arrived());

        game.Pass(1);
        Assert.Equal(["before", spaced, "after", "last"], game.Arrived());
        Assert.Empty(State.eventqueue);
    }

    [AvaloniaFact]
    public void Spaced_events_leave_a_second_apart_and_a_doubled_acknowledgement_releases_nothing_more()
    {
        using var game = Quiet();
        game.World.Wire.DoubleAcks();

        Send("movePawn", "movePawn", "between", "movePawn");
        game.Pass(3);

        Assert.Equal(["movePawn", "movePawn", "between", "movePawn"], game.Arrived());
        var times = game.World.Wire.Delivered.Where(message => message is { Name: "movePawn", IsAck: false })
            .Select(move => move.At).ToList();
        // Pairs each move with the next, so three moves give two gaps. The ordinary event between
        // them does not count, and a release by a doubled acknowledgement would make a gap too
        // short.
        Assert.All(times.Zip(times.Skip(1)), pair => Assert.InRange((pair.Second - pair.First).TotalSeconds, .95, 1.1));
    }

    [AvaloniaFact]
    public void A_late_acknowledgement_does_not_release_the_event_that_took_its_place()
    {
        using var game = Quiet();
        // The acknowledgement of rollDice comes at about 3 seconds, when movePawn already stands
        // at the head. The check at 4.1 seconds shows that it released nothing; movePawn's own, 5
        // seconds after its sending, does.
        game.World.Wire.DelayAcks("rollDice", 3);
        game.World.Wire.DelayAcks("movePawn", 5);
        Send("rollDice");
        game.Pass(.1);

        State.removepawnMoveDiceRollLeaveBoardAndUpdateAutoFromExecutionQueue();
        Send("movePawn", "after");
        game.Pass(4);
        Assert.Equal(["rollDice", "movePawn"], game.Arrived());

        game.Pass(3);
        Assert.Equal(["rollDice", "movePawn", "after"], game.Arrived());
    }

    /// <summary>
    /// Removed after 0.2 seconds, leaveBoard has not left yet, because spaced events keep a second
    /// between them, so it never arrives. Removed after 1.7 seconds, it has been sent and is
    /// blocking the queue for want of an acknowledgement.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, new[] { "rollDice", "after" })]
    [InlineData(1.5, new[] { "rollDice", "leaveBoard", "after" })]
    public void What_stood_behind_a_removed_head_goes_on_by_itself(double removedAfter, string[] expected)
    {
        using var game = Quiet();
        game.World.Wire.SwallowAcks("leaveBoard");
        Send("rollDice", "leaveBoard", "after");
        game.Pass(.2 + removedAfter);

        State.removeLeaveBoardFromQueue();
        game.Pass(.2);

        Assert.Equal(expected, game.Arrived());
    }

    [AvaloniaFact]
    public void Switching_auto_play_off_waits_for_the_answer_and_not_for_the_acknowledgement()
    {
        using var game = Quiet();
        // The wire acknowledges this event as usual, yet the next one is still held after 2
        // seconds.
        Send("updateAutoPlay", "after");
        game.Pass(2);
        Assert.Equal(["updateAutoPlay"], game.Arrived());

        // Called here directly, in place of the answer that would end the wait.
        State.disableAutoAndRemoveEventFromQueue();
        game.Pass(.1);
        Assert.Equal(["updateAutoPlay", "after"], game.Arrived());
    }

    [AvaloniaTheory]
    [InlineData("leaveBoard", false, new[] { "leaveBoard", "after" })]
    [InlineData("rollDice", true, new[] { "rollDice", "after" })]
    [InlineData("collectReferralReward", false, new[] { "collectReferralReward", "collectReferralReward", "after" })]
    [InlineData("collectReferralReward", true, new[] { "collectReferralReward", "collectReferralReward", "after" })]
    public void A_lost_acknowledgement_blocks_no_lobby_and_only_a_collect_is_sent_again(string spaced, bool isCut, string[] expected)
    {
        using var game = Quiet();
        // Without a cut, both sendings of a collect go unacknowledged, and the queue must still
        // move on within 17 seconds. After a cut only the first is lost, and 2 seconds must do.
        game.World.Wire.SwallowAcks(spaced, times: isCut ? 1 : 2);
        Send(spaced, "after");
        game.Pass(.5);
        if (isCut)
            game.World.Wire.Cut();

        game.PassUntil(() => game.Arrived().Contains("after"), atMost: isCut ? 2 : 17);

        Assert.Equal(expected, game.Arrived());
    }

    [AvaloniaFact]
    public void What_was_queued_offline_arrives_once_and_in_order_even_when_the_token_is_refused_on_the_way_back()
    {
        using var game = Quiet();
        game.World.Wire.IsOffline = true;
        // Refused while offline, so the client finds out only on its return and has to get a new
        // token with the wishes still queued.
        game.World.Server.Commands.Refuse(game.Account);
        game.Pass(.5);
        string[] wishes = ["first", "collectReferralReward", "second", "third"];
        Send(wishes);
        game.Pass(30);

        game.World.Wire.Mend();
        game.ExpectUsableHome();

        // Signing in sends events of its own, so only the wishes are compared; a lost, doubled or
        // misplaced one fails.
        Assert.Equal(wishes, game.Arrived().Where(wishes.Contains));
    }

    [AvaloniaFact]
    public void Nothing_is_sent_or_lost_during_maintenance()
    {
        using var game = Quiet();
        Send("rollDice", "movePawn", "after");
        // Long enough for rollDice to leave and too short for movePawn, which must keep a second's
        // distance. The flag is thus set with events still waiting.
        game.Pass(.2);

        Socketevenetstracker.instance.dontMakeConection = true;
        Send("later");
        game.Pass(20);
        Assert.Equal(["rollDice"], game.Arrived());

        Socketevenetstracker.instance.dontMakeConection = false;
        // Clearing the flag is followed by this call to set the queue going; the four events then
        // arrive in their old order.
        State.executeQueueevents();
        game.Pass(.5);
        Assert.Equal(["rollDice", "movePawn", "after", "later"], game.Arrived());
    }

    [AvaloniaFact]
    public void The_restart_for_a_maintenance_keeps_what_was_to_be_collected_and_stakes_nothing_afterwards()
    {
        using var game = Quiet();
        // The dropped collect stays at the head and holds back all that is queued after it, so the
        // maintenance finds the whole mixture unsent.
        game.World.Wire.Drop("collectReferralReward", times: 1);
        State.claim("collectReferralReward");
        Send("joinPublicBoard");
        State.send("first", lasts: Lasts.signIn);
        Send("joinTeam", "rollDice", "deleteAccount");
        State.claim("second");
        game.Pass(.5);

        game.World.Server.Commands.BeginMaintenance();
        game.Pass(5);
        State.send("meanwhile", lasts: Lasts.signIn);
        game.Pass(20);
        Assert.Empty(game.Arrived());

        game.World.Server.Commands.EndMaintenance();
        game.ExpectUsableHome(within: 6);
        // Claims come first, then the events marked Lasts.signIn, even the one queued during the
        // maintenance, all before loadLobby. Joining a board or team, the roll and the deletion
        // must not be among them.
        Assert.Equal(["collectReferralReward", "second", "first", "meanwhile"], game.Arrived().TakeWhile(name => name != "loadLobby"));
    }
}
