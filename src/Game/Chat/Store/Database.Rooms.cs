using Microsoft.Data.Sqlite;

namespace Game;

// The table "rooms". A room with a higher "place" stands higher in the list.
public sealed partial class Database
{
    const string selectRooms = """
        SELECT serverRoomId, roomName, slug, updatedAt, lastMessage, image, lastNumber, isDeleted, lastIsNotice, lacksHistory, deletedAt,
            (SELECT count(*) FROM messages WHERE messages.serverRoomId = rooms.serverRoomId AND status = 0)
        FROM rooms
        """;

    /// <summary>The server lists the latest only.</summary>
    const int mostListed = 200;

    const string nextPlace = "(SELECT coalesce(max(place), 0) + 1 FROM rooms)";

    /// <summary>The two fixed rooms, then the others, the one in which something happened last first.</summary>
    public List<ChatThreadRowModel> readThreadsFromLocalDataBase() =>
        file.Query($"{selectRooms} WHERE id <= 2 OR NOT isDeleted ORDER BY min(id, 3), place DESC", readRoom);

    public ChatThreadRowModel? getRoom(string roomId) =>
        file.Query($"{selectRooms} WHERE serverRoomId = ?1", readRoom, roomId).FirstOrDefault();

    public ChatThreadRowModel? getRoomWith(string partnerId) =>
        file.Query($"{selectRooms} WHERE slug IN (?1, ?2)", readRoom, $"{owner}_{partnerId}", $"{partnerId}_{owner}").FirstOrDefault();

    public string? getRoomId(string partnerId) => getRoomWith(partnerId)?.serverRoomId;

    /// <summary>A known room takes the name, the picture, and later words. A pair's new room takes the place of their old one.</summary>
    public void insertDataIntoLocalDataBaseRooms(Roomcreated room)
    {
        if (Fixedrooms.idOf(room.slug) is not null || room.serverRoomId is Fixedrooms.systemId or Fixedrooms.requestsId)
            return;
        if (getRoomWith(ChatThreadRowModel.partnerIn(room.slug)) is { } older && older.serverRoomId != room.serverRoomId)
            deteThread(older.serverRoomId);
        storeRoom(room, owner);
    }

    public void noteHistory(string roomId, bool isMissing) =>
        file.Execute("UPDATE rooms SET lacksHistory = ?2 WHERE serverRoomId = ?1", roomId, isMissing);

    /// <summary>Something has happened in the room: it moves to the top of the list.</summary>
    public void updateThreadListReadTime(string roomId) =>
        file.Execute($"UPDATE rooms SET place = {nextPlace} WHERE serverRoomId = ?1", roomId);

    /// <summary>Of the game's own letters some may have come to another machine.</summary>
    void expectLaterLetters() =>
        file.Execute("UPDATE rooms SET isDeleted = 0, lacksHistory = 1 WHERE serverRoomId = ?1", Fixedrooms.systemId);

    /// <summary>What the server doesn't list was deleted on another machine, unless something has yet to be sent there.</summary>
    public void forgetRoomsExcept(List<Roomcreated> listed)
    {
        if (listed.Count >= mostListed)
            return;

        var wanted = listed.Select(room => room.serverRoomId).Concat(readWaitingMessages().Select(message => message.threadId)).ToHashSet();
        foreach (var room in readThreadsFromLocalDataBase().Where(room => !room.isFixed && !wanted.Contains(room.serverRoomId)))
            deteThread(room.serverRoomId);
    }

    /// <summary>The room is gone, with its messages.</summary>
    public void deteThread(string roomId) => inOneWrite(() =>
    {
        deleteMessagesByRoom(roomId);
        file.Execute("DELETE FROM rooms WHERE serverRoomId = ?1", roomId);
    });

