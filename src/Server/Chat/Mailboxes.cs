using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>Rooms and messages on the disk. Each person has a copy of their own of both; residents need none.</summary>
sealed class Mailboxes
{
    /// <summary>A client keeps no more of a room.</summary>
    const int MostAtOnce = 99;

    /// <summary>In a list: those in use last.</summary>
    const int MostRooms = 200;

    /// <summary>Of one writer in one room. Far more than a client shows, so that a late copy is still known by its key.</summary>
    const int MostKept = 500;

    const string Rooms = "SELECT id, account, partner, created FROM chat_rooms WHERE account = ?1";
    const string Messages = "SELECT number, sender, at, text, emoji, key FROM chat_messages WHERE account = ?1 AND partner = ?2";

    readonly GameServer _server;
    readonly Database _database;

    public Mailboxes(GameServer server)
    {
        _server = server;
        _database = server.Database;
        _database.Upgrade("chat",
            """
            CREATE TABLE chat_rooms (
                id TEXT NOT NULL, account TEXT NOT NULL, partner TEXT NOT NULL, created INTEGER NOT NULL, PRIMARY KEY (account, partner))
            """,
            """
            CREATE TABLE chat_messages (
                number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL, partner TEXT NOT NULL, state INTEGER NOT NULL,
                sender TEXT NOT NULL, key TEXT NOT NULL, at INTEGER NOT NULL, text TEXT NOT NULL, emoji INTEGER NOT NULL)
            """,
            "CREATE INDEX chat_messages_of_room ON chat_messages (account, partner, state, number)",
            "CREATE INDEX chat_messages_by_key ON chat_messages (account, key)",
            "CREATE INDEX chat_rooms_of_partner ON chat_rooms (partner)",
            "CREATE INDEX chat_messages_of_partner ON chat_messages (partner)",
            "ALTER TABLE chat_rooms ADD deleted INTEGER NOT NULL DEFAULT 0",
            $"""
            UPDATE chat_rooms SET deleted = 1 WHERE (account, partner) IN
                (SELECT account, partner FROM chat_messages GROUP BY account, partner HAVING min(state) = {(int)State.Deleted})
            """,
            "ALTER TABLE chat_rooms DROP COLUMN deleted",
            $"CREATE INDEX chat_messages_waiting ON chat_messages (account, state, partner) WHERE state = {(int)State.Waiting}",
            "CREATE INDEX chat_messages_of_sender ON chat_messages (account, partner, sender)",
            "CREATE INDEX chat_rooms_by_age ON chat_rooms (account)",
            "DROP INDEX chat_rooms_by_age",
            "ALTER TABLE chat_rooms ADD used INTEGER NOT NULL DEFAULT 0",
            """
            UPDATE chat_rooms SET used = ifnull(
                (SELECT max(number) FROM chat_messages WHERE account = chat_rooms.account AND partner = chat_rooms.partner), 0)
            """,
            "CREATE INDEX chat_rooms_by_use ON chat_rooms (account, used)");
        // A client drops what has a number that it has had. So none is given again when the file had to go back to an earlier day.
        _database.Execute("UPDATE sqlite_sequence SET seq = max(seq, ?1) WHERE name = 'chat_messages'", server.Now.ToUnixTimeSeconds());
        server.Accounts.DeleteAlong("chat_rooms", "account", "partner");
        server.Accounts.DeleteAlong("chat_messages", "account", "partner");
        server.Boards.Started += board => NoteMeeting(board.Players.Select(player => player.Account));
    }

    /// <summary>The numbers lie in the table.</summary>
    enum State
    {
        Waiting = 0,
        Delivered = 1,

        /// <summary>Only its key is left, so that a late copy is still known.</summary>
        Deleted = 2,
    }

