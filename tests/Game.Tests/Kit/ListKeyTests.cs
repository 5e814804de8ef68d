/*
 * Tests how the keyboard moves through Rows, a list that builds its rows through a callback as
 * they are needed, and through the pages that hold such lists. A test shows rows in a window of
 * its own or opens a scene from the Gallery, calls Names before it uses the keyboard, focuses a
 * key and then presses others. Where the keyboard has got to is read from the window's
 * FocusManager, mostly as the content of the focused key. The rows are numbered in their text, so
 * the expected values are plain row numbers.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Game.Tests;

public sealed class ListKeyTests
{
    /// <summary>
    /// Sixty rows of 60 are 3600 high in one column, twelve times the 300 of the list, so most must
    /// be scrolled to. It also divides by 3, so a grid of three columns has no broken last line.
    /// </summary>
    const int Count = 60;

    /// <summary>
    /// Tab goes back by the same key with Shift, the arrows by the opposite key without it. In
    /// three columns the arrows must stay in the first one.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(PhysicalKey.ArrowDown, PhysicalKey.ArrowUp, RawInputModifiers.None, 1)]
    [InlineData(PhysicalKey.ArrowDown, PhysicalKey.ArrowUp, RawInputModifiers.None, 3)]
    [InlineData(PhysicalKey.Tab, PhysicalKey.Tab, RawInputModifiers.Shift, 1)]
    public void The_keyboard_reaches_every_row_and_comes_back(PhysicalKey on, PhysicalKey back, RawInputModifiers withBack, int columns)
    {
        using var game = new Testgame();
        var rows = new Rows { Columns = columns, Height = 300 };
        var (before, after) = (new Kit.Key { Content = "Before" }, new Kit.Key { Content = "After" });
        KitScenes.Show(game, new StackPanel { Children = { before, rows, after } });
        rows.Show(Enumerable.Range(0, Count), number => new Kit.Key { Content = $"Row {number}", Height = 60 });
        game.Names();

        before.Focus(NavigationMethod.Tab);
        Press(PhysicalKey.Tab);
        List<string> reached = [Focused()];
        // Row 0 was reached by Tab already, so the count starts at the second line. One column
        // takes 59 presses; three columns take 19, for rows 3, 6 and so on to 57.
        for (int line = columns; line < Count; line += columns)
        {
            Press(on);
            reached.Add(Focused());
        }

        Assert.Equal(Enumerable.Range(0, Count).Where(number => number % columns == 0).Select(number => $"Row {number}"), reached);
        for (int line = columns; line < Count; line += columns)
            Press(back, withBack);
        Assert.Equal("Row 0", Focused());

        // Coming from below, the keyboard must enter at the last row, 59, not at the one it left
        // before, and even in three columns. One Tab then leaves the list again. The end is
        // scrolled to first so that this row is there to be reached.
        rows.ScrollToEnd();
        game.Names();
        after.Focus(NavigationMethod.Tab);
        Press(PhysicalKey.Tab, RawInputModifiers.Shift);
        Assert.Equal($"Row {Count - 1}", Focused());
        Press(PhysicalKey.Tab);
        Assert.Equal("After", Focused());

        void Press(PhysicalKey key, RawInputModifiers with = RawInputModifiers.None) => game.Window.KeyPressQwerty(key, with);

        string Focused() => $"{(game.Window.FocusManager.GetFocusedElement() as Kit.Key)?.Content}";
    }

    /// <summary>
    /// Starting at 0 going down or at 40 going up, twenty steps stay within the 60 rows and end at
    /// row 20 in both cases.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(PhysicalKey.ArrowDown, 0, 20)]
    [InlineData(PhysicalKey.ArrowUp, 40, 20)]
    public void The_keyboard_goes_on_without_taking_away_the_rows_that_a_screen_reader_knows(PhysicalKey on, int from, int steps)
    {
        using var game = new Testgame();
        var rows = new Rows { Height = 300 };
        KitScenes.Show(game, rows);
        int built = 0;
        rows.Show(Enumerable.Range(0, Count), number =>
        {
            built++;
            return new Kit.Key { Content = $"Row {number}", Height = 60 };
        });
        // The row must have been built before it can be found below: Single throws if there is
        // none.
        rows.ScrollTo(from);
        game.Names();
        rows.GetVisualDescendants().OfType<Kit.Key>().Single(key => key.Content is string name && name == $"Row {from}").Focus(NavigationMethod.Tab);

        // Forgets the rows built for the first view, so that only those built by the steps are
        // counted.
        built = 0;
        for (int step = 0; step < steps; step++)
            game.Window.KeyPressQwerty(on, RawInputModifiers.None);
        // At most one new row a step means that the list adds rows and doesn't build its view
        // anew. At least one proves that the keyboard has left the rows that were there at first.
        Assert.InRange(built, 1, steps);
    }

    /// <summary>The heights differ, and the list only guesses at those of the rows that it has not built.</summary>
    [AvaloniaTheory]
    [InlineData(1, "5 10 11 6 2999 2996 2999 0")]
    [InlineData(3, "15 30 33 18 2997 2988 2997 0")]
    public void Page_keys_go_through_a_long_list_and_take_the_keyboard_along(int columns, string expected)
    {
        using var game = new Testgame();
        var rows = new Rows { Columns = columns, Height = 300 };
        KitScenes.Show(game, rows);
        rows.Show(Enumerable.Range(0, 3000), number => new Kit.Key { Content = $"{number}", Height = number < 100 ? 50 : 50 + number % 5 * 10 });
        game.Names();
        rows.GetVisualDescendants().OfType<Kit.Key>().First().Focus(NavigationMethod.Tab);

        var reached = new List<string?>();
        foreach (var key in (PhysicalKey[])
            [PhysicalKey.PageDown, PhysicalKey.PageDown, PhysicalKey.ArrowDown, PhysicalKey.PageUp, PhysicalKey.End, PhysicalKey.PageUp, PhysicalKey.PageDown, PhysicalKey.Home])
        {
            game.Window.KeyPressQwerty(key, RawInputModifiers.None);
            reached.Add(game.FocusedName());
        }

        Assert.Equal(expected, string.Join(' ', reached));
    }

    [AvaloniaFact]
    public void Among_rows_without_keys_the_keyboard_stays_at_the_last_one_that_had_some()
    {
        using var game = new Testgame();
        var rows = new Rows { Height = 300 };
        KitScenes.Show(game, rows);
        // Rows 0, 20 and 40 have a key; the others are borders, which can't take the focus.
        rows.Show(Enumerable.Range(0, Count), number => number % 20 == 0 ? new Kit.Key { Content = $"{number}", Height = 60 } : new Border { Height = 60 });
        game.Names();
        rows.GetVisualDescendants().OfType<Kit.Key>().First().Focus(NavigationMethod.Tab);

        game.Window.KeyPressQwerty(PhysicalKey.PageDown, RawInputModifiers.None);
        game.Window.KeyPressQwerty(PhysicalKey.PageDown, RawInputModifiers.None);
        // The list has scrolled past row 0, which is now on the side -1, yet its key holds the
        // focus, so that row must outlive its time in view.
        Assert.Equal((-1, "0"), (rows.SideOf(0), game.FocusedName()));
        // From there the arrow skips the nineteen rows without a key.
        game.Window.KeyPressQwerty(PhysicalKey.ArrowDown, RawInputModifiers.None);
        Assert.Equal("20", game.FocusedName());
    }

    /// <summary>
    /// PageDown and PageUp scroll even while a field has the focus, but End belongs to the field's
    /// text, so there the list stays at the top.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("ranks-expert", false)]
    [InlineData("clubs-explore", false)]
    [InlineData("store-coins", false)]
    [InlineData("profile-flags", true)]
    public void Page_keys_scroll_what_has_just_opened_and_a_field_keeps_the_keyboard_and_its_own_End(string scene, bool hasField)
    {
        using var game = Gallery.Open(scene, Language.english);
        List<bool> isScrolled = [];
        foreach (var key in (PhysicalKey[])[PhysicalKey.PageDown, PhysicalKey.PageUp, PhysicalKey.End])
        {
            game.Names();
            game.Window.KeyPressQwerty(key, RawInputModifiers.None);
            // PageUp brings all views back to 0, so what End does is seen apart from the PageDown
            // before it.
            isScrolled.Add(game.Window.GetVisualDescendants().OfType<ScrollViewer>().Any(view => view.Offset.Y > 0));
        }

        Assert.Equal([true, false, !hasField], isScrolled);
        Assert.Equal(hasField, game.Window.FocusManager.GetFocusedElement() is Field);
    }

    [AvaloniaFact]
    public void The_arrow_leads_from_the_podium_into_the_list_below_it()
    {
        using var game = Gallery.Open("ranks-expert", Language.english);
        game.Names();
        game.Find<Podium>().GetVisualDescendants().OfType<Button>().First().Focus(NavigationMethod.Tab);
        // One press for each place on the podium, so the last one has to lead out of it.
        for (int place = 1; place <= Rankedlist.podiumPlaces; place++)
            game.Window.KeyPressQwerty(PhysicalKey.ArrowDown, RawInputModifiers.None);
        var reached = (Visual)game.Window.FocusManager.GetFocusedElement()!;
        Assert.NotNull(reached.FindAncestorOfType<Rows>());
    }

    /// <summary>
    /// The line is rows 3, 4 and 5. Two steps on give 4 and 5, the arrow down adds the three
    /// columns to give 8, and two steps back give 7 and 6. From right to left the left and right
    /// arrows change roles, but the row numbers stay the same.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(FlowDirection.LeftToRight, PhysicalKey.ArrowRight, PhysicalKey.ArrowLeft)]
    [InlineData(FlowDirection.RightToLeft, PhysicalKey.ArrowLeft, PhysicalKey.ArrowRight)]
    public void In_a_grid_the_arrows_also_go_along_the_line(FlowDirection flow, PhysicalKey on, PhysicalKey back)
    {
        using var game = new Testgame();
        var rows = new Rows { Columns = 3, Height = 300, FlowDirection = flow };
        KitScenes.Show(game, rows);
        rows.Show(Enumerable.Range(0, Count), number => new Kit.Key { Content = $"Row {number}", Height = 60 });
        game.Names();
        rows.GetVisualDescendants().OfType<Kit.Key>().Single(key => key.Content is "Row 3").Focus(NavigationMethod.Tab);

        var reached = new List<string>();
        foreach (var key in new[] { on, on, PhysicalKey.ArrowDown, back, back })
        {
            game.Window.KeyPressQwerty(key, RawInputModifiers.None);
            reached.Add($"{(game.Window.FocusManager.GetFocusedElement() as Kit.Key)?.Content}");
        }

        Assert.Equal(["Row 4", "Row 5", "Row 8", "Row 7", "Row 6"], reached);
    }

    /// <summary>
    /// Right and Down both take "Blitz" and Left takes "Quick"; in Arabic Left does what Right does
    /// in English. Focus and choice must move together, hence the check of IsChecked at the end.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Language.english, PhysicalKey.ArrowRight, "Blitz")]
    [InlineData(Language.english, PhysicalKey.ArrowDown, "Blitz")]
    [InlineData(Language.english, PhysicalKey.ArrowLeft, "Quick")]
    [InlineData(Language.arabic, PhysicalKey.ArrowLeft, "Blitz")]
    public void An_arrow_takes_the_next_mode_and_the_keyboard_there(Language language, PhysicalKey arrow, string taken)
    {
        using var game = Gallery.Open("lobby-setup-poor", language);
        game.Names();
        game.Window.GetVisualDescendants().OfType<RadioButton>().Single(mode => mode.IsChecked == true).Focus(NavigationMethod.Tab);
        game.Window.KeyPressQwerty(arrow, RawInputModifiers.None);
        // The data names the mode in English, and Words.of gives the name to expect in the
        // language of the scene.
        Assert.Equal(Words.of(taken), game.FocusedName());
        Assert.True(((RadioButton)game.Window.FocusManager.GetFocusedElement()!).IsChecked);
    }

    [AvaloniaTheory]
    [InlineData(Language.english, "Quick. Enter: Start")]
    [InlineData(Language.arabic, "سريع. Enter: ابدأ")]
    public void Who_takes_a_mode_with_Enter_hears_that_and_what_Enter_does_next(Language language, string said)
    {
        using var game = Gallery.Open("lobby-setup", language);
        game.Names();
        game.Window.GetVisualDescendants().OfType<RadioButton>().Last().Focus(NavigationMethod.Tab);
        game.Press(PhysicalKey.Enter);
        game.Pass(20);
        // Said is a list of utterances, so the mode and the hint must come as one utterance, not
        // as two.
        Assert.Contains(said, game.ScreenReader.Said);
    }

    [AvaloniaFact]
    public void A_list_that_is_shown_again_keeps_the_keyboards_place()
    {
        using var game = new Testgame();
        var rows = new Rows { Height = 300 };
        KitScenes.Show(game, new StackPanel { Children = { new Kit.Key { Content = "Before" }, rows } });
        Show();
        rows.GetVisualDescendants().OfType<Kit.Key>().Single(key => key.Content is "Row 2").Focus(NavigationMethod.Tab);

        // The callback makes new keys, so the focus has to be carried over by the row's number,
        // not by the control. With two rows left, row 2 is gone and the last one, 1, takes its
        // place.
        Show();
        Assert.Equal("Row 2", Focused());
        Show(count: 2);
        Assert.Equal("Row 1", Focused());
        Show(count: 0);
        // An empty string means that no Kit.Key has the focus: with the list empty, the keyboard
        // doesn't jump to "Before" either.
        Assert.Equal("", Focused());

        string Focused() => $"{(game.Window.FocusManager.GetFocusedElement() as Kit.Key)?.Content}";

        void Show(int count = Count)
        {
            rows.Show(Enumerable.Range(0, count), number => new Kit.Key { Content = $"Row {number}", Height = 60 });
            game.Names();
            game.Pass(.1);
        }
    }
}
