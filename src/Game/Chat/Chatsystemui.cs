using Avalonia.Controls;

namespace Game;

/// <summary>The lobby's social tab with its three lists, their counters, and the badge on the bottom bar.</summary>
public sealed class Chatsystemui : Component
{
    const int messagesTab = 0;
    const int friendsTab = 1;

    public static Chatsystemui? instance { get; private set; }

    public readonly ChatThreadsListAdapter threads = new();

    SocialView? page;
    bool isStale = true;
    Language shownLanguage;

    static Chatthreadsmanager chat => Chatthreadsmanager.instance;

    protected override void Created()
    {
        instance = this;
        GameLoop.Add(threads);
        Main.main_!.offerTab(Tab.social, build);
        Chatthreadsmanager.changed.Listen(this, () => isStale = true);
        Multiplayersettings.friendsChanged.Listen(this, () => isStale = true);
        Signals.tabShown.Listen(this, tab =>
        {
            if (tab == Tab.social)
                openChatSystemPanel();
        });
    }

    protected override void Update(float seconds)
    {
        page?.offlineNote.IsVisible = Websocketconnection.link.isDown;
        if (isStale || shownLanguage != Words.language)
            updateUnreadCount();
    }

    protected override void Destroyed() => instance = null;

    static void updateNewMessageIndicator(string? unread) =>
        ((Control)Main.main_!.view.bottomBar.Items[(int)Tab.social]!)[Shows.BadgeProperty] = unread;

    SocialView build()
    {
        page = new SocialView();
        page.tabs.SelectedIndex = messagesTab;
        page.tabs.SelectionChanged += (_, _) => Log.Guard(onTabChosen);
        return page;
    }

    void openChatSystemPanel()
    {
        Friendsmanager.checkForFriendsData();
        if (page!.tabs.SelectedIndex == messagesTab)
            onTabChosen();
        else
            page.tabs.SelectedIndex = messagesTab;
    }

    void onTabChosen()
    {
        connection.CallFireBase(page!.tabs.SelectedIndex switch
        {
            messagesTab => "Chat_Social",
            friendsTab => "Friends_Social",
            _ => "Gamebuddy_Social",
        });
        page.people.clear();
        updateUnreadCount();
    }

    /// <summary>The lists rest while a conversation hides them.</summary>
    void updateUnreadCount()
    {
        isStale = false;
        shownLanguage = Words.language;
        string? unread = Badge.TextOf(chat.myUnreadCount + chat.totalFriendRequestCount);
        updateNewMessageIndicator(unread);
        if (Main.main_!.tab != Tab.social || state.userOpendConversation)
            return;

        page!.totalUnreadChats[Shows.BadgeProperty] = unread;
        page.totalFriends[Shows.BadgeProperty] = $"{chat.fbFriends}";
        page.totalBuddies[Shows.BadgeProperty] = $"{chat.gameBuddies}";
        showList(page);
    }

    void showList(SocialView view)
    {
        view.chatPanel.IsVisible = view.tabs.SelectedIndex == messagesTab;
        view.people.IsVisible = !view.chatPanel.IsVisible;
        if (view.chatPanel.IsVisible)
            threads.RetrieveDataAndUpdate(view.chatPanel);
        else if (view.tabs.SelectedIndex == friendsTab)
            view.people.papulateDataInFriendsPanel();
        else
            view.people.papulateDataInGameBuddiesPanel();
        view.noTalks.IsVisible = view.chatPanel.IsVisible && threads.hasNoTalks;
    }
}