    /// <summary>
    /// The latest talk last, without the system's. A room in which nothing has been said, or nothing since the owner deleted the talk,
    /// would be an empty row in a list. One question for them all: hundreds would take ten times as long.
    /// </summary>
    public List<ListedRoom> RoomsOf(Account account) => _database.Query(
        $"""
        WITH latest AS (
            SELECT * FROM chat_rooms AS room WHERE account = ?1 AND EXISTS (
                SELECT 1 FROM chat_messages WHERE account = ?1 AND partner = room.partner AND state < {(int)State.Deleted})
            ORDER BY used DESC LIMIT ?2)
        SELECT room.id, room.account, room.partner, created, number, sender, at, text, emoji, key, (
            SELECT count(*) FROM (SELECT 1 {OfRoom(State.Waiting)} LIMIT ?3))
        FROM latest AS room JOIN chat_messages ON number = max(
            ifnull((SELECT max(number) {OfRoom(State.Waiting)}), 0), ifnull((SELECT max(number) {OfRoom(State.Delivered)}), 0))
        ORDER BY number
        """,
        row => new ListedRoom(ReadRoom(row), ReadMail(row, firstColumn: 4), row.GetInt32(10)), account.Id, MostRooms, MostAtOnce);

    /// <summary>With whom the account has written or played last, or who has challenged it. The latest first.</summary>
    public List<string> LatestPartnersOf(Account account) => _database.Query(
        "SELECT partner FROM chat_rooms WHERE account = ?1 ORDER BY used DESC LIMIT ?2", row => row.GetString(0), account.Id, MostRooms);

    /// <summary>The rooms of these people with each other come before all that were in use earlier.</summary>
    public void NoteMeeting(params IEnumerable<Account> people) => _database.Execute(
        """
        UPDATE chat_rooms SET used = 1 + (SELECT max(used) FROM chat_rooms AS own WHERE own.account = chat_rooms.account)
        WHERE account IN (SELECT value FROM json_each(?1)) AND partner IN (SELECT value FROM json_each(?1))
        """,
        Json.List(people, one => one.Id).ToJsonString());

    public ChatRoom? Find(Account account, string? roomId) => roomId == ChatRoom.SystemId
        ? ChatRoom.SystemOf(account.Id)
        : _database.Query($"{Rooms} AND id = ?2", ReadRoom, account.Id, roomId).FirstOrDefault();

    public ChatRoom? Between(Account account, Account partner) =>
        _database.Query($"{Rooms} AND partner = ?2", ReadRoom, account.Id, partner.Id).FirstOrDefault();

    /// <summary>The pair's room, which is made if they have none.</summary>
    public ChatRoom Open(Account account, Account partner)
    {
        _database.Execute(
            "INSERT OR IGNORE INTO chat_rooms (id, account, partner, created) VALUES (?1, ?2, ?3, ?4), (?1, ?3, ?2, ?4)",
            Secrets.NewId(), account.Id, partner.Id, _server.Now.ToUnixTimeSeconds());
        return Between(account, partner)!;
    }

    public void Close(Account one, Account other) => _database.Transaction(() =>
    {
        _database.Execute("DELETE FROM chat_rooms WHERE account IN (?1, ?2) AND partner IN (?1, ?2)", one.Id, other.Id);
        _database.Execute("DELETE FROM chat_messages WHERE account IN (?1, ?2) AND partner IN (?1, ?2)", one.Id, other.Id);
    });

    /// <summary>The writer's own copy needs no delivery. The sender's oldest messages make way.</summary>
    public void Add(ChatRoom room, string sender, Letter letter) => _database.Transaction(() =>
    {
        const string OfSender = "FROM chat_messages WHERE account = ?1 AND partner = ?2 AND sender = ?3";
        _database.Execute(
            "INSERT INTO chat_messages (account, partner, state, sender, key, at, text, emoji) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)",
            room.Account, room.Partner, (int)(sender == room.Account ? State.Delivered : State.Waiting),
            sender, letter.Key, _server.Now.ToUnixTimeSeconds(), letter.Text, letter.Emoji);
        _database.Execute(
            $"DELETE {OfSender} AND number <= (SELECT number {OfSender} ORDER BY number DESC LIMIT 1 OFFSET ?4)",
            room.Account, room.Partner, sender, MostKept);
    });

