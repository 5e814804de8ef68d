namespace Game;

/// <summary>Which of the waiting requests leaves next.</summary>
public enum Urgency
{
    /// <summary>The way back into the room: what else waits makes no sense outside it.</summary>
    first,
    usual,

    /// <summary>Nobody has asked for it, so it holds up nobody, and its failure is not told.</summary>
    background,
}

/// <summary>
/// One request to the club server. With answers, it is open until one of them has been handled, or "blocked", or its time is over.
/// Without, it ends as it leaves, or if it is sent once, as soon as something behind it is answered.
/// </summary>
public sealed class Clubrequest(string eventName, string? data = null, params string[] answers)
{
    public string eventName { get; } = eventName;

    public string data { get; } = string.IsNullOrEmpty(data) ? Json.empty : data;

    public IReadOnlyList<string> answers { get; } = answers;

    public Urgency urgency { get; init; } = Urgency.usual;

    /// <summary>"Waiting for clubs data." lies over the scene while it is open.</summary>
    public bool covers { get; init; }

    public string coverText { get; init; } = "Waiting for clubs data.";

    /// <summary>A request that may have been carried out is not sent again after a lost connection, but fails.</summary>
    public bool isSentOnce { get; init; }

    /// <summary>Without an answer by then it fails, even if the line was down all the time: nobody expects it any more.</summary>
    public Countdown? expiry { get; init; }

    /// <summary>Tells this request's answer from another one of the same name. None where the answers don't say what they are about.</summary>
    public Func<Payload, bool>? isAnsweredBy { get; init; }

    /// <summary>What others do can settle it, so a word from before the server had this request counts as well.</summary>
    public bool isSettledByOthers { get; init; }

    /// <summary>Its answer is news also when nobody waits for it any more. Any other that comes so late is not heard.</summary>
    public bool isHeardLate { get; init; }

    /// <summary>
    /// Asks what has become of it, if no answer comes in time. It stays open meanwhile, and if it was done it ends as with its first answer.
    /// </summary>
    public Func<Task<bool>>? wasDone { get; init; }

    /// <summary>Runs after the hub's handler, unless the request is withdrawn.</summary>
    public Action<Clubrequest>? onEnd { get; init; }

    public bool isOpen { get; internal set; }

    /// <summary>The name of the event that ended it. None if nothing came.</summary>
    public string? answer { get; internal set; }

    public Payload payload { get; internal set; }

    public bool wasBlocked => answer == Clubsconnection.blocked;

    /// <summary>None until it has left.</summary>
    internal Countdown? patience { get; set; }

    /// <summary>Its place among all that has left on this connection.</summary>
    internal int number { get; set; }

    /// <summary>Its time is over, and it is being found out whether it was done. Its answer may still come first.</summary>
    internal bool isInDoubt { get; set; }

    internal bool hasLeft => patience is not null;

    internal bool isToLeave => !hasLeft && !isInDoubt;

    internal bool isOverdue => !isInDoubt && (patience is { IsRunning: false } || expiry is { IsRunning: false });

    internal bool fits(string name, Payload payload) => answers.Contains(name) && isAnsweredBy?.Invoke(payload) != false;
}
