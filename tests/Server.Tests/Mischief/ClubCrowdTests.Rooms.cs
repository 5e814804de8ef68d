/*
 * Composes what a member of the crowd asks inside a club room, works out what that request must
 * cost, and checks money, points and seats. MeantInRoom fills in a request, and DueFor prices the
 * text that is really sent, while the rooms and wallets are still as they were before the deed.
 * The result waits in _due, where CheckRoomPrices compares it with the new rows of the ledger.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

// What the crowd does inside the rooms: seats, joining and gifts.
public sealed partial class ClubCrowdTests
{
    /// <summary>What the deed that is under way must cost its sender.</summary>
    (long Join, long Gift) _due;

    JsonObject MeantInRoom(ScriptedPlayer sender, string name)
    {
        // Starts from the general request of Meant. The gift keys below go only to names that
        // begin with sendGift, which takes in sendGiftReply.
        var request = Meant(sender);
        var gift = Tables.ClubGifts[_mischief.Any([0, 0, 4, 9])];
        var visitors = Rooms.RoomOf(sender.Account)?.Visitors ?? [];
        request["position"] = _chance.Next(-1, 7);
        request["state"] = _chance.Next(2) == 0;
        request["unFollow"] = _chance.Next(2) == 0;
        if (!name.StartsWith("sendGift", StringComparison.Ordinal))
            return request;

        // The sender is always in this list, so there is an id to draw even when the room is empty
        // or there is none. A receiver may thus be the sender, a stranger to the room, or the same
        // person twice.
        string[] ids = [.. visitors.Select(visitor => visitor.Id), sender.Id, _mischief.Any(_people).Id];
        request["receivers"] = Json.List(Enumerable.Range(0, _chance.Next(4)), _ => _mischief.Any(ids));
        // A JSON node can have only one parent, so assigning the clubId node itself a second time
        // would throw.
        request["_id"] = request["clubId"]!.DeepClone();
        // Replaces the shop item that Meant put here, because DueFor looks the gift up by this
        // key.
        request["itemId"] = gift.Id;
        request["giftId"] = gift.Id;
        request["assetName"] = "coins";
        request["itemCount"] = _mischief.Any([1, 1, 1, 2, 0, -1, int.MaxValue]);
        request["giftQuantity"] = 1;
        request["giftreply"] = "Thanks";
        request["messageOwner"] = "Ann";
        request["recieverName"] = "Bob";
        return request;
    }

    (long Join, long Gift) DueFor(ScriptedPlayer sender, string name, Payload request)
    {
        // Must run before the request is sent: afterwards the sender may already be a member or
        // have fewer diamonds, and the price would come out as zero.
        var account = sender.Account;
        var club = Clubs.Find(request["clubId"].Text);
        if (name == "joinClub" && club is not null && !Clubs.Ties.Of(club, account).IsMember && account.Diamonds >= club.JoinCost)
            return (club.JoinCost, 0);

        var gift = Tables.ClubGifts.FirstOrDefault(gift => gift.Id == request["itemId"].Text);
        if (name != "sendGift" || gift is null || Rooms.RoomOf(account) is not { } room || room.Club.Id != club?.Id)
            return default;

        // Visitors are counted, not the ids in the request, so an id named twice counts once, and
        // the sender and strangers count for nothing.
        int receivers = room.Visitors.Count(visitor => visitor != account && request["receivers"].Texts?.Contains(visitor.Id) == true);
        long price = gift.Price.Quantity * Math.Max(0, request["itemCount"].Int ?? 0) * receivers;
        // A gift is paid whole or not at all. At a price of 10, two items for two receivers make
        // 40, and a wallet with 30 owes 0.
        return (0, price <= (gift.Price.Name == Reward.CoinsName ? account.Coins : account.Diamonds) ? price : 0);
    }

    void CheckRoomPrices(ScriptedPlayer person, LedgerRow[] newRows, bool isSender)
    {
        var paid = (Paid(newRows, Reasons.ClubJoin), Paid(newRows, Reasons.ClubGift));
        Require(paid == (isSender ? _due : default), $"{person.Id} has paid {paid} for joining and gifts, where {_due} was due");
    }

    /// <summary>By club: what the rankings are summed from.</summary>
    Dictionary<string, long> PointsOf(ScriptedPlayer person) => _world.Server.Database.Query(
        "SELECT club, sum(points) FROM club_giving WHERE account = ?1 GROUP BY club",
        row => KeyValuePair.Create(row.GetString(0), row.GetInt64(1)), person.Id).ToDictionary();

    /// <summary>Points come only with a gift's row in the ledger, to the club of the giver's room, and go only with that club.</summary>
    void CheckPoints(ScriptedPlayer person, LedgerRow[] newRows, Dictionary<string, long> before)
    {
        // Points of a club that has since been deleted are expected to be gone.
        var due = before.Where(points => Clubs.Find(points.Key) is not null).ToDictionary();
        foreach (var row in newRows.Where(row => row.Reason == Reasons.ClubGift))
        {
            string clubId = Rooms.RoomOf(person.Account)!.Club.Id;
            due[clubId] = due.GetValueOrDefault(clubId) + Tables.ClubPoints(row.Change.Times(-1));
        }

        var noted = PointsOf(person);
        // Clubs are unique keys on both sides, so equal counts and an empty difference mean equal
        // contents.
        Require(noted.Count == due.Count && !noted.Except(due).Any(), $"the club points of {person.Id} are not those of the ledger");
    }

    void CheckSeats(ClubRoom room)
    {
        // Leaves out the empty seats but keeps the order, which the comparison with the told list
        // below depends on.
        Account[] seated = [.. room.Seats.OfType<Account>()];
        Require(seated.Distinct().Count() == seated.Length && seated.All(room.Visitors.Contains), "a seat is held twice or by a ghost");
        foreach (var person in _people.Where(person => person.IsSignedIn && room.People.Contains(person.Account)))
        {
            // Only the last list counts. Without one the comparison gives null, which is not
            // false, so whoever was told nothing passes.
            var told = person.All("clubMicListSent") is [.., var list] ? list["micPositions"].Items : null;
            Require(told?.Select(seat => seat["userId"]["_id"].Text).SequenceEqual(seated.Select(one => one.Id)) != false
                || person.All("clubVisiter").Count > 0, "somebody was told other seats");
        }
    }
}
