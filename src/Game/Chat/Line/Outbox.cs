namespace Game;

/// <summary>
/// Sends the own messages that wait in the store, in their order. A server that gives receipts gets each until it has given one.
/// Any other would store each copy. There the answer to a question behind a message shows that it has arrived, and after a loss the
/// room's history does.
/// </summary>
public sealed class Outbox : Component
{
    const double secondsForReceipt = 2;

    /// <summary>A line on which nothing is answered for so long has lost it.</summary>
    const double secondsForAnswer = 10;

    const double secondsForRefusal = 5;

    /// <summary>For each room.</summary>
    const int mostUnderWay = 20;

    public static Outbox outbox { get; private set; } = null!;

    readonly HashSet<string> underWay = [];

    /// <summary>What has gone out on this line to a server without receipts. There a second copy is the last.</summary>
    readonly HashSet<string> sentOnce = [];

    /// <summary>Those that have gone out on this line. What a lost line has carried is told again on the next.</summary>
    readonly HashSet<(string roomId, long deletedAt)> deletionsUnderWay = [];

    /// <summary>The rooms that were asked for on this line, in their order, and what to do once the server has come so far.</summary>
    readonly List<(string roomId, Action? onAnswer)> questions = [];

    /// <summary>Where a server without receipts may have some of what waits. Nothing goes out there until its history has come.</summary>
    readonly HashSet<string> roomsInDoubt = [];

    Countdown receiptIsDue;
    string lastRoomId = "";

    /// <summary>While a refusal may still come for the room last written to, and for one before it.</summary>
    Countdown lastMayBeRefused, otherMayBeRefused;

    public bool serverGivesReceipts { get; private set; }

    /// <summary>The room that a refusal means if it names none; null while it may mean several.</summary>
    public string? refusedRoomId => otherMayBeRefused.IsRunning ? null : lastRoomId;

    static Database store => Database.instance;

    internal static void create() => outbox = GameLoop.AddForRun(new Outbox());

    /// <summary>Deletions go first: they are about what was said before.</summary>
    public void flush()
    {
        if (!Websocketconnection.link.connected)
            return;
        store.readUntoldDeletions().FindAll(mayTell).ForEach(tellDeletion);
        if (underWay.Count == 0)
            awaitReceipt();
        foreach (var waiting in store.readWaitingMessages().GroupBy(message => message.threadId).Where(room => !roomsInDoubt.Contains(room.Key)))
            sendInOrder(store.getRoom(waiting.Key)?.slug ?? "", serverGivesReceipts ? waiting.Take(mostUnderWay) : waiting);
    }

    /// <summary>The server hears in order: once it answers, it also has what was said before.</summary>
    public void askForRoom(string roomId, Action? onAnswer = null)
    {
        questions.Add((roomId, onAnswer));
        Chatrequests.getRoomById(roomId);
    }

    /// <param name="roomId">None if the server had nothing to say of the room.</param>
    public void takeAnswer(string? roomId)
    {
        int answered = questions.FindIndex(question => roomId is null || question.roomId == roomId);
        if (answered < 0)
            return;
        var onAnswer = questions[answered].onAnswer;
        questions.RemoveAt(answered);
        onAnswer?.Invoke();
    }

    /// <summary>The store knows by now which of the messages there have arrived.</summary>
    public void takeHistory(string roomId)
    {
        if (roomsInDoubt.Remove(roomId))
            flush();
    }

    protected override void Created()
    {
        var link = Websocketconnection.link;
        link.handlers.Listen(this, [("messageStored", onMessageStored)]);
        link.opened.Listen(this, () =>
        {
            deletionsUnderWay.Clear();
            questions.Clear();
            sentOnce.Clear();
            sendAllAgain();
        });
        Signals.rules.Listen(this, rules => serverGivesReceipts = rules["chatReceipts"].Flag == true);
    }

    protected override void Update(float seconds)
    {
        if (underWay.Count + roomsInDoubt.Count > 0 && !receiptIsDue.IsRunning)
            sendAllAgain();
    }

    void awaitReceipt() => receiptIsDue = Countdown.Of(serverGivesReceipts ? secondsForReceipt : secondsForAnswer);

    void sendAllAgain()
    {
        underWay.Clear();
        roomsInDoubt.Clear();
        if (!serverGivesReceipts && Websocketconnection.link.connected)
            roomsInDoubt.UnionWith(store.readWaitingMessages().Select(message => message.threadId));
        flush();
        foreach (var room in roomsInDoubt.Select(store.getRoom).OfType<ChatThreadRowModel>())
            Chatrequests.getRoomMessages(room);
    }

    /// <summary>A server of another make keeps its own letters.</summary>
    bool mayTell(ChatThreadRowModel deleted) => serverGivesReceipts || !deleted.isFixed;

    /// <summary>No server confirms a deletion.</summary>
    void tellDeletion(ChatThreadRowModel room)
    {
        if (deletionsUnderWay.Add((room.serverRoomId, room.deletedAt)) && Chatrequests.recordChatDeleteDate(room))
            askForRoom(room.serverRoomId, () => store.markDeletionTold(room.serverRoomId));
    }

    void sendInOrder(string slug, IEnumerable<Chatmessage> messages)
    {
        string? before = null;
        foreach (var message in messages)
        {
            if (!underWay.Contains(message.messageId) && Chatrequests.sendNewMessage(message, slug, before))
                noteSent(message);
            before = message.messageId;
        }
    }

    void noteSent(Chatmessage message)
    {
        if (message.threadId != lastRoomId)
            otherMayBeRefused = lastMayBeRefused;
        lastRoomId = message.threadId;
        lastMayBeRefused = Countdown.Of(secondsForRefusal);
        underWay.Add(message.messageId);
        if (serverGivesReceipts)
            return;
        if (sentOnce.Add(message.messageId))
            askForRoom(message.threadId, () => markSent(message.threadId, message.messageId));
        else
            noteStored(message.threadId, message.messageId);
    }

    void onMessageStored(Payload receipt) => markSent(receipt.NeedText("roomId"), receipt.NeedText("messageId"));

    /// <summary>The server takes a room's messages only in their order, so this holds for the earlier ones too.</summary>
    static void noteStored(string roomId, string messageId)
    {
        store.markSentUpTo(roomId, messageId);
        Chatthreadsmanager.changed.Raise();
    }

    void markSent(string roomId, string messageId)
    {
        noteStored(roomId, messageId);
        if (underWay.Remove(messageId))
            awaitReceipt();
        flush();
    }
}
