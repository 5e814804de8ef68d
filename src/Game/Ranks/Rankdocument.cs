namespace Game;

/// <summary>A document with rank lists. It is fetched whole and kept in memory only.</summary>
/// <param name="take">Takes the document over, or says that it can't be used and leaves everything as it was.</param>
public sealed class Rankdocument(Func<Payload, bool> take)
{
    const double timeout = 5;
    const double secondsForNextPeriod = 15;
    const double longestPause = 15 * 60;

    string url = "";
    DateTimeOffset? arrival;
    Routine? fetching;

    public bool hasArrived => arrival is not null;

    /// <summary>The last try has brought nothing usable.</summary>
    public bool hasFailed { get; private set; }

    public double secondsSinceArrival => (GameLoop.Now - arrival)?.TotalSeconds ?? double.PositiveInfinity;

    public void takeAddress(Payload rules, string key) => url = rules["s3Urls"]["ranks"][key]["url"].Text ?? url;

    /// <summary>At each period's end, and again after growing pauses while the server still hands out the old period's document.</summary>
    public static async Task atEachPeriodEnd(Component owner, Func<bool> periodRuns, Action fetch)
    {
        while (true)
        {
            await owner.Until(periodRuns);
            await owner.Until(() => !periodRuns());
            for (double pause = secondsForNextPeriod; !periodRuns(); pause = Math.Min(2 * pause, longestPause))
            {
                fetch();
                await owner.Seconds(pause);
            }
        }
    }

    /// <summary>A document that the server has sent unasked, or that was fetched.</summary>
    public bool offer(Payload document)
    {
        if (!take(document))
            return false;
        arrival = GameLoop.Now;
        hasFailed = false;
        return true;
    }

    /// <summary>Tries once, and again after growing pauses for as long as somebody looks. It ends an earlier fetch.</summary>
    public void fetch(Component owner, Func<bool> isLookedAt)
    {
        fetching?.Stop();
        hasFailed = false;
        fetching = owner.Run(async () =>
        {
            for (int failures = 1; !await tryOnce(); failures++)
            {
                await owner.Seconds(Retries.pauseAfter(failures));
                if (!isLookedAt())
                    return;
            }
        });
    }

    /// <summary>For an interval that the rules name; a negative one allows no second fetch.</summary>
    public void fetchIfOlder(double seconds, Component owner, Func<bool> isLookedAt)
    {
        if (!hasArrived || (seconds >= 0 && secondsSinceArrival >= seconds))
            fetch(owner, isLookedAt);
    }

    async Task<bool> tryOnce()
    {
        var answer = await Device.Web.GetAsync(url, timeout);
        bool isTaken = answer.IsOk && offer(answer.Json);
        hasFailed = !isTaken;
        RankingManager.changed.Raise();
        return isTaken;
    }
}
