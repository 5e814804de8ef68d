namespace Game;

/// <summary>Opens the card from a board's seats and invitation lists, and knows who may be reported there.</summary>
public sealed class Seatcards(Uicontroller screen, Buddyrequests buddies) : Component
{
    // By user id: the list of players is made anew by every board state, and would lose these marks.
    readonly HashSet<string> reportEnabled = [];
    readonly HashSet<string> isreported = [];

    VoiceRoom? call;
    int? shownSeconds;

    static Userstatsingameplay card => Userstatsingameplay.card;

    protected override void Created()
    {
        screen.seatTapped += viewProfile;
        screen.lineShown += enableReportSystem;
        Signals.voiceConnected.Listen(this, onVoiceConnected);
        screen.panelsClosing += closeUserProfilePanel;
        screen.invites.personTapped += friend => card.open(new(friend.serverId, friend.name, friend.picture), isListRow: true);
        EventListner.eventListner.listen(this, [("reportedToAdmin", answer => setReportStatus(answer["userId"].Text), Guards.none)]);
    }

    protected override void Update(float seconds)
    {
        if (card.person is not { } shown)
            return;
        card.view.threeDots.IsVisible = mayReport(shown);
        card.view.reportParent.IsVisible &= mayReport(shown);
        showTurn(screen.secondsToAct);
    }

    protected override void Paused() => closeUserProfilePanel();

    static void closeUserProfilePanel()
    {
        Reportsection.panel.closeReportPanel();
        card.close();
    }

    /// <summary>Once, in place of the card, for a player who sees the event's board and hasn't got it.</summary>
    static bool showsThemePromotion(Boardplayer tapped)
    {
        string seenKey = Ownkeys.of(Ownkeys.boardPromotionSeen);
        if (state.board.boardPlayers.Any(player => player.isOwn && Theme.hasEventSkin(player)))
            Device.Preferences.SetInt(seenKey, 1);
        bool isDue = Device.Preferences.GetInt(seenKey) == 0 && Shopdoor.hasSpecialOffer;
        if (tapped.isOwn || !isDue || !state.board.boardPlayers.Any(Theme.hasEventSkin))
            return false;
        Device.Preferences.SetInt(seenKey, 1);
        return true;
    }

    void viewProfile(int seat)
    {
        if (state.board.playerAt(seat) is not { } player)
            return;
        Sounds.sounds.playButtonClickSound();
        if (showsThemePromotion(player))
        {
            Shopdoor.showSpecialOffer();
            return;
        }

        card.open(player.person);
        buddies.offerKeyFor(player);
    }

    void enableReportSystem(int seat)
    {
        if (state.board.playerAt(seat) is { isOwn: false } player)
            reportEnabled.Add(player.id);
    }

    /// <summary>Who was heard can be reported also after the call.</summary>
    void onVoiceConnected(VoiceRoom room)
    {
        call = room;
        reportEnabled.UnionWith(room.Peers.Select(peer => peer.Id));
    }

    void setReportStatus(string? userId) => isreported.Add(userId ?? "");

    bool mayReport(Person shown) =>
        !shown.isOwn && (call is { Peers.Count: > 0 } || reportEnabled.Contains(shown.id)) && !isreported.Contains(shown.id);

    /// <summary>The card hides the board, and the clock goes on.</summary>
    void showTurn(int? seconds)
    {
        card.view.turnKey.IsVisible = seconds is not null;
        if (seconds != shownSeconds)
            card.view.turnKey.say("Your turn! {0}", seconds);
        shownSeconds = seconds;
    }
}
