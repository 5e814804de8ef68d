using System.Security.Cryptography;

namespace Game;

/// <summary>The chat of the signed-in player: what the screens ask of it, and the counters that the server sends.</summary>
public sealed class Chatthreadsmanager : Component
{
    const int messageIdDigits = 24;
    const double secondsToAskAgain = 5;

    public static Chatthreadsmanager instance { get; private set; } = null!;

    /// <summary>A room, a message or a counter is different.</summary>
    public static readonly Signal changed = new();

    /// <summary>The server says that the player can't talk to this partner.</summary>
    public static readonly Signal<(string partnerId, string reason)> refused = new();

    /// <summary>The rooms whose history the server has sent.</summary>
    public readonly HashSet<string> roomsWithHistory = [];

    /// <summary>What the player has written and not sent, by the room or club to which it belongs.</summary>
    public readonly Dictionary<string, string> drafts = [];

    Routine? preparing;
    (int fbFriends, int gameBuddies)? counted;

    /// <summary>The store is open and holds this player's rooms.</summary>
    public bool isReady { get; private set; }

    /// <summary>The conversation on the screen. Only a tap changes it, never a message.</summary>
    public string? openedThreadId { get; private set; }

    public int totalFriendRequestCount
    {
        get;
        set
        {
            field = Math.Max(0, value);
            changed.Raise();
        }
    }

    public int fbFriends => state.friendsAreKnown ? state.facebookfriends.Count : counted?.fbFriends ?? 0;

    public int gameBuddies => state.friendsAreKnown ? state.gamebuddys.Count : counted?.gameBuddies ?? 0;

    public int myUnreadCount => isReady ? store.getUnreadCountFromLocalDataBase() : 0;

    /// <summary>The rows of the thread list.</summary>
    public List<ChatThreadRowModel> modles => isReady ? store.readThreadsFromLocalDataBase() : [];

    static Database store => Database.instance;

    internal static void create() => instance = GameLoop.AddForRun(new Chatthreadsmanager());

    public void takeStats(Payload stats)
    {
        var counts = (stats.NeedInt("fbFriends"), stats.NeedInt("gameBuddies"));
        totalFriendRequestCount = stats.NeedInt("friendRequestCount");
        if (counts != counted && state.friendsAreKnown && counts != (state.facebookfriends.Count, state.gamebuddys.Count))
            state.doubtFriends();
        counted = counts;
    }

    /// <summary>From now until the cleanup, what comes for this room counts as read. Call it in a routine.</summary>
    public Cleanup markingAllMessagesAsRead(ChatThreadRowModel room)
    {
        openedThreadId = room.serverRoomId;
        var reading = Routine.AtEnd(disableConversationOption);
        store.markallMessagesasRead(room.serverRoomId);
        Chatrequests.markAsRead(room);
        changed.Raise();
        return reading;
    }

    /// <summary>It is on the disk at once, and goes out as soon as it can.</summary>
    public void write(ChatThreadRowModel room, string text, int emoji = Chatmessage.noEmoji)
    {
        long now = GameLoop.Now.ToUnixTimeSeconds();
        store.insertDataIntoLocalDataBaseMessages(new(room.serverRoomId, connection.getuserId(), state.users.username, room.room, text, now)
        {
            emoji = emoji,
            status = Chatmessage.wasRead,
            messageId = RandomNumberGenerator.GetHexString(messageIdDigits, lowercase: true),
            isWaiting = true,
        });
        Outbox.outbox.flush();
        changed.Raise();
    }

    public void deleteConversation(ChatThreadRowModel room)
    {
        store.deleteConversation(room.serverRoomId);
        Outbox.outbox.flush();
        connection.CallFireBase("DB_message_deleted_by_user");
        changed.Raise();
    }

    /// <summary>The room with this player goes, with all that was said in it.</summary>
    public void forgetPartner(string partnerId)
    {
        if (isReady && store.getRoomWith(partnerId) is { } room)
            store.deteThread(room.serverRoomId);
        changed.Raise();
    }

    protected override void Created()
    {
        Signals.rules.Listen(this, _ =>
        {
            preparing?.Stop();
            preparing = Run(prepare);
        });
        Signals.identityForgotten.Listen(this, forget);
        changed.Raise();
    }

    void disableConversationOption()
    {
        openedThreadId = null;
        changed.Raise();
    }

    async Task prepare()
    {
        await store.openConnection();
        store.checkDatabaseForVersionChange(connection.getuserId(), state.SqLiteVersion);
        roomsWithHistory.Clear();
        isReady = true;
        changed.Raise();
        while (store.userRefreshingDataBase)
        {
            await Until(() => Websocketconnection.link.connected);
            Outbox.outbox.flush();
            Chatrequests.getRoomsByUser();
            await Seconds(secondsToAskAgain);
        }
    }

    void forget()
    {
        preparing?.Stop();
        isReady = false;
        counted = null;
        drafts.Clear();
        Websocketconnection.link.closeWebSocket();
        totalFriendRequestCount = 0;
    }
}
