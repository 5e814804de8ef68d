/*
 * Drives dialogs by the keyboard alone and checks where the focus lands and what a screen reader
 * would read. Focused turns the focused control into its automation name, and TabTo presses Tab
 * until that name fits, so the tests find keys as a blind player would. The last test asks the
 * topmost layer's peer for its name before and after the keyboard moves.
 */
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;

namespace Game.Tests;

public sealed class DialogTests
{
    [AvaloniaFact]
    public void The_keyboard_comes_back_to_the_key_that_has_opened_a_dialog()
    {
        using var game = Testgame.AtHome();
        game.Names();
        foreach (string name in (string[])["4 Players", "Rules"])
        {
            // The second round tabs on with the first dialog still open, so "Rules" is opened on
            // top of it and two dialogs are stacked.
            TabTo(game, name);
            game.Window.KeyPressQwerty(PhysicalKey.Enter, RawInputModifiers.None);
            game.Pass(.5);
        }

        // Dialogs close in the reverse order of opening: the first Escape must lead back to
        // "Rules", the second to "4 Players".
        foreach (string name in (string[])["Rules", "4 Players"])
        {
            game.Press(PhysicalKey.Escape);
            game.PassUntil(() => Focused(game) == name);
            Assert.Equal(name, Focused(game));
        }
    }

    /// <summary>The list is built anew meanwhile, since the letters have been read.</summary>
    [AvaloniaFact]
    public void A_blind_player_reads_the_letters_of_the_game_and_comes_back_to_their_row()
    {
        using var game = Testgame.AtHome();
        game.ReceiveFromSystem("The tea is ready");
        game.Pass(2);
        game.TapEach("Social");
        game.Names();
        TabTo(game, "System");
        game.Press(PhysicalKey.Enter);
        game.Await("Delete the messages");
        TabTo(game, "The tea is ready");

        game.Press(PhysicalKey.Escape);
        game.Pass(2);
        Assert.StartsWith("System", Focused(game));
    }

    /// <summary>
    /// Presses nothing if the key already has the focus. No focus counts as not there yet, and
    /// after 40 tabs in vain the assertion fails instead of the loop running on. A prefix is
    /// enough, since a name may go on with more details.
    /// </summary>
    static void TabTo(Testgame game, string name)
    {
        for (int tabs = 0; tabs < 40 && Focused(game)?.StartsWith(name) != true; tabs++)
            game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        Assert.StartsWith(name, Focused(game));
    }

    /// <summary>
    /// A Layers.Sheet that holds the focus itself counts as no focus, so it gives null just as when
    /// nothing is focused.
    /// </summary>
    static string? Focused(Testgame game) => game.Window.FocusManager.GetFocusedElement() is Control control and not Layers.Sheet
        ? ControlAutomationPeer.CreatePeerForElement(control).GetName()
        : null;

    /// <summary>
    /// The rest begins with a full stop only where the title has no mark of its own: "Language" is
    /// followed by ". Enter", but "New here?" by " Learn".
    /// </summary>
    [AvaloniaTheory]
    [InlineData("gifts-sign-up", "Welcome gift", ". Welcome! This is for you. Coins. 25K. Gems. 50. Enter: Collect")]
    [InlineData("ads-leave", "Do you want to close Zozi Nuzo?", " Ad. Wear the crown. 5. Shop. Enter: Stay")]
    [InlineData("tutorial-0-offer", "New here?", " Learn the game by playing it. It takes two minutes. Enter: Show me")]
    [InlineData("settings-language", "Language", ". Enter: Confirm")]
    [InlineData("profile-own", "My profile", ". Level 24. Coins: 125K. Gems: 150. Games played: 1491. Games won: 566")]
    public void A_screen_reader_says_a_whole_dialog_once_and_ends_with_what_Enter_does(string scene, string title, string rest)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.Names();
        var dialog = ControlAutomationPeer.CreatePeerForElement(game.Window.layers.Top!);
        Assert.Equal(title + rest, dialog.GetName());

        // Once the keyboard moves on inside the dialog, the same peer shrinks to its title, so the
        // whole text isn't read again.
        game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        Assert.Equal(title, dialog.GetName());
    }
}
