/*
 * Mixes mouse and keyboard at one board and checks what Space does after each mixture. Begin sets
 * up a position and clicks beside the board, so that the mouse was used last; Roll and Click then
 * play on with the mouse. Deeds holds the distractions by name, and both the theories and the long
 * game at the end draw on it. Space must roll at once, but with a pawn to move it first shows the
 * focus ring and moves with the next press.
 */
using Avalonia;
using Avalonia.Headless;
using Avalonia.Input;
using Rules;

namespace Game.Tests;

/// <summary>Space rolls whatever was clicked before, and moves a pawn only for somebody who moves pawns by keys.</summary>
public sealed class MouseAndKeysTests
{
    /// <summary>Beside the board, where nothing is.</summary>
    static readonly Point Nowhere = new(20, 168);

    /// <summary>
    /// The names serve as theory arguments and the actions run against the game under test. An
    /// entry added here takes part in both theories and in the whole game as well. Each action must
    /// leave the turn as it was, since the tests go on to roll or move.
    /// </summary>
    static readonly Dictionary<string, Action<Testgame>> Deeds = new()
    {
        ["an emoji"] = game => Click(game, "Emojis", "Laughing"),
        ["emojis closed by their key"] = game => Click(game, "Emojis", "Emojis"),
        ["a gift"] = game => Click(game, "Gifts", "Rose"),
        ["gifts closed beside them"] = game => Click(game, "Gifts", ""),
        ["a line that was sent"] = SendLine,
        ["a line that was begun"] = game =>
        {
            // The text ends in a blank and is never sent, so a Space that still went to the text
            // box would be swallowed there instead of rolling.
            Click(game, "Chat");
            game.TypeOn("gg ");
            game.ClickAt(Nowhere);
        },
        ["a question that Escape has closed"] = game =>
        {
            Click(game, "Leave the game");
            game.Press(PhysicalKey.Escape);
        },
        ["a question that was answered"] = game => Click(game, "Leave the game", "Stay"),
        ["the settings"] = game => Click(game, "Settings", "Music", "Close"),
    };

    public static TheoryData<string> Clicked => [.. Deeds.Keys];

    [AvaloniaTheory]
    [MemberData(nameof(Clicked))]
    public void Space_rolls_whatever_was_clicked_before(string what)
    {
        using var game = Begin(new(0), [[10]]);

        Deeds[what](game);
        game.Pass(.5);
        game.Press(PhysicalKey.Space);

        Assert.True(game.Board.ownDice.isRolling);
    }

    [AvaloniaTheory]
    [MemberData(nameof(Clicked))]
    public void Where_pawns_are_clicked_Space_at_most_shows_the_ring(string what)
    {
        // Two pawns can use the 3, so there is a real choice, and a Space meant for something else
        // would be a costly mistake.
        using var game = Begin(new(0), [[10, 20]]);
        Roll(game, 3);

        Deeds[what](game);
        game.Pass(.5);
        game.Press(PhysicalKey.Space);

        Assert.Equal((10, 20), (game.Board.position[0], game.Board.position[1]));
        Assert.True(FocusRing.IsOn(game.Table.pawn(0)));
    }

    [AvaloniaTheory]
    [InlineData(PhysicalKey.Space)]
    [InlineData(PhysicalKey.Enter)]
    public void Who_has_rolled_with_the_mouse_sees_the_ring_first_and_then_moves(PhysicalKey key)
    {
        using var game = Begin(new(0), [[10, 20]]);
        Roll(game, 3);

        game.Press(key);
        Assert.Equal((10, true), (game.Board.position[0], FocusRing.IsOn(game.Table.pawn(0))));
        game.Press(key);
        Assert.Equal(13, game.Board.position[0]);
    }

    [AvaloniaFact]
    public void A_blank_too_many_moves_nothing_for_somebody_who_clicks_on_pawns()
    {
        using var game = Begin(new(0), [[10, 20]]);
        // The 6 allows a second roll, so two presses roll and the third comes while the die is
        // still busy with the 3.
        game.NextRolls.Enqueue(6);
        game.NextRolls.Enqueue(3);
        game.Press(PhysicalKey.Space);
        game.PassUntil(() => game.Board.offered == Due.Roll);
        game.Press(PhysicalKey.Space);
        game.Press(PhysicalKey.Space);
        game.PassUntil(() => game.Board.offered == Due.Move);
        // A move is due now, but the mouse was used last and no ring was shown, so both pawns
        // stay.
        game.Press(PhysicalKey.Space);
        Assert.Equal((10, 20), (game.Board.position[0], game.Board.position[1]));

        game.ClickOn(game.Table.pawn(1));
        // Pawn 1 goes from 20 to 26 by mouse. The 3 is still open, and the two presses after this
        // must not spend it.
        game.ClickOn("Move 6");
        game.Press(PhysicalKey.Space);
        game.PassUntil(() => game.Board.offered == Due.Move);
        game.Press(PhysicalKey.Space);
        game.Pass(.5);

        Assert.Equal((10, 26), (game.Board.position[0], game.Board.position[1]));
    }

