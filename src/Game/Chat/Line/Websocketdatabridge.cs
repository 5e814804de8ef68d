namespace Game;

/// <summary>Takes the chat server's events in. Each message goes by its own room, and is on the disk before it is confirmed.</summary>
public sealed class Websocketdatabridge : Component
{
    static Database store => Database.instance;

    static Chatthreadsmanager chat => Chatthreadsmanager.instance;

    protected override void Created()
    {
        Websocketconnection.link.handlers.Listen(this,
        [
            ("getRoomsByUserSent", interpretData(onRoomsByUser)),
            ("newMessagesSent", interpretData(onNewMessages)),
            ("getRoomByIdSent", interpretData(onRoomById)),
            ("getRoomMessagesSent", interpretData(onRoomMessages)),
            ("socialStats", interpretData(frame => chat.takeStats(frame.Need("data")))),
            ("newMessagesSentErr", interpretData(onSendRefused)),
            ("getRoomMessagesSentErr", interpretData(onPartnerUnknown)),
            ("roomCreated", interpretData(frame => store.insertDataIntoLocalDataBaseRooms(Roomcreated.read(frame.Need("data"))))),
            ("friendChanged", state.takeChangedFriend),
            ("presenceSent", frame => state.takePresence(frame["online"].Texts, frame["playing"].Texts)),
        ]);
        Websocketconnection.link.opened.Listen(this, store.expectCopies);
        connection.listen(this, [("roomCreated", interpretData(onRoomCreated))]);
    }

    /// <summary>A frame is one write, and the screens follow.</summary>
    static Action<Payload> interpretData(Action<Payload> handler) => frame =>
    {
        if (!chat.isReady)
            return;
        store.inOneWrite(() => handler(frame));
        Chatthreadsmanager.changed.Raise();
    };

    static List<Roomcreated> roomsIn(Payload frame) =>
        [.. frame.Need("data").Items.Select(Roomcreated.readListed).OfType<Roomcreated>()];

    static List<Chatmessage> messagesIn(Payload frame) =>
        [.. frame.Need("data").Items.Select(entry => Chatmessage.read(entry, frame.NeedText("slug"))).OfType<Chatmessage>()];

    static void onRoomById(Payload frame)
    {
        var rooms = roomsIn(frame);
        rooms.ForEach(store.insertDataIntoLocalDataBaseRooms);
        store.afterWrite(() => Outbox.outbox.takeAnswer(rooms.FirstOrDefault()?.serverRoomId));
    }

    /// <summary>A second answer, to a question that was repeated, would only change the order of the list.</summary>
    static void onRoomsByUser(Payload frame)
    {
        if (!store.userRefreshingDataBase)
            return;
        var rooms = roomsIn(frame);
        store.forgetRoomsExcept(rooms);
        foreach (var room in rooms)
        {
            // After it was deleted here, the talk has gone on from another machine.
            if (store.getRoom(room.serverRoomId) is { isDeleted: true } deleted && room.updatedAt > deleted.updatedAt)
                store.deteThread(room.serverRoomId);
            store.insertDataIntoLocalDataBaseRooms(room);
            store.updateThreadListReadTime(room.serverRoomId);
            store.noteHistory(room.serverRoomId, isMissing: true);
        }

        store.finishRefresh();
        if (chat.openedThreadId is { } openedId && store.getRoom(openedId) is { } opened)
            Chatrequests.getRoomMessages(opened);
    }

    static void onNewMessages(Payload frame)
    {
        foreach (var messages in messagesIn(frame).GroupBy(message => message.threadId))
        {
            if (store.getRoom(messages.Key) is null)
            {
                store.insertDataIntoLocalDataBaseRooms(Roomcreated.guessedFrom(messages.First()));
                Outbox.outbox.askForRoom(messages.Key);
            }

            foreach (var message in messages)
                take(message);

            // A server without receipts deletes all that was said until it is told: now it would take these along.
            if (!Outbox.outbox.serverGivesReceipts)
                store.markDeletionTold(messages.Key);
            store.afterWrite(() => Chatrequests.markAsRead(store.getRoom(messages.Key)!));
        }
    }

    static void take(Chatmessage message)
    {
        bool isSeen = message.threadId == chat.openedThreadId || message.threadId == Fixedrooms.requestsId;
        store.insertDataIntoLocalDataBaseMessages(isSeen ? message with { status = Chatmessage.wasRead } : message);
    }

    static void onRoomMessages(Payload frame)
    {
        string roomId = frame.NeedText("slug") == Fixedrooms.systemSlug ? Fixedrooms.systemId : frame.NeedText("roomId");
        var history = messagesIn(frame).FindAll(message => message.threadId == roomId);

        // A server may list the newest first, and the times alone can't order what was said within one second.
        if (history is [var first, .., var last] && first.createdAt > last.createdAt)
            history.Reverse();
        if (!Outbox.outbox.serverGivesReceipts)
            store.recogniseOwn(roomId, history);
        store.insertHistory(roomId, history, isWhole: Outbox.outbox.serverGivesReceipts && frame["data"].Items.Count < Database.mostInRoom);
        chat.roomsWithHistory.Add(roomId);
        store.afterWrite(() => Outbox.outbox.takeHistory(roomId));
    }

    static void onSendRefused(Payload refusal)
    {
        if (refusal["code"].Text != "ROOM_NOT_FOUND")
            return;
        state.doubtFriends();
        if ((refusal["roomId"].Text ?? Outbox.outbox.refusedRoomId) is not { } roomId)
        {
            Chatthreadsmanager.refused.Raise((partnerId: "", reasonOf(refusal)));
        }
        else if (store.getRoom(roomId) is { isFixed: false } room)
        {
            store.deteThread(roomId);
            Chatthreadsmanager.refused.Raise((room.partnerId, reasonOf(refusal)));
        }
    }

    static void onPartnerUnknown(Payload refusal)
    {
        if (refusal["code"].Text != "FRIEND_NOT_FOUND")
            return;
        string partnerId = refusal.NeedText("id");
        state.forgetBuddy(partnerId);
        chat.forgetPartner(partnerId);
        Chatthreadsmanager.refused.Raise((partnerId, reasonOf(refusal)));
    }

    static string reasonOf(Payload refusal) => refusal.reasonOr("This player is no longer your game buddy.");

    /// <summary>The main line's word of a new room, with its first message. A chat line that is down brings that later.</summary>
    static void onRoomCreated(Payload news)
    {
        var room = Roomcreated.read(news);
        store.insertDataIntoLocalDataBaseRooms(room);
        if (Websocketconnection.link.connected && Chatmessage.read(news, room.slug) is { } welcome && welcome.threadId == room.serverRoomId)
            take(welcome);
    }
}
