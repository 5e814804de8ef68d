using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <param name="Count">For each receiver.</param>
public sealed record GivenGift(Account Giver, ClubGift Gift, int Count, IReadOnlyList<Account> Receivers)
{
    public Reward Price => Gift.Price.Times(Count).Times(Receivers.Count);
}

/// <summary>Gifts in a room and the replies to them. The giver pays for each receiver, and has drawn the gift already.</summary>
public sealed class RoomGifts
{
    const int LongestReply = 300;

    readonly GameServer _server;
    readonly ClubRooms _rooms;

    /// <summary>Of gifts and of replies. A client can't send this many.</summary>
    readonly Allowance _gifts;
    readonly Allowance _replies;

    public RoomGifts(GameServer server)
    {
        _server = server;
        _gifts = new(server.Time, times: 10, seconds: 10);
        _replies = new(server.Time, times: 10, seconds: 10);
        _rooms = server.Feature<ClubRooms>();
        server.Club.On("sendGift", OnGift);
        server.Club.On("sendGiftReply", OnReply);
    }

    /// <summary>It is paid, and the room has been told.</summary>
    public event Action<ClubRoom, GivenGift>? Given;

    internal static void Reply(ClubRoom room, Account writer, string text, RoomGift gift) =>
        room.Send("giftReplySent", except: writer, payload: _ => new()
        {
            ["giftId"] = gift.GiftId,
            ["giftreply"] = text,
            ["senderId"] = writer.Id,
            ["senderName"] = writer.Name,
            ["recieverName"] = gift.Receiver,
            ["messageOwner"] = gift.Giver,
            ["giftQuantity"] = gift.Count,
        });

    /// <summary>False if the giver can't pay. In a flood of gifts only the receivers see each.</summary>
    public bool Give(ClubRoom room, GivenGift given)
    {
        var giving = _server.Feature<ClubRegister>().Giving;
        var booking = _server.Wallets.Book(
            given.Giver, Reasons.ClubGift, take: [given.Price], alsoWrite: () => giving.Note(room.Club, given.Giver, given.Price));
        if (booking != Booking.Done)
            return false;

        room.Remember(given);
        var listeners = room.GiftLimit.TryTell(given.Giver) ? room.People : given.Receivers;
        _server.Club.Send(listeners.Where(listener => listener != given.Giver), "giftReceived", viewer => Form(room, given, viewer));
        _server.Tell(Given, listener => listener(room, given));
        return true;
    }

    static JsonObject Form(ClubRoom room, GivenGift given, Session viewer) => new()
    {
        ["itemId"] = given.Gift.Id,
        ["assetName"] = given.Gift.Price.Name,
        ["clubId"] = room.Club.Id,
        ["itemCount"] = given.Count,
        ["itemPrice"] = given.Gift.Price.Quantity,
        ["receivers"] = Json.List(given.Receivers, receiver => receiver.Id),
        ["receiversName"] = Json.List(given.Receivers, receiver => new JsonObject { ["name"] = receiver.Name, ["user"] = receiver.Id }),
        ["sender"] = ClubForms.Sender(given.Giver, viewer),
    };

    /// <summary>Those who have left meanwhile get nothing and cost nothing. Null if nobody is left, or it makes no sense.</summary>
    static GivenGift? Read(ClubRoom room, Account giver, Payload request)
    {
        HashSet<string> named = [.. request["receivers"].Texts ?? []];
        Account[] receivers = [.. room.Visitors.Where(visitor => visitor != giver && named.Contains(visitor.Id))];
        return receivers.Length > 0 && GiftPackages.Find(request["itemId"].Text) is { } gift && CountOf(request["itemCount"]) is { } count
            ? new(giver, gift, count, receivers)
            : null;
    }

    static int? CountOf(Payload count) => count.Int is > 0 and <= Tables.MostClubGiftsAtOnce ? count.Int : null;

    /// <summary>The client has lowered its balance by itself, so the true one always follows.</summary>
    void OnGift(Session session, Payload request)
    {
        var room = _rooms.RoomNamed(session, request["clubId"]);
        var given = room is null ? null : Read(room, session.Account, request);
        if (given is null || !_gifts.TryUse(session.Account.Id) || !Give(room!, given))
            _server.Explain(session, "Your gift could not be delivered. Nothing was charged.");
        _server.Profiles.SendOwn(session);
    }

    /// <summary>Only to a gift that was given here.</summary>
    void OnReply(Session session, Payload request)
    {
        var gift = new RoomGift(
            request["giftId"].Text ?? "", request["giftQuantity"].Int ?? 0,
            request["messageOwner"].OnlyText ?? "", request["recieverName"].OnlyText ?? "");
        string text = TypedText.OnOneLine(request["giftreply"].OnlyText ?? "", LongestReply);
        if (_rooms.RoomNamed(session, request["_id"]) is { } room && room.Remembers(gift) && text != ""
            && _replies.TryUse(session.Account.Id) && room.TryBeHeard(session.Account))
        {
            Reply(room, session.Account, text, gift);
        }
    }
}
