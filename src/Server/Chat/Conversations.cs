using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The one-to-one rooms of friends and game buddies. Nothing that is written here is ever logged.</summary>
public sealed class Conversations
{
    const string Welcome = "You are game buddies now. Say hello!";
    const string NoLongerKnown = "This player is no longer your game buddy.";
    const int LongestKey = 64;

    readonly GameServer _server;
    readonly Mailboxes _mailboxes;
    readonly Deliveries _deliveries;
    readonly Acquaintances _acquaintances;

    /// <summary>What goes beyond it gets no receipt, and so comes again later. Each message is some work for the disk.</summary>
    readonly Allowance _writing;

    internal Conversations(GameServer server)
    {
        _server = server;
        _writing = new(server.Time, times: 40, seconds: 5) { InTheLongRun = new(server.Time, times: 1000, seconds: 1000) };
        _mailboxes = server.Feature<Mailboxes>();
        _deliveries = server.Feature<Deliveries>();
        _acquaintances = server.Feature<Acquaintances>();
        server.Feature<BuddyRequests>().Accepted += OpenForNewBuddies;
        server.Feature<Buddies>().Parted += CloseUnlessFriends;
        server.Rules.Writing += (_, rules) => rules["chatReceipts"] = true;
        server.Chat.On("getRoomsByUser", (session, _) => SendRooms(session, "getRoomsByUserSent", () => _mailboxes.RoomsOf(session.Account)));
        server.Chat.On("getRoomById", SendRoom);
        server.Chat.On("getRoomMessages", SendHistory);
        server.Chat.On("sendNewMessage", TakeMessage);
        server.Chat.On("recordChatDeleteDate", DeleteHistory);
    }

    /// <summary>The writer, the reader, and what was written.</summary>
    public event Action<Account, Account, Letter>? Written;

    /// <summary>False unless the two know each other.</summary>
    public bool Write(Account writer, Account reader, Letter letter)
    {
        if (!_acquaintances.Know(writer, reader))
            return false;

        Post(writer, reader, writer.Id, letter).ForEach(_deliveries.Deliver);
        _server.Tell(Written, listener => listener(writer, reader, letter));
        return true;
    }

    /// <summary>Null for one that says nothing.</summary>
    static Letter? ReadLetter(Payload data)
    {
        if ((Emoji?)data["emoji"].Int is { } emoji && Enum.IsDefined(emoji))
            return Letter.Of(emoji);
        return TypedText.OnOneLine(data["message"].OnlyText ?? "", TableTalk.LongestLine) is { Length: > 0 } text ? new(text) : null;
    }

    /// <summary>Into the mailboxes of both or of neither. Gives the rooms in which it waits for delivery.</summary>
    List<ChatRoom> Post(Account one, Account other, string sender, Letter letter)
    {
        List<ChatRoom> rooms = [];
        _server.Database.Transaction(() =>
        {
            if (!one.IsResident)
                rooms.Add(_mailboxes.Open(one, other));
            if (!other.IsResident)
                rooms.Add(_mailboxes.Open(other, one));
            rooms.ForEach(room => _mailboxes.Add(room, sender, letter));
            _mailboxes.NoteMeeting(one, other);
        });
        return rooms.FindAll(room => room.Account != sender);
    }

    void OpenForNewBuddies(Account inviter, Account invitee)
    {
        foreach (var room in Post(inviter, invitee, sender: "", new(Welcome)))
        {
            if (_mailboxes.Waiting(room) is [var welcome] && _server.Main.SessionOf(room.Account) is { } viewer)
            {
                viewer.Send("roomCreated", new RoomView(_server, viewer, room).Created(welcome));
                _deliveries.SkipUnlessRepeatsAreKnown(room, welcome);
            }

            _deliveries.Deliver(room);
        }
    }

    void CloseUnlessFriends(Account one, Account other)
    {
        if (!_acquaintances.Know(one, other))
            _mailboxes.Close(one, other);
    }

    /// <summary>
    /// A client may name its message, and the one before it for which it has no receipt yet. Then a copy is stored once, and
    /// one that has overtaken another is left to come again.
    /// </summary>
    void TakeMessage(Session session, Payload request)
    {
        string? roomId = request["data"]["roomId"].Text;
        var room = _mailboxes.Find(session.Account, roomId);
        if (room is null || _server.Accounts.Find(room.Partner) is not { } partner || !_acquaintances.Know(session.Account, partner))
        {
            session.Send("newMessagesSentErr", new() { ["code"] = "ROOM_NOT_FOUND", ["message"] = NoLongerKnown, ["roomId"] = roomId });
            return;
        }

        string key = request["messageId"].OnlyText is { Length: > 0 and <= LongestKey } named ? named : Secrets.NewId();
        if (!_mailboxes.HasWritten(session.Account, key))
        {
            bool isTooEarly = request["after"].OnlyText is { Length: > 0 } before && !_mailboxes.HasWritten(session.Account, before);
            if (isTooEarly || !_writing.TryUse(session.Account.Id))
                return;
            if (ReadLetter(request["data"]) is { } letter)
                Write(session.Account, partner, letter with { Key = key });
        }

        if (request.Has("messageId"))
            session.Send("messageStored", new() { ["roomId"] = room.Id, ["messageId"] = key });
    }

    void SendRoom(Session session, Payload request)
    {
        var room = _mailboxes.Find(session.Account, request["roomId"].Text);
        SendRooms(session, "getRoomByIdSent", () => room is null ? [] : [new(room, _mailboxes.Latest(room), _mailboxes.CountWaiting(room))]);
    }

    void SendRooms(Session session, string name, Func<List<ListedRoom>> rooms) => session.Answer(name, () => new JsonObject
    {
        ["data"] = _server.List(rooms(), listed => new RoomView(_server, session, listed.Room).Listed(listed.Latest, listed.Waiting)),
    });

    void SendHistory(Session session, Payload request)
    {
        var room = request["roomId"].Text == ChatRoom.SystemId ? ChatRoom.SystemOf(session.Account.Id) : OpenAskedRoom(session, request);
        if (room is null)
            return;

        // What a client has from the history alone has no number that it could confirm.
        _deliveries.Deliver(room);
        session.Answer("getRoomMessagesSent", () =>
            new RoomView(_server, session, room).Messages(_mailboxes.History(room, hasAll: session.KnowsRepeats), areRead: true));
    }

    /// <summary>Here "userId" is the partner. Null, and refused, for a stranger.</summary>
    ChatRoom? OpenAskedRoom(Session session, Payload request)
    {
        string id = request["userId"].Text ?? "";
        if (_server.Accounts.Find(id) is not { } partner || !_acquaintances.Know(session.Account, partner))
        {
            session.Send("getRoomMessagesSentErr", new() { ["code"] = "FRIEND_NOT_FOUND", ["message"] = NoLongerKnown, ["id"] = id });
            return null;
        }

        var room = _mailboxes.Open(session.Account, partner);
        if (room.Id != request["roomId"].Text)
            session.Send("roomCreated", new JsonObject { ["data"] = new RoomView(_server, session, room).Created() });
        return room;
    }

    /// <summary>A client without a line tells it later, and says how long ago it was: the talk may have gone on, on another machine.</summary>
    void DeleteHistory(Session session, Payload request)
    {
        long ago = Math.Clamp(request["millisecondsAgo"].Long ?? 0, 0, _server.Now.ToUnixTimeMilliseconds());
        if (_mailboxes.Find(session.Account, request["roomId"].Text) is { } room)
            _mailboxes.DeleteHistory(room, until: _server.Now.AddMilliseconds(-ago));
    }
}
