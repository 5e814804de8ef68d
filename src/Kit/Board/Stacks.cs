using Avalonia;

namespace Kit;

/// <summary>Where a pawn stands in its square, in cells from the middle, and how large it is there.</summary>
public readonly record struct StackPlace(Point Aside, double Size);

/// <summary>Pawns on one square stand side by side in a row, the more the smaller. The last is in front.</summary>
public static class Stacks
{
    const double UnitsInCell = 16;
    const double HomeSize = .8;
    const double HomeStep = .52;

    public static StackPlace OnTrack(int index, int count)
    {
        if (count == 1)
            return new(default, 1);
        double reach = (.9375 * count + (16 - count) / 7.0) / UnitsInCell;
        return new(new Point(FromMiddle(index, count) * 2 * reach / (count - 1), 0), 1 - count / 32.0);
    }

    /// <summary>Those that have arrived line up along the foot of their triangle, which lies or stands.</summary>
    public static StackPlace AtHome(int index, int count, bool isUpright)
    {
        double along = FromMiddle(index, count) * HomeStep;
        return new(isUpright ? new Point(0, along + .15) : new Point(along, .1), count > 2 ? HomeSize * .86 : HomeSize);
    }

    static double FromMiddle(int index, int count) => index - (count - 1) / 2.0;
}
