using Avalonia;
using Avalonia.Layout;

namespace Game;

/// <summary>Shows in the lobby that a friend or a game buddy has a private board waiting, and leads there.</summary>
public sealed class Friendsmanager : Component
{
    const double noticeSeconds = 10;
    const double secondsToWaitForList = 5;

    readonly PanelAnimManager<Banner> notificationofgameChallangePanel;
    Challenge? shown;

    public Friendsmanager() => notificationofgameChallangePanel = new(this, Level.Banner, build) { onDismiss = declineChallange };

    static bool seeksAnotherBoard => Lobby.lobby.stage != Joinstage.none || Viproomsmanager.instance.hostsOrJoins;

    static bool playerIsFree => !seeksAnotherBoard && !state.iStartedGame && !state.anyQueuePanelActive;

    protected override void Created() => connection.listen(this, [("invitationSent", onInvitationSent)]);

    protected override void Update(float seconds)
    {
        if (notificationofgameChallangePanel.isOpen && seeksAnotherBoard)
            declineChallange();
    }

    static Friends? friendOf(string id) => state.gamebuddys.GetValueOrDefault(id) ?? state.facebookfriends.GetValueOrDefault(id);

    void onInvitationSent(Payload message)
    {
        var challenge = new Challenge(
            message.NeedText("inviter"), message.NeedText("modeType"), message.NeedInt("betAmount"), message.NeedInt("code"));
        Run(async () =>
        {
            if (friendOf(challenge.personId) is null)
            {
                state.requestFriends();
                await Until(() => !state.fetchingFriends, secondsToWaitForList);
            }

            if (playerIsFree && friendOf(challenge.personId) is { } inviter)
                setdataonChallagePanel(inviter, challenge);
        });
    }

    void setdataonChallagePanel(Friends inviter, Challenge challenge)
    {
        shown = challenge;
        var notice = notificationofgameChallangePanel.view;
        var face = new Face { Width = 62 };
        face.showPlayer(inviter.serverId, inviter.picture);
        string mode = Gametype.wordOf(challenge.modeType, "Blitz");
        (notice.Lead, notice.Title) = (face, inviter.name.ToUpperInvariant());
        notice.Text = Words.of("invited you to join private game. ({0})", mode)
            + "\n" + Words.of("Entry: {0}", Matchmaking.getBetAmuntInKM(challenge.betAmount));
        notificationofgameChallangePanel.openFor(noticeSeconds);
        Sounds.sounds.playgenericNotificationSound();
    }

    Banner build()
    {
        var notice = new Banner { Margin = new Thickness(12, 84, 12, 0), VerticalAlignment = VerticalAlignment.Top };
        notice.sayNo("Decline", declineChallange);
        notice.sayYes("Accept", acceptChallange);
        return notice;
    }

    void acceptChallange()
    {
        declineChallange();
        if (state.users.coins < shown!.betAmount)
        {
            Genericbanner.banner.hideNotificationBanner("Not Enough Coins", picture: "coin");
            return;
        }

        // Open VIP rooms would take the server's answer for theirs.
        if (Viproomsuimanager.instance is { isOpen: true } vipRooms)
            vipRooms.hideVipRoomsPanel();
        Lobby.lobby.joinPrivateBoard(shown.code);
    }

    void declineChallange() => notificationofgameChallangePanel.close();

    sealed record Challenge(string personId, string modeType, int betAmount, int code);
}
