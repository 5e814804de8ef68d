namespace Game;

public enum Vipleaving
{
    no,
    asked,

    /// <summary>It waits for the word that the room is still one: in a game it would cost the bet.</summary>
    heldBack,
}

/// <summary>
/// The player's part in one VIP board: from the request for the seat until the game begins, or the seat is gone. It lies in the
/// <see cref="Joinattempt"/>, so all that is known of the room ends with it.
/// </summary>
public sealed class Vipstay(bool isHost)
{
    const double countdownSeconds = 10;

    /// <summary>The places that leavers have left open. A board lists its players without their seats, and so without these gaps.</summary>
    readonly SortedSet<int> vacated = [];

    public bool isHost { get; } = isHost;

    /// <summary>None until the server has given the player a seat.</summary>
    public MyListItemModelViprooms? board { get; set; }

    /// <summary>The own one.</summary>
    public int? seat { get; set; }

    /// <summary>None while it idles.</summary>
    public Countdown? countdown { get; set; }

    public double secondsToStart => countdown?.SecondsLeft ?? countdownSeconds;

    /// <summary>All that is missing is the server's start.</summary>
    public bool hasRunOut => secondsToStart <= 0;

    public Vipleaving leaving { get; set; }

    /// <summary>By the list the player waits here no longer. If the room's own news of that stays out, the server is asked.</summary>
    public bool isInDoubt { get; set; }

    /// <summary>For how long the server has owed an answer.</summary>
    public double unanswered { get; set; }

    /// <summary>Returns how many players have come.</summary>
    public int take(MyListItemModelViprooms next)
    {
        int arrivals = next.playerslist.Count - (board?.playerslist.Count ?? 0);
        vacated.ExceptWith([.. vacated.Take(arrivals)]);
        board = next;
        countDown();
        return arrivals;
    }

    public void countDown()
    {
        if (board is { status: Boardstate.running })
            countdown = Countdown.Of(0);
        else if (board is { isFull: true })
            countdown ??= Countdown.Of(countdownSeconds);
        else
            countdown = null;
    }

    /// <summary>The seats that are taken, from a snapshot.</summary>
    public void noteSeats(IEnumerable<int> seats)
    {
        vacated.Clear();
        vacated.UnionWith(Enumerable.Range(0, Rules.Seats.Count).Except(seats.Select(placeOf)));
    }

    public void vacate(int seat) => vacated.Add(placeOf(seat));

    public VipBoardPlayerRow? playerAt(int seat) =>
        board?.playerslist.ElementAtOrDefault(placeOf(seat) - vacated.Count(gap => gap < placeOf(seat)));

    /// <summary>The second player sits opposite the first, so seats 1 and 2 change places.</summary>
    public static int placeOf(int seat) => Math.Max(0, Rules.Seats.Order.IndexOf(seat));
}
