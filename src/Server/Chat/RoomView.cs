/*
 * Turns one room and its mails into the JSON objects that one client reads. The view is built
 * around a viewer, whose session decides the partner's picture link, and it looks the partner up
 * once, on construction. Messages and Created build each mail through Message, and whatever bears
 * a time passes through Dated, so the stamps have the same form everywhere.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>One room and its messages, in the forms in which they travel to one client.</summary>
sealed class RoomView(GameServer server, Session viewer, ChatRoom room)
{
    const int WrittenByPlayer = 1;

    /// <summary>A client may translate these.</summary>
    const int WrittenByGame = 2;

    /// <summary>
    /// Null for the system's room, which makes Name fall back to "System" and Image to an empty
    /// text.
    /// </summary>
    readonly Account? _partner = room.IsSystem ? null : server.Accounts.Find(room.Partner);

    string Name => _partner?.Name ?? "System";

    string Image => _partner?.PictureFor(viewer) ?? "";

    public JsonObject Messages(IEnumerable<Mail> mails, bool areRead) => new()
    {
        ["slug"] = room.Slug,
        ["roomId"] = room.Id,
        ["data"] = server.List(mails, mail => Message(mail, areRead)),
    };

    public JsonObject Listed(Mail? latest, int unread) => new()
    {
        ["id"] = room.Id,
        ["room"] = Name,
        ["slug"] = room.Slug,
        ["unReadCount"] = $"{unread}",
        ["userProfile"] = new JsonObject { ["image"] = Image },
        ["message"] = Dated(latest?.At ?? room.CreatedAt, new() { ["message"] = latest?.Letter.Text ?? "" }),
    };

    /// <summary>With a welcome, room and message share one flat object.</summary>
    public JsonObject Created(Mail? welcome = null)
    {
        // With a welcome, the stamps are those of the message and not of the room. The keys set
        // below join the message's own; only "slug" occurs in both, with the same value.
        var created = welcome is null ? Dated(room.CreatedAt, []) : Message(welcome, isRead: false);
        created["serverRoomId"] = room.Id;
        created["roomName"] = Name;
        created["slug"] = room.Slug;
        created["lastMessage"] = welcome?.Letter.Text ?? "";
        created["image"] = Image;
        return created;
    }

    /// <summary>
    /// Adds the stamps to the object it is given and returns that same object.
    /// </summary>
    static JsonObject Dated(long at, JsonObject json)
    {
        var time = StoredTime.Of(at);
        json["createdAt"] = time.ToUnixTimeSeconds();
        json["updatedAt"] = time.ToUnixTimeSeconds();
        json["updatedAtStr"] = time.ToString("O");
        return json;
    }

    /// <summary>
    /// A mail with an empty sender takes the partner's name and id, even in a room between two
    /// players; there only "type" 2 tells it from the partner's own words.
    /// </summary>
    JsonObject Message(Mail mail, bool isRead) => Dated(mail.At, new()
    {
        ["creator"] = mail.Sender == room.Account ? viewer.Account.Name : Name,
        ["creatorId"] = mail.Sender == room.Account ? room.Account : room.Partner,
        ["roomId"] = room.Id,
        ["room"] = Name,
        ["slug"] = room.Slug,
        ["message"] = mail.Letter.Text,
        ["emoji"] = mail.Letter.Emoji,
        ["type"] = mail.Sender == "" ? WrittenByGame : WrittenByPlayer,
        ["status"] = isRead ? 1 : 0,
        ["messageId"] = mail.Letter.Key,
        ["number"] = mail.Number,
    });
}
