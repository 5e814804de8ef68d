namespace Server;

/// <summary>
/// The accounts in memory. One stays, as the same object, for as long as a session, a board or anything else holds it.
/// Of the others only the latest stay; the rest are read from the database again when they are asked for.
/// </summary>
sealed class AccountCache
{
    const int LatestKept = 500;

    readonly Dictionary<string, WeakReference<Account>> _accounts = [];
    readonly Queue<Account> _latest = [];
    int _addedSinceCleanup;

    public AccountCache(IEnumerable<Account> first)
    {
        foreach (var account in first)
            Add(account);
    }

    public Account? Find(string id) => _accounts.TryGetValue(id, out var held) && held.TryGetTarget(out var account) ? account : null;

    public Account Add(Account account)
    {
        _accounts[account.Id] = new(account);
        _latest.Enqueue(account);
        if (_latest.Count > LatestKept)
            _latest.Dequeue();
        if (++_addedSinceCleanup == LatestKept)
            RemoveCollected();
        return account;
    }

    public void Remove(string id) => _accounts.Remove(id);

    void RemoveCollected()
    {
        _addedSinceCleanup = 0;
        foreach (string id in _accounts.Keys)
        {
            if (Find(id) is null)
                Remove(id);
        }
    }
}
