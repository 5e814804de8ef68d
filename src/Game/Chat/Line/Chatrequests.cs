/*
 * Builds each client frame as a small record, turns it into JSON through the generated Chatrecords
 * context and hands the text to the one send at the end, which passes it to the chat line. Nothing
 * is queued here: on a line that is down the frame is lost and send returns false. Outbox looks at
 * that result for messages and deletions, while the questions and read marks ignore it.
 */
using System.Text.Json.Serialization;

namespace Game;

/// <summary>What the client says on the chat line. Each frame names its event.</summary>
static class Chatrequests
{
    static string ownId => connection.getuserId();

    public static void getRoomsByUser() => send(Json.write(new Rooms("getRoomsByUser", ownId), Chatrecords.Default.Rooms));

    public static void getRoomById(string roomId) => send(Json.write(new Getroom("getRoomById", roomId), Chatrecords.Default.Getroom));

    public static void getFriendRequests() =>
        send(Json.write(new Friendrequests(ownId, "getFriendRequests"), Chatrecords.Default.Friendrequests));

    /// <param name="userId">The partner; for the system's room the player.</param>
    /// <param name="roomId">Null for a pair that has no room yet.</param>
    public static void getRoomMessages(string userId, string? roomId)
    {
        // Noted before the question goes out, so that insertHistory can tell what the store held
        // then from what came while the answer was under way.
        if (roomId is not null)
            Database.instance.noteHistoryAsked(roomId);
        // Without a room the player's own id fills roomId, and roomExists says "no".
        send(new RoomId(userId, "getRoomMessages", roomId ?? ownId, new(roomId is null ? "no" : "yes")));
    }

    public static void getRoomMessages(ChatThreadRowModel room) =>
        getRoomMessages(room.isFixed ? ownId : room.partnerId, room.serverRoomId);

    /// <summary>
    /// Without numbers from the server lastNumber is null, and upTo is then left out of the frame.
    /// </summary>
    public static void markAsRead(ChatThreadRowModel room) =>
        send(new RoomId(ownId, "markAsRead", room.serverRoomId, data: null, room.lastNumber));

    public static bool recordChatDeleteDate(ChatThreadRowModel room)
    {
        var request = new RoomId(userId: null, "recordChatDeleteDate", room.serverRoomId, data: null, room.lastNumber);
        // An age holds even where the two clocks differ: deleted at 1000 and told at 6000 gives
        // 5000. A deletedAt of 0 has no known time, so no age is sent.
        if (Outbox.outbox.serverGivesReceipts && room.deletedAt > 0)
            request = request with { millisecondsAgo = GameLoop.Now.ToUnixTimeMilliseconds() - room.deletedAt };
        return send(request);
    }

    /// <param name="after">The message before it in its room, while that has no receipt. Only said to a server that gives them.</param>
    public static bool sendNewMessage(Chatmessage message, string slug, string? after)
    {
        var data = new Data(message.threadId, message.message, slug, message.emoji);
        var request = new Newmessage(ownId, "sendNewMessage", data, isFired: false);
        // Otherwise both stay null and are left out of the frame. The first waiting message of a
        // room has no after.
        if (Outbox.outbox.serverGivesReceipts)
            request = request with { messageId = message.messageId, after = after };
        return send(Json.write(request, Chatrecords.Default.Newmessage));
    }

    public static void closeSocket() => send(Json.write(new CloseSocket("closeSocket"), Chatrecords.Default.CloseSocket));

    static bool send(RoomId request) => send(Json.write(request, Chatrecords.Default.RoomId));

    static bool send(string frame) => Websocketconnection.link.sendEvenetWithWebSocket(frame);

    /// <summary>
    /// The parameter names of these records become the JSON keys as they stand, so renaming one
    /// changes what the server reads. A new kind of frame also needs its JsonSerializable line on
    /// Chatrecords.
    /// </summary>
    internal sealed record Rooms(string eventName, string userId);

    internal sealed record Getroom(string eventName, string roomId);

    /// <param name="upTo">The number of the last message that is on the disk, if the server numbers them.</param>
    internal sealed record RoomId(
        string? userId,
        string eventName,
        string roomId,
        Dataroom? data,
        [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] long? upTo = null,
        [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] long? millisecondsAgo = null);

    internal sealed record Dataroom(string roomExists);

    internal sealed record Friendrequests(string userId, string eventName);

    internal sealed record Newmessage(
        string userId,
        string eventName,
        Data data,
        bool isFired,
        [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? messageId = null,
        [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? after = null);

    internal sealed record Data(string roomId, string message, string slug, int emoji);

    internal sealed record CloseSocket(string eventName);
}

[JsonSerializable(typeof(Chatrequests.Rooms))]
[JsonSerializable(typeof(Chatrequests.Getroom))]
[JsonSerializable(typeof(Chatrequests.RoomId))]
[JsonSerializable(typeof(Chatrequests.Friendrequests))]
[JsonSerializable(typeof(Chatrequests.Newmessage))]
[JsonSerializable(typeof(Chatrequests.CloseSocket))]
partial class Chatrecords : JsonSerializerContext;
