/*
 * Checks the game as a desktop window: where it opens, how it comes back, what is drawn beside the
 * page, how letters are shaped, and how quick clicks are counted. Some tests work on plain values
 * or controls, others render a frame and measure its pixels through Brightness. The helpers below
 * open, resize and click windows, and Resize also finishes pending layout work. The page is 540 by
 * 960, and many of the numbers follow from that size.
 */
using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;
using Avalonia.Media.TextFormatting;
using Avalonia.Platform;
using Avalonia.Threading;
using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>The game as a program on a desktop.</summary>
public sealed class WindowTests
{
    /// <summary>
    /// Laptop lies to the right of Large, its left edge at 2560, so an x from 2560 on belongs to
    /// it. Fine has as many pixels as Large, but at scaling 2 it holds only 1280 by 700 units.
    /// </summary>
    static readonly Monitorarea Large = new(new PixelRect(0, 0, 2560, 1400), isPrimary: true);
    static readonly Monitorarea Laptop = new(new PixelRect(2560, 0, 1366, 700));
    static readonly Monitorarea Fine = new(new PixelRect(0, 0, 2560, 1400), scaling: 2);

    static readonly Dictionary<string, Monitorarea[]> Desks = new()
    {
        ["both"] = [Laptop, Large],
        ["large"] = [Large],
        ["laptop"] = [Laptop],
        ["fine"] = [Fine],
    };

    /// <summary>
    /// The height is at most 94 percent of the screen's: 700 gives 658, while 1400 leaves the full
    /// 960. Without a kept corner the window is centred on the primary screen, even if that is
    /// listed second: (2560 - 540) / 2 = 1010 and (1400 - 960) / 2 = 220. A corner on no present
    /// screen is treated alike, and one too near the edge is pushed in: 2400 becomes 2560 - 540 =
    /// 2020.
    /// </summary>
    [Theory]
    [InlineData("both", 300, 200, 300, 200, 960)]
    [InlineData("both", null, 0, 1010, 220, 960)]
    [InlineData("both", 2800, 20, 2800, 20, 658)]
    [InlineData("laptop", null, 0, 3058, 21, 658)]
    [InlineData("large", 2800, 20, 1010, 220, 960)]
    [InlineData("large", 2400, 1300, 2020, 440, 960)]
    [InlineData("fine", 100, 500, 100, 84, 658)]
    public void The_window_stands_whole_on_a_screen_that_is_there(string desk, int? keptX, int keptY, int x, int y, double height)
    {
        // Corners are in pixels and sizes in units. On "fine" the height of 658 therefore covers
        // 1316 pixels, and the lowest possible corner is 1400 - 1316 = 84.
        var kept = new Windowplace(keptX is { } left ? new PixelPoint(left, keptY) : null, new Size(540, 960));

        var place = kept.fittedTo(Desks[desk]);

        Assert.Equal(new PixelPoint(x, y), place.corner);
        Assert.Equal(height, place.size.Height);
        Assert.Equal(540.0 / 960, place.size.AspectRatio, precision: 2);
    }

    [AvaloniaTheory]
    [InlineData(WindowState.Normal)]
    [InlineData(WindowState.Maximized)]
    [InlineData(WindowState.FullScreen)]
    public void The_next_window_comes_back_as_the_last_one_stood(WindowState state)
    {
        using var game = Testgame.AtHome();
        var first = OpenWindow();
        // This place is on Laptop and leaves room for 800 by 600, so restoring has no reason to
        // move or shrink the window.
        first.Position = new PixelPoint(2700, 30);
        Resize(first, 800, 600);
        game.Pass(1);
        // Gives the window the size of the whole screen before its state changes. That size must
        // not replace 800 by 600 as the one to return to.
        if (state != WindowState.Normal)
            Resize(first, 1366, 700);
        first.WindowState = state;
        first.Close();

        var second = OpenWindow();

        Assert.Equal(new PixelPoint(2700, 30), second.Position);
        Assert.Equal(new Size(800, 600), second.ClientSize);
        Assert.Equal(state, second.WindowState);
        second.Close();
    }

    [AvaloniaTheory]
    [InlineData(WindowState.Normal)]
    [InlineData(WindowState.Maximized)]
    [InlineData(WindowState.FullScreen)]
    public void A_minimised_window_that_is_called_comes_back_as_large_as_it_was(WindowState state)
    {
        // The state before minimising has to be remembered, since the window itself then reports
        // only Minimized.
        using var game = Testgame.AtHome();
        var window = OpenWindow();
        window.WindowState = state;
        Resize(window, 1366, 700);
        game.Pass(1);
        window.WindowState = WindowState.Minimized;

        Windowplace.comeBack(window);

        Assert.Equal(state, window.WindowState);
        window.Close();
    }

