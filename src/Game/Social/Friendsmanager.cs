/*
 * Shows a banner when a friend comes online or invites the player to a private board. Both
 * messages pass through fethFriendsAsync, which turns the user id into a friend, asking for the
 * lists if it is unknown, and only then is it tested whether the player may be disturbed. Update
 * takes a banner away once the player is on the way to a board. The keys then act on shown and
 * inviteeId, which were set when the banner was filled.
 */
using Avalonia;
using Avalonia.Layout;

namespace Game;

/// <summary>The lobby's two notices, that somebody has come online and that a private board waits, and the way to a challenge.</summary>
public sealed class Friendsmanager : Component
{
    const double noticeSeconds = 10;

    /// <summary>
    /// Age at which the social tab asks for the lists again.
    /// </summary>
    static readonly TimeSpan listKeepsFor = TimeSpan.FromSeconds(300);

    readonly PanelAnimManager<Banner> notificationofgameChallangePanel, friendisonlinenotificationPanel;
    /// <summary>
    /// Set when a challenge is shown and not cleared afterwards, so acceptChallange can still read
    /// it after closing the banner.
    /// </summary>
    Challenge? shown;
    /// <summary>
    /// Whom the online notice is about. The next such notice overwrites it.
    /// </summary>
    string inviteeId = "";

    public Friendsmanager()
    {
        notificationofgameChallangePanel = new(this, Level.Banner, buildChallenge) { onDismiss = declineChallange };
        friendisonlinenotificationPanel = new(this, Level.Banner, buildOnlineNotice) { onDismiss = hideFriendOnlineNotification };
    }

    static bool seeksAnotherBoard =>
        Lobby.lobby.stage != Joinstage.none || Viproomsmanager.instance.hostsOrJoins || Deeplinks.instance.isFollowing;

    /// <summary>
    /// Stricter than the test in Update: a queued panel or a next game keeps a new challenge from
    /// showing, but doesn't take away one that is already open.
    /// </summary>
    static bool playerIsFree => !seeksAnotherBoard && !state.anyQueuePanelActive && state.nextGame is null;

    /// <summary>At each opening of the social tab.</summary>
    public static void checkForFriendsData()
    {
        connection.CallFireBase("social_button_lobby");
        // Lists that never came, or were marked as out of date, have no time and are fetched at
        // once. Otherwise an age of 299 seconds keeps them and one of 300 fetches.
        if (state.lastVistedTimeForSocial is not { } last || GameLoop.Now - last >= listKeepsFor)
            state.requestFriends();
    }

    /// <summary>
    /// Without a handler the invitation is dropped silently.
    /// </summary>
    public static void SendFriendInvite(string friendSpecificID) => Gametypehandler.handler?.challenge(friendSpecificID);

    protected override void Created() => connection.listen(this,
    [
        ("invitationSent", onInvitationSent),
        ("friendOnline", onFriendOnline),
        ("acceptGameBuddyError", onAcceptGameBuddyError),
    ]);

    protected override void Update(float seconds)
    {
        if (notificationofgameChallangePanel.isOpen && seeksAnotherBoard)
            hideChallangePanel();
        // The challenge outranks the online notice, so the latter goes when both would be open.
        if (friendisonlinenotificationPanel.isOpen && (seeksAnotherBoard || notificationofgameChallangePanel.isOpen))
            hideFriendOnlineNotification();
    }

    /// <summary>The page of requests may have been closed by now.</summary>
    static void onAcceptGameBuddyError(Payload refusal) =>
        Genericbanner.banner.hideNotificationBanner(refusal.reasonOr("This request is no longer open."), picture: "warning");

    static Banner buildNotice() => new() { Margin = new Thickness(12, 84, 12, 0), VerticalAlignment = VerticalAlignment.Top };

