/*
 * Draws a chest's items, books them against one chest, and keeps them in the player's gift record,
 * from which a later claim pays them a second time.
 */
namespace Server;

/// <summary>Opens the chests that captures have earned, and pays the last one once more after a video.</summary>
sealed class Chests
{
    readonly GameServer _server;
    readonly FreeRewards _gifts;

    public Chests(GameServer server, FreeRewards gifts)
    {
        _server = server;
        _gifts = gifts;
        server.Main.On("openChest", (session, _) => Open(session));
        server.Main.OnClaim("sendDoubleChestBox", (session, _) => PayAgain(session.Account));
    }

    void Open(Session session)
    {
        var account = session.Account;
        var record = _gifts.RecordOf(account);
        // Each opening replaces the items kept from the one before, so only the latest chest can
        // be paid again.
        record.Chest = _gifts.OneOfEach(Tables.ChestItems);
        var booking = _server.Wallets.Book(
            account, Reasons.Chest, give: record.Chest, take: [Reward.Chests(1)], alsoWrite: () => _gifts.Save(account, record));
        if (booking == Booking.Done)
            session.Send("chestOpened", new() { ["chest"] = FreeRewards.ByKind(record.Chest) });
        else
            session.Send("openChestError");
    }

    void PayAgain(Account account)
    {
        var record = _gifts.RecordOf(account);
        var items = record.Chest;
        // The items are taken out and the record emptied before Pay gets both, so a repeated claim
        // finds nothing left to pay.
        record.Chest = [];
        _gifts.Pay(account, Reasons.Chest, items, record);
    }
}
