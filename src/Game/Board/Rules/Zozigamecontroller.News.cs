namespace Game;

// What the game tells the screen around it. A listener's fault never stops the game.
public sealed partial class Zozigamecontroller
{
    /// <summary>The seat lists were filled anew, and a waiting room may have become a game.</summary>
    public event Action? seatsChanged;

    public event Action? startRefused;

    /// <summary>"gameEnded", after all that came before it was shown. At most once on a board.</summary>
    public event Action<Payload>? gameEndReached;

    /// <summary>The game has ended without this player hearing its result.</summary>
    public event Action? gameIsGone;

    /// <summary>The seat on turn and the XP of a capture.</summary>
    public event Action<int, int>? captureRewarded;

    public event Action<int>? sixRolled;

    /// <summary>The own seat and the price of its undo.</summary>
    public event Action<int, int>? gemsSpent;

    public event Action? gemsLacking;

    public event Action<string>? notice;

    public event Action? ownSeatLeft;

    /// <summary>With the server's message.</summary>
    public event Action<string>? leaveRefused;

    public event Action? maintenanceBegan;

    internal void tellSeatsChanged() => Log.Guard(() => seatsChanged?.Invoke());

    internal void tellStartRefused() => Log.Guard(() => startRefused?.Invoke());

    internal void tellGameEndReached(Payload result) => Log.Guard(() => gameEndReached?.Invoke(result));

    internal void tellGameIsGone() => Log.Guard(() => gameIsGone?.Invoke());

    internal void tellCaptureRewarded(int xps) => Log.Guard(() => captureRewarded?.Invoke(turn.Seat, xps));

    internal void tellSixRolled(int seat) => Log.Guard(() => sixRolled?.Invoke(seat));

    internal void tellGemsSpent(int gems) => Log.Guard(() => gemsSpent?.Invoke(ownSeat, gems));

    internal void tellGemsLacking() => Log.Guard(() => gemsLacking?.Invoke());

    internal void tellNotice(string text) => Log.Guard(() => notice?.Invoke(text));

    internal void tellOwnSeatLeft() => Log.Guard(() => ownSeatLeft?.Invoke());

    internal void tellLeaveRefused(string message) => Log.Guard(() => leaveRefused?.Invoke(message));

    internal void tellMaintenanceBegan() => Log.Guard(() => maintenanceBegan?.Invoke());
}