    static void introduce(PanelAnimManager<Banner> notice, Friends friend, string text)
    {
        var face = new Face { Width = 62 };
        face.showPlayer(friend.serverId, friend.picture);
        notice.view.Lead = face;
        notice.view.Title = friend.name.ToUpperInvariant();
        notice.view.Text = text;
        notice.openFor(noticeSeconds);
        Sounds.sounds.playgenericNotificationSound();
    }

    /// <summary>One who is in neither list may be missing only because the lists are old. A stranger is passed over.</summary>
    void fethFriendsAsync(string id, Action<Friends> addFriendAndShowNotification) => Run(async () =>
    {
        if (state.friendOf(id) is null)
        {
            // The request has to come before the wait, which reads fetchingFriends to learn
            // whether an answer is still due. A finished fetch ends the wait too, so an id in
            // neither list doesn't hold the routine for good.
            state.requestFriends();
            await Until(() => state.friendOf(id) is not null || !state.fetchingFriends);
        }

        if (state.friendOf(id) is { } friend)
            addFriendAndShowNotification(friend);
    });

    void onFriendOnline(Payload news)
    {
        // The value isn't used here; the call only insists that the field is there.
        news.Need("FB");
        fethFriendsAsync(news.NeedText("userId"), showFriendOnlineNotification);
    }

    void showFriendOnlineNotification(Friends friend)
    {
        // Tested here and not when the news came, since fetching the lists may have taken a while
        // and the player may be busy by now.
        if (seeksAnotherBoard || notificationofgameChallangePanel.isOpen || Adstep.isOnScreen || state.userOpendConversation)
            return;
        inviteeId = friend.serverId;
        introduce(friendisonlinenotificationPanel, friend, Words.of("is online now"));
    }

    Banner buildOnlineNotice()
    {
        var notice = buildNotice();
        notice.sayNo("Later", hideFriendOnlineNotification);
        notice.sayYes("Challenge", challangeFriendClickViaNotification);
        return notice;
    }

    void challangeFriendClickViaNotification()
    {
        hideFriendOnlineNotification();
        Signals.challengeChosen.Raise();
        SendFriendInvite(inviteeId);
    }

    void hideFriendOnlineNotification() => friendisonlinenotificationPanel.close();

    void onInvitationSent(Payload message)
    {
        var challenge = new Challenge(message.NeedText("modeType"), message.NeedInt("betAmount"), message.NeedInt("code"));
        fethFriendsAsync(message.NeedText("inviter"), inviter => setdataonChallagePanel(inviter, challenge));
    }

    void setdataonChallagePanel(Friends inviter, Challenge challenge)
    {
        if (!playerIsFree)
            return;
        // Set together with the banner's text, so that Accept joins the board that the banner
        // names. A later challenge replaces both.
        shown = challenge;
        string message = Words.of("invited you to join private game. ({0})", Gametype.wordOf(challenge.modeType, "Blitz"));
        string bet = Words.of("Entry: {0}", Matchmaking.getBetAmuntInKM(challenge.betAmount));
        introduce(notificationofgameChallangePanel, inviter, $"{message}\n{bet}");
    }

    Banner buildChallenge()
    {
        var notice = buildNotice();
        notice.sayNo("Decline", declineChallange);
        notice.sayYes("Accept", acceptChallange);
        return notice;
    }

    void acceptChallange()
    {
        hideChallangePanel();
        // Coins equal to the bet are enough: with a bet of 500, 500 coins join and 499 bring the
        // banner. This is tested before the other ways in are closed, so a refusal leaves those as
        // they were.
        if (state.users.coins < shown!.betAmount)
        {
            Genericbanner.banner.hideNotificationBanner("Not Enough Coins", picture: "coin");
            return;
        }

        Signals.challengeChosen.Raise();
        Lobby.closeOtherWaysIn();
        Lobby.lobby.joinPrivateBoard(shown.code);
    }

    /// <summary>The inviter is not told.</summary>
    void declineChallange() => hideChallangePanel();

    void hideChallangePanel() => notificationofgameChallangePanel.close();

    sealed record Challenge(string modeType, int betAmount, int code);
}
