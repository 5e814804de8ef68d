/*
 * Compares single pixels of the rendered window before and after a change. ColourAt renders a new
 * frame on each call, so the first reading in a test also draws the pictures that are then kept.
 * The points are fixed window coordinates inside the part in question and must move with the
 * layout.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;
using Avalonia.Threading;
using Rules;

namespace Game.Tests;

/// <summary>What is kept as a picture must still follow a change that comes after it was first drawn.</summary>
public sealed class RedrawTests
{
    [AvaloniaTheory]
    [InlineData("seat", 400, 160)]
    [InlineData("wall", 100, 120)]
    [InlineData("board", 270, 190)]
    public void A_change_of_colour_is_seen(string part, int x, int y)
    {
        using var game = Testgame.OnBoard();
        var page = game.Find<BoardView>();
        int before = ColourAt(game.Window, x, y);

        if (part == "seat")
            game.Arrange(new Turn(2), []);
        else if (part == "wall")
            page.wall.House = House.Social;
        else
            game.Table.skin = BoardSkin.WorldCup;

        Assert.NotEqual(before, ColourAt(game.Window, x, y));
    }

    [AvaloniaFact]
    public void A_theme_that_is_chosen_in_the_club_store_is_seen_in_the_room()
    {
        using var game = new Testgame().EnterOwnClub();
        int before = ColourAt(game.Window, 520, 450);

        game.TapInClubs("Club store", "Coral Reef", "Purchase", "Select", "Close", "Back");

        Assert.NotEqual(before, ColourAt(game.Window, 520, 450));
    }

    /// <summary>
    /// The point beside the room is mirrored for a page that reads from right to left: 540 - 30 =
    /// 510.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Language.english, 30)]
    [InlineData(Language.arabic, 510)]
    public void The_page_is_seen_beside_a_sliding_room_and_whole_when_that_has_gone(Language language, int besideRoom)
    {
        const int height = 480;
        using var game = Testgame.AtHome();
        game.Window.layers.FlowDirection = language == Language.arabic ? FlowDirection.RightToLeft : FlowDirection.LeftToRight;
        game.Window.Show();
        int[] places = [besideRoom, 130, 270, 410];
        int[] Colours() => [.. places.Select(x => ColourAt(game.Window, x, height))];
        int[] home = Colours();
        void Draw(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                game.Pass(game.FrameSeconds);
                // The colour is not used. The call renders the frame, because a slide that only
                // passes in time would never be drawn step by step.
                ColourAt(game.Window, 0, 0);
            }
        }

        Main.main_!.view.RankMainButton.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
        // A single frame catches the slide just after it began, when the strip beside the room
        // must still show the page.
        Draw(1);
        game.Window.InvalidateVisual();
        Assert.Equal(home[0], Colours()[0]);
        Draw(8);
        game.Find<RankingsView>().expert.key.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
        Draw(8);
        game.Press(PhysicalKey.Escape);
        Draw(8);
        game.Press(PhysicalKey.Escape);
        Draw(1);
        Assert.Equal(home[0], Colours()[0]);
        // The room is still partly there: the first point is back, but not yet all four.
        Assert.NotEqual(home, Colours());
        Draw(8);
        Assert.Equal(home, Colours());
    }

    /// <summary>
    /// Pending layout and drawing jobs run first, or the frame would show the state before the
    /// change. Rows are stepped by RowBytes, which may exceed the width, and a pixel takes four
    /// bytes: x = 400 lies 1,600 bytes into its row. The number is only compared for equality, so
    /// the order of the channels does not matter.
    /// </summary>
    static int ColourAt(Window window, int x, int y)
    {
        Dispatcher.UIThread.RunJobs();
        using var frame = window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();
        return System.Runtime.InteropServices.Marshal.ReadInt32(pixels.Address, y * pixels.RowBytes + x * sizeof(int));
    }
}