    [AvaloniaFact]
    public void In_a_quarter_of_a_small_screen_with_large_letters_every_key_is_still_there()
    {
        using var game = Testgame.AtHome();
        game.Resize(341, 180);

        var lowest = game.Find<TabStrip>();
        // The lower edge of the tabs is measured in the window, which is 180 high. Between 160 and
        // 181 means that they stand at the bottom and are not cut off.
        Assert.InRange(lowest.TranslatePoint(new(0, lowest.Bounds.Height), game.Window)!.Value.Y, 160, 181);
    }

    [AvaloniaFact]
    public void Beside_the_page_stands_the_scenery_of_what_is_open()
    {
        using var game = Testgame.AtHome();
        var surround = game.Find<Surround>();
        Resize(game.Window, 1600, 960);

        Assert.IsType<Terrace>(Beside());
        game.OpenVipRooms().Pass(.5);
        Assert.Equal(House.Shop, Assert.IsType<Wall>(Beside()).House);
        game.Tap("Back");
        game.Pass(.5);
        Assert.IsType<Terrace>(Beside());

        // Layout and Follow are run by hand, so that the backdrop is that of the page open now and
        // not of the one before.
        Control? Beside()
        {
            game.Window.UpdateLayout();
            surround.Follow();
            return surround.Backdrop;
        }
    }

    [AvaloniaFact]
    public void No_dark_line_stands_where_the_page_ends_between_two_pixels()
    {
        // At a height of 721 the page is 721 * 540 / 960 = 405.56 wide. Centred in 1283 it ends at
        // 844.28, so it covers column 844 only in part.
        const int halfCovered = 844;
        using var game = Gallery.Open("ads-sponsor", Language.english);
        game.Resize(1283, 721);
        game.Pass(.1);
        using var frame = game.Window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();

        // Compares the partly covered column with one just outside the page, averaged over 700
        // rows. A dark line would push the difference far from 0.
        Assert.InRange(Enumerable.Range(0, 700).Average(y => Brightness(pixels, halfCovered + 2, y) - Brightness(pixels, halfCovered, y)), -20, 20);
    }

    [AvaloniaTheory]
    [InlineData("reward-card", Language.english)]
    [InlineData("profile-own", Language.arabic)]
    [InlineData("cash-stranger", Language.english)]
    [InlineData("settings-delete", Language.english)]
    [InlineData("login", Language.english)]
    [InlineData("clubs-room", Language.arabic)]
    public void No_seam_shows_where_the_page_ends_in_a_wide_window(string scene, Language language)
    {
        // The page keeps its 540 and stands from 200 to 740, so both edges fall on whole pixels.
        const int side = 200;
        using var game = Gallery.Open(scene, language);
        game.Resize(540 + 2 * side, 960);
        using var frame = game.Window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();

        // Compares columns 198 with 201 and 738 with 741. The absolute value is taken in each row,
        // so that lighter and darker rows cannot cancel out.
        foreach (int edge in (int[])[side, side + 540])
            Assert.InRange(Enumerable.Range(0, 400).Average(y => Math.Abs(Brightness(pixels, edge - 2, y) - Brightness(pixels, edge + 1, y))), 0, 8);
    }

    [AvaloniaTheory]
    [InlineData("login", Language.english)]
    [InlineData("home", Language.arabic)]
    [InlineData("profile-own", Language.english)]
    [InlineData("clubs-room", Language.english)]
    public void Above_and_below_the_page_a_tall_window_shows_its_scenery_without_a_seam(string scene, Language language)
    {
        const int side = 200;
        using var game = Gallery.Open(scene, language);
        game.Resize(540, 960 + 2 * side);
        using var frame = game.Window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();

        Assert.InRange(Enumerable.Range(0, 540).Average(x => Math.Abs(Brightness(pixels, x, side - 2) - Brightness(pixels, x, side + 1))), 0, 12);
        // Rows 100 and 1260 lie in the middle of the strips above and below. More than two
        // different brightnesses in a row show that scenery is drawn there and not a plain colour.
        foreach (int y in (int[])[side / 2, 960 + side + side / 2])
            Assert.NotInRange(Enumerable.Range(0, 540).Select(x => Brightness(pixels, x, y)).Distinct().Count(), 0, 2);
    }

