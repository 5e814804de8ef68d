/*
 * Checks what a blind player hears. Some tests read ScreenReader.Said, the utterances in their
 * order, after Pass has let enough time go by; others ask the automation peers for names, without
 * waiting for speech. Names is called after a page or cover has changed, as a reader would go
 * through it. The helpers Twins and LeadsToKey walk the tree of peers to find panels that a reader
 * couldn't tell apart.
 */
using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Threading;
using Avalonia.VisualTree;

namespace Game.Tests;

public sealed class SpokenPageTests
{
    /// <summary>During a short wait a reader also keeps its place on the page, though nothing there can be used.</summary>
    [AvaloniaFact]
    public void A_short_wait_is_not_read_out_and_a_long_one_is_with_its_trouble()
    {
        using var game = Testgame.AtHome();
        Assert.True(game.CanTap("2 Players"));
        var cover = new Cover { Text = "Connecting" };
        game.Window.layers.Show(cover, Level.Cover);
        game.Names();
        game.Pass(1);
        // Under a cover that has just come, the page is still there for the reader but nothing on
        // it can be tapped.
        Assert.True(game.Sees("2 Players") && !game.CanTap("2 Players"));
        game.Window.layers.Hide(cover);
        // Waits on after the cover has gone, to show that no late announcement follows.
        game.Pass(3);
        Assert.DoesNotContain("Connecting", game.ScreenReader.Said);

        game.Window.layers.Show(cover, Level.Cover);
        game.Names();
        game.Pass(3);
        // The same cover after a longer time takes the page away from the reader as well.
        Assert.False(game.Sees("2 Players"));
        // A cover that is already up must also announce a change of its text, after the first text
        // and as an utterance of its own.
        cover.Text = "The server can't be reached";
        game.Pass(3);
        Assert.Equal(["Connecting", "The server can't be reached"], game.ScreenReader.Said.TakeLast(2));
    }