    public bool HasWritten(Account account, string key) =>
        _database.Number("SELECT 1 FROM chat_messages WHERE account = ?1 AND key = ?2 AND sender = ?1", account.Id, key) == 1;

    /// <summary>The oldest of those that the owner has not confirmed.</summary>
    public List<Mail> Waiting(ChatRoom room) => Read(room, State.Waiting, "ASC", MostAtOnce);

    /// <summary>As many as <see cref="Waiting"/> gives.</summary>
    public int CountWaiting(ChatRoom room) => (int)_database.Number(
        "SELECT count(*) FROM (SELECT 1 FROM chat_messages WHERE account = ?1 AND partner = ?2 AND state = ?3 LIMIT ?4)",
        room.Account, room.Partner, (int)State.Waiting, MostAtOnce);

    /// <summary>The latest, the oldest first.</summary>
    /// <param name="hasAll">Also those that the owner has not confirmed.</param>
    public List<Mail> History(ChatRoom room, bool hasAll) =>
        [.. Read(room, State.Delivered, "DESC", MostAtOnce).Concat(hasAll ? Waiting(room) : []).OrderBy(mail => mail.Number).TakeLast(MostAtOnce)];

    public Mail? Latest(ChatRoom room) => Read(room, State.Waiting, "DESC", 1).Concat(Read(room, State.Delivered, "DESC", 1))
        .MaxBy(mail => mail.Number);

    /// <summary>
    /// The owner's next room in which something waits, by the partners' ids; null after the last. They are found one by one, since
    /// there may be thousands.
    /// </summary>
    public ChatRoom? NextWithWaiting(ChatRoom room) => _database.Query(
        $"""
        SELECT id, account, partner, created FROM chat_messages CROSS JOIN chat_rooms USING (account, partner)
        WHERE account = ?1 AND partner > ?2 AND state = {(int)State.Waiting} ORDER BY partner LIMIT 1
        """,
        ReadRoom, room.Account, room.Partner).FirstOrDefault();

    public void Confirm(ChatRoom room, long upTo) => _database.Execute(
        "UPDATE chat_messages SET state = ?4 WHERE account = ?1 AND partner = ?2 AND state = ?3 AND number <= ?5",
        room.Account, room.Partner, (int)State.Waiting, (int)State.Delivered, upTo);

    /// <summary>What the owner has not seen yet stays, and so does what has been said since. No message is from the future.</summary>
    public void DeleteHistory(ChatRoom room, DateTimeOffset until) => _database.Execute(
        "UPDATE chat_messages SET state = ?4, text = '' WHERE account = ?1 AND partner = ?2 AND state = ?3 AND min(at, ?6) <= ?5",
        room.Account, room.Partner, (int)State.Delivered, (int)State.Deleted, until.ToUnixTimeSeconds(), _server.Now.ToUnixTimeSeconds());

    static string OfRoom(State state) =>
        $"FROM chat_messages WHERE account = room.account AND partner = room.partner AND state = {(int)state}";

    static ChatRoom ReadRoom(SqliteDataReader row) => new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt64(3));

    static Mail ReadMail(SqliteDataReader row, int firstColumn) => new(
        row.GetInt64(firstColumn),
        row.GetString(firstColumn + 1),
        row.GetInt64(firstColumn + 2),
        new(row.GetString(firstColumn + 3), EmojiOf(row.GetInt64(firstColumn + 4))) { Key = row.GetString(firstColumn + 5) });

    /// <summary>In a damaged row the number may be none that an emoji can have.</summary>
    static int EmojiOf(long number) => number is >= 0 and <= int.MaxValue ? (int)number : Letter.NoEmoji;

    List<Mail> Read(ChatRoom room, State state, string order, int most) => _database.Query(
        $"{Messages} AND state = ?3 ORDER BY number {order} LIMIT ?4",
        row => ReadMail(row, firstColumn: 0),
        room.Account, room.Partner, (int)state, most);
}
