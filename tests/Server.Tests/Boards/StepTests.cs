/*
 * Checks single steps of a turn: rolls, undos, moves, captures and the clock that plays for an
 * idle player. Scripted players act through their Seat for steps that a proper client would take,
 * and through Emit for false or repeated requests. Most tests then compare the names of the
 * messages that each side has heard, since who is told matters as much as what happens. With two
 * players the seats are 0 and 2, and seat 0 begins.
 */
using Rules;

namespace Server.Tests;

public sealed class StepTests : BoardTests
{
    /// <summary>
    /// Id of pawn 0 of seat 2, as 2 * 4 + 0.
    /// </summary>
    const int Green = 8;

    /// <summary>
    /// The first two rows come from the player who is not on turn, who also gets the true board.
    /// The others come from seat 0 with a foreign seat, a 7, an undo without a roll, and text that
    /// is no JSON; these are answered with the error alone.
    /// </summary>
    [Theory]
    [InlineData(1, """{"locationId":2,"number":3,"undoCount":0}""", "rollDiceError boardStateLiteSent")]
    [InlineData(1, """{"locationId":0,"number":3,"undoCount":0}""", "rollDiceError boardStateLiteSent")]
    [InlineData(0, """{"locationId":2,"number":3,"undoCount":0}""", "rollDiceError")]
    [InlineData(0, """{"locationId":0,"number":7,"undoCount":0}""", "rollDiceError")]
    [InlineData(0, """{"locationId":0,"number":3,"undoCount":1}""", "rollDiceError")]
    [InlineData(0, "not even JSON", "rollDiceError")]
    public void A_false_roll_is_refused_and_nobody_else_hears_of_it(int sender, string request, string answers)
    {
        var people = Game();
        people[sender].Emit("rollDice", request);
        Assert.Equal((answers, ""), (Names(people[sender]), Names(people[1 - sender])));
        Assert.Equal(0, people[sender].Last("rollDiceError")["errorCode"].Int);
        AssertHas(people[sender].Last("rollDiceError"), "turnState boardState diceNumbers requestData.locationId requestData.undoCount");
        Assert.Equal(new Turn(0), BoardOf(people[0]).Turn);
    }

    /// <summary>
    /// The proper move here is pawn 0 along [1,2,3,4] with [3]. Each row departs from it: a value
    /// that was not rolled, a jump, a wrong start, one roll used twice, a foreign pawn, a seat that
    /// does not exist, or a sender who is not on turn.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, "[1,2,3,4,5]", "[4]")]
    [InlineData(0, 0, 0, "[1,2,3,40]", "[3]")]
    [InlineData(0, 0, 0, "[10,11,12,13]", "[3]")]
    [InlineData(0, 0, 0, "[1,2,3,4]", "[3,3]")]
    [InlineData(0, 0, 1, "[77,0]", "[3]")]
    [InlineData(0, 0, 2, "[55,56,57,58]", "[3]")]
    [InlineData(0, 0, 8, "[30,31,32,33]", "[3]")]
    [InlineData(0, 2, 0, "[30,31,32,33]", "[3]")]
    [InlineData(0, 9, 0, "[1,2,3,4]", "[3]")]
    [InlineData(1, 0, 0, "[1,2,3,4]", "[3]")]
    [InlineData(1, 2, 0, "[30,31,32,33]", "[3]")]
    public void A_false_move_is_answered_with_the_true_board(int sender, int owner, int pawn, string path, string values)
    {
        var people = Game();
        Arrange(people, 0, (0, 1), (2, 55), (Green, 30));
        people[0].Seat.Roll(3);
        // Only the opponent has heard the roll, as a player's own roll is not sent back.
        people[1].Forget();
        var before = (BoardOf(people[0]).Position, BoardOf(people[0]).Turn);

        people[sender].Emit("movePawn", $$"""{"pawnId":{{pawn}},"locationId":{{owner}},"pawnPath":{{path}},"diceNumberUsed":{{values}}}""");
        Assert.Equal(("boardStateLiteSent", ""), (Names(people[sender]), Names(people[1 - sender])));
        Assert.Equal(before, (BoardOf(people[0]).Position, BoardOf(people[0]).Turn));
    }

    [Fact]
    public void A_refused_roll_is_told_before_its_acknowledgement_and_a_refused_move_after_it()
    {
        var blue = Game()[0];
        int known = blue.Wire.Delivered.Count;
        blue.Emit("rollDice");
        blue.Emit("movePawn");
        var answers = blue.Wire.Delivered.Skip(known).Where(message => message.Way == Way.ToClient);
        // Both requests lack their data. The roll's error precedes its acknowledgement, while the
        // true board follows that of the move.
        Assert.Equal(["rollDiceError", "ack", "ack", "boardStateLiteSent"], answers.Select(said => said.IsAck ? "ack" : said.Name));
    }

