namespace Game;

/// <summary>
/// Notices the return of a network that went away without a word, as when a cable is pulled behind the router. The old socket, or
/// an attempt to make a new one, would sit out its own long pauses. So a board that misses an answer knocks at the server's web
/// side, and when a knock is answered although an earlier one was not, it takes a new line. A line that is merely slow is kept.
/// Silence alone is no reason: somebody may be thinking.
/// </summary>
public sealed class Linewatch(Reconnecting watchdog) : Component
{
    const double secondsUntilDoubt = 2;
    const double secondsBetweenKnocks = 1;

    int knocks;
    int? firstUnanswered;

    bool isInDoubt =>
        (watchdog.isPanelShown || watchdog.secondsUnacknowledged >= secondsUntilDoubt)
        && Checkinternetconnectivity.instance.isInternetActive
        && !connection.isSignedInElsewhere;

    protected override void Started()
    {
        if (!Checkinternetconnectivity.isServerOnThisMachine)
            Run(watch);
    }

    async Task watch()
    {
        while (true)
        {
            await Until(() => isInDoubt);
            Run(knock);
            await Until(() => !isInDoubt, atMost: secondsBetweenKnocks);
            if (!isInDoubt)
                firstUnanswered = null;
        }
    }

    async Task knock()
    {
        int number = ++knocks;
        firstUnanswered ??= number;
        if (!await Checkinternetconnectivity.doesServerAnswer() || firstUnanswered is not { } first || number < first)
            return;
        firstUnanswered = null;
        if (number > first && isInDoubt)
            connection.reconnect();
    }
}
