/*
 * Checks the rolling of the die, the collecting of sixes and the undo, including refusals and
 * broken lines. Most of the setups place server and client with Arrange, queue or roll a chosen
 * value and compare the client's hand, lit pawns and gems with those of the server. Some tests
 * make the two sides disagree on purpose, by setting only one wallet or by dropping a message, and
 * then check that the client ends up with the server's view.
 */
using Rules;
using Server;

namespace Game.Tests;

public class DiceTests : BoardTests
{
    /// <summary>
    /// The waits overlap instead of adding up: an acknowledgement after 2 seconds shows the value
    /// at about 2, not at 2.4. A six on the ruby skin takes longer because of its effect.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, 4, null, .4)]
    [InlineData(2, 4, null, 2)]
    [InlineData(0, 6, "ruby", 1.7)]
    public void A_value_is_shown_after_its_acknowledgement_its_roll_and_its_effect(double ackDelay, int value, string? skin, double seconds)
    {
        using var game = Testgame.OnBoard();
        Die(game).skin = skin;
        game.World.Wire.DelayAcks("rollDice", ackDelay);
        game.NextRolls.Enqueue(value);

        game.Click(Die(game));
        // The second click comes while the first roll is under way and must be ignored; Single
        // below would fail on a second rollDice.
        game.Click(Die(game));

        Assert.Null(game.Board.timer.seat);
        Assert.InRange(game.PassUntil(() => Die(game).value == value) + .1, seconds - .05, seconds + .2);
        Assert.Equal($$"""{"locationId":0,"number":{{value}},"undoCount":0}""", game.World.Wire.Received("rollDice").Single().Json);
    }

