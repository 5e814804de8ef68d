using Avalonia.Controls;

namespace Game;

/// <summary>
/// The one writer of the own coins, gems, points and XP. The client changes its copy at once, and the server's next word replaces it.
/// What the screen shows is the balance less what a popup will still hand over, or what is on its way there.
/// </summary>
public sealed class Ownpurse(Users own)
{
    /// <summary>They belong to the screen, which outlives a restart in place.</summary>
    static readonly Dictionary<string, Control> places = [];

    readonly List<Heldback> held = [];
    Sending newest;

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

    public long shown(string kind)
    {
        long amount = balance(kind) - Popups.promised(kind);
        foreach (var part in held)
            amount -= part.of(kind);
        return Math.Max(0, amount);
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

    /// <summary>False if the balances that are being heard were written before the last ones.</summary>
    public bool isNews()
    {
        if (connection.isOlderThan(newest) == true)
            return false;
        newest = connection.lastHandled;
        return true;
    }

    /// <summary>The server has named balances. Those that it leaves out stay.</summary>
    public void takeFromServer(Payload assets)
    {
        if (!isNews())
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

    internal static Control? placeOf(string kind) => places.GetValueOrDefault(kind);
}
