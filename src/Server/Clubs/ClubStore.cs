/*
 * Shows club owners the themes and card frames, sells them and puts them on. Buying and selecting
 * both pass through Order, which finds the sender's own club and the item, or sends the refusal
 * itself, so that its callers only return on null. An item has to be in the club's Bought list
 * before Select accepts it. Changes are made on a copy of the club that goes back through the
 * register's Save.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>Themes and card frames. They are bought for the sender's own club, whichever room the sender is in.</summary>
public sealed class ClubStore
{
    readonly GameServer _server;
    readonly ClubRegister _clubs;
    /// <summary>
    /// Fingerprints by item id, filled by StampOf. Entries are not replaced, so a stamp stays as
    /// first computed while this object lives.
    /// </summary>
    readonly Dictionary<string, string> _stamps = [];

    public ClubStore(GameServer server)
    {
        _server = server;
        _clubs = server.Feature<ClubRegister>();
        server.Club.On("fetchClubStoreTheme", (session, _) => SendCatalogue(session, "clubStoreTheme", ClubItem.Theme));
        server.Club.On("fetchClubStoreCard", (session, _) => SendCatalogue(session, "clubStoreCard", ClubItem.Card));
        server.Club.On("purchaseClubItem", Sell);
        server.Club.On("selectBackgroundTheme", (session, request) => Select(session, request, ClubItem.Theme));
        server.Club.On("selectCard", (session, request) => Select(session, request, ClubItem.Card));
    }

    /// <summary>The one refusal that a client knows, whatever it asked of the store.</summary>
    static void Refuse(Session session, string message) => session.Send("selectBackgroundThemeError", new() { ["message"] = message });

    void SendCatalogue(Session session, string name, string kind)
    {
        // Somebody without a club still gets the catalogue: with a null club, every item counts as
        // neither purchased nor selected.
        var club = _clubs.OwnedBy(session.Account);
        session.Answer(name, () => Json.List(Tables.ClubItems.Where(item => item.Kind == kind), item => new JsonObject
        {
            ["price"] = Reward.Diamonds(item.Gems).ToJson(),
            ["_id"] = item.Id,
            ["itemName"] = item.Name,
            ["itemType"] = item.Kind,
            ["status"] = "active",
            ["bundle"] = new JsonArray(),
            ["image"] = session.Link(ClubArt.PathOf(item.File)),
            ["isPurchased"] = club?.Bought.Contains(item.Id) == true,
            ["isSelected"] = club?.Theme == item.Id || club?.Card == item.Id,
            ["updatedAt"] = StampOf(item),
        }));
    }

    string StampOf(ClubItem item) =>
        _stamps.GetValueOrDefault(item.Id) ?? (_stamps[item.Id] = Fingerprint.Of(ClubArt.Read(item.File)!));

    /// <summary>What the club has already is confirmed again, and not charged.</summary>
    void Sell(Session session, Payload request)
    {
        // The request names only an id, so with a null kind one event sells both themes and cards.
        if (Order(session, request, kind: null) is not var (club, item))
            return;

        // Repeated skips the wallet altogether. Otherwise the save is handed to the booking, so
        // that the item is written along with the payment and not when the payment is refused.
        var booking = club.Bought.Contains(item.Id)
            ? Booking.Repeated
            : _server.Wallets.Book(session.Account, Reasons.ClubItem, take: [Reward.Diamonds(item.Gems)],
                alsoWrite: () => _clubs.Save(club with { Bought = [.. club.Bought, item.Id] }));
        // Only TooPoor is refused; Repeated falls to the other branch and is confirmed like a new
        // purchase.
        if (booking == Booking.TooPoor)
            Refuse(session, "Not enough diamonds!");
        else
            session.Send("itemPurchased", new() { ["message"] = "Bought for your club!", ["assetType"] = item.Kind });
        _server.Profiles.SendOwn(session);
    }

    void Select(Session session, Payload request, string kind)
    {
        if (Order(session, request, kind) is not var (club, item))
            return;

        // The kind comes from the event and not from the request, so a card's id sent to select a
        // theme has already been refused in Order.
        if (!club.Bought.Contains(item.Id))
        {
            Refuse(session, "Your club has not bought this yet.");
        }
        else if (kind == ClubItem.Theme)
        {
            _clubs.Save(club with { Theme = item.Id });
            session.Send("themeSelected", new() { ["message"] = "Your club has a new theme." });
        }
        else
        {
            _clubs.Save(club with { Card = item.Id });
            session.Send("cardSelected", new() { ["message"] = "Your club has a new card." });
        }
    }

    /// <summary>Null if the request was refused.</summary>
    (Club Club, ClubItem Item)? Order(Session session, Payload request, string? kind)
    {
        var club = _clubs.OwnedBy(session.Account);
        // With a null kind the item's kind is compared with itself, which lets both kinds pass.
        var item = Tables.ClubItems.FirstOrDefault(item => item.Id == request["itemId"].Text && item.Kind == (kind ?? item.Kind));
        if (club is not null && item is not null)
            return (club, item);

        // The missing club is named first, even if the item is unknown too.
        Refuse(session, club is null ? "Create your own club first." : "The store does not have this.");
        return null;
    }
}
