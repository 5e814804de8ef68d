using Microsoft.Data.Sqlite;

namespace Game;

// The table "messages". Within a room the order of the ids is the order of the talk.
public sealed partial class Database
{
    /// <summary>Beyond this a room's oldest messages go, but never one that is still to be sent.</summary>
    public const int mostInRoom = 99;

    /// <summary>By so much the own clock and a server's may differ, as where somebody has set the wrong time zone.</summary>
    const long secondsBetweenClocks = 24 * 3600;

    const string selectMessages = """
        SELECT serverRoomId, creatorId, creator, room, message, createdAt, id, emoji, type, status, readAt, updatedAt, messageId, isWaiting
        FROM messages
        """;

    /// <summary>The last message that each room had when its history was asked for.</summary>
    readonly Dictionary<string, long> lastWhenAsked = [];

    /// <summary>The last message that an earlier chat line has brought.</summary>
    long lastOfEarlierLine;

    /// <summary>The oldest first.</summary>
    public List<Chatmessage> readMessageFromLocalDataBaseAgainstThread(string roomId) =>
        file.Query($"{selectMessages} WHERE serverRoomId = ?1 ORDER BY id", readMessage, roomId);

    public List<Chatmessage> readWaitingMessages() => file.Query($"{selectMessages} WHERE isWaiting = 1 ORDER BY id", readMessage);

    public int getThreadMessageCount(string roomId) => (int)file.Number("SELECT count(*) FROM messages WHERE serverRoomId = ?1", roomId);

    public int getUnreadCountFromLocalDataBase() => (int)file.Number("SELECT count(*) FROM messages WHERE status = 0");

    /// <summary>As the newest of its room. One that has come before changes nothing.</summary>
    public void insertDataIntoLocalDataBaseMessages(Chatmessage message) => inOneWrite(() =>
    {
        if (hasHad(message))
            return;
        storeMessage(message);
        popFirstMessage(message.threadId);
        if (message.threadId != Fixedrooms.requestsId)
            updateRoomsSlugAndLastMessage(message);
        updateThreadListReadTime(message.threadId);
    });

    /// <summary>
    /// What a server without receipts lists of the own messages has arrived. It has names and times of its own for them, and may have
    /// tidied their blanks. They take all that over: so none is there or sent a second time. Words that were said again count as often as
    /// they are listed.
    /// </summary>
    public void recogniseOwn(string roomId, List<Chatmessage> history)
    {
        long start = startOf(history) - secondsBetweenClocks;
        var listed = history.FindAll(message => message.isOwn);
        foreach (var own in readMessageFromLocalDataBaseAgainstThread(roomId).Where(one => one.isOwn && (one.isWaiting || one.createdAt >= start)))
        {
            int place = listed.FindIndex(one =>
                one.emoji == own.emoji && TypedText.OnOneLine(one.message) == TypedText.OnOneLine(own.message)
                && one.createdAt >= own.createdAt - secondsBetweenClocks);
            if (place < 0)
                continue;
            file.Execute(
                "UPDATE messages SET isWaiting = 0, createdAt = ?2, messageId = ?3, message = ?4 WHERE id = ?1",
                own.id, listed[place].createdAt, listed[place].messageId, listed[place].message);
            listed.RemoveAt(place);
        }
    }

    /// <summary>A new chat line brings again whatever was not confirmed on the one before.</summary>
    public void expectCopies() => lastOfEarlierLine = file.Number("SELECT max(id) FROM messages");

    /// <summary>The first question counts, since an answer to a later one may come too.</summary>
    public void noteHistoryAsked(string roomId) =>
        lastWhenAsked.TryAdd(roomId, file.Number("SELECT max(id) FROM messages WHERE serverRoomId = ?1", roomId));