    [AvaloniaFact]
    public void Joined_Arabic_letters_are_one_shape_without_gaps()
    {
        using var game = Testgame.AtHome();
        // All the letters of this word join, so one unbroken stroke has to run through it.
        var word = new Lettering { Text = "مضعفة", FontSize = 150, Foreground = Brushes.Black };
        game.Window.layers.Show(new Panel { Background = Brushes.White, Children = { word } }, Level.Room).IsInPlace = true;
        game.Resize(540, 960);
        using var frame = game.Window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();

        // On the line on which the letters hold on to each other, the ink is not interrupted.
        var rows = Enumerable.Range(380, 200).Select(y => Enumerable.Range(0, 540).Where(x => Brightness(pixels, x, y) < 100).ToList());
        // A row counts only if its ink has no hole: from column 100 to 399 there must be 300 dark
        // pixels. If a gap parted the letters, only short rows would remain, and the widest would
        // fall below 250.
        int widest = rows.Where(ink => ink.Count > 0 && ink[^1] - ink[0] + 1 == ink.Count).Max(ink => ink.Count);
        Assert.InRange(widest, 250, 540);
    }

    [AvaloniaTheory]
    [InlineData(FontWeight.SemiBold)]
    [InlineData(FontWeight.Bold)]
    [InlineData(FontWeight.ExtraBold)]
    public void A_small_letter_does_not_look_struck_through(FontWeight weight)
    {
        using var game = Testgame.AtHome();
        var letter = new TextBlock { Text = "l", FontSize = 19, FontWeight = weight, Foreground = Brushes.Black };
        game.Window.layers.Show(new Panel { Background = Brushes.White, Children = { letter } }, Level.Room).IsInPlace = true;
        game.Resize(540, 960);
        using var frame = game.Window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();

        // Between its ends the stem is as dark at each height.
        var rows = Enumerable.Range(0, 960).Select(y => Enumerable.Range(0, 540).Sum(x => Brightness(pixels, x, y))).ToList();
        // A row darker than the blank ones contains ink. Four rows are dropped at each end, where
        // the stem may be softened, and the rest must have the same sum. A stroke across the stem
        // would give a second value.
        var inked = rows.Where(row => row < rows.Max()).ToList();
        Assert.Single(inked[4..^4].Distinct());
    }

    /// <summary>
    /// The last two arguments are signs of the value, the one expected further left first. PlaceOf
    /// takes the first occurrence in the whole sentence, so a sign must not occur earlier in the
    /// translation.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Pay {0}", "$6.99", "$", "6")]
    [InlineData("Rank {0}", "100+", "1", "+")]
    public void In_an_Arabic_sentence_a_sign_stays_on_its_side_of_the_number(string english, string value, string left, string right)
    {
        using var game = Testgame.AtHome();
        Words.showIn(Language.arabic);
        string text = Words.of(english, value);
        using var layout = new TextLayout(text, new Typeface(game.Window.FontFamily), 20, flowDirection: FlowDirection.RightToLeft);

        Assert.True(PlaceOf(left) < PlaceOf(right));

        double PlaceOf(string sign) => layout.HitTestTextRange(text.IndexOf(sign, StringComparison.Ordinal), 1).First().Center.X;
    }

    [AvaloniaFact]
    public void The_Arabic_title_of_a_new_level_leaves_the_points_free()
    {
        using var game = Gallery.Open("gifts-level", Language.arabic);
        var points = game.Find<PursestripView>().userPoints;
        points.IsVisible = true;
        points.Text = "270";
        // The points were made visible and filled just now, so their bounds are stale until the
        // layout has run.
        game.Window.UpdateLayout();
        var title = game.Find<LevelupView>().GetVisualDescendants().OfType<Lettering>().Single(words => words.Text == Words.of("Level up!"));

        Assert.False(PlaceOf(title).Intersects(PlaceOf(points)));

        // Turns the bounds into an upright rectangle in window coordinates. Only then can two
        // controls with different parents be compared, also where a right-to-left layout mirrors
        // them.
        Rect PlaceOf(Control part) => new Rect(part.Bounds.Size).TransformToAABB(part.TransformToVisual(game.Window)!.Value);
    }

    /// <param name="shown">What stands under the mouse at each of its quick clicks.</param>
    /// <param name="isOneView">A view that changes, and not one after the other.</param>
    [AvaloniaTheory]
    [InlineData(true, "Clubs, Omar's room, Omar's room", "Clubs, Omar's room")]
    [InlineData(true, "Rose, Rose", "Rose, Rose")]
    [InlineData(false, "Collect, Collect", "Collect")]
    [InlineData(true, "Too early, Start", "Start")]
    public void A_double_click_counts_only_for_what_its_first_click_has_hit(bool isOneView, string shown, string counted)
    {
        using var game = new Testgame();
        var view = KitScenes.Show(game, new Panel());
        List<string> clicked = [];
        foreach (var (index, name) in shown.Split(", ").Index())
        {
            if (!isOneView)
                game.Window.layers.Show(view = new Panel(), Level.Alert);
            // The key is a new object at each click, so the sameness of two keys can rest only on
            // their name and view. "Rose, Rose" counts twice in one view, while "Collect, Collect"
            // counts once because the second stands in another. "Too early" is disabled and takes
            // no click, so the next click counts for "Start".
            var key = new Kit.Key { Content = name, IsEnabled = name != "Too early" };
            key.Click += (_, _) => clicked.Add(name);
            view.Children.Clear();
            view.Children.Add(key);
            Click(game, index + 1);
        }

        Assert.Equal(counted, string.Join(", ", clicked));
    }

