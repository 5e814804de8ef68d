using Avalonia.Controls;

namespace Game;

/// <summary>
/// The one writer of the own coins, gems, points and XP. The client changes its copy at once, and the server's next word replaces it.
/// What the screen shows is the balance less what a popup of this page, or one that comes with a purchase, will still hand over, or what is
/// on its way there. What the player can afford follows the balance.
/// </summary>
public sealed class Ownpurse(Users own)
{
    /// <summary>They belong to the screen, which outlives a restart in place.</summary>
    static readonly Dictionary<string, Control> places = [];

    readonly List<Heldback> held = [];

    /// <summary>What was shown last of each kind, and the balance at that time.</summary>
    readonly Dictionary<string, (long amount, long balance)> seen = [];

    Sending newest;

    /// <summary>The last event at a board for which the server charges the player.</summary>
    public EventEmiter? charge { get; set; }

    /// <summary>What is being heard was written before the server knew of it.</summary>
    bool lacksCharge =>
        charge is not null && (charge.sending is { } sent ? connection.isOlderThan(sent) == true : state.eventqueue.Contains(charge));

    public long balance(string kind) => kind switch
    {
        Rewarditem.coins => own.coins,
        Rewarditem.diamonds => own.diamonds,
        Rewarditem.nuzoPoints => own.nuzoPoints,
        Rewarditem.xps => own.xps,
        Rewarditem.xpBoosters => state.xpBoosterTimeRemaning.WholeSecondsLeft,
        Rewarditem.videoCredits => state.totalvidoCreditsTime.WholeSecondsLeft,
        _ => throw new ArgumentException($"The purse holds no \"{kind}\".", nameof(kind)),
    };

    /// <summary>The one figure for every purse that is drawn. What the player has seen there only a payment takes away.</summary>
    public long shown(string kind)
    {
        long counted = balance(kind);
        var last = seen.GetValueOrDefault(kind);
        long kept = last.amount - Math.Max(0, last.balance - counted);

        // Who offered the ad hands over what it has earned.
        long amount = Adstep.isWatched ? kept : Math.Max(kept, counted - Popups.promised(kind) - flying(kind));
        amount = Math.Clamp(amount, 0, Math.Max(0, counted));
        seen[kind] = (amount, counted);
        return amount;
    }

    public void add(string kind, long amount)
    {
        long sum = balance(kind) + amount;
        if (kind == Rewarditem.coins)
            own.coins = sum;
        else if (kind == Rewarditem.nuzoPoints)
            own.nuzoPoints = sum;
        else if (kind == Rewarditem.diamonds)
            own.diamonds = (int)Math.Clamp(sum, int.MinValue, int.MaxValue);
        else
            own.xps = (int)Math.Clamp(sum, int.MinValue, int.MaxValue);
    }

    public void pay(string kind, long price) => add(kind, -price);

    /// <summary>Items of any kind: times are prolonged, possessions added. An unknown kind is left to the next profile.</summary>
    public void credit(params IEnumerable<Rewarditem> items)
    {
        foreach (var item in items)
            item.kind?.credit(item);
    }

    /// <summary>False if the balances that are being heard were written before the last ones, or before the last charge.</summary>
    public bool isNews()
    {
        if (connection.isOlderThan(newest) == true || lacksCharge)
            return false;
        newest = connection.lastHandled;
        return true;
    }

    /// <summary>
    /// The server has named balances. Those that it leaves out stay, and so do all if it had not heard yet of a gift that the purse counts:
    /// once it has, it is asked again.
    /// </summary>
    public void takeFromServer(Payload assets)
    {
        if (!isNews() || state.isOlderThanClaims(own.hasMoreThan(assets)))
            return;
        own.fillWallet(assets);
        state.countUnpaidBox(assets);
    }

    /// <summary>For an answer whose coins and gems are not the balances.</summary>
    public void takePointsFromServer(Payload answer) => own.nuzoPoints = answer["nuzoPoints"].Long ?? own.nuzoPoints;

    /// <summary>Keeps items that the balance counts off the screen, until they have landed or the calling routine ends.</summary>
    public Heldback holdBack(IReadOnlyList<Rewarditem> items)
    {
        var part = new Heldback(items);
        held.Add(part);
        Routine.AtEnd(() => held.Remove(part));
        return part;
    }

    /// <summary>Says where this kind is shown, and so where it flies to, for as long as the owner lives.</summary>
    public static void showAt(Component owner, string kind, Control place)
    {
        places[kind] = place;
        owner.WhenDestroyed(() =>
        {
            if (places.GetValueOrDefault(kind) == place)
                places.Remove(kind);
        });
    }

    long flying(string kind)
    {
        long amount = 0;
        foreach (var part in held)
            amount += part.of(kind);
        return amount;
    }

    internal static Control? placeOf(string kind) => places.GetValueOrDefault(kind);
}
