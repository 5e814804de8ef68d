using Avalonia;

namespace Kit;

/// <summary>Where a pawn stands in its square, in cells from the middle, and how large it is there.</summary>
public readonly record struct StackPlace(Point Aside, double Size);

/// <summary>Pawns on one square stand side by side, the more the smaller, and from five on in rows. The last is in front.</summary>
public static class Stacks
{
    const int LongestRow = 4;
    const double RowDepth = .26;
    const double Stagger = .06;
    const double HomeSize = .8;
    const double HomeStep = .52;

    public static StackPlace OnTrack(int index, int count)
    {
        var (size, width) = count switch { 1 => (1, 0), 2 => (.86, .42), 3 => (.74, .62), 4 => (.70, .76), _ => (.62, .72) };
        int rows = (count + LongestRow - 1) / LongestRow;
        int inEach = (count + rows - 1) / rows;
        int row = index / inEach;
        int inRow = Math.Min(inEach, count - row * inEach);
        double across = inEach == 1 ? 0 : FromMiddle(index % inEach, inRow) * width / (inEach - 1);
        double down = rows == 1 ? index % 2 * Stagger : FromMiddle(row, rows) * RowDepth * 2 / rows;
        return new(new Point(across, down), size);
    }

    /// <summary>Those that have arrived line up along the foot of their triangle, which lies or stands.</summary>
    public static StackPlace AtHome(int index, int count, bool isUpright)
    {
        double along = FromMiddle(index, count) * HomeStep;
        return new(isUpright ? new Point(0, along + .15) : new Point(along, .1), count > 2 ? HomeSize * .86 : HomeSize);
    }

    static double FromMiddle(int index, int count) => index - (count - 1) / 2.0;
}