    /// <summary>
    /// A number that goes up is still the same key, so both clicks count. Another person's name or
    /// another word makes it a different action, and the second click is dropped.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("0", "1", 2)]
    [InlineData("Remove Layla", "Remove Omar", 1)]
    [InlineData("Follow", "Join", 1)]
    public void A_key_that_is_called_otherwise_after_its_first_click_takes_the_second_only_if_it_counts(string name, string next, int clicks)
    {
        using var game = new Testgame();
        int count = 0;
        var key = KitScenes.Show(game, new Kit.Key { Content = name });
        key.Click += (_, _) => (key.Content, count) = (next, count + 1);

        // Both clicks hit the same object, the second one after its content has changed.
        Click(game, 1);
        Click(game, 2);

        Assert.Equal(clicks, count);
    }

    [AvaloniaFact]
    public void A_message_does_not_lie_across_a_question_of_the_device()
    {
        using var game = Testgame.AtHome();
        Deviceprompt.ask("bell", "May we?", "No", "Yes", _ => { });
        Genericbanner.banner.hideNotificationBanner("The code was copied.");
        game.Pass(.5);

        Assert.False(game.Find<Toast>().Bounds.Intersects(game.Find<Banner>().Bounds));
    }

    [AvaloniaFact]
    public void The_menu_of_a_field_speaks_the_players_language_and_works_on_the_field()
    {
        using var game = Testgame.AtHome();
        game.OpenVipRooms().Tap("Find a room");
        game.Type("Enter Board ID", "1234");
        // The language changes after the field was built, so the menu must take its words when it
        // opens and not when the field is made.
        Words.showIn(Language.arabic);
        var field = game.Find<Field>();

        field.ContextFlyout!.ShowAt(field);
        var menu = (MenuFlyoutPresenter)((MenuFlyout)field.ContextFlyout).Popup.Child!;
        var selectAll = menu.Items.OfType<MenuItem>().Single(item => Equals(item.Header, "تحديد الكل"));
        // Raised on the item itself, so the test need not find the popup's place on the screen.
        selectAll.RaiseEvent(new RoutedEventArgs(MenuItem.ClickEvent));

        Assert.Equal("1234", field.SelectedText);
    }

    /// <summary>In the middle of the page. On a busy machine two clicks could come too late for a double click, so it is told.</summary>
    /// <param name="count">Which of the quick clicks it is, from 1.</param>
    static void Click(Testgame game, int count)
    {
        // Drawing a frame brings layout and picture up to date. Without it the hit test could
        // still find the key that stood there before.
        game.Window.CaptureRenderedFrame()!.Dispose();
        var place = new Point(270, 480);
        var hit = (Interactive)game.Window.InputHitTest(place)!;
        using var mouse = new Pointer(0, PointerType.Mouse, isPrimary: true);
        // The last argument is the click count that the control sees, so two calls with 1 and 2
        // make a double click whatever time has passed.
        hit.RaiseEvent(new PointerPressedEventArgs(
            hit, mouse, game.Window, place, 0, new(RawInputModifiers.LeftMouseButton, PointerUpdateKind.LeftButtonPressed), default, count));
        hit.RaiseEvent(new PointerReleasedEventArgs(
            hit, mouse, game.Window, place, 0, new(default, PointerUpdateKind.LeftButtonReleased), default, MouseButton.Left));
    }

    static Window OpenWindow()
    {
        var window = new Window();
        // Place and state are restored before the window is shown, as they would be at a start of
        // the game.
        Windowplace.restore(window, Desks["both"]);
        window.Show();
        return window;
    }

    /// <summary>
    /// Adds the three colour bytes of a four-byte pixel, so black is 0 and white 765, and the order
    /// of the colours does not matter. Rows are stepped by RowBytes, which may be more than the
    /// width times four. Nothing checks x and y: they must lie inside the frame, and the frame must
    /// still be locked.
    /// </summary>
    static int Brightness(ILockedFramebuffer pixels, int x, int y) =>
        Enumerable.Range(0, 3).Sum(channel => Marshal.ReadByte(pixels.Address, y * pixels.RowBytes + x * 4 + channel));

    static void Resize(Window window, double width, double height)
    {
        window.Width = width;
        window.Height = height;
        window.UpdateLayout();
        // Runs the work that the new size has queued, so that callers see its results at once.
        Dispatcher.UIThread.RunJobs();
    }
}
