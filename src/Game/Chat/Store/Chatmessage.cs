namespace Game;

/// <summary>One message. Its times are seconds since 1970.</summary>
public sealed record Chatmessage(string threadId, string creatorId, string creator, string room, string message, long createdAt)
{
    public const string emojiText = "(Emoji)";
    public const int noEmoji = -1;
    public const int unread = 0;
    public const int wasRead = 1;

    /// <summary>Before a name that the server has given, and not the writer.</summary>
    const char byServer = '_';

    const int byPlayer = 1;
    const int byGame = 2;

    /// <summary>The order of storing.</summary>
    public long id { get; init; }

    public int emoji { get; init; } = noEmoji;

    public int type { get; init; } = byPlayer;

    public int status { get; init; }

    public long readAt { get; init; }

    public long updatedAt { get; init; } = createdAt;

    /// <summary>Its writer's name for it, or else the server's; empty if neither has given one.</summary>
    public string messageId { get; init; } = "";

    /// <summary>An own message that the server does not have yet.</summary>
    public bool isWaiting { get; init; }

    /// <summary>Not stored.</summary>
    public string slug { get; init; } = "";

    /// <summary>Grows from message to message, if the server numbers them. Not stored.</summary>
    public long? number { get; init; }

    public bool isOwn => creatorId == connection.getuserId();

    /// <summary>The game's own words, which are translated.</summary>
    public bool isNotice => type == byGame;

    /// <summary>Null for an entry without room or text.</summary>
    public static Chatmessage? read(Payload entry, string slugOfFrame)
    {
        string slug = entry["slug"].Text ?? slugOfFrame;
        if ((Fixedrooms.idOf(slug) ?? entry["roomId"].Text) is not { Length: > 0 } roomId || entry["message"].Text is not { } text)
            return null;
        long createdAt = entry["createdAt"].Long ?? GameLoop.Now.ToUnixTimeSeconds();
        return new(roomId, entry["creatorId"].Text ?? "", entry["creator"].Text ?? "", entry["room"].Text ?? "", text, createdAt)
        {
            emoji = entry["emoji"].Int ?? noEmoji,
            type = entry["type"].Int ?? byPlayer,
            status = entry["status"].Int is null or unread ? unread : wasRead,
            readAt = entry["readAt"].Long ?? 0,
            updatedAt = entry["updatedAt"].Long ?? createdAt,
            messageId = entry["messageId"].Text ?? (entry["_id"].Text is { Length: > 0 } name ? byServer + name : ""),
            number = entry["number"].Long,
            slug = slug,
        };
    }

    /// <summary>Without names of one kind, two are the same if the same writer said the same in the same second.</summary>
    public bool isSameAs(Chatmessage other) =>
        messageId != "" && other.messageId != "" && messageId.StartsWith(byServer) == other.messageId.StartsWith(byServer)
        ? messageId == other.messageId
        : (creatorId, createdAt, message, emoji) == (other.creatorId, other.createdAt, other.message, other.emoji);
}
