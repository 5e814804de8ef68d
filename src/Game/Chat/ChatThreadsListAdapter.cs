using Avalonia.Controls;

namespace Game;

/// <summary>The thread list, and the way from a tap into a conversation. A later tap takes the place of an earlier one.</summary>
public sealed class ChatThreadsListAdapter : Component
{
    readonly Chatwait loading;
    List<ChatThreadRowModel> shown = [];
    Language shownLanguage;
    Routine? sceneLoader;

    /// <summary>Whom the player last chose to talk to, until the server refuses that.</summary>
    string? awaitedPartner;

    public ChatThreadsListAdapter() => loading = new(this, cancel: () => sceneLoader?.Stop());

    /// <summary>The list is loaded, and has only the two rows that everybody has.</summary>
    public bool hasNoTalks => shown.Count > 0 && shown.TrueForAll(row => row.isFixed);

    static Chatthreadsmanager chat => Chatthreadsmanager.instance;

    static Database store => Database.instance;

    public void RetrieveDataAndUpdate(Rows list)
    {
        List<ChatThreadRowModel> rows = [.. chat.modles.Select(asItIsNow)];
        if (!rows.SequenceEqual(shown) || shownLanguage != Words.language)
            list.Show(rows, rowOf);
        list.IsBusy = !chat.isReady;
        shown = rows;
        shownLanguage = Words.language;
    }

    public void OnMessageFriend(string partnerId) => onThreadMessageClick(() => waitForDataArrivalAndLoadScene(partnerId));

    protected override void Created()
    {
        Popups.holdWhile(this, () => sceneLoader is { IsRunning: true });
        Signals.identityForgotten.Listen(this, () => sceneLoader?.Stop());
        Chatthreadsmanager.refused.Listen(this, refusal =>
        {
            Genericbanner.banner.hideNotificationBanner(refusal.reason, picture: "sad");
            if (refusal.partnerId == awaitedPartner)
                awaitedPartner = null;
        });
    }

    /// <summary>A partner may have another name or picture than when the room was made.</summary>
    static ChatThreadRowModel asItIsNow(ChatThreadRowModel row)
    {
        if (row.serverRoomId == Fixedrooms.requestsId)
            return row with { unReadCount = chat.totalFriendRequestCount };
        if (state.friendOf(row.partnerId) is not { } partner)
            return row;

        // The lists of friends keep only some kinds of address, a room any.
        return row with { room = partner.name, image = partner.picture != "" ? partner.picture : row.image };
    }

    static bool isEmpty(ChatThreadRowModel room) => store.getThreadMessageCount(room.serverRoomId) == 0;

    static bool lacksHistory(ChatThreadRowModel room) =>
        !room.isDeleted && !chat.roomsWithHistory.Contains(room.serverRoomId) && (room.lacksHistory || isEmpty(room));

    /// <summary>Without a line, a room that is known opens as it is: what is written there waits.</summary>
    static bool mayOpen(ChatThreadRowModel? room) => room is not null && (!Websocketconnection.link.connected || !lacksHistory(room));

    Control rowOf(ChatThreadRowModel row) => row.serverRoomId switch
    {
        Fixedrooms.systemId => NoticeRow.ofSystem(row, () => onThreadMessageClick(readSystemMessages)),
        Fixedrooms.requestsId => NoticeRow.ofRequests(row, () => onThreadMessageClick(waitForPendingRequests)),
        _ => ThreadRow.of(row, () => OnMessageFriend(row.partnerId)),
    };

    void onThreadMessageClick(Func<Task> visit)
    {
        sceneLoader?.Stop();
        if (chat.isReady)
            sceneLoader = Run(visit);
        else
            Genericbanner.banner.hideNotificationBanner("Loading Resources Please Wait..");
    }

    async Task readSystemMessages()
    {
        connection.CallFireBase("conversation_open_with_system");
        static ChatThreadRowModel room() => store.getRoom(Fixedrooms.systemId)!;
        bool isAnswered = await loading.askUntil(
            () => Chatrequests.getRoomMessages(room()),
            () => isEmpty(room()) ? !lacksHistory(room()) : mayOpen(room()));
        if (!isEmpty(room()))
            await loadScene(new Conversationui(room()));
        else if (isAnswered)
            Genericbanner.banner.hideNotificationBanner(Fixedrooms.noSystemMessage, picture: "bell");
    }

    async Task waitForPendingRequests()
    {
        if (chat.totalFriendRequestCount == 0 && !Websocketconnection.link.isDown)
        {
            Genericbanner.banner.hideNotificationBanner("No Friend Requests", picture: "invitation");
            return;
        }

        var requests = GameLoop.Add(new Pendingrequestsui());
        Routine.AtEnd(requests.Destroy);
        if (await loading.askUntil(Chatrequests.getFriendRequests, () => !requests.waitingForFriendRequests))
            await requests.openPendingRequestsPanel();
    }

    async Task waitForDataArrivalAndLoadScene(string partnerId)
    {
        connection.CallFireBase("conversation_open_with_one_to_one_user");
        awaitedPartner = partnerId;
        await loading.askUntil(
            () => Chatrequests.getRoomMessages(partnerId, store.getRoomId(partnerId)),
            () => awaitedPartner is null || mayOpen(store.getRoomWith(partnerId)));
        if (awaitedPartner is not null && store.getRoomWith(partnerId) is { } room)
            await loadScene(new Onetooneconversationui(asItIsNow(room)));
    }

    static async Task loadScene(Conversation conversation)
    {
        GameLoop.Add(conversation);
        Routine.AtEnd(conversation.Destroy);
        await conversation.show();
    }
}
