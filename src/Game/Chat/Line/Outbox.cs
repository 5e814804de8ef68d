namespace Game;

/// <summary>
/// Sends the own messages that wait in the store, in their order. A server that gives receipts gets each until it has given one;
/// for any other a message is sent once it has gone out on an open line.
/// </summary>
public sealed class Outbox : Component
{
    const double secondsForReceipt = 2;

    /// <summary>For each room.</summary>
    const int mostUnderWay = 20;

    public static Outbox outbox { get; private set; } = null!;

    readonly HashSet<string> underWay = [];
    Countdown receiptIsDue;
    bool serverGivesReceipts;

    /// <summary>The room that a refusal means, unless it names one.</summary>
    public string lastRoomId { get; private set; } = "";

    static Database store => Database.instance;

    internal static void create() => outbox = GameLoop.AddForRun(new Outbox());

    /// <summary>Deletions go first: they are about what was said before.</summary>
    public void flush()
    {
        if (!Websocketconnection.link.connected)
            return;
        foreach (var room in store.readUntoldDeletions().Where(Chatrequests.recordChatDeleteDate))
            store.markDeletionTold(room.serverRoomId);
        if (underWay.Count == 0)
            receiptIsDue = Countdown.Of(secondsForReceipt);
        foreach (var waiting in store.readWaitingMessages().GroupBy(message => message.threadId))
            sendInOrder(store.getRoom(waiting.Key)?.slug ?? "", serverGivesReceipts ? waiting.Take(mostUnderWay) : waiting);
    }

    protected override void Created()
    {
        var link = Websocketconnection.link;
        link.handlers.Listen(this, [("messageStored", onMessageStored)]);
        link.opened.Listen(this, sendAllAgain);
        Signals.rules.Listen(this, rules => serverGivesReceipts = rules["chatReceipts"].Flag == true);
    }

    protected override void Update(float seconds)
    {
        if (underWay.Count > 0 && !receiptIsDue.IsRunning)
            sendAllAgain();
    }

    void sendAllAgain()
    {
        underWay.Clear();
        flush();
    }

    void sendInOrder(string slug, IEnumerable<Chatmessage> messages)
    {
        string? before = null;
        foreach (var message in messages)
        {
            if (!underWay.Contains(message.messageId) && Chatrequests.sendNewMessage(message, slug, serverGivesReceipts ? before : null))
                noteSent(message);
            before = message.messageId;
        }
    }

    void noteSent(Chatmessage message)
    {
        lastRoomId = message.threadId;
        if (serverGivesReceipts)
            underWay.Add(message.messageId);
        else
            markSent(message.threadId, message.messageId);
    }

    /// <summary>The server takes a room's messages only in their order, so a receipt holds for the earlier ones too.</summary>
    void onMessageStored(Payload receipt)
    {
        string messageId = receipt.NeedText("messageId");
        markSent(receipt.NeedText("roomId"), messageId);
        if (underWay.Remove(messageId))
            receiptIsDue = Countdown.Of(secondsForReceipt);
        flush();
    }

    static void markSent(string roomId, string messageId)
    {
        store.markSentUpTo(roomId, messageId);
        Chatthreadsmanager.changed.Raise();
    }
}