    [AvaloniaFact]
    public void Who_has_typed_and_rolled_a_six_with_the_mouse_rolls_on_at_once()
    {
        using var game = Begin(new(0), [[10]]);
        Click(game, "Chat");
        game.TypeOn("gg");
        game.NextRolls.Enqueue(6);
        // The die is clicked with a line half typed. After the 6, Space must roll again and not
        // add a blank to the line.
        game.ClickOn(game.Table.seat(0).die);
        game.PassUntil(() => game.Board.offered == Due.Roll);

        game.Press(PhysicalKey.Space);

        Assert.True(game.Board.ownDice.isRolling);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_click_on_the_die_takes_the_turn_back_from_auto_play(bool beginsBefore)
    {
        using var game = Begin(new(0), [[10]]);
        game.Names();
        var die = game.Table.seat(0).die;
        // The middle of the die in window coordinates, which the raw mouse events need. Press and
        // release use the same place.
        var place = die.TranslatePoint(new Rect(die.Bounds.Size).Center, game.Window)!.Value;
        // Either waits until the turn's clock is below one second, so that the button goes down
        // just before auto play begins, or until auto play is already on. In both cases the button
        // comes up during auto play, and that release must end it.
        game.PassUntil(() => beginsBefore ? game.Board.timer.totaltime < 1 : game.CanTap("Auto play"), 60);

        game.Act(() => game.Window.MouseDown(place, MouseButton.Left));
        game.PassUntil(() => game.CanTap("Auto play"));
        game.Act(() => game.Window.MouseUp(place, MouseButton.Left));

        Assert.False(game.CanTap("Auto play"));
        game.PassUntil(() => game.Board.offered == Due.Roll, 10);
    }

    [AvaloniaFact]
    public void A_click_beside_the_values_leads_back_to_their_pawn()
    {
        using var game = Begin(new(0), [[10, 20]]);
        // A 6 and a 3 are open together, so choosing a pawn opens a bubble with the values instead
        // of moving at once.
        Roll(game, 6);
        Roll(game, 3);
        // The first Space shows the ring on pawn 0, Tab takes it to pawn 1, and the next Space
        // opens the bubble there. After the click has closed it, the ring must come back on pawn 1
        // and not start again at pawn 0.
        game.Press(PhysicalKey.Space);
        game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        game.Press(PhysicalKey.Space);
        Assert.Equal(1, game.Table.bubblePawn);
        game.ClickAt(Nowhere);
        Assert.Null(game.Table.bubblePawn);

        game.Press(PhysicalKey.Space);

        Assert.True(FocusRing.IsOn(game.Table.pawn(1)));
    }

    /// <summary>With the mouse in use, a choice may take one more press: the one that shows the ring.</summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_whole_game_by_keys_or_by_mouse_and_keys_in_turns_loses_no_turn(bool usesMouse)
    {
        using var game = Testgame.OnBoard(Mode.Quick);
        string[] pastimes = [.. Deeds.Keys];
        int step = 0, idle = 0;
        // Step is called as part of the condition, so the game is played while time passes. The
        // wait ends when the game is over or when a press has had no effect once too often; the
        // next assertion tells the two apart.
        game.PassUntil(() => game.Board.isOver || !Step(), atMost: 3600);

        Assert.True(game.Board.isOver);
        // A diceRolled that the server sent for the own seat would mean that it rolled in the
        // player's place.
        Assert.DoesNotContain(game.World.Wire.Sent("diceRolled"), roll => roll["locationId"].Int == game.Board.ownSeat);

        // Plays at most one step and returns false when the game no longer reacts to Space. The
        // counter grows only with the mouse in use and something on offer, because the conditions
        // before it are checked first.
        bool Step()
        {
            // Every fifth step brings a distraction, the next in the list each time: step 5 takes
            // index 1, step 10 index 2, and step 45 is back at index 0 of the nine.
            if (usesMouse && game.Board.offered is not null && ++step % 5 == 0)
                Deeds[pastimes[step / 5 % pastimes.Length]](game);
            // Read again because the distraction has let time pass.
            if (game.Board.offered is not { } due)
                return true;
            if (usesMouse && step % 3 == 0)
            {
                idle = 0;
                return game.PlayStep();
            }

            // Taken before the press, since a move shows only by comparison: either the bubble or
            // the squares must differ afterwards.
            var (bubble, squares) = (game.Table.bubblePawn, game.Board.gameboardState());
            game.Press(PhysicalKey.Space);
            bool didSomething = due == Due.Roll ? game.Board.ownDice.isRolling
                : game.Table.bubblePawn != bubble || !game.Board.gameboardState().SequenceEqual(squares);
            idle = didSomething ? 0 : idle + 1;
            // Keys alone allow no press without effect. With the mouse one is allowed, the one
            // that shows the ring, but not two in a row.
            return idle <= (usesMouse ? 1 : 0);
        }
    }

    /// <summary>
    /// The click touches nothing, but makes the mouse the device used last, which decides whether
    /// Space shows the ring first.
    /// </summary>
    static Testgame Begin(Turn turn, int[][] pawns)
    {
        var game = Testgame.OnBoard().Arrange(turn, pawns);
        game.ClickAt(Nowhere);
        return game;
    }

    /// <summary>
    /// Waits for the own roll, so it can be called again after a 6. The value must be queued before
    /// the click, and the method returns once the die lies still.
    /// </summary>
    static void Roll(Testgame game, int value)
    {
        game.PassUntil(() => game.Board.offered == Due.Roll);
        game.NextRolls.Enqueue(value);
        game.ClickOn(game.Table.seat(0).die);
        game.PassUntil(() => !game.Board.ownDice.isRolling);
    }

    /// <summary>
    /// Clicks the named controls in order; an empty name stands for a click beside everything. The
    /// half second after each lets a panel open or close before the next click.
    /// </summary>
    static void Click(Testgame game, params string[] names)
    {
        foreach (string name in names)
        {
            if (name == "")
                game.ClickAt(Nowhere);
            else
                game.ClickOn(name);
            game.Pass(.5);
        }
    }

    static void SendLine(Testgame game)
    {
        Click(game, "Chat");
        game.TypeOn("gg");
        game.Press(PhysicalKey.Enter);
        game.ClickAt(Nowhere);
    }
}
