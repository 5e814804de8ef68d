/*
 * Keeps a tray with two tabs, friends and game buddies, and sends a challenge to the person whose
 * key is tapped. While the tray is open, Update calls showList every frame; it works out the rows
 * from the state and rebuilds the list only when they differ from shownRows. challenge starts a
 * countdown for that user, which canInvite reads on the next pass, so a key turns off and on again
 * without an event of its own.
 */
namespace Game;

public sealed record Challangefriend(string inviteeId);

/// <summary>The waiting room's lists of friends and game buddies, each with a key that invites them to this board.</summary>
public sealed class Friendsandbuddyinviteinprivate : Component
{
    const double secondsBetweenChallenges = 5;
    const int friendsTab = 0;
    const int buddiesTab = 1;

    readonly PanelAnimManager<InviteView> friendsandBudyInvtePanel;

    /// <summary>By user id. Rows are built anew as they come into view, so they can't hold it.</summary>
    readonly Dictionary<string, Countdown> challenged = [];

    (Friends friend, bool canInvite)[]? shownRows;

    public Friendsandbuddyinviteinprivate() =>
        friendsandBudyInvtePanel = new(this, Level.Tray, build) { onDismiss = closeFriendsandBuddyInviteInPrivatePanel };

    /// <summary>The picture of a row was tapped.</summary>
    public event Action<Friends>? personTapped;

    InviteView view => friendsandBudyInvtePanel.view;

    bool showsFriends => view.tabs.SelectedIndex == friendsTab;

    public void openFriendsandBuddyInviteInPrivatePanel()
    {
        state.requestFriends();
        // Opens on the friends only if some are known by now. If the list fills later, the tab
        // stays where it is.
        view.tabs.SelectedIndex = state.facebookfriends.Count > 0 ? friendsTab : buddiesTab;
        friendsandBudyInvtePanel.open();
        showList();
    }

    public void onFriendsClick()
    {
        openFriendsandBuddyInviteInPrivatePanel();
        // Set after the opening, which may have chosen the buddies, so this key leads to the
        // friends even when there are none.
        view.tabs.SelectedIndex = friendsTab;
    }

    public void closeFriendsandBuddyInviteInPrivatePanel() => friendsandBudyInvtePanel.close();

    protected override void Update(float seconds)
    {
        if (friendsandBudyInvtePanel.isOpen)
            showList();
    }

    protected override void Paused() => closeFriendsandBuddyInviteInPrivatePanel();

    InviteView build()
    {
        var panel = new InviteView();
        panel.tabs.SelectionChanged += (_, _) =>
        {
            // Both tabs can give equal rows, for instance when both are empty, yet their texts
            // differ. Forgetting the rows makes the next showList build everything anew.
            shownRows = null;
            // The opening sets the tab before it opens the tray, so that choice isn't reported,
            // only a change while the tray is up.
            if (friendsandBudyInvtePanel.isOpen && showsFriends)
                connection.CallFireBase("Share_code_private_facebook");
        };
        return panel;
    }

    /// <summary>
    /// People who are online or playing come first. The sort is stable, so within each group the
    /// order of the source is kept.
    /// </summary>
    void showList()
    {
        var people = (showsFriends ? state.facebookfriends : state.gamebuddys).Values;
        // A list that already has people shows no sign of waiting while it is fetched again.
        view.rows.IsBusy = people.Count == 0 && state.fetchingFriends;
        (Friends friend, bool canInvite)[] rows =
            [.. people.OrderByDescending(friend => friend.isOnline || friend.isPlaying).Select(friend => (friend, canInvite(friend)))];
        // A change of canInvite alone, such as a countdown that has run out, also makes the rows
        // differ, and so brings the key back.
        if (shownRows is not null && rows.SequenceEqual(shownRows))
            return;
        shownRows = rows;
        view.totalOnlineFriends.say("{0}/{1} ONLINE", people.Count(friend => friend.isOnline), people.Count);
        view.rows.EmptyText = Words.of(showsFriends ? "No friends here yet. Share the code!" : "No game buddies yet. Share the code!");
        view.rows.Show(rows, row => rowOf(row.friend, row.canInvite));
    }

    /// <summary>
    /// Someone not challenged yet yields a default Countdown, which doesn't run, so the key is on
    /// unless that person already sits at this board.
    /// </summary>
    bool canInvite(Friends friend) =>
        !challenged.GetValueOrDefault(friend.serverId).IsRunning && state.board.boardPlayers.All(player => player.id != friend.serverId);

    ListRow rowOf(Friends friend, bool canInvite)
    {
        string? badge = friend.presence switch
        {
            Presence.Playing => Words.of("PLAYING"),
            Presence.Lobby => Words.of(showsFriends ? "LOBBY" : "ONLINE"),
            _ => null,
        };
        var face = new Face { Width = 50, Presence = friend.presence };
        face.showPlayer(friend.serverId, friend.picture);
        var key = new Key { Classes = { "small" }, Tone = Tone.Teal, Content = Words.of("Invite"), IsEnabled = canInvite };
        key.sayName("Invite {0}", friend.name);
        key.onTap(() => challenge(friend));
        var faceKey = new Key { Classes = { "bare" }, Content = face };
        faceKey.sayName("Profile of {0}", friend.name);
        faceKey.onTap(() => personTapped?.Invoke(friend));
        return new ListRow { Lead = faceKey, Text = friend.name, Detail = badge, Content = key };
    }

    void challenge(Friends friend)
    {
        // The entry is overwritten, not added, so a later challenge to the same person starts a
        // new five seconds.
        challenged[friend.serverId] = Countdown.Of(secondsBetweenChallenges);
        state.send("challengeFriend", Json.write(new Challangefriend(friend.serverId), Boardrecords.Default.Challangefriend));
    }
}
