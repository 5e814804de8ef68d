using Rules;

namespace Game;

/// <summary>The locks of quick mode: a seat's home column opens with its first capture.</summary>
public sealed class Quickmode(Zozigamecontroller board)
{
    public void checkforquickMode()
    {
        for (int seat = 0; seat < Seats.Count; seat++)
            board.table.showLock(seat, state.board.locationIds.Contains(seat) && !checkforpawnkilledorNor(seat));
    }

    public void unlockhomepath(int seat)
    {
        if (board.table.isLocked(seat))
            board.table.unlock(seat);
    }

    bool checkforpawnkilledorNor(int seat) => board.position.IsColumnOpen(seat);
}
