namespace Server;

/// <summary>
/// How often a thing may be done: so many times within so many seconds, for each key (a player, an account's id, a caller).
/// A null key is never limited: that is what <see cref="Addresses.Caller"/> gives for the server's own machine.
/// </summary>
public sealed class Allowance(int times, double seconds)
{
    /// <summary>What a player is told who has used one up.</summary>
    public const string TooManyTries = "Too many tries. Please wait a little.";

    readonly Dictionary<object, Queue<DateTimeOffset>> _uses = [];
    DateTimeOffset _lastCleanup;

    /// <summary>For a longer time, in which it may not be done that often all the while.</summary>
    public Allowance? InTheLongRun { get; init; }

    public bool IsUsedUp(object? key, DateTimeOffset now) =>
        (key is not null && _uses.TryGetValue(key, out var uses) && CountRecent(uses, now) >= times)
        || InTheLongRun?.IsUsedUp(key, now) == true;

    /// <summary>A refused try doesn't count, so whoever keeps trying gets through again in time.</summary>
    public bool TryUse(object? key, DateTimeOffset now)
    {
        if (key is null)
            return true;
        ForgetIdleKeys(now);
        if (IsUsedUp(key, now))
            return false;
        _uses.TryAdd(key, []);
        _uses[key].Enqueue(now);
        InTheLongRun?.TryUse(key, now);
        return true;
    }

    int CountRecent(Queue<DateTimeOffset> uses, DateTimeOffset now)
    {
        while (uses.TryPeek(out var oldest) && IsOld(oldest, now))
            uses.Dequeue();
        return uses.Count;
    }

    void ForgetIdleKeys(DateTimeOffset now)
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

    bool IsOld(DateTimeOffset moment, DateTimeOffset now) => (now - moment).TotalSeconds >= seconds;
}