    [Fact]
    public void Steps_that_arrive_twice_count_once_and_two_real_sixes_count_twice()
    {
        // The wire delivers each event to the server twice, and the script itself repeats some
        // steps as well.
        var people = Game();
        people[0].Wire.Double(null, Way.ToServer);
        people[0].Seat.Roll(6);
        people[0].Seat.Roll(6);
        people[0].Seat.Roll(2);
        // After a 2 no further roll is due, so the second one is taken for a repetition and not
        // refused with an error. After a six another roll is due, so the second six is real.
        people[0].Seat.Roll(2);
        people[0].Seat.Undo(3);
        people[0].Seat.Undo(3);
        people[0].Seat.Move(0, 6);
        people[0].Emit("movePawn", people[0].Wire.Received("movePawn")[0].Json);
        // The rolls 6, 6, 2 become 6, 6, 3 by the undo, and the move uses one 6. A single undo has
        // cost two gems.
        Assert.Equal(("[6 3]", Gems - 2), (BoardOf(people[0]).Turn.Hand.ToString(), people[0].Account.Diamonds));
        Assert.Equal(("undoSuccess", "diceRolled diceRolled diceRolled diceRolled pawnMoved"), (Names(people[0]), Names(people[1])));
    }

    [Fact]
    public void Undos_cost_more_each_time_and_end_after_two_in_a_turn()
    {
        var people = Game();
        people[0].Seat.Roll(1);
        people[0].Seat.Undo(6);
        people[0].Seat.Undo(2);
        people[0].Seat.Undo(3);
        people[0].Seat.Undo(4);
        // The undo to 6 is refused and neither costs nor counts. Those to 2 and 3 succeed, and the
        // third within the turn is refused.
        Assert.Equal("rollDiceError undoSuccess undoSuccess rollDiceError", Names(people[0]));
        Assert.Equal([3], people[0].Last("rollDiceError").NeedInts("diceNumbers"));
        Assert.Equal([false, true, true], people[1].All("diceRolled").Select(roll => roll["isUndo"].Flag == true));
        World.Restart();
        // The first undo costs 2 gems and the second 4, so 14 of 20 are left.
        Assert.Equal((Gems - 2 - 4, 2), (people[0].Account.Diamonds, BoardOf(people[0]).PlayerAt(0)!.UndoCount));
    }

    [Fact]
    public void A_free_undo_needs_no_gems_but_the_next_one_does()
    {
        var person = Person();
        World.Set(person.Account, Reward.Diamonds(1));
        person.Emit("joinPublicBoard", """{"playerType":2,"modeType":"classic","betAmount":500,"freeUndo":true}""");
        PassUntil(person, "gameStarted");
        person.Forget();
        person.Seat.Roll(1);
        person.Seat.Undo(2);
        person.Seat.Undo(3);
        // The refusal itself comes at once; undoError is awaited a little longer.
        World.Pass(1.1);
        // The one gem is still there: the free undo took nothing, and the next costs more than
        // that.
        Assert.Equal(("undoSuccess rollDiceError undoError", 1), (Names(person), person.Last("undoError")["diamonds"].Int));
    }

    /// <summary>
    /// From the start position a 4 moves no pawn, and three sixes in a row cannot be played either;
    /// the latter hold the turn for longer.
    /// </summary>
    [Theory]
    [InlineData(new[] { 4 }, 3)]
    [InlineData(new[] { 6, 6, 6 }, 4.5)]
    public void A_useless_roll_passes_the_turn_when_the_time_for_an_undo_is_over(int[] values, double seconds)
    {
        var people = Game();
        Array.ForEach(values, people[0].Seat.Roll);
        // Time is measured in steps of 0.1 s, which the tolerance has to cover.
        Assert.Equal(seconds, PassUntil(people[0], "turnPassed"), tolerance: 0.15);
        Assert.Equal((2, 0), (people[1].Last("turnPassed")["locationId"].Int, people[1].Last("turnPassed")["lastLocationId"].Int));
    }

