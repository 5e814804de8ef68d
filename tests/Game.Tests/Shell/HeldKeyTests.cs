/*
 * Checks that the repeats of a held key count as one press, except where repeating is wanted. Hold
 * imitates the desktop by sending a row of presses with a single release at the end, and TabTo
 * first moves the focus to the control in question. The tests then count what reached the server
 * or which events were raised, and look at which page is open.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;
using Rules;

namespace Game.Tests;

/// <summary>A desktop repeats the press of a key that is held, and tells of its release only at the end.</summary>
public sealed class HeldKeyTests
{
    /// <summary>
    /// Hold spreads this many presses over its time: one every 0.05 seconds by default, one every
    /// 0.2 seconds when it lasts four.
    /// </summary>
    const int Repeats = 20;

    [AvaloniaTheory]
    [InlineData(PhysicalKey.Enter, false)]
    [InlineData(PhysicalKey.Space, false)]
    [InlineData(PhysicalKey.Enter, true)]
    public void A_held_key_opens_one_page_and_starts_no_game(PhysicalKey key, bool isShiftTapped)
    {
        using var game = Testgame.AtHome();
        game.Names();
        TabTo(game, "2 Players");

        // The key goes down, Shift is tapped, and Hold carries on with no release of the key in
        // between. Another key's release must not turn the following repeats into new presses.
        if (isShiftTapped)
        {
            game.Window.KeyPressQwerty(key, RawInputModifiers.None);
            game.Window.KeyPressQwerty(PhysicalKey.ShiftLeft, RawInputModifiers.None);
            game.Window.KeyReleaseQwerty(PhysicalKey.ShiftLeft, RawInputModifiers.None);
        }

        Hold(game, key);
        game.Pass(1);

        Assert.True(game.CanTap("Start"));
        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));
        // The key has been released by now, so this press is a new one and may start the game.
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => game.World.Wire.Received("joinPublicBoard").Count == 1);
    }

    [AvaloniaFact]
    public void A_held_Escape_closes_one_page()
    {
        using var game = Testgame.AtHome();
        // Opens two pages on top of each other, so that one hold too effective would close both
        // and lose "Start".
        game.TapEach("4 Players", "Rules");

        Hold(game, PhysicalKey.Escape);
        game.Pass(1);
        Assert.True(game.CanTap("Start"));

        // Puts the focus on a key of a stepper, where holding does repeat, to show that Escape
        // still closes a single page from there.
        TabTo(game, "Raise the bet");
        Hold(game, PhysicalKey.Escape);
        game.Pass(1);
        Assert.True(game.CanTap("4 Players"));
    }

    [AvaloniaTheory]
    [InlineData(PhysicalKey.Enter)]
    [InlineData(PhysicalKey.Space)]
    public void After_a_six_a_held_key_does_not_roll_again(PhysicalKey key)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[Squares.FirstNest, 10]]);
        // A six earns another roll, which is just what the remaining repeats could trigger by
        // mistake.
        game.NextRolls.Enqueue(6);
        game.Names();

        Hold(game, key, seconds: 4);

        Assert.Equal((Due.Roll, 10), (game.Board.offered, game.Board.position[1]));
        Assert.Single(game.World.Wire.Received("rollDice"));
    }

    [AvaloniaFact]
    public void What_is_held_goes_on_only_in_the_field_or_at_the_value_where_it_went_down()
    {
        using var game = new Testgame();
        int sent = 0, steps = 0, bought = 0;
        var line = new Field();
        var value = new Stepper();
        var buy = new Kit.Key { Content = "Buy" };
        line.Submitted += (_, _) => sent++;
        value.Raised += (_, _) => steps++;
        buy.Click += (_, _) => bought++;
        KitScenes.Show(game, new StackPanel { Children = { line, value, buy } });

        line.Focus();
        Hold(game, PhysicalKey.Enter);
        value.GetVisualDescendants().OfType<Kit.Key>().Last().Focus(NavigationMethod.Tab);
        Hold(game, PhysicalKey.Enter);
        buy.Focus(NavigationMethod.Tab);
        Hold(game, PhysicalKey.Enter);
        Hold(game, PhysicalKey.Space);

        // The field submits once, the stepper steps with all 20 presses, and the button is clicked
        // once for Enter and once for Space.
        Assert.Equal((1, Repeats, 2), (sent, steps, bought));
    }

    [AvaloniaFact]
    public void A_key_that_went_up_in_another_window_is_pressed_anew()
    {
        // The window is hidden before it hears of a release. The second press must not be taken
        // for a repeat of the first, so two answers are expected.
        using var game = new Testgame();
        int answers = 0;
        KitScenes.Show(game, new Kit.Key { Classes = { "main" } }).Click += (_, _) => answers++;

        game.Window.KeyPressQwerty(PhysicalKey.Enter, RawInputModifiers.None);
        game.Window.Hide();
        game.Names();
        game.Window.KeyPressQwerty(PhysicalKey.Enter, RawInputModifiers.None);

        Assert.Equal(2, answers);
    }

    /// <summary>
    /// Presses Tab until the wanted name has the focus. The name must be within reach of Tab, since
    /// nothing else ends the loop.
    /// </summary>
    static void TabTo(Testgame game, string name)
    {
        while (game.FocusedName() != name)
            game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
    }

    static void Hold(Testgame game, PhysicalKey key, double seconds = 1)
    {
        for (int press = 0; press < Repeats; press++)
        {
            game.Window.KeyPressQwerty(key, RawInputModifiers.None);
            game.Pass(seconds / Repeats);
        }

        game.Window.KeyReleaseQwerty(key, RawInputModifiers.None);
    }
}
