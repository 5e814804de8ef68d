namespace Server;

/// <summary>
/// How often a thing may be done: so many times within so many seconds, for each key (a player, an account's id, a caller).
/// A null key is never limited: that is what <see cref="Addresses.Caller"/> gives for the server's own machine.
/// </summary>
/// <param name="time">Its steady clock counts: who sets the machine's time back silences nobody.</param>
public sealed class Allowance(TimeProvider time, int times, double seconds)
{
    /// <summary>What a player is told who has used one up.</summary>
    public const string TooManyTries = "Too many tries. Please wait a little.";

    readonly Dictionary<object, Queue<TimeSpan>> _uses = [];
    TimeSpan _lastCleanup;

    /// <summary>For a longer time, in which it may not be done that often all the while.</summary>
    public Allowance? InTheLongRun { get; init; }

    TimeSpan Now => time.GetElapsedTime(0);

    public bool IsUsedUp(object? key) =>
        (key is not null && _uses.TryGetValue(key, out var uses) && CountRecent(uses, Now) >= times)
        || InTheLongRun?.IsUsedUp(key) == true;

    /// <summary>A refused try doesn't count, so whoever keeps trying gets through again in time.</summary>
    public bool TryUse(object? key)
    {
        if (key is null)
            return true;
        ForgetIdleKeys(Now);
        if (IsUsedUp(key))
            return false;
        _uses.TryAdd(key, []);
        _uses[key].Enqueue(Now);
        InTheLongRun?.TryUse(key);
        return true;
    }

    int CountRecent(Queue<TimeSpan> uses, TimeSpan now)
    {
        while (uses.TryPeek(out var oldest) && IsOld(oldest, now))
            uses.Dequeue();
        return uses.Count;
    }

    void ForgetIdleKeys(TimeSpan now)
    {
        if (!IsOld(_lastCleanup, now))
            return;
        _lastCleanup = now;
        foreach (var (key, uses) in _uses)
        {
            if (CountRecent(uses, now) == 0)
                _uses.Remove(key);
        }
    }

    bool IsOld(TimeSpan moment, TimeSpan now) => (now - moment).TotalSeconds >= seconds;
}