    [AvaloniaFact]
    public void The_first_page_says_by_itself_what_it_is_and_what_Enter_does()
    {
        using var game = Testgame.Launched();
        game.Names();
        Dispatcher.UIThread.RunJobs();
        // The peer itself isn't used: making it is what happens when a screen reader asks for the
        // window.
        ControlAutomationPeer.CreatePeerForElement(game.Window);
        game.Pass(1);
        Assert.Equal(["Zozi Nuzo. Press Enter to play as guest"], game.ScreenReader.Said);

        // A wait this short must leave no trace: the list at the end holds the greeting once and
        // then "Home", so neither the cover nor a second greeting was heard.
        var shortWait = new Cover();
        game.Window.layers.Show(shortWait, Level.Cover);
        game.Pass(.5);
        game.Window.layers.Hide(shortWait);
        game.Pass(5);
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => game.CanTap("2 Players"));
        game.Pass(1);
        Assert.Equal(["Zozi Nuzo. Press Enter to play as guest", "Home"], game.ScreenReader.Said);
    }

    [AvaloniaTheory]
    [InlineData("gifts-sign-up", "Enter: Collect")]
    [InlineData("settings-delete", "Enter: Keep it")]
    public void A_panel_says_what_Enter_does_there(string scene, string expected)
    {
        using var game = Gallery.Open(scene, Language.english);
        Assert.EndsWith(expected, ControlAutomationPeer.CreatePeerForElement(game.Window.layers.Top!).GetName());
    }

    /// <summary>The card is seen for a moment more, and the screen reader begins with it anew when the ad has gone.</summary>
    [AvaloniaFact]
    public void A_gift_that_was_doubled_does_not_say_that_Enter_doubles_it()
    {
        using var game = Gallery.Open("gifts-sign-up", Language.english);
        // Doubling turns the 25K coins of this gift into 50K. The card is read while still open,
        // when its key no longer offers anything.
        game.TapForAd("Double");
        string card = ControlAutomationPeer.CreatePeerForElement(game.Window.layers.Top!).GetName();
        Assert.Contains("Coins. 50K", card);
        Assert.DoesNotContain("Enter", card);
    }

    [AvaloniaFact]
    public void Who_has_closed_the_last_panel_hears_which_page_that_was_on()
    {
        using var game = Testgame.AtHome();
        game.SetUp().Pass(1);
        // Drops what was said while the page and the panel opened, so the exact list below holds
        // only what closing has caused.
        game.ScreenReader.Said.Clear();

        game.Press(PhysicalKey.Escape);
        game.Pass(3);

        Assert.Equal(["Home"], game.ScreenReader.Said);
    }

    [AvaloniaFact]
    public void The_tab_to_which_a_page_has_led_is_read_out()
    {
        using var game = Testgame.AtHome();
        game.SetUp().Tap("Buy coins");
        game.Pass(2);
        Assert.Equal("Shop", game.ScreenReader.Said[^1]);
    }

    [AvaloniaTheory]
    [InlineData("gifts-level")]
    [InlineData("gifts-chest-item")]
    [InlineData("ads-mystery-open")]
    public void What_was_won_is_read_out_as_it_comes_to_light(string scene)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.Pass(8);
        // Any kind of reward will do, as long as an utterance starts with its name and a colon;
        // the amount is left open.
        Assert.Contains(game.ScreenReader.Said, said => Rewardkind.table.Values.Any(kind => said.StartsWith($"{kind.name}: ")));
    }

    [AvaloniaTheory]
    [InlineData("gifts-home-waiting", "Buy coins. 25K")]
    [InlineData("login", "Continue with Apple. Coins: 25K. Gems: 50")]
    [InlineData("gifts-welcome-back", "Watch a video for 500 Coins. Starts an ad")]
    [InlineData("clubs-store", "Royal Hall, 450 gems")]
    [InlineData("clubs-store-cards", "Moonlight, selected")]
    [InlineData("profile-own", "Coins 125K")]
    [InlineData("profile-other", "Coins 756.75K")]
    [InlineData("cash-given-back", "Coins 130K")]
    [InlineData("ranks-billionaire", "899K. Coins")]
    [InlineData("cash-leave", "Leave the programme? ")]
    public void A_figure_says_what_it_counts_and_a_mere_ornament_is_not_heard(string scene, string expected)
    {
        using var game = Gallery.Open(scene, Language.english);
        // Names are joined by spaces, so an expected text may run over several of them. The space
        // at the end of "Leave the programme? " rules out a full stop after the question mark.
        Assert.Contains(expected, string.Join(' ', game.Names()));
    }

    /// <summary>Readers know a panel that they have left by its type, name, place and size. Where two agree, they begin anew with the window's name.</summary>
    [AvaloniaTheory]
    [InlineData("play-choice")]
    [InlineData("home-notifications")]
    public void No_two_panels_between_which_the_keyboard_moves_look_the_same_to_a_screen_reader(string scene)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.Names();
        // Twins returns the owners that look alike, so a failure shows which controls they are.
        Assert.Empty(Twins(ControlAutomationPeer.CreatePeerForElement(game.Window.layers)));
    }

    [AvaloniaTheory]
    [InlineData("gifts-home-waiting", "Free Video Credit")]
    [InlineData("profile-own", "ID: 799967")]
    public void The_ring_of_the_keyboard_crosses_no_word(string scene, string words)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.Names();
        var word = game.Window.GetVisualDescendants().OfType<TextBlock>().Single(text => text.Text == words && text.IsEffectivelyVisible);
        var key = word.FindAncestorOfType<Kit.Key>()!;
        // Maps the word from its own coordinates into those of the key, in which the ring's area
        // is compared. The rectangle starts at 0,0, because the position in Bounds is relative to
        // the parent.
        var place = new Rect(word.Bounds.Size).TransformToAABB(word.TransformToVisual(key)!.Value);
        const double Pen = 3;
        // Taking the pen's width off all sides leaves the inside of the ring: an area from 0 to
        // 100 keeps 3 to 97, and the word must lie wholly in that.
        Assert.True(FocusRing.AreaOf(key).Deflate(Pen).Contains(place));
    }

    /// <summary>
    /// Compares visible siblings by type, name and rectangle, and reports a group of two or more as
    /// one line. Only those that lead to a key are compared, but the search goes down into all
    /// visible children. Panels under different parents aren't compared with each other.
    /// </summary>
    static IEnumerable<string> Twins(AutomationPeer parent)
    {
        var children = parent.GetChildren().OfType<ControlAutomationPeer>().Where(child => child.Owner.IsEffectivelyVisible).ToList();
        return children.Where(LeadsToKey)
            .GroupBy(child => (child.GetAutomationControlType(), child.GetName(), child.GetBoundingRectangle()))
            .Where(alike => alike.Count() > 1)
            .Select(alike => string.Join(" = ", alike.Select(child => child.Owner)))
            .Concat(children.SelectMany(Twins));
    }

    /// <summary>
    /// True for a peer that can take the focus itself or has such a one at any depth below it; a
    /// panel without any is never entered by the keyboard.
    /// </summary>
    static bool LeadsToKey(AutomationPeer peer) => peer.IsKeyboardFocusable() || peer.GetChildren().Any(LeadsToKey);
}
