using Avalonia.Controls;
using Avalonia.Headless;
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

    static int ColourAt(Window window, int x, int y)
    {
        Dispatcher.UIThread.RunJobs();
        using var frame = window.CaptureRenderedFrame()!;
        using var pixels = frame.Lock();
        return System.Runtime.InteropServices.Marshal.ReadInt32(pixels.Address, y * pixels.RowBytes + x * sizeof(int));
    }
}
