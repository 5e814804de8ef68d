/*
 * Draws short effects over the table and keeps the locks on the board. Sparks, the flying star and
 * the opening lock go through showEffect, which holds a control in the effects layer for the
 * length of one tween. Their points are offset by boardCorner, whereas a lock is a child of the
 * board and takes the board's own coordinates. The locks dictionary, keyed by seat, decides
 * whether a seat is locked.
 */
using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Rules;

namespace Game;

// Sparks, the star of a capture, and the locks of quick mode.
public sealed partial class TableView
{
    const double burstSeconds = .5;
    const double smallBurst = 34;
    const double largeBurst = 56;
    const double starSeconds = .7;
    const double starSize = 40;
    const double starArc = 70;
    const double lockSize = 31;

    static readonly Easing starEasing = new SineEaseInOut();

    readonly Dictionary<int, Control> locks = [];

    /// <summary>A pawn has come home.</summary>
    public Wait burst(int id) => ended(sparkle(boardCorner + pawn(id).At, Palette.ToneOf(pawn(id).Seat), largeBurst));

    /// <summary>The experience of a capture flies to the player who earned it.</summary>
    public Wait flyStar(int fromPawnId, int toSeat)
    {
        var from = boardCorner + pawn(fromPawnId).At;
        var to = seat(toSeat).faceMiddle;
        var star = new Image { Source = Art.Picture("star") };
        var flight = showEffect(star, starSeconds, part =>
        {
            // The arc goes 0, 1, 0 over the flight: the star is 24 wide at both ends and 48
            // halfway, where it is also 70 above the straight line.
            double arc = Math.Sin(part * Math.PI);
            star.Width = starSize * (.6 + .6 * arc);
            star.Height = star.Width;
            centre(star, from + (to - from) * starEasing.Ease(part) - new Point(0, starArc * arc));
            if (part >= 1)
                clock.Run(() => seat(toSeat).face.Swell(1.15));
        });
        return ended(flight);
    }

    public bool isLocked(int seat) => locks.ContainsKey(seat);

    public void showLock(int seat, bool isShown)
    {
        if (isShown == isLocked(seat))
            return;
        // The wanted state differs from the present one here, so a lock that is found has to go,
        // and none found means that one has to be made.
        if (locks.Remove(seat, out var shown))
        {
            board.Children.Remove(shown);
            return;
        }

        var picture = new Image { Source = Art.Picture("lock"), Margin = new Thickness(3) };
        locks[seat] = new Border { Width = lockSize, Height = lockSize, CornerRadius = new(9), Child = picture };
        locks[seat].Classes.AddRange(["well", "night"]);
        board.Children.Add(locks[seat]);
        placeLocks();
    }

    /// <summary>The lock springs open and floats away.</summary>
    public void unlock(int seat)
    {
        if (!isLocked(seat))
            return;
        // The closed lock goes first, or it would stay visible beneath the opening one. Its place
        // depends on the seat alone and can still be asked for afterwards.
        showLock(seat, false);
        var at = boardCorner + placeOfLock(seat);
        var open = new Image { Source = Art.Picture("unlocked") };
        sparkle(at, Palette.ToneOf((Seat)seat), largeBurst);
        showEffect(open, 2 * burstSeconds, part =>
        {
            // The growth takes the first third and the fading the last: at part .8 the opacity is
            // .6.
            open.Width = lockSize * (1 + .6 * spring.Ease(Math.Min(1, part * 3)));
            open.Height = open.Width;
            open.Opacity = Math.Min(1, (1 - part) * 3);
            centre(open, at - new Point(0, lockSize * part));
        });
    }

    internal void placeLocks()
    {
        foreach (var (seat, picture) in locks)
            centre(picture, placeOfLock(seat));
    }

    static void centre(Control thing, Point middle)
    {
        // Width and Height must be set beforehand: unset they are NaN, and so would be the
        // position.
        Canvas.SetLeft(thing, middle.X - thing.Width / 2);
        Canvas.SetTop(thing, middle.Y - thing.Height / 2);
    }

    Point placeOfLock(int seat) => board.Layout.MiddleOf(Squares.FirstOfColumn(seat));

    Routine sparkle(Point at, Tone tone, double reach, double seconds = burstSeconds)
    {
        // The size of 1 only gives centre something to reckon with; the reach of the sparks is
        // passed separately.
        var sparks = new Burst(tone, reach) { Width = 1, Height = 1 };
        centre(sparks, at);
        return showEffect(sparks, seconds, part => sparks.Part = part);
    }

    Routine showEffect(Control effect, double seconds, Action<double> show) => clock.Run(async () =>
    {
        effects.Children.Add(effect);
        await clock.Tween(seconds, show);
        effects.Children.Remove(effect);
    });
}
