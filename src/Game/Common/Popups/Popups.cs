namespace Game;

/// <summary>A popup that waits for its turn, or is on the screen.</summary>
public sealed class PanelQueue(Popup name)
{
    public Popup name { get; } = name;

    public Priority priority => Popups.rowOf(name).priority;

    public bool isDisplayed { get; set; }

    /// <summary>Runs for as long as the popup is shown.</summary>
    internal Routine? showing { get; set; }
}

/// <summary>When each popup opens, who opens it, and what keeps all of them back.</summary>
public static class Popups
{
    const double shortDelay = .5;
    const double longDelay = 1;

    static readonly Dictionary<Popup, Offer> offers = [];
    static readonly List<Hold> holds = [];
    static readonly List<Promise> promises = [];

    public static Row rowOf(Popup name) => name switch
    {
        Popup.vipsubscription => new(Priority.vipsubscription, shortDelay, opensInShop: true),
        Popup.loginrewards => new(Priority.loginrewards, shortDelay),
        Popup.referralreward => new(Priority.referralreward),
        Popup.tutorialpanel => new(Priority.tutorial, longDelay),
        Popup.startgameforefully => new(Priority.startgameforefully),
        Popup.welcomebackreward => new(Priority.welcomebackreward),
        Popup.chancetorecovercoins => new(Priority.chancetorecoverlostcoins, shortDelay),
        Popup.dailyrewardpanel => new(Priority.dailyreward, longDelay),
        Popup.vipdailyrewardpanel => new(Priority.vipdailyreward, longDelay),
        Popup.cashwithdraw => new(Priority.cashwithdraw),
        Popup.leveluppanel => new(Priority.levelup, shortDelay),
        Popup.ranksreward => new(Priority.ranksreward, shortDelay),
        Popup.shopitems => new(Priority.shopitems, opensInShop: true),
        Popup.firstinappreward => new(Priority.firstinappreward, opensInShop: true),
        Popup.onetimeoffer => new(Priority.onetimeoffer, shortDelay),
        Popup.watchadstoearnrewards => new(Priority.watchadstoearnreward),
        Popup.leaguereward => new(Priority.leaguereward),
        Popup.refferalpopup => new(Priority.refferalpopup),
        Popup.freerewardindicatorafter24hours => new(Priority.freegemscoinscredits),
        Popup.ramadanrankspanel => new(Priority.ramadanrankspanel),
        Popup.ramadanranksrewarddisplayed => new(Priority.ramadanranksrewarddisplay),
        Popup.ramadanpanel => new(Priority.ramadn, shortDelay),
        Popup.eidpanel => new(Priority.eid, shortDelay),
        Popup.gametolobbyreward => new(Priority.gametolobbyreward),
        Popup.referralrewardready => new(Priority.referralrewardready),
        Popup.gemsandcoinsaddbackack => new(Priority.gemsandcoinsaddbackack, opensInShop: true),
        Popup.specialofferpromotion => new(Priority.specialofferpromotion),
        Popup.clubPromotionPanel => new(Priority.clubPromotionPanel),
    };

    /// <summary>
    /// Says what shows a popup, for as long as its owner lives. <paramref name="show"/> runs as a routine of the owner, and the
    /// popup has its turn until that ends, however it ends. A queued popup that nobody offers waits and is passed over.
    /// </summary>
    public static void offer(Component owner, Popup name, Func<Task> show)
    {
        offers[name] = new(owner, show);
        owner.WhenDestroyed(() =>
        {
            if (offerOf(name)?.owner == owner)
                offers.Remove(name);
        });
    }

    /// <summary>
    /// Says what a popup will hand over though the balance counts it already, for as long as the owner lives. No purse on the screen shows
    /// it before. The popup makes <paramref name="gift"/> empty at the moment at which it takes the gift over.
    /// </summary>
    public static void promise(Component owner, Popup name, Func<IReadOnlyList<Rewarditem>> gift)
    {
        var made = new Promise(name, gift);
        promises.Add(made);
        owner.WhenDestroyed(() => promises.Remove(made));
    }

    /// <summary>No popup opens while this holds. The queue runs by itself <paramref name="pause"/> seconds after it no longer does.</summary>
    /// <param name="exception">The one that opens all the same.</param>
    public static void holdWhile(Component owner, Func<bool> isHolding, double pause = 0, Popup? exception = null) => owner.Run(async () =>
    {
        var hold = new Hold(isHolding, exception);
        holds.Add(hold);
        Routine.AtEnd(() => holds.Remove(hold));
        while (true)
        {
            await owner.Until(isHolding);
            await owner.Until(() => !isHolding());
            state.After(pause, state.executePanelQueue);
        }
    });

    internal static long promised(string kind)
    {
        long amount = 0;
        foreach (var promise in promises)
        {
            foreach (var item in state.awaits(promise.name) ? promise.gift() : [])
                amount += item.name == kind ? item.quantity : 0;
        }

        return amount;
    }

    internal static bool isHeld(Popup name) => holds.Exists(hold => hold.exception != name && hold.isHolding());

    internal static Offer? offerOf(Popup name) => offers.GetValueOrDefault(name);

    public sealed record Row(Priority priority, double delay = 0, bool opensInShop = false);

    sealed record Hold(Func<bool> isHolding, Popup? exception);

    sealed record Promise(Popup name, Func<IReadOnlyList<Rewarditem>> gift);

    internal sealed record Offer(Component owner, Func<Task> show);
}
