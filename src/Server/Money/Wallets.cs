namespace Server;

public enum Booking
{
    Done,

    /// <summary>Its key has been booked before. Nothing has changed.</summary>
    Repeated,

    /// <summary>The account lacks something that was to be taken. Nothing has changed.</summary>
    TooPoor,
}

/// <summary>The one writer of coins, gems, points, XP, times and possessions. Residents play with the house's means, unbooked.</summary>
public sealed class Wallets(GameServer server)
{
    /// <summary>A row is being written. What a listener writes is saved with it or not at all; it must not book.</summary>
    public event Action<Account, LedgerRow>? Writing;

    /// <summary>A row has been written for good. A listener may book again.</summary>
    public event Action<Account, LedgerRow>? Booked;

    /// <summary>
    /// Takes and gives in one transaction with the ledger's rows, and pays for each level that is reached.
    /// If that or a transaction round it fails, the wallet in memory is as before too.
    /// </summary>
    /// <param name="reason">One of <see cref="Reasons"/>.</param>
    /// <param name="once">A key of the server's own making, such as "daily:2026-03-14", that each account can book only once.</param>
    /// <param name="alsoWrite">The feature's own rows that belong to this booking.</param>
    public Booking Book(
        Account account, string reason, IReadOnlyList<Reward>? give = null, IReadOnlyList<Reward>? take = null,
        string? once = null, Action? alsoWrite = null)
    {
        give ??= [];
        take ??= [];
        if (give.Concat(take).Any(item => item.Quantity < 0))
            throw new ArgumentException($"A booking for {reason} has a negative amount.");
        if (once is not null && server.Ledger.HasBooked(account, once))
            return Booking.Repeated;
        if (!account.IsResident && !CanPay(account, take))
            return Booking.TooPoor;

        server.Database.Transaction(() =>
        {
            if (!account.IsResident)
                Move(account, reason, [.. take.Select(item => item.Times(-1)), .. give], once);
            alsoWrite?.Invoke();
            server.Accounts.Save(account);
        });
        return Booking.Done;
    }

    /// <summary>Books whatever brings the account to exactly this much of the item's kind.</summary>
    public void SetTo(Account account, string reason, Reward item)
    {
        long missing = item.Quantity - account.Holding(item, server.Now);
        var difference = item with { Quantity = Math.Abs(missing) };
        if (missing >= 0)
            Book(account, reason, give: [difference]);
        else
            Book(account, reason, take: [difference]);
    }

    public bool CanPay(Account account, IEnumerable<Reward> price) =>
        price.GroupBy(item => (item.Name, item.Id))
            .All(kind => account.Holding(kind.First(), server.Now) >= kind.Sum(item => item.Quantity));

    /// <summary>Whether all of it fits. Who already has a dice or a board of it loses nothing.</summary>
    public bool HasRoomFor(Account account, IEnumerable<Reward> items) =>
        items.All(item => item.Id is not null || account.Fitting(item, server.Now) == item);

    /// <summary>What reaching the level pays this account, or has paid. A dice that it has by another way is replaced by its price.</summary>
    public IEnumerable<Reward> LevelRewards(Account account, int level) => Levels.Rewards(level).Select(reward =>
        reward.Id is { } id && account.OwnedDice.Contains(id) && !server.Ledger.HasGiven(account, Reasons.Level, reward)
            ? Catalogue.DieOf(id)!.Price
            : reward);

    void Move(Account account, string reason, Reward[] changes, string? once)
    {
        server.Database.OnRollback(account.WayBack());
        if (once is not null)
            server.Ledger.MarkBooked(account, once);

        int before = account.Level;
        foreach (var change in changes)
            Write(account, reason, change);
        for (int level = before + 1; level <= account.Level; level++)
        {
            foreach (var reward in LevelRewards(account, level))
                Write(account, Reasons.Level, reward);
        }
    }

    /// <summary>Only what fits into the wallet is written down, so the ledger's sum stays the balance.</summary>
    void Write(Account account, string reason, Reward change)
    {
        var row = new LedgerRow(server.Now, reason, account.Fitting(change, server.Now));
        if (row.Change.Quantity == 0)
            return;

        account.Add(row.Change, row.At);
        server.Ledger.Add(account, row);
        Writing?.Invoke(account, row);
        server.Database.AfterCommit(() => server.Tell(Booked, listener => listener(account, row)));
    }
}
