/*
 * Checks the kit's widgets in a headless window: what a screen reader hears, which rows a list
 * builds and where it stands, which taps and wheel turns count, and how motions and questions end.
 * Each test makes its own Testgame, nearly always puts a widget on a page with KitScenes.Show, and
 * then works it through its members, the mouse or the keyboard. The evidence is bounds, offsets
 * and texts, or local counters and lists that event handlers and row builders fill. Heard flattens
 * the tree of automation peers, a parent before its children, and looks through nameless peers
 * into what they hold.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Layout;
using Avalonia.Media;
using Avalonia.VisualTree;
using Key = Kit.Key;

namespace Game.Tests;

/// <summary>
/// No state passes from one test to the next: the using declaration ends each Testgame with its
/// test, even when an assertion throws.
/// </summary>
public class WidgetTests
{
    /// <summary>
    /// Controls may be touched on Avalonia's UI thread only, and this attribute runs the test
    /// there; a plain Fact would not.
    /// </summary>
    [AvaloniaFact]
    public void A_screen_reader_hears_each_widget_once_by_name_and_role_and_nothing_of_pictures()
    {
        using var game = new Testgame();
        var page = KitScenes.Show(game, new StackPanel
        {
            Children =
            {
                new Key { Content = "Start", Icon = Art.Icon("play"), Badge = "3" },
                new Key { Icon = Art.Icon("gear"), [ToolTip.TipProperty] = "Settings" },
                new Kit.Package { Picture = Art.Picture("pot"), Text = "60K", Price = "$9.99" },
                new Field { PlaceholderText = "Your name" },
                new Face(),
                new Rewarditem(Rewarditem.diamonds, 5).asAmount(fontSize: 20)!,
                PrizeTile.Of(new Rewarditem(Rewarditem.freeUndo, 1).asPrize()!),
                new Key { Content = PrizeTile.Of(new Rewarditem(Rewarditem.coins, 500).asPrize()!) },
            },
        });

        // The order is that of the page. The face adds no line, while the package and the amount
        // add two each, so eight children give nine lines. A key that also let its inner text be
        // heard would add a line and fail here.
        string[] heard = ["Button Start. 3", "Button Settings", "Text 60K", "Button 60K, $9.99", "Edit Your name",
            "Image Gems", "Text 5", "Text Free undo", "Button Coins 500"];
        Assert.Equal(heard, Heard(ControlAutomationPeer.CreatePeerForElement(page)));
    }

    [AvaloniaFact]
    public void What_has_no_name_offers_a_screen_reader_no_name_of_a_class_instead()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        // The query is lazy: the peers are made while the assertion below walks through it, so the
        // shop has to be open and unchanged until then.
        var peers = game.Window.layers.GetVisualDescendants().OfType<Control>().Select(ControlAutomationPeer.CreatePeerForElement);

        // Blank class names pass. Distinct keeps the failure message short, since one class may
        // stand on the page many times.
        Assert.Empty(peers.Select(peer => peer.GetClassName()).Where(name => !string.IsNullOrWhiteSpace(name)).Distinct());
    }

    [AvaloniaFact]
    public void A_talk_shows_the_row_that_comes_just_as_the_emojis_below_it_close()
    {
        using var game = new Testgame();
        var rows = new Rows { StaysAtEnd = true, Height = 400 };
        KitScenes.Show(game, new StackPanel { Children = { rows } });
        // Fifteen rows of 70 need 1050, far more than the 400 in view, so there is an end to stay
        // at before anything changes.
        rows.Show(Enumerable.Range(0, 15), _ => new Border { Height = 70 });
        Settle();

        // No layout runs between these two changes, so the list meets its own growth by 300 and a
        // new row of 120 together. The rows then need 1170 against 700 in view, and the end has to
        // be found anew.
        rows.Height = 700;
        rows.Append([15], _ => new Border { Height = 120 });
        Settle();

        Assert.Equal((true, 0), (rows.IsAtEnd, rows.SideOf(15)));

        // A list learns of its new size after one layout, and follows its end in the next.
        void Settle()
        {
            for (int pass = 0; pass < 4; pass++)
                game.Window.UpdateLayout();
        }
    }

    /// <summary>To build one takes most of the time until it is seen.</summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_line_is_the_only_one_that_a_full_talk_builds(bool isOwn)
    {
        using var game = new Testgame();
        var rows = KitScenes.Show(game, new Rows { StaysAtEnd = true });
        List<int> built = [];
        rows.Show(Enumerable.Range(0, 40), Line);
        rows.ScrollToEnd();
        Assert.True(game.Sees("Line 39."));

        for (int number = 40; number < 60; number++)
        {
            // Emptied before each append, so that the list holds what this one line caused and not
            // the rows built for the first view.
            built.Clear();
            rows.Append([number], Line);
            // One's own line is also scrolled to by hand; any other relies on StaysAtEnd alone.
            // Neither way may build a second row.
            if (isOwn)
                rows.ScrollToEnd();
            Assert.True(game.Sees($"Line {number}."));
            Assert.Equal([number], built);
        }

        Control Line(int number)
        {
            built.Add(number);
            return new TextBlock { Text = $"Line {number}.", Height = 40 + number % 3 * 25 };
        }
    }

    [AvaloniaFact]
    public void A_screen_reader_gets_the_rows_from_the_top_down_however_the_reader_has_scrolled()
    {
        using var game = new Testgame();
        var rows = KitScenes.Show(game, new Rows { StaysAtEnd = true });
        // Numbers from 100 to 199 have three digits each, so sorting the texts also sorts the
        // rows. With 9 and 10 among them the comparison below would fail for a right order.
        rows.Show(Enumerable.Range(100, 100), number => new TextBlock { Text = $"Line {number}", Height = 60 });

        foreach (int item in (int[])[99, 60, 68, 55, 58])
        {
            rows.ScrollTo(item);
            var heard = game.Names().Where(name => name.StartsWith("Line")).ToList();
            Assert.Contains($"Line {100 + item}", heard);
            Assert.Equal(heard.Order(), heard);
        }
    }

    [AvaloniaFact]
    public void A_screen_reader_is_told_when_the_words_on_a_key_change()
    {
        using var game = new Testgame();
        var price = new Lettering { Text = "2" };
        var key = KitScenes.Show(game, new Key { Content = new StackPanel { Children = { new Lettering { Text = "Undo" }, price } } });
        List<object?> names = [];
        // Listening has to begin before the text changes. Changes of other properties add nothing,
        // and the assertion asks only that the full new name is among those told, so names told in
        // between do no harm.
        ControlAutomationPeer.CreatePeerForElement(key).PropertyChanged += (_, change) =>
            names.AddRange(change.Property == AutomationElementIdentifiers.NameProperty ? [change.NewValue] : []);

        price.Text = "4";

        Assert.Contains("Undo 4", names);
    }

    [AvaloniaFact]
    public void A_busy_key_keeps_its_width_and_ignores_taps()
    {
        using var game = new Testgame();
        // Centred, the key is as wide as its content needs. Stretched, it would take its width
        // from the page, and the comparison would prove nothing.
        var key = KitScenes.Show(game, new Key { Content = "OK", HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center });
        double width = key.Bounds.Width;
        int taps = 0;
        // The first tap makes the key busy from within its own click, so the second one below
        // meets a busy key.
        key.Click += (_, _) => (taps, key.IsBusy) = (taps + 1, true);

        game.Tap("OK");
        game.Tap("OK");
        Assert.Equal((1, width), (taps, key.Bounds.Width));

        key.IsBusy = false;
        game.Tap("OK");
        Assert.Equal(2, taps);
    }

    [AvaloniaTheory]
    [InlineData("Play again now")]
    [InlineData("ضاعف عملاتي الآن")]
    public void Words_a_little_too_long_for_their_key_shrink_and_are_not_cut(string words)
    {
        using var game = new Testgame();
        var key = KitScenes.Show(game, new Key { Content = words, Width = 150 });
        var letters = key.FindDescendantOfType<Lettering>()!;

        // Makes sure that the case is a real one: laid out at full size, the words are wider than
        // the room they have. If they fitted, the next assertion would hold without any shrinking.
        Assert.True(letters.TextLayout.Width > letters.Bounds.Width);
        // Single also demands that the words stay on one line, and a collapsed line would be one
        // cut off with an ellipsis.
        Assert.False(letters.TextLayout.TextLines.Single().HasCollapsed);
    }

    [AvaloniaFact]
    public void An_unknown_picture_is_reported_and_the_page_is_still_drawn()
    {
        using var game = new Testgame();
        KitScenes.Show(game, new Chip { Picture = Art.Picture("../no such: picture"), Text = "" });

        Assert.NotNull(game.Window.CaptureRenderedFrame());
        // Exactly one: no fault would mean that the missing picture went unnoticed, several that
        // one cause was reported again and again.
        Assert.Single(game.TakeFaults());
    }

    [AvaloniaFact]
    public void A_long_list_builds_only_the_rows_in_view_and_keeps_its_place_when_shown_again()
    {
        using var game = new Testgame();
        var rows = KitScenes.Show(game, new Rows { Columns = 2 });
        int built = 0;
        // The count goes up inside the builder, and Tag is merely a place to put it. It runs on
        // over both fills.
        void Fill() => rows.Show(Enumerable.Range(0, 5000), number => new ListRow { Text = $"Row {number}.", Tag = built++ });

        Fill();
        Assert.True(game.Sees("Row 1."));
        rows.ScrollTo(3000);
        Assert.True(game.Sees("Row 3000."));
        // The same numbers are shown a second time, with new rows, and the view has to stay at
        // 3000 and not return to the top.
        Fill();

        Assert.True(game.Sees("Row 3000."));
        // The limit covers the first view, the jump and the second fill together, out of 5000 rows
        // that each fill offers.
        Assert.InRange(built, 1, 200);
    }

    /// <summary>What it asks for, such as a picture, may be there at once.</summary>
    [AvaloniaTheory]
    [InlineData(20)]
    [InlineData(2)]
    [InlineData(0)]
    public void A_row_can_change_its_list_while_it_is_built(int count)
    {
        using var game = new Testgame();
        var rows = KitScenes.Show(game, new Rows());
        static Control Line(int number) => new TextBlock { Text = $"Line {number}.", Height = 200 };
        rows.Show(Enumerable.Range(0, 20), Line);
        // Lets the first rows be built, so that the next Show replaces a list that already has
        // some in view.
        game.Window.UpdateLayout();

        bool hasChanged = false;
        rows.Show(Enumerable.Range(0, 20), number =>
        {
            // Only the first row built swaps the list. Without the flag, a further row of the old
            // list would clear the new one again.
            if (!hasChanged)
            {
                hasChanged = true;
                rows.Clear();
                rows.Show(Enumerable.Range(100, count), Line);
            }

            // This row belongs to a list that is gone by now. It is still handed back, and must
            // not turn up among the new ones.
            return Line(number);
        });
        game.Window.UpdateLayout();
        game.Window.UpdateLayout();

        string?[] shown = [.. rows.GetVisualDescendants().OfType<TextBlock>().Where(line => line.IsEffectivelyVisible).Select(line => line.Text)];
        Assert.Equal(Enumerable.Range(100, Math.Min(count, 5)).Select(number => $"Line {number}."), shown.Order());
    }

    [AvaloniaFact]
    public void A_talk_follows_new_lines_until_the_reader_scrolls_up_and_older_lines_move_nothing()
    {
        using var game = new Testgame();
        var rows = KitScenes.Show(game, new Rows { StaysAtEnd = true });
        static Control Line(int number) => new TextBlock { Text = $"Line {number}.", Height = 40 + number % 3 * 25 };
        // Measured from the top of the list's view, not of its content. Single throws if the line
        // isn't built, or is built twice.
        double HeightOf(string text) =>
            rows.GetVisualDescendants().OfType<TextBlock>().Single(line => line.Text == text).TranslatePoint(default, rows)!.Value.Y;

        rows.Show(Enumerable.Range(100, 100), Line);
        Assert.True(game.Sees("Line 199."));
        rows.Append([200, 201, 202], Line);
        Assert.True(game.Sees("Line 202."));

        rows.ScrollTo(20);
        Assert.True(game.Sees("Line 122."));
        double before = HeightOf("Line 122.");
        rows.Append([203], Line);
        Assert.False(game.Sees("Line 203."));
        rows.Prepend(Enumerable.Range(50, 50), Line);
        Assert.True(game.Sees("Line 122."));
        Assert.Equal(before, HeightOf("Line 122."), 1.0);
    }

    [AvaloniaTheory]
    [InlineData(21, 1)]
    [InlineData(23, 0)]
    public void A_small_key_takes_taps_as_far_as_a_fingertip_reaches(double fromMiddle, int wanted)
    {
        using var game = new Testgame();
        var key = KitScenes.Show(game, new Key { Classes = { "pin" } });
        int taps = 0;
        key.Click += (_, _) => taps++;
        // The offset goes right and up at once, towards a corner: 21 each way has to hit, 23 each
        // way has to miss.
        var place = key.TranslatePoint(new Rect(key.Bounds.Size).Center + new Point(fromMiddle, -fromMiddle), game.Window)!.Value;

        game.Window.MouseDown(place, MouseButton.Left);
        game.Window.MouseUp(place, MouseButton.Left);

        Assert.Equal(wanted, taps);
    }

    [AvaloniaFact]
    public void A_tip_that_lies_over_a_key_takes_no_tap_from_it()
    {
        using var game = new Testgame();
        var key = KitScenes.Show(game, new Key { Content = "Store", [ToolTip.TipProperty] = "Club store" });
        int taps = 0;
        key.Click += (_, _) => taps++;
        ToolTip.SetPlacement(key, PlacementMode.Center);
        ToolTip.SetIsOpen(key, true);
        // Drawing a frame lays the tip out. Before that it has no bounds from which its middle
        // could be taken.
        game.Window.CaptureRenderedFrame();
        var tip = game.Window.GetVisualDescendants().OfType<ToolTip>().Single();
        var place = tip.TranslatePoint(new Rect(tip.Bounds.Size).Center, game.Window)!.Value;

        game.Window.MouseDown(place, MouseButton.Left);
        game.Window.MouseUp(place, MouseButton.Left);

        Assert.Equal(1, taps);
    }

    [AvaloniaFact]
    public void Pulling_a_list_with_the_mouse_scrolls_it_and_taps_no_key()
    {
        using var game = new Testgame();
        var rows = new Rows();
        int taps = 0;
        // Clicks bubble up from the keys, so one handler on the list counts the taps on all of
        // them, also on rows built later.
        rows.AddHandler(Button.ClickEvent, (_, _) => taps++);
        rows.Show(Enumerable.Range(0, 50), number => new Key { Content = $"{number}", Height = 300 });
        KitScenes.Show(game, rows);

        // The press and the release both lie on a key, and yet no tap may count, as the mouse went
        // 100 up between them. The list follows by the full 100, with nothing lost to recognising
        // the pull.
        game.Window.MouseDown(new(200, 250), MouseButton.Left);
        game.Window.MouseMove(new(200, 150), RawInputModifiers.LeftMouseButton);
        game.Window.MouseUp(new(200, 150), MouseButton.Left);
        Assert.Equal((0, 100), (taps, rows.FindDescendantOfType<ScrollViewer>()!.Offset.Y));

        // The same place without a move is a tap again, so the pull has left nothing behind.
        game.Window.MouseDown(new(200, 150), MouseButton.Left);
        game.Window.MouseUp(new(200, 150), MouseButton.Left);
        Assert.Equal(1, taps);
    }

    /// <summary>In Arabic it begins at the right.</summary>
    [AvaloniaTheory]
    [InlineData(FlowDirection.LeftToRight)]
    [InlineData(FlowDirection.RightToLeft)]
    public void A_row_that_goes_sideways_is_moved_by_wheel_and_mouse_and_the_list_round_it_takes_the_rest(FlowDirection direction)
    {
        using var game = new Testgame();
        int taps = 0;
        var row = new ScrollViewer
        {
            Content = new StackPanel { Orientation = Orientation.Horizontal },
            HorizontalScrollBarVisibility = ScrollBarVisibility.Hidden,
            VerticalScrollBarVisibility = ScrollBarVisibility.Disabled,
        };
        ((Panel)row.Content).Children.AddRange(Enumerable.Range(0, 3).Select(_ => new Key { Width = 300, Height = 300 }));
        row.AddHandler(Button.ClickEvent, (_, _) => taps++);
        var list = new ScrollViewer { Content = new StackPanel { Children = { row, new Border { Height = 2000 } } }, FlowDirection = direction };
        KitScenes.Show(game, list);
        double hidden = row.ScrollBarMaximum.X;
        // To see what comes next, the hand pulls left, or right where the row begins at the right.
        // The offset grows from 0 in both cases.
        int forward = direction == FlowDirection.LeftToRight ? -1 : 1;

        // Mostly sideways, so the row takes 90 and the list ignores the 20. The upright pull after
        // it goes to the list alone.
        Pull(forward * 90, 20);
        Assert.Equal((90, 0, 0), (row.Offset.X, list.Offset.Y, taps));
        Pull(0, -50);
        Assert.Equal((90, 50, 0), (row.Offset.X, list.Offset.Y, taps));

        // One notch moves by 100, and an upright wheel turns the row sideways as long as it has
        // something hidden: 90 becomes 190.
        game.Window.MouseWheel(new(270, 100), new(0, -1));
        Assert.Equal((190, 50), (row.Offset.X, list.Offset.Y));
        game.Window.MouseWheel(new(270, 100), new(forward, 0));
        Assert.Equal((290, 50), (row.Offset.X, list.Offset.Y));
        // Five notches ask for 500 and the row stops at its end; what is left over isn't passed
        // on. Only the next notch, which finds the row at its end, moves the list, from 50 to 150.
        game.Window.MouseWheel(new(270, 100), new(0, -5));
        game.Window.MouseWheel(new(270, 100), new(0, -1));
        Assert.Equal((hidden, 150), (row.Offset.X, list.Offset.Y));

        void Pull(double x, double y)
        {
            game.Window.MouseDown(new(270, 150), MouseButton.Left);
            // Goes part of the way first: a pull of -90 and 20 passes through -45 and 5. The
            // release lies where the last move ended and adds no distance.
            game.Window.MouseMove(new(270 + x / 2, 150 + y / 4), RawInputModifiers.LeftMouseButton);
            game.Window.MouseMove(new(270 + x, 150 + y), RawInputModifiers.LeftMouseButton);
            game.Window.MouseUp(new(270 + x, 150 + y), MouseButton.Left);
        }
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_coin_of_a_flight_lands_once_and_none_stays_behind(bool isTargetGone)
    {
        using var game = new Testgame();
        Control from = new Face(), to = new Purse();
        var page = KitScenes.Show(game, new StackPanel { Children = { from, to } });
        // Counted before the flight, so that a sheet left behind by it shows up as a difference at
        // the end.
        int sheets = game.Window.layers.Children.Count;
        List<int> landed = [];
        if (isTargetGone)
            page.Children.Remove(to);

        // The landings are told as a running number from 1 to 5. With the target gone there is no
        // place to fly to, yet all five have to be told, and the task has to end without a fault.
        var flight = Flight.Coins(from, to, count: 5, landed.Add);
        game.Pass(1);

        Assert.True(flight.IsCompletedSuccessfully);
        Assert.Equal([1, 2, 3, 4, 5], landed);
        Assert.Equal(sheets, game.Window.layers.Children.Count);
    }

    [AvaloniaFact]
    public void A_newer_count_takes_over_and_ends_on_its_exact_number()
    {
        using var game = new Testgame();
        var purse = KitScenes.Show(game, new Purse());

        purse.Count(0, 1000, coins => purse.Text = $"{coins}", seconds: 2);
        purse.Count(0, 777, coins => purse.Text = $"{coins}");
        // Longer than the 2 seconds of the older count. If that one still ran, it would have
        // written 1000 over the 777 by now.
        game.Pass(3);

        Assert.Equal("777", purse.Text);
    }

    [AvaloniaTheory]
    [InlineData(IdleMotion.Bob, false)]
    [InlineData(IdleMotion.Rattle, false)]
    [InlineData(IdleMotion.Beckon, false)]
    [InlineData(IdleMotion.Breathe, true)]
    public void Only_a_talker_moves_on_while_nobody_attends(IdleMotion motion, bool movesOn)
    {
        using var game = new Testgame();
        var thing = KitScenes.Show(game, new Border { [Idle.MotionProperty] = motion });
        // Looks 140 times over 7 seconds, so a motion that pauses between its moves is still
        // caught. It compares the matrix and not the transform, which could be one object that
        // changes. No transform counts as a value too.
        bool Moves() => Enumerable.Range(0, 140).Select(_ =>
        {
            game.Pass(.05);
            return thing.RenderTransform?.Value;
        }).Distinct().Count() > 1;

        GameLoop.Current.NoteInput();
        // For 21 seconds nothing is touched, and the looks that follow add no input either. The
        // next NoteInput has to set every motion going again.
        game.Pass(21);
        Assert.Equal(movesOn, Moves());
        GameLoop.Current.NoteInput();
        Assert.True(Moves());
    }

    [AvaloniaFact]
    public void Idle_motion_rests_while_hidden_covered_or_gone()
    {
        using var game = new Testgame();
        var lamp = new Border();
        int steps = 0;
        Idle.WhileSeen(lamp, _ => ++steps > 0);
        var page = KitScenes.Show(game, new Panel { Children = { lamp } });
        var cover = new Kit.Cover();
        // Steps are set to 0 after the change, so what ran during the change doesn't count. Each
        // change builds on the one before: what is hidden or covered is uncovered again before the
        // next case, and the removal comes last because nothing undoes it.
        bool MovesAfter(Action change)
        {
            change();
            steps = 0;
            game.Pass(.2);
            return steps > 0;
        }

        Assert.False(MovesAfter(() => page.IsVisible = false));
        Assert.True(MovesAfter(() => page.IsVisible = true));
        Assert.False(MovesAfter(() => game.Window.layers.Show(cover, Level.Alert)));
        Assert.True(MovesAfter(() => game.Window.layers.Hide(cover)));
        Assert.False(MovesAfter(page.Children.Clear));
    }

    [AvaloniaFact]
    public void Enter_answers_only_the_highest_view_and_never_with_a_yes_that_costs_something()
    {
        using var game = new Testgame();
        List<string> answers = [];
        var start = KitScenes.Show(game, new Key { Classes = { "main" }, Content = "Start" });
        var leave = new Kit.Question { NoText = "Stay", YesText = "Leave", YesTone = Tone.Rose };
        var retry = new Kit.Question { YesText = "Retry" };
        start.Click += (_, _) => answers.Add("start");
        leave.Accepted += (_, _) => answers.Add("leave");
        leave.Declined += (_, _) => answers.Add("stay");
        retry.Accepted += (_, _) => answers.Add("retry");
        // The start key has the keyboard before any question opens, so it would answer Enter if a
        // question did not take it.
        start.Focus();

        foreach (var question in new[] { leave, retry })
        {
            game.Window.layers.Show(question, Level.Alert);
            game.Press(PhysicalKey.Enter);
            // The questions are hidden here by hand, and a second passes before the next one
            // comes, so that Enter meets one question at a time.
            game.Window.layers.Hide(question);
            game.Pass(1);
        }

        game.Press(PhysicalKey.Enter);
        // Leave has a rose yes, so Enter means its no; Retry has no such tone and gets its yes.
        // The start key answers once both are gone. An answer given twice would make the list
        // longer and fail.
        Assert.Equal(["stay", "retry", "start"], answers);
    }

    /// <summary>All that readers say of a widget, the newer ones too.</summary>
    static IEnumerable<string> Heard(AutomationPeer parent) => parent.GetChildren()
        .Where(peer => peer is ControlAutomationPeer { Owner.IsEffectivelyVisible: true })
        .SelectMany(peer => peer.GetName() is { Length: > 0 } name && peer.GetAutomationControlType() != AutomationControlType.None
            ? Heard(peer).Prepend($"{peer.GetAutomationControlType()} {name}{peer.GetHelpText()}{peer.GetPlaceholderText()}")
            : Heard(peer));
}
