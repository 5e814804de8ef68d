using System.Runtime.CompilerServices;
using Wire;

namespace Server;

/// <summary>
/// Brings messages to their reader until "markAsRead" confirms them. A frame begins at the room's oldest unconfirmed message,
/// so a lost or overtaken frame leaves no gap, and a client knows by the numbers what it has had already.
/// A client that doesn't know the numbers would show a repeat twice: it gets each message once on a connection.
/// </summary>
sealed class Deliveries
{
    const double SecondsToConfirm = 3;
    const double SecondsToCatchUp = .05;

    /// <summary>A line on which nothing is confirmed for so long is dead.</summary>
    const int MostRepeats = 8;

    readonly GameServer _server;
    readonly Mailboxes _mailboxes;
    readonly ConditionalWeakTable<Session, Progress> _progress = [];

    public Deliveries(GameServer server)
    {
        _server = server;
        _mailboxes = server.Feature<Mailboxes>();
        server.Chat.SignedIn += SendAllWaiting;
        server.Chat.On("markAsRead", Confirm);
        server.Chat.On("recordChatDeleteDate", Confirm);
    }

    public void Deliver(ChatRoom room)
    {
        if (_server.Chat.SessionOf(room.Account) is { } session)
            SendWaiting(session, room);
    }

    /// <summary>For a message that the main line has just brought. A client takes it from there only while its chat line is open.</summary>
    public void SkipUnlessRepeatsAreKnown(ChatRoom room, Mail mail)
    {
        if (_server.Chat.SessionOf(room.Account) is { KnowsRepeats: false })
            _mailboxes.Confirm(room, mail.Number);
    }

    Progress ProgressOf(Session session) => _progress.GetValue(session, _ => new());

    void SendAllWaiting(Session session)
    {
        var progress = ProgressOf(session);
        bool isUnderWay = progress.NextRoom is not null;
        progress.NextRoom = ChatRoom.SystemOf(session.Account.Id);
        if (!isUnderWay)
            SendNextRoom(session, progress);
    }

    /// <summary>One room at a time, and no faster than the client takes them: all at once would hold up the loop and fill the line.</summary>
    void SendNextRoom(Session session, Progress progress)
    {
        if (_server.Chat.SessionOf(session.Account.Id) != session || progress.NextRoom is not { } room)
            return;

        if (session.IsBehind)
        {
            _server.After(SecondsToCatchUp, () => SendNextRoom(session, progress));
            return;
        }

        SendWaiting(session, room);
        progress.NextRoom = _mailboxes.NextWithWaiting(room);
        session.Post(() => SendNextRoom(session, progress));
    }

    void SendWaiting(Session session, ChatRoom room, long onlyBeyond = 0)
    {
        var progress = ProgressOf(session);
        var mails = _mailboxes.Waiting(room);
        if (!session.KnowsRepeats)
            mails.RemoveAll(mail => mail.Number <= progress.SentUpTo.GetValueOrDefault(room.Id));
        if (mails is not [.., var last] || last.Number <= onlyBeyond)
            return;

        progress.SentUpTo[room.Id] = last.Number;
        session.Send("newMessagesSent", new RoomView(_server, session, room).Messages(mails, areRead: false));
        if (session.KnowsRepeats)
            progress.Repeat ??= _server.After(SecondsToConfirm, () => Repeat(session, progress));
    }

    void Repeat(Session session, Progress progress)
    {
        progress.Repeat = null;
        if (_server.Chat.SessionOf(session.Account.Id) != session)
            return;
        if (++progress.Repeats > MostRepeats)
            _server.Chat.Close(session, mayReturn: true);
        else
            SendAllWaiting(session);
    }

    /// <summary>A client that names no number confirms all that was sent to it.</summary>
    void Confirm(Session session, Payload request)
    {
        if (_mailboxes.Find(session.Account, request["roomId"].Text) is not { } room)
            return;

        var progress = ProgressOf(session);
        long sent = progress.SentUpTo.GetValueOrDefault(room.Id);
        progress.Repeats = 0;
        _mailboxes.Confirm(room, Math.Min(request["upTo"].Long ?? sent, sent));
        SendWaiting(session, room, onlyBeyond: sent);
    }

    /// <summary>How far one connection has come.</summary>
    sealed class Progress
    {
        public Dictionary<string, long> SentUpTo { get; } = [];

        /// <summary>Of those whose waiting messages are being sent; null when all are.</summary>
        public ChatRoom? NextRoom { get; set; }

        public IDisposable? Repeat { get; set; }

        public int Repeats { get; set; }
    }
}