    [Fact]
    public void Captures_are_reported_when_the_pawn_lands_and_a_booster_doubles_their_points()
    {
        var people = Game(mode: "arrow");
        World.Set(people[0].Account, Reward.XpBooster(TimeSpan.FromHours(1)));
        // In arrow mode the pawn that lands on 5 is carried on to 9, so one roll of 4 captures on
        // both squares.
        Arrange(people, 0, (0, 1), (Green + 1, 5), (Green + 2, 9));
        people[0].Seat.Roll(4);
        people[0].Seat.Move(0, 4);
        Assert.InRange(PassUntil(people[1], "pawnKilled"), 0.8, 1.3);
        World.Pass(5);
        // A capture earns another roll, so the turn is still due for one five seconds later.
        Assert.Equal(("pawnKilled pawnKilled", Due.Roll), (Names(people[0]), BoardOf(people[0]).Turn.Due));
        Assert.Equal([1, 2], people[1].All("pawnKilled").Select(report => report.NeedInt("killablePawnId")));
        World.Restart();
        // Eight points for two captures: two each, doubled by the booster.
        Assert.Equal((2, Xp + 8), (people[0].Account.Stats.PawnsKilled, people[0].Account.Xp));
    }

    [Fact]
    public void A_seat_whose_clock_runs_out_is_played_until_its_owner_takes_it_back()
    {
        var people = Game();
        people[1].Seat.PlayByItself();
        Assert.InRange(PassUntil(people[0], "diceRolled"), 10.5, 13.5);
        Assert.True(people[0].Last("diceRolled")["isAutoPlay"].Flag);
        people[0].Seat.Roll(1);
        people[0].Emit("movePawn");
        // Code 2 tells the client that the server is playing its seat; other refusals carry 0.
        Assert.Equal((2, 2), (people[0].Last("rollDiceError")["errorCode"].Int, people[0].Last("movePawnError")["errorCode"].Int));

        Assert.True(NextOwnTurn(people[0])["isAutoPlay"].Flag);
        people[0].Emit("updateAutoPlay", "");
        Assert.Single(people[0].All("autoPlayUpdated"));
        // This client has not offered to take a turn back, so the server still rolls in the
        // current turn. The player acts again from the next one.
        Assert.InRange(PassUntil(people[0], "diceRolled"), 0.5, 2);

        Assert.False(NextOwnTurn(people[0])["isAutoPlay"].Flag);
        // Twenty seconds in all are longer than the clock, but the six in the middle starts it
        // anew, so the server must not step in.
        World.Pass(10);
        people[0].Seat.Roll(6);
        World.Pass(10);
        Assert.Equal("", Names(people[0]));
    }

    [Fact]
    public void A_turn_in_which_the_server_has_not_rolled_yet_goes_back_to_a_client_that_can_take_it()
    {
        var people = Game();
        // With this offer on its line, the client is given the current turn again and need not
        // wait for the next.
        people[0] = people[0].On(LineKind.Main, "takesTurnBack=yes&");
        people[1].Seat.PlayByItself();
        PassUntil(people[0], "diceRolled");
        Assert.True(NextOwnTurn(people[0])["isAutoPlay"].Flag);

        people[0].Emit("updateAutoPlay", "");

        Assert.Equal("autoPlayUpdated turnPassed", Names(people[0]));
        Assert.False(people[0].Last("turnPassed")["isAutoPlay"].Flag);
        // Nearly the whole clock passes before the roll, so the turn must have come back with a
        // fresh one.
        World.Pass(10);
        people[0].Emit("rollDice", """{"locationId":0,"number":6,"undoCount":0}""");
        Assert.Equal([6], BoardOf(people[0]).Turn.Hand.ToArray());
    }

    /// <summary>
    /// Waits for the next turnPassed that names the person's seat; a turn already begun does not
    /// count. The record is emptied before and after, so later checks see only what follows. The
    /// opponent must play by itself, or the wait may reach its limit.
    /// </summary>
    Payload NextOwnTurn(ScriptedPlayer person)
    {
        person.Forget();
        PassUntil(() => person.All("turnPassed").Any(passed => passed["locationId"].Int == person.Seat.Number));
        var passed = person.Last("turnPassed");
        person.Forget();
        return passed;
    }

    [Theory]
    [InlineData(1, "showsBriskly=yes&", true)]
    [InlineData(1, "", false)]
    [InlineData(2, "showsBriskly=yes&", false)]
    public void Residents_are_brisk_only_for_somebody_alone_whose_client_keeps_up(int count, string offer, bool areBrisk)
    {
        ScriptedPlayer[] people = [.. People(count).Select(person => person.On(LineKind.Main, offer))];
        var board = World.Server.Boards.Open(new(Mode.Classic, Bet, 4));
        Array.ForEach(people, person => board.Seat(person.Account));
        board.FillWithResidents();
        board.Start();
        // Seat 3 gets the turn, so the first roll heard is a resident's.
        Arrange(people, seatOnTurn: 3);
        PassUntil(people[0], "diceRolled");

        // A missing key counts as not brisk.
        Assert.Equal(areBrisk, people[0].Last("diceRolled")["isBrisk"].Flag == true);
    }
}
