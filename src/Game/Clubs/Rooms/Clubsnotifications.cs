namespace Game;

/// <summary>Tells who has entered the room, one at a time.</summary>
public sealed class Clubsnotifications : Roompart<Clubsnotifications>
{
    const double secondsShown = 3;
    const double secondsBetween = .1;

    /// <summary>In a rush, nobody cares who came a minute ago.</summary>
    const int mostWaiting = 20;

    readonly Queue<Person> notificationentryQueue = [];
    Routine? runner;

    /// <summary>For so long the player has seen the notice: a banner lies over its place.</summary>
    float secondsSeen;

    public void addUserEntryInstanceInQueue(Person entered)
    {
        if (notificationentryQueue.Count < mostWaiting)
            notificationentryQueue.Enqueue(entered);
        if (runner is not { IsRunning: true })
            runner = Run(executeEntryQueue);
    }

    protected override void Created()
    {
        host.opened.Listen(this, () => addUserEntryInstanceInQueue(me));
        host.left.Listen(this, () =>
        {
            runner?.Stop();
            notificationentryQueue.Clear();
            view.spwnPoint.IsVisible = false;
        });
    }

    protected override void Update(float seconds) => secondsSeen += Genericbanner.banner.isOpen ? 0 : seconds;

    async Task executeEntryQueue()
    {
        while (notificationentryQueue.TryDequeue(out var entered))
        {
            view.entryFace.showPlayer(entered.id, entered.picture, entered.isVip);
            view.entryText.say("{0} entered in the room.", entered.name);
            view.spwnPoint.IsVisible = true;
            _ = view.spwnPoint.Pop();
            secondsSeen = 0;
            await Until(() => secondsSeen >= secondsShown);
            view.spwnPoint.IsVisible = false;
            await Seconds(secondsBetween);
        }
    }
}