    /// <summary>
    /// Pawn 0 stands on 55, two squares before home on 57, and the others wait in their base, which
    /// only a six opens. So 6, 6, 3 offers pawns 1 to 3, a 2 offers pawn 0, a 3 offers none, and a
    /// third six forfeits the moves.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(new[] { 6, 6, 3 }, new[] { 1, 2, 3 })]
    [InlineData(new[] { 2 }, new[] { 0 })]
    [InlineData(new[] { 3 }, new int[0])]
    [InlineData(new[] { 6, 6, 6 }, new int[0])]
    public void Sixes_are_collected_and_only_then_the_pawns_that_can_move_are_offered(int[] rolls, int[] offered)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[55]]);
        foreach (int value in rolls)
        {
            // No pawn may be lit before the next roll, since a six asks for another roll first.
            Assert.Empty(LitPawns(game));
            game.Roll(value);
        }

        Assert.Equal(rolls, game.Board.playerdicenumbers.ToArray());
        Assert.Equal(offered, LitPawns(game));
        Assert.False(Die(game).canRoll);
        // The timer runs for the own seat only if there is a pawn to move.
        Assert.Equal(offered.Length > 0, game.Board.timer.seat == 0);
    }

    [AvaloniaFact]
    public void The_free_six_is_on_the_dice_and_is_spent_by_the_first_roll()
    {
        using var game = Testgame.AtHome().SitDown(extras: new Extras(FreeSix: true));
        Assert.True(Die(game).restsOnSix);

        // The roll asks for a 2, but the free six takes its place and is used up by it.
        game.Roll(2);
        game.Pass(.1);

        Assert.Equal(6, Die(game).value);
        Assert.False(Die(game).restsOnSix);
    }

    [AvaloniaFact]
    public void Two_undos_cost_two_and_four_gems_bring_new_values_and_then_no_third_is_offered()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        int gems = Wallet.diamonds;
        game.Roll(3);
        List<int> values = [3];

        for (int undos = 0; undos < 2; undos++)
        {
            game.Click(game.Table.bar.undoKey);
            Assert.Empty(LitPawns(game));
            game.PassUntil(() => !game.Board.ownDice.isRolling);
            values.Add(Die(game).value);
        }

        // All three values must differ and none may be a six, so an undo neither repeats an
        // earlier value nor yields an extra roll.
        Assert.Equal(3, values.Distinct().Count(value => value < 6));
        Assert.False(CanUndo(game));
        // The first undo costs 2 gems and the second 4, together 6 on both sides.
        Assert.Equal([gems - 6, gems - 6], [Wallet.diamonds, game.Account.Diamonds]);
        Assert.Equal(game.ServerBoard.Turn, game.Board.turn);
        Assert.Equal([2, 1, 1], [Logged(game, "undo_clicked"), Logged(game, "gems_2_spent_on_undo"), Logged(game, "gems_4_spent_on_undo")]);
    }

    [AvaloniaFact]
    public void The_undo_is_offered_for_two_seconds_and_saves_a_turn_from_its_third_six()
    {
        using var game = Testgame.OnBoard();
        game.Roll(6);
        Assert.InRange(game.PassUntil(() => !CanUndo(game)), 1.9, 2.1);
        game.Roll(6);
        game.Roll(6);

        // The undo replaces only the third six. The two earlier ones stay in hand and can bring
        // out any of the four pawns.
        game.Click(game.Table.bar.undoKey);
        game.PassUntil(() => game.Board.offered == Due.Move);

        Assert.Equal(game.ServerBoard.Turn, game.Board.turn);
        Assert.Equal(4, LitPawns(game).Length);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_gems_the_undo_is_taken_only_if_it_is_free(bool isFree)
    {
        using var game = Testgame.AtHome().SitDown(extras: new Extras(FreeUndo: isFree));
        Wallet.diamonds = 0;
        // The server's account is emptied as well as the client's wallet, so neither side has gems
        // to pay with.
        game.World.Set(game.Account, Server.Reward.Diamonds(0));
        int lacking = 0;
        game.Board.gemsLacking += () => lacking++;
        game.Roll(3);

        game.Click(game.Table.bar.undoKey);
        game.Pass(1.2);

        // An accepted undo reaches the server as a second rollDice; a refused one stops at the
        // client and raises gemsLacking.
        Assert.Equal(isFree ? 2 : 1, game.World.Wire.Received("rollDice").Count);
        Assert.Equal(isFree ? 0 : 1, lacking);
        Assert.Equal([0, 0], [Wallet.diamonds, State.board.undoCounterInGame]);
    }

    [AvaloniaTheory]
    [InlineData(null, 0)]
    [InlineData("rollDiceError", 0)]
    [InlineData("undoError", 50)]
    public void A_refused_undo_brings_the_six_back_and_the_gems_at_most_once(string? lost, int gemsAfterwards)
    {
        using var game = Testgame.OnBoard();
        // The client believes in 50 gems while the server knows of none, so the client offers to
        // pay and the server refuses.
        Wallet.diamonds = 50;
        game.World.Set(game.Account, Server.Reward.Diamonds(0));
        game.World.Wire.Drop(lost ?? "nothing");
        game.Roll(6);

        game.Click(game.Table.bar.undoKey);
        game.Pass(3);

        // With undoError the client ends on the server's 0. If that message is lost, the price
        // comes back once and it stays at 50, never above.
        Assert.Equal([gemsAfterwards, 0], [Wallet.diamonds, State.board.undoCounterInGame]);
        Assert.Equal([6, 1], [Die(game).value, game.Board.totalsixallowed]);
        Assert.True(Die(game).canRoll);
    }

    [AvaloniaTheory]
    [InlineData(Way.ToServer, "rollDice", 0)]
    [InlineData(Way.ToClient, "undoSuccess", 2)]
    public void An_undo_on_a_line_that_breaks_costs_what_the_server_has_taken(Way way, string name, int price)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        int gems = Wallet.diamonds;
        game.Roll(3);
        // Armed after the first roll, so that it strikes the undo. Cut on the way to the server,
        // nothing was taken; cut on the way back, the server has already charged 2 gems and the
        // client has to follow.
        game.World.Wire.CutAt(name, way);

        game.Click(game.Table.bar.undoKey);
        game.PassUntil(() => game.Board.offered == Due.Move, 4);

        Assert.Equal([gems - price, gems - price], [Wallet.diamonds, game.Account.Diamonds]);
        Assert.Equal(game.ServerBoard.Turn.Hand, game.Board.playerdicenumbers);
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(.2)]
    public void A_refused_six_is_never_counted_whichever_answer_comes_first(double refusalDelay)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        // Dropping this message hides the next Arrange from the client: it still expects a roll
        // while the server already holds a 3 and waits for a move.
        game.World.Wire.Drop("boardStateLiteSent");
        game.Arrange(MoveDue(0, 3), [[5]]);
        game.World.Wire.Reorder("rollDiceError", refusalDelay);
        Die(game).skin = "ruby";

        game.Roll(6);
        // Long enough for the ruby six's effect to end, had it been shown.
        game.Pass(2.5);

        Assert.Equal([3], game.Board.playerdicenumbers.ToArray());
        Assert.Equal(3, Die(game).value);
        Assert.Equal([0], LitPawns(game));
        Assert.False(CanUndo(game));
    }
}
