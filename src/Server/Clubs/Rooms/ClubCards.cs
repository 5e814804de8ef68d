/*
 * Answers requests for a person's card and passes on buddy requests made in a club room. The club
 * line goes through Answer, which can ask first and then sends the card; the main line goes
 * through AskInRoom, which sends no card. Both reach Ask, where one allowance counts a person's
 * tries on either line.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The small card of anybody in a club, and the request to become game buddies that is made on it.</summary>
public sealed class ClubCards
{
    /// <summary>
    /// These numbers travel to the client as "isFriend", so they can't be renumbered here alone.
    /// </summary>
    const int Stranger = 0;
    const int Friend = 1;
    const int Pending = 2;

    readonly GameServer _server;
    readonly ClubRooms _rooms;
    readonly BuddyRequests _requests;
    readonly Allowance _asking;

    public ClubCards(GameServer server)
    {
        _server = server;
        _asking = new(server.Time, times: 10, seconds: 60);
        _rooms = server.Feature<ClubRooms>();
        _requests = server.Feature<BuddyRequests>();
        server.Club.On("minimalProfile", (session, request) => Answer(session, request, asks: false));
        server.Main.On("requestGameBuddy", AskInRoom);

        // An older client asks on this line.
        server.Club.On("requestGameBuddy", (session, request) => Answer(session, request, asks: true));
    }

    void Answer(Session session, Payload request, bool asks)
    {
        // An unknown room and an unknown person get the same answer.
        if (_rooms.RoomNamed(session, request["clubId"]) is not { } room
            || _server.Accounts.Find(request["userId"].Text ?? "") is not { } other)
        {
            session.Send("blocked");
            return;
        }

        // Asking comes before the card is made, so that the card can already show the request as
        // pending. The card follows even if the allowance is used up.
        if (asks)
            Ask(session, other);
        session.Answer("minimalProfileSent", () => Card(room, session.Account, other));
    }

    /// <summary>At a board the same event asks those who sit there.</summary>
    void AskInRoom(Session session, Payload request)
    {
        // Somebody at a board is passed over without an answer, even if they are in a room too.
        bool isInRoom = _rooms.RoomOf(session.Account) is not null && _server.Boards.Of(session.Account) is null;
        if (isInRoom && _server.Accounts.Find(request["inviteeId"].Text ?? "") is { } other)
            Ask(session, other);
    }

    void Ask(Session session, Account other)
    {
        if (_asking.TryUse(session.Account.Id))
            _requests.Ask(session.Account, other);
        else
            _server.Explain(session, Allowance.TooManyTries);
    }

    JsonObject Card(ClubRoom room, Account viewer, Account other)
    {
        // Mutes are the viewer's own. On one's own card, "isMuted" tells whether one's microphone
        // is muted, as that is kept as a pair of the same person.
        var card = new JsonObject
        {
            ["userId"] = other.Id,
            ["name"] = other.Name,
            ["gender"] = other.Gender,
            ["countryId"] = other.CountryId,
            ["isFriend"] = FriendshipOf(viewer, other),
            ["isVip"] = other.IsMember(_server.Now),
            ["isMuted"] = room.Mutes.Contains((viewer, other)),
        };
        if (_server.Feature<ClubRankings>().BadgeOf(room.Club, other) is { } badge)
            card["ratingRankBadge"] = badge;
        return card;
    }

    int FriendshipOf(Account viewer, Account other)
    {
        // Friendship is looked at first, so it outweighs a request that is still open.
        if (_server.Feature<Acquaintances>().Know(viewer, other))
            return Friend;
        return _requests.IsOpen(viewer, other) ? Pending : Stranger;
    }
}
