namespace Game;

/// <summary>The two rooms that every player has.</summary>
public static class Fixedrooms
{
    public const string systemId = "64009a1eda0e9cd5987c0c2a";
    public const string systemSlug = "system";
    public const string requestsId = "641bf4038883ac424b14b7b7";
    public const string requestsSlug = "friendRequests";
    public const string noSystemMessage = "No System Message Found";

    public static string? idOf(string slug) => slug switch
    {
        systemSlug => systemId,
        requestsSlug => requestsId,
        _ => null,
    };
}

/// <summary>A room as the server names it.</summary>
public sealed record Roomcreated(
    string serverRoomId, string roomName, string slug, long createdAt, long updatedAt, string lastMessage, string image)
{
    public static Roomcreated read(Payload room) => new(
        room.NeedText("serverRoomId"), room["roomName"].ShownName ?? "", room.NeedText("slug"), room["createdAt"].Long ?? 0,
        room["updatedAt"].Long ?? 0, room["lastMessage"].Text ?? "", room["image"].Text ?? "");

    /// <summary>An entry of a list of rooms; null if it names none.</summary>
    public static Roomcreated? readListed(Payload room)
    {
        if (room["id"].Text is not { Length: > 0 } id || room["slug"].Text is not { } slug)
            return null;
        var last = room["message"];
        return new(
            id, room["room"].Text ?? "", slug, last["createdAt"].Long ?? 0, last["updatedAt"].Long ?? 0, last["message"].Text ?? "",
            room["userProfile"]["image"].Text ?? "");
    }

    /// <summary>Until the server has described the room, so that no unread message is without its row.</summary>
    public static Roomcreated guessedFrom(Chatmessage first) =>
        new(first.threadId, first.isOwn ? first.room : first.creator, first.slug, first.createdAt, first.updatedAt, "", "");
}

/// <summary>A room as it is stored, and so one row of the thread list.</summary>
public sealed record ChatThreadRowModel(string serverRoomId, string room, string slug, long updatedAt, string lastMessage, string image)
{
    public int unReadCount { get; init; }

    /// <summary>The last message is an emoji or the game's own words, so its text may be translated.</summary>
    public bool lastIsNotice { get; init; }

    /// <summary>Of the latest message that has come, if the server numbers them.</summary>
    public long? lastNumber { get; init; }

    /// <summary>The player has deleted the conversation, and nothing has been said since.</summary>
    public bool isDeleted { get; init; }

    /// <summary>When that was, in milliseconds since 1970; 0 if it never was or an earlier version of the game did it.</summary>
    public long deletedAt { get; init; }

    /// <summary>The room is older than the store, and its earlier messages have yet to come from the server.</summary>
    public bool lacksHistory { get; init; }

    public bool isFixed => serverRoomId is Fixedrooms.systemId or Fixedrooms.requestsId;

    public string partnerId => partnerIn(slug);

    /// <summary>A slug is the two user ids, in either order.</summary>
    public static string partnerIn(string slug)
    {
        string own = connection.getuserId();
        return slug.StartsWith(own + "_", StringComparison.Ordinal) ? slug[(own.Length + 1)..]
            : slug.EndsWith("_" + own, StringComparison.Ordinal) ? slug[..^(own.Length + 1)]
            : slug;
    }
}
