namespace Game;

/// <summary>Why the board may be out of step with the server. A later reason weighs more.</summary>
public enum Doubt
{
    /// <summary>Something was lost, or came late. The game goes on meanwhile.</summary>
    detail,

    /// <summary>Too much was missed to go on: the computer has slept, or more came at once than can be shown.</summary>
    gap,

    /// <summary>The server owes a word.</summary>
    silence,

    /// <summary>The connection is down. A new one brings the answer unasked.</summary>
    lostLine,
}

/// <summary>
/// One question to the server: where does the game stand? It is open until a board state has been applied. What lies over the board,
/// and whether the player may act, follows from it.
/// </summary>
public sealed record Boardquestion(Doubt why)
{
    const double secondsForAnswer = 3;
    const double secondsBetweenRequests = 5;

    /// <summary>When it goes out, or goes out again. None while nobody could hear it.</summary>
    public Countdown? nextRequest { get; init; }

    /// <summary>None before the request, and after an answer that was of no use.</summary>
    public Countdown? patience { get; init; }

    /// <summary>An earlier request had no answer in time. On a line that is always slow the next one counts whenever it comes.</summary>
    public bool wasLate { get; init; }

    /// <summary>Set after a sleep.</summary>
    public double? secondsSlept { get; init; }

    /// <summary>Events are stale from now on, and the player can do nothing.</summary>
    public bool pauses => why > Doubt.detail;

    /// <summary>"Reconnecting" lies over the board.</summary>
    public bool covers => why >= Doubt.silence || (pauses && (isOverdue || wasLate));

    public bool isDue => nextRequest is { IsRunning: false };

    public bool awaitsAnswer => patience is { IsRunning: true };

    /// <summary>Since then the game has moved on.</summary>
    public bool isTooLate => why == Doubt.silence && isOverdue && !wasLate;

    bool isOverdue => patience is { IsRunning: false };

    public Boardquestion asked() => this with
    {
        nextRequest = Countdown.Of(secondsBetweenRequests),
        patience = Countdown.Of(secondsForAnswer),
        wasLate = wasLate || isOverdue,
    };

    public Boardquestion askedIn(double seconds) => this with
    {
        nextRequest = Countdown.Of(seconds),
        patience = null,
        wasLate = wasLate || isOverdue,
    };
}
