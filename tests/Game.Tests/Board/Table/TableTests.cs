/*
 * Tests the table view by itself, mostly without a server: AtTable places the pawns by square, and
 * the tests then offer, walk, capture or put them directly. They cover where seats and stacked
 * pawns stand, how movements run over time, and which pawn a mouse, finger or key reaches. In the
 * list of squares each seat has four pawns in a row, so pawn 4 is the first of seat 1. PlaceOf and
 * ClickSquare turn a square into a point of the window for the input tests.
 */
using Avalonia;
using Avalonia.Headless;
using Avalonia.Input;
using Rules;

namespace Game.Tests;

public class TableTests
{
    static readonly Point BoardMiddle = new(Kit.Board.Side / 2, Kit.Board.Side / 2);

    /// <summary>
    /// The index in the array is the seat and the value its corner, counted clockwise from the
    /// bottom left. For own seat 1, seat 0 lies three corners on, at the bottom right, and seat 1
    /// itself at 0.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, new[] { 0, 1, 2, 3 })]
    [InlineData(1, new[] { 3, 0, 1, 2 })]
    [InlineData(2, new[] { 2, 3, 0, 1 })]
    [InlineData(3, new[] { 1, 2, 3, 0 })]
    public void The_own_corner_is_bottom_left_and_every_panel_stands_beside_its_nest(int ownSeat, int[] corners)
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Quick, ownSeat);

        foreach (var (seat, corner) in corners.Index())
        {
            // Corners 1 and 2 are the upper ones, 2 and 3 the right ones. As Y grows downwards, a
            // smaller Y means above.
            var expected = (IsAbove: corner is 1 or 2, IsRight: corner >= 2);
            var pawn = table.pawn(Seats.PawnId(seat, 0)).At;
            var face = table.seat(seat).faceMiddle;
            Assert.Equal(expected, (pawn.Y < BoardMiddle.Y, pawn.X > BoardMiddle.X));
            Assert.Equal(expected, (face.Y < Layers.PageHeight / 2, face.X > Layers.PageWidth / 2));
        }
    }

    [AvaloniaFact]
    public void A_stack_ends_with_the_seat_on_turn_and_who_stays_behind_gets_its_size_back()
    {
        using var game = new Testgame();
        // Pawn 0 and pawn 4 share square 8, while the others of seat 0 stand on 77 to 79.
        var table = game.AtTable(Mode.Classic, 0, 8, 77, 78, 79, 8);
        var (blue, red) = (table.pawn(0), table.pawn(4));

        foreach (var (seat, front, back) in new[] { (0, blue, red), (1, red, blue) })
        {
            table.seatOnTurn = seat;
            game.Pass(.5);
            // The pawn of the seat on turn has to stand further right and be drawn above the
            // other, and both trade places when the turn changes.
            Assert.True(front.At.X > back.At.X + 10 && front.ZIndex > back.ZIndex && front.Scale < 1);
        }

        // Once red has walked off, blue is alone and must return to the exact middle of the square
        // at full size.
        table.walk(4, [8, 9, 10, 11, 12]);
        game.Pass(.4);
        Assert.Equal((table.board.Layout.MiddleOf(8), 1), (blue.At, blue.Scale));
    }

    /// <summary>
    /// From two pawns on, the size in these rows is 1 - count / 32, so four give .875. The row is
    /// centred: for four, -5.4643 + 3 * 3.6429 ends at about +5.4643. A single pawn keeps full size
    /// and the middle.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, 0)]
    [InlineData(2, .9375, -3.875, 7.75)]
    [InlineData(3, .90625, -4.6696, 4.6696)]
    [InlineData(4, .875, -5.4643, 3.6429)]
    [InlineData(8, .75, -8.6429, 2.4694)]
    public void A_stack_is_an_even_row_measured_in_sixteenths_of_a_square(int count, double size, double first, double step)
    {
        for (int index = 0; index < count; index++)
        {
            var place = Stacks.OnTrack(index, count);
            Assert.Equal(size, place.Size);
            // The offset is a fraction of a square, and times 16 it becomes the sixteenths of the
            // table above.
            Assert.Equal(first + index * step, place.Aside.X * 16, tolerance: .001);
        }
    }

    /// <summary>
    /// Four steps take .6 seconds, .15 each, and half of that at double speed. A frame of one
    /// second swallows the whole walk, so it ends after that one frame, yet each of the four steps
    /// must still be reported.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(.05, 1, .6)]
    [InlineData(.05, 2, .3)]
    [InlineData(1, 1, 1)]
    public void A_walk_tells_each_step_once_however_long_the_frames_are(double frame, double speed, double seconds)
    {
        using var game = new Testgame { FrameSeconds = frame };
        var table = game.AtTable(Mode.Classic, 0, 49);
        var steps = new List<int>();

        // The path lists the squares to stand on and need not be gapless: it goes from 50 to 52.
        // The callback gets the index of the step, not the square.
        table.walk(0, [49, 50, 52, 53, 54], steps.Add, speed);

        Assert.Equal(seconds, game.PassUntil(() => !table.anyMoving), tolerance: .01);
        Assert.Equal([0, 1, 2, 3], steps);
        Assert.True(game.Sees("Blue pawn 1 on square 54"));
    }

    [AvaloniaFact]
    public void Two_captured_pawns_both_reach_their_nests_and_a_pawn_that_is_put_stays_put()
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0, 3, 20, 30);

        table.capture(0);
        table.capture(1);
        table.capture(2);
        game.Pass(.3);
        // Comes while the third pawn is on its way to the nest. Putting it must end that flight,
        // or the pawn would drift away from 30 again.
        table.put(2, 30);
        game.Pass(2);

        Assert.Equal((76, 77, 30, false), (table.squareOf(0), table.squareOf(1), table.squareOf(2), table.anyMoving));
        Assert.Equal((table.board.Layout.MiddleOf(30), 1), (table.pawn(2).At, table.pawn(2).Squash));
    }

    [AvaloniaFact]
    public void A_tap_goes_to_the_nearest_pawn_that_may_move_and_one_beside_the_bubble_closes_it()
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0, 10, 9, 78, 79, 10, 11);
        var tapped = new List<int>();
        table.pawnTapped += tapped.Add;
        table.offer([0, 1]);
        game.Pass(.5);

        // Pawns 0 and 1 stand on 10 and 9 and may move. Square 11 holds pawn 5, which may not, so
        // the click there goes to pawn 0; 30 is too far from both and gives nothing.
        foreach (int square in (int[])[10, 9, 11, 30])
            ClickSquare(game, table, square);
        Assert.Equal([0, 1, 0], tapped);

        // The 6 occurs twice but gets a single key, and the keys keep the order of first
        // appearance.
        table.openBubble(0, [6, 1, 2, 6, 3, 4, 5]);
        game.Pass(.5);
        Assert.Equal(["Move 6", "Move 1", "Move 2", "Move 3", "Move 4", "Move 5"], game.Names().Where(name => name.Contains("Move")));
        Assert.True(new Rect(table.Bounds.Size).Contains(table.bubble.Bounds));
        ClickSquare(game, table, 40);
        Assert.False(game.Sees("Move 6"));
    }

    [AvaloniaTheory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void Only_a_finger_moves_a_pawn_from_the_square_beside_it(bool isFinger, int moves)
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0, 8);
        int tapped = 0;
        table.pawnTapped += _ => tapped++;
        table.offer([0]);
        game.Pass(.5);

        if (isFinger)
            game.Window.TouchBegin(PlaceOf(game, table, 9));
        else
            ClickSquare(game, table, 9);

        Assert.Equal(moves, tapped);
    }

    [AvaloniaFact]
    public void The_mouse_moves_the_pawn_that_it_sees_in_front()
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0, 1, 2);
        List<int> tapped = [];
        table.pawnTapped += tapped.Add;
        table.offer([0, 1]);
        game.Pass(.5);
        game.Names();

        // A point just below the top of pawn 0's head. Pawn 1 on the next square may move as well,
        // but the figure under the pointer must win.
        var head = table.board.TranslatePoint(table.pawn(0).HeadTop + new Point(0, 8), game.Window)!.Value;
        game.Window.MouseDown(head, MouseButton.Left);
        game.Window.MouseUp(head, MouseButton.Left);

        Assert.Equal([0], tapped);
    }

    [AvaloniaTheory]
    [InlineData("stays", 1)]
    [InlineData("goes away", 0)]
    [InlineData("goes to another pawn", 0)]
    [InlineData("stays while the turn ends", 0)]
    [InlineData("stays while a cover comes", 0)]
    public void A_pawn_moves_only_when_the_mouse_lets_go_of_it(string mouse, int moves)
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0, 10, 20);
        int tapped = 0;
        table.pawnTapped += _ => tapped++;
        table.offer([0, 1]);
        game.Pass(.5);

        game.Window.MouseDown(PlaceOf(game, table, 10), MouseButton.Left);
        // Pressing alone decides nothing, so what happens before the release can still prevent the
        // move.
        Assert.Equal(0, tapped);
        // Two of the cases release on the pawn itself but change the situation first: it is no
        // longer on offer, or a layer covers the table.
        if (mouse.EndsWith("turn ends"))
            table.offer([]);
        else if (mouse.EndsWith("cover comes"))
            game.Window.layers.Show(new Cover(), Level.Alert);
        // Released on the same pawn, on the empty square 30, or on the other pawn at 20.
        int square = mouse.StartsWith("stays") ? 10 : mouse == "goes away" ? 30 : 20;
        game.Window.MouseUp(PlaceOf(game, table, square), MouseButton.Left);

        Assert.Equal(moves, tapped);
    }

    [AvaloniaTheory]
    [InlineData(PhysicalKey.Space)]
    [InlineData(PhysicalKey.Enter)]
    public void A_key_rolls_the_own_die_only_when_it_may_be_rolled_and_nothing_covers_it(PhysicalKey key)
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 2);
        int rolls = 0;
        table.seat(2).die.Click += (_, _) => rolls++;
        // A click on the chat button would add 100, so the one sum shows both how often the die
        // was rolled and that the focused button was left alone.
        table.bar.chatButton.Click += (_, _) => rolls += 100;

        // Three presses: before the die may be rolled, while it may, and under a cover. Only the
        // second counts, although the chat button has the focus by then.
        game.Press(key);
        table.seat(2).die.canRoll = true;
        table.bar.chatButton.Focus(NavigationMethod.Pointer);
        game.Press(key);
        game.Window.layers.Show(new Cover(), Level.Alert);
        game.Press(key);

        Assert.Equal(1, rolls);
    }

    [AvaloniaFact]
    public void A_screen_reader_hears_whose_turn_it_is_and_what_was_rolled()
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0);

        table.seatOnTurn = 1;
        table.seat(1).die.show(4);
        Assert.True(game.Sees("Turn of Omar: rolled 4"));
        // The die of seat 1 showed a 4, but a new turn must not repeat an old roll.
        table.seatOnTurn = 0;
        Assert.True(game.Sees("Your turn") && !game.Sees("rolled"));
    }

    /// <summary>
    /// Translates the middle of a square from board to window coordinates. The table must already
    /// be in the window: without a common root TranslatePoint returns null, and reading Value would
    /// throw.
    /// </summary>
    static Point PlaceOf(Testgame game, Game.TableView table, int square)
    {
        game.Names();
        return table.board.TranslatePoint(table.board.Layout.MiddleOf(square), game.Window)!.Value;
    }

    /// <summary>
    /// Presses and releases on the same point, since a pawn moves only when the button comes up
    /// over it.
    /// </summary>
    static void ClickSquare(Testgame game, Game.TableView table, int square)
    {
        var point = PlaceOf(game, table, square);
        game.Window.MouseDown(point, MouseButton.Left);
        game.Window.MouseUp(point, MouseButton.Left);
    }
}
