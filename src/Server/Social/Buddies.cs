/*
 * Keeps the pairs of buddies in one table, lists them and ends them. Join writes two rows for a
 * pair and Part deletes both, so a lookup from either side finds it by the account column. A
 * request to remove a buddy and the deletion of an account both lead to Part, which raises Parted;
 * Join raises nothing.
 */
using Wire;

namespace Server;

/// <summary>Who is whose game buddy. A pair has a row for each of the two.</summary>
public sealed class Buddies
{
    /// <summary>The <see cref="Foremost"/>, then the newest.</summary>
    const int MostListed = 300;

    readonly GameServer _server;

    internal Buddies(GameServer server)
    {
        _server = server;
        server.Database.Upgrade("buddies",
            "CREATE TABLE IF NOT EXISTS buddies (account TEXT NOT NULL, buddy TEXT NOT NULL, PRIMARY KEY (account, buddy))",
            "CREATE INDEX buddies_of_buddy ON buddies (buddy)");
        server.Accounts.DeleteAlong("buddies", "account", "buddy");
        server.Accounts.Deleting += TellWhoIsThere;
        server.Main.On("removeGameBuddy", Remove);
    }

    public event Action<Account, Account>? Parted;

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<Account> Of(Account account)
    {
        var ids = IdsOf(account);
        if (ids.Count > MostListed)
        {
            // Intersect drops strangers and repeats, Union adds the newest, and Take cuts at 300.
            // With 305 buddies of whom 10 are foremost, those 10 stay with the 290 newest others.
            // RemoveAll then thins ids in place, which keeps the oldest first.
            var listed = Foremost.For(_server, account).Intersect(ids).Union(Enumerable.Reverse(ids)).Take(MostListed).ToHashSet();
            ids.RemoveAll(id => !listed.Contains(id));
        }

        return [.. ids.Select(_server.Accounts.Find).OfType<Account>()];
    }

    /// <summary>Those who are on the line, also such as a list leaves out.</summary>
    public IEnumerable<Session> Of(Account account, EventLine line) => IdsOf(account).Select(line.SessionOf).OfType<Session>();

    /// <summary>
    /// Counts the rows themselves, so it can exceed the 300 that the list of accounts stops at.
    /// </summary>
    public int CountOf(Account account) => (int)_server.Database.Number("SELECT count(*) FROM buddies WHERE account = ?1", account.Id);

    public bool Are(Account one, Account other) =>
        _server.Database.Number("SELECT 1 FROM buddies WHERE account = ?1 AND buddy = ?2", one.Id, other.Id) == 1;

    /// <summary>Those of many who are this one's buddies.</summary>
    public HashSet<string> Among(IEnumerable<string> accountIds, Account buddy) =>
    [
        .. _server.Database.Query(
            "SELECT value FROM json_each(?1) WHERE EXISTS (SELECT 1 FROM buddies WHERE account = value AND buddy = ?2)",
            row => row.GetString(0), Json.List(accountIds).ToJsonString(), buddy.Id),
    ];

    /// <summary>Nobody is told.</summary>
    public void Join(Account one, Account other) =>
        _server.Database.Execute("INSERT OR IGNORE INTO buddies VALUES (?1, ?2), (?2, ?1)", one.Id, other.Id);

    void Remove(Session session, Payload request)
    {
        // Part doesn't look whether it deleted a row, so without the check of Are it would raise
        // Parted for two who were no buddies.
        if (_server.Accounts.Find(request["friendId"].Text ?? "") is { } buddy && Are(session.Account, buddy))
            Part(session.Account, buddy);
    }

    /// <summary>What they had in common goes with the account.</summary>
    void TellWhoIsThere(Account leaver)
    {
        // The buddies are read from the table, so their rows must still be there when Deleting is
        // raised.
        foreach (var session in Of(leaver, _server.Chat))
            session.Post(() => Part(leaver, session.Account));
    }

    List<string> IdsOf(Account account) => _server.Database.Query(
        "SELECT buddy FROM buddies WHERE account = ?1 ORDER BY rowid", row => row.GetString(0), account.Id);

    void Part(Account one, Account other)
    {
        // Both lists name both ids, so one statement takes (one, other) and (other, one), and no
        // half of a pair is left.
        _server.Database.Execute("DELETE FROM buddies WHERE account IN (?1, ?2) AND buddy IN (?1, ?2)", one.Id, other.Id);
        _server.Tell(Parted, listener => listener(one, other));
    }
}