    /// <summary>The room stays unseen, so that neither a late copy nor the server's history brings back what was deleted.</summary>
    public void deleteConversation(string roomId) => inOneWrite(() =>
    {
        bool isSystem = roomId == Fixedrooms.systemId;
        deleteMessagesByRoom(roomId);
        file.Execute(
            """
            UPDATE rooms SET isDeleted = 1, deletionIsUntold = 1, deletedAt = ?2, lacksHistory = 0, lastMessage = ?3,
                updatedAt = iif(?4, 0, updatedAt)
            WHERE serverRoomId = ?1
            """,
            roomId, GameLoop.Now.ToUnixTimeMilliseconds(), lastOfEmpty(roomId), isSystem);
    });

    static string lastOfEmpty(string roomId) => roomId == Fixedrooms.systemId ? Fixedrooms.noSystemMessage : "";

    /// <summary>In a new store, for a room that was read from the old one.</summary>
    void keepUntoldDeletion(ChatThreadRowModel room) => file.Execute(
        "UPDATE rooms SET isDeleted = 1, deletionIsUntold = 1, deletedAt = ?2, lastNumber = ?3 WHERE serverRoomId = ?1",
        room.serverRoomId, room.deletedAt, room.lastNumber);

    public List<ChatThreadRowModel> readUntoldDeletions() => file.Query($"{selectRooms} WHERE deletionIsUntold", readRoom);

    public void markDeletionTold(string roomId) => file.Execute("UPDATE rooms SET deletionIsUntold = 0 WHERE serverRoomId = ?1", roomId);

    static ChatThreadRowModel readRoom(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt64(3), row.GetString(4), row.GetString(5))
        {
            lastNumber = row.IsDBNull(6) ? null : row.GetInt64(6),
            isDeleted = row.GetBoolean(7),
            lastIsNotice = row.GetBoolean(8),
            lacksHistory = row.GetBoolean(9),
            deletedAt = row.GetInt64(10),
            unReadCount = row.GetInt32(11),
        };

    void createRoomsTable()
    {
        file.Execute("""
            CREATE TABLE IF NOT EXISTS rooms (
                id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, serverRoomId TEXT UNIQUE, roomName TEXT, slug TEXT, createdAt INTEGER,
                updatedAt INTEGER, lastMessage TEXT, image TEXT, userServerSpecificId TEXT,
                place INTEGER, lastNumber INTEGER, lastIsNotice INTEGER DEFAULT 0,
                isDeleted INTEGER DEFAULT 0, deletionIsUntold INTEGER DEFAULT 0, lacksHistory INTEGER DEFAULT 0, deletedAt INTEGER DEFAULT 0)
            """);
        file.Execute("CREATE INDEX IF NOT EXISTS rooms_of_pair ON rooms (slug)");
        file.Execute("CREATE INDEX IF NOT EXISTS places_of_rooms ON rooms (place)");
        storeRoom(new(Fixedrooms.systemId, "System", Fixedrooms.systemSlug, 0, 0, Fixedrooms.noSystemMessage, ""), userId: "");
        noteHistory(Fixedrooms.systemId, isMissing: true);
        storeRoom(new(Fixedrooms.requestsId, "Friend Requests", Fixedrooms.requestsSlug, 0, 0, "", ""), userId: "");
    }

    void storeRoom(Roomcreated room, string userId) => file.Execute(
        $"""
        INSERT INTO rooms (serverRoomId, roomName, slug, createdAt, updatedAt, lastMessage, image, userServerSpecificId, place)
        VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, {nextPlace})
        ON CONFLICT (serverRoomId) DO UPDATE SET
            roomName = ?2, image = ?7, lastMessage = iif(?5 > updatedAt, ?6, lastMessage),
            updatedAt = iif(isDeleted, updatedAt, max(?5, updatedAt))
        """,
        room.serverRoomId, room.roomName, room.slug, room.createdAt, room.updatedAt, room.lastMessage, room.image, userId);

    void updateRoomsSlugAndLastMessage(Chatmessage last) => file.Execute(
        """
        UPDATE rooms SET lastMessage = ?2, updatedAt = ?3, lastNumber = coalesce(?4, lastNumber), lastIsNotice = ?5, isDeleted = 0
        WHERE serverRoomId = ?1
        """,
        last.threadId, last.message, last.updatedAt, last.number, last.isNotice || last.emoji >= 0);
}