    /// <summary>Puts the server's messages between what is older than these and whatever has been stored since they were asked for.</summary>
    /// <param name="isWhole">The server has no earlier ones. What the store had before them was deleted on another machine.</param>
    public void insertHistory(string roomId, List<Chatmessage> history, bool isWhole) => inOneWrite(() =>
    {
        noteHistory(roomId, isMissing: false);
        bool wasAsked = lastWhenAsked.Remove(roomId, out long lastBefore);
        if (getRoom(roomId) is not { isDeleted: false })
            return;
        var stored = readMessageFromLocalDataBaseAgainstThread(roomId);
        var others = stored.FindAll(message => !history.Exists(message.isSameAs));
        long firstKept = stored.Find(message => history.Exists(message.isSameAs))?.id ?? long.MaxValue;
        int deleted = others.RemoveAll(message =>
            isWhole && wasAsked && !message.isWaiting && message.id <= lastBefore && message.id < firstKept);
        if (deleted == 0 && history.TrueForAll(message => stored.Exists(message.isSameAs)))
            return;

        long start = startOf(history);
        var before = others.FindAll(message => message.createdAt < start && !message.isWaiting);
        var since = others.FindAll(message => !before.Contains(message));
        var between = history.OrderBy(message => message.number ?? message.createdAt)
            .Select(message => stored.Find(message.isSameAs) ?? message with { status = Chatmessage.wasRead, number = null });
        List<Chatmessage> all = [.. before.Concat(between).TakeLast(mostInRoom - since.Count), .. since];

        deleteMessagesByRoom(roomId);
        all.ForEach(storeMessage);
        if (all is [.., var last])
            updateRoomsSlugAndLastMessage(last);
        else
            file.Execute("UPDATE rooms SET lastMessage = ?2 WHERE serverRoomId = ?1", roomId, lastOfEmpty(roomId));
    });

    public void markallMessagesasRead(string roomId) =>
        file.Execute("UPDATE messages SET status = 1 WHERE status = 0 AND serverRoomId = ?1", roomId);

    public void markSentUpTo(string roomId, string messageId) => file.Execute(
        """
        UPDATE messages SET isWaiting = 0
        WHERE isWaiting = 1 AND serverRoomId = ?1 AND id <= (SELECT id FROM messages WHERE serverRoomId = ?1 AND messageId = ?2)
        """,
        roomId, messageId);

    static long startOf(List<Chatmessage> history) => history.Select(message => message.createdAt).DefaultIfEmpty().Min();

    static Chatmessage readMessage(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetString(3), row.GetString(4), row.GetInt64(5))
        {
            id = row.GetInt64(6),
            emoji = row.GetInt32(7),
            type = row.GetInt32(8),
            status = row.GetInt32(9),
            readAt = row.GetInt64(10),
            updatedAt = row.GetInt64(11),
            messageId = row.GetString(12),
            isWaiting = row.GetBoolean(13),
        };

    bool hasHad(Chatmessage message) =>
        file.Number("SELECT 1 FROM rooms WHERE serverRoomId = ?1 AND lastNumber >= ?2", message.threadId, message.number) == 1
        || file.Number(
            "SELECT 1 FROM messages WHERE serverRoomId = ?1 AND messageId = ?2 AND ?2 != ''", message.threadId, message.messageId) == 1
        || (message.messageId == "" && readMessageFromLocalDataBaseAgainstThread(message.threadId)
            .Exists(one => one.id <= lastOfEarlierLine && one.isSameAs(message)));

    void createMessagesTable()
    {
        file.Execute("""
            CREATE TABLE IF NOT EXISTS messages (
                id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, creator TEXT, room TEXT, message TEXT, type INTEGER, status INTEGER,
                readAt INTEGER, createdAt INTEGER, updatedAt INTEGER, userId TEXT, serverRoomId TEXT, creatorId TEXT, emoji INTEGER,
                messageId TEXT, isWaiting INTEGER)
            """);
        file.Execute("CREATE INDEX messages_of_room ON messages (serverRoomId)");
        file.Execute("CREATE INDEX unread_messages ON messages (serverRoomId) WHERE status = 0");
        file.Execute("CREATE INDEX waiting_messages ON messages (id) WHERE isWaiting = 1");
    }

    void storeMessage(Chatmessage one) => file.Execute(
        "INSERT INTO messages VALUES (NULL, ?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13, ?14)",
        one.creator, one.room, one.message, one.type, one.status, one.readAt, one.createdAt, one.updatedAt, owner, one.threadId,
        one.creatorId, one.emoji, one.messageId, one.isWaiting);

    void popFirstMessage(string roomId) => file.Execute(
        """
        DELETE FROM messages WHERE serverRoomId = ?1 AND isWaiting = 0
            AND id <= (SELECT id FROM messages WHERE serverRoomId = ?1 ORDER BY id DESC LIMIT 1 OFFSET ?2)
        """,
        roomId, mostInRoom);

    void deleteMessagesByRoom(string roomId) => file.Execute("DELETE FROM messages WHERE serverRoomId = ?1", roomId);
}
