using Avalonia.Controls;

namespace Game;

/// <summary>Every player sits at the bottom left. Only places turn, never pictures, so all stays upright by itself.</summary>
public static class RotationManager
{
    const double left = 12;
    const double right = 275;
    const double above = 82;
    const double below = 734;

    /// <summary>Clockwise from the bottom left, like the seats.</summary>
    static readonly (double x, double y)[] slots = [(left, below), (left, above), (right, above), (right, below)];

    public static void setOverAllRotation(TableView table, int ownSeat)
    {
        table.board.OwnSeat = (Seat)ownSeat;
        table.placeLocks();
        gameboardSettings(table);
    }

    static void gameboardSettings(TableView table)
    {
        foreach (var seat in Enum.GetValues<Seat>())
        {
            var panel = table.seat((int)seat);
            var (x, y) = slots[table.board.Layout.CornerOf(seat)];
            Canvas.SetLeft(panel, x);
            Canvas.SetTop(panel, y);
            panel.turnTo(isAbove: y == above, isRight: x == right);
        }
    }
}
