/*
 * Animates pawns from where they are drawn to a target square. Walking, gliding, capture and
 * sending home differ only in the steps they hand to move, which stops the pawn's former motion,
 * notes the target, picks the pawn up, runs the steps and sets it down. motions and targets are
 * indexed by pawn id and hold the latest motion of each.
 */
using Avalonia;
using Avalonia.Animation.Easings;
using Rules;

namespace Game;

// A pawn's motions begin at once. What they return may be awaited: it is over when the pawn stands, also if it was put elsewhere.
public sealed partial class TableView
{
    const double secondsPerSquare = .15;
    const double glideSecondsPerSquare = .125;
    const double arrowEffectSeconds = 1.5;
    const double hopHeight = .35;
    const double landingSquash = .92;
    const double walkingSize = 1.1;
    const double shakeReach = 3;
    const double flattenSeconds = .12;
    const double flatSquash = .45;
    const double stunnedSeconds = .5;
    const double slideUnitsPerSecond = 700;
    const double popUpSeconds = .2;
    const double sendHomeAfter = .2;
    const double sendHomeSeconds = .5;

    static readonly Easing glideEasing = new CubicEaseInOut();
    /// <summary>
    /// Overshoots its end before it settles, so sizes driven by it briefly go beyond their final
    /// value.
    /// </summary>
    static readonly Easing spring = new BackEaseOut();

    readonly Routine?[] motions = new Routine?[Seats.AllPawns];
    readonly int[] targets = new int[Seats.AllPawns];

    /// <summary>Where a pawn stands, or will when its motion is over.</summary>
    public int destinationOf(int id) => isMoving(id) ? targets[id] : squareOf(id);

    /// <summary>Hops along a path that begins with the square it leaves. <paramref name="onStep"/> hears each landing, from 0.</summary>
    public Wait walk(int id, IReadOnlyList<int> path, Action<int>? onStep = null, double speed = 1) => move(id, path[^1], async piece =>
    {
        var way = wayOf(piece, path);
        int steps = way.Length - 1;
        int landed = 0;
        await clock.Tween(steps * secondsPerSquare / speed, part =>
        {
            // At 1.5 the pawn is halfway between the first and second landing and at the top of
            // its hop; at 1 the arc is 0 and the pawn is squashed to .92.
            double gone = part * steps;
            double arc = Math.Sin(gone % 1 * Math.PI);
            piece.Show(along(way, gone), walkingSize);
            piece.Lift = hopHeight * arc;
            piece.Squash = double.Lerp(landingSquash, 1, Math.Min(1, arc * 2));
            // A loop, since one slow frame may pass several squares, and onStep has to hear of
            // each landing in order.
            while (landed + 1 <= gone)
            {
                landed++;
                onStep?.Invoke(landed - 1);
            }
        });
    });

    /// <summary>Rides an arrow.</summary>
    public Wait glide(int id, IReadOnlyList<int> path, double speed = 1) => move(id, path[^1], async piece =>
    {
        var way = wayOf(piece, path);
        int steps = way.Length - 1;
        clock.Run(() => board.Jolt(shakeReach));
        sparkle(boardCorner + piece.At, Tone.Rose, smallBurst, arrowEffectSeconds);
        await clock.Tween(steps * glideSecondsPerSquare / speed, part => piece.Show(along(way, part * steps), walkingSize), glideEasing);
    });

    /// <summary>Is knocked flat, slides to its nest and pops up there.</summary>
    public Wait capture(int id) => move(id, nestOf(id), async piece =>
    {
        sparkle(boardCorner + piece.At, Palette.ToneOf(piece.Seat), largeBurst);
        piece.ZIndex = 1;
        await clock.Tween(flattenSeconds, part => piece.Squash = double.Lerp(1, flatSquash, part));
        // The time of flattening counts as part of the stun: .12 and .38 make .5 seconds.
        await clock.Seconds(stunnedSeconds - flattenSeconds);
        piece.ZIndex = Board.InTheAir;
        // The time follows from the distance, so the speed is the same from anywhere: 350 units
        // take half a second.
        await slideToNest(id, Point.Distance(piece.At, board.Layout.MiddleOf(nestOf(id))) / slideUnitsPerSecond);
        await clock.Tween(popUpSeconds, part => piece.Squash = double.Lerp(flatSquash, 1, part), spring);
    });

    /// <summary>Leaves the game quietly: its player has gone, or has won without it.</summary>
    public Wait sendHome(int id) => move(id, nestOf(id), async _ =>
    {
        await clock.Seconds(sendHomeAfter);
        await slideToNest(id, sendHomeSeconds);
    });

    static int nestOf(int id) => Squares.Nest(Seats.SeatOf(id), Seats.PawnOf(id));

    static Point along(Point[] way, double steps)
    {
        // Steps of 2.25 give the point a quarter of the way from way[2] to way[3]. At the end both
        // indices are the last one, so the difference is zero and nothing is read past the array.
        int passed = Math.Min((int)steps, way.Length - 1);
        return way[passed] + (way[Math.Min(passed + 1, way.Length - 1)] - way[passed]) * (steps - passed);
    }

    /// <summary>
    /// Starts at the drawn position and not at the middle of path[0], so a pawn that was
    /// interrupted between squares goes on without a jump.
    /// </summary>
    Point[] wayOf(Pawn piece, IReadOnlyList<int> path) => [piece.At, .. path.Skip(1).Select(board.Layout.MiddleOf)];

    Wait slideToNest(int id, double seconds)
    {
        var piece = pawn(id);
        var from = piece.At;
        double size = piece.Scale;
        var nest = board.Layout.MiddleOf(nestOf(id));
        return clock.Tween(seconds, part => piece.Show(from + (nest - from) * part, double.Lerp(size, 1, part)));
    }

    Wait move(int id, int target, Func<Pawn, Task> steps)
    {
        // The old motion has to stop first, or two routines would move the same pawn and the older
        // could set it down on its own target.
        motions[id]?.Stop();
        targets[id] = target;
        board.PickUp(pawn(id));
        return ended(motions[id] = clock.Run(async () =>
        {
            await steps(pawn(id));
            setDown(id, target);
        }));
    }

    /// <summary>
    /// Watches whether the routine runs instead of awaiting its result, so a motion that is cut
    /// short releases its waiters too.
    /// </summary>
    Wait ended(Routine motion) => clock.Until(() => !motion.IsRunning);
}
