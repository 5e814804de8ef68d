namespace Game;

/// <summary>Keeps a few rewarded ads loaded, so that one shows at once.</summary>
public sealed class Admobcontrollercached(IAdnetwork network)
{
    const int queueSize = 4;
    const double refreshSeconds = 4 * 60;

    readonly List<IFullpagead> loaded = [];
    int loading;
    bool isStarted;

    public void start(Component owner)
    {
        isStarted = true;
        refill();
        owner.Run(() => owner.every(refreshSeconds, () =>
        {
            loaded.Clear();
            refill();
        }));
    }

    /// <summary>False if no ad is ready. Then no event follows.</summary>
    public bool showRewardedAdCached(Adevents events)
    {
        var next = loaded.Find(ad => ad.canShow);
        if (next is not null)
        {
            loaded.Remove(next);
            next.show(events);
        }

        refill();
        return next is not null;
    }

    void refill()
    {
        for (; isStarted && loaded.Count + loading < queueSize; loading++)
        {
            network.loadRewarded((ad, _) =>
            {
                loading--;
                if (ad is not null)
                    loaded.Add(ad);
            });
        }
    }
}
