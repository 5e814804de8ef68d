/*
 * Holds the VIP panel together: it opens and closes it, wires its buttons, and each frame fits it
 * to the state of the player's room. Created hooks the panel to the model and to the key on the
 * main view; from there showVipRoomsPanel opens it and asks for the list. Update compares the
 * lobby and the room with what is on screen and swaps the footer for the waiting room when a seat
 * is gained or lost. Closing goes through hideVipRoomsPanel, which asks about leaving first if the
 * player has a stay.
 */
namespace Game;

/// <summary>The VIP rooms: the list of boards, and below it the ways to a seat or, once the player has one, the waiting room.</summary>
public sealed partial class Viproomsuimanager : Component
{
    public static Viproomsuimanager? instance { get; private set; }

    public readonly VipBoardsListAdapter adapter;

    readonly PanelAnimManager<ViproomsView> viproomspanel;
    readonly PanelAnimManager<Question> leaveVipBaordPanel;
    readonly PanelAnimManager<Cover> loadingPanel;
    /// <summary>
    /// The value of isGameOpening in the last frame with the panel open, by which Update notices
    /// that an opening has ended.
    /// </summary>
    bool wasGameOpening;

    public Viproomsuimanager()
    {
        // Dismissing the panel takes the same way as closing it, so a player with a stay gets the
        // question and the panel remains.
        viproomspanel = new(this, Level.Room, buildPanel) { onDismiss = hideVipRoomsPanel };
        leaveVipBaordPanel = new(this, Level.Question, buildLeaveQuestion) { onDismiss = onLeaveVipPrivateBaordCancel };
        loadingPanel = new(this, Level.Cover, () => Commonpanels.cover("Loading game please wait.."));
        seatHostingPnael = new(this, Level.Tray, buildHostPanel) { onDismiss = closeHostingSeatPanel };
        joinSeatPanel = new(this, Level.Tray, buildJoinPanel) { onDismiss = onJoiningSeatClose };
        searchBoardPanel = new(this, Level.Tray, buildSearchPanel) { onDismiss = hideSearchBoardPanel };
        aboutFilters = new(this, Level.Tray, () => new VipaboutView()) { onDismiss = hideFilterPanel };
        adapter = new(() => view.vipRoomsListView, onEmptySeatClick);
    }

    public bool isOpen => viproomspanel.isOpen;

    /// <summary>Open, and no board scene is on its way.</summary>
    public bool isInUse => isOpen && !isGameOpening;

    public ViproomsView view => viproomspanel.view;

    static Viproomsmanager rooms => Viproomsmanager.instance;

    static Vipboarduser room => Vipboarduser.instance!;

    static bool isGameOpening => Lobby.lobby.stage != Joinstage.none;

    /// <summary>The own room is shown, also while its game opens.</summary>
    static bool isWaitingInRoom => room.instanceofvipboard is not null || (isGameOpening && state.board.isVip);

    public void showVipRoomsPanel()
    {
        // If the panel is already open, the chosen filter is kept and only the list is asked for
        // again.
        if (!isOpen)
        {
            viproomspanel.open();
            adapter.enableRequest();
            FilterBoards(Filter.all);
        }

        rooms.requestVipBoards();
    }

    public void hideVipRoomsPanel()
    {
        // This holds from the request for a seat on, so the panel can still be open after this
        // call. Callers that need it closed must check isOpen, as redirectUsertoinapp does.
        if (rooms.hostsOrJoins)
        {
            onLeaveVipPrivateBaord();
            return;
        }

        closeHostingSeatPanel();
        onJoiningSeatClose();
        hideSearchBoardPanel();
        hideFilterPanel();
        viproomspanel.close();
        // This empties the model too, so the next opening starts without old boards.
        rooms.leaveVipBoardsSection();
    }

    protected override void Created()
    {
        instance = this;
        // Kept in a local so that the handler is taken off the very object it was put on, even if
        // the static instance has been replaced by then.
        var model = rooms;
        model.changed += showBoards;
        WhenDestroyed(() => model.changed -= showBoards);
        Main.main_!.view.vipRoomsKey.onTap(() =>
        {
            connection.CallFireBase("Viprooms_main_button");
            showVipRoomsPanel();
        });
    }

    protected override void Update(float seconds)
    {
        if (!isOpen)
            return;
        // A game opening has ended with the panel still open. showBoards ignored the model's
        // changes meanwhile, so the list is asked for again. This must come before the flag is
        // updated below, or the change would never be seen.
        if (wasGameOpening && !isGameOpening)
            showVipRoomsPanel();

        wasGameOpening = isGameOpening;
        followRoom();
        loadingPanel.show(room.hasRunOut);
        // The question may be open when leaving stops being possible, for instance as the game
        // starts. It is closed here, so that it can't be answered too late.
        if (!room.mayLeave || isGameOpening)
            onLeaveVipPrivateBaordCancel();
        followJoinKeys();
        if (seatHostingPnael.isOpen)
            followHostPanel();
    }

    protected override void Destroyed() => instance = null;

    internal static void say(string message, string picture = "castle") =>
        Genericbanner.banner.hideNotificationBanner(message, picture: picture);

    ViproomsView buildPanel()
    {
        var made = new ViproomsView();
        made.aboutButton.onTap(showFilterPanel);
        made.filters.SelectionChanged += (_, _) => Log.Guard(() => filterData((Filter)made.filters.SelectedIndex));
        made.searchButton.onTap(showSearchBoardPanel);
        made.refreshButton.onTap(refreshBoadData);
        made.hostButton.onTap(onHostSeatClick);
        made.joinButton.onTap(onJoinSeatClick);
        made.seatButton.onTap(joinRandomSeat);
        room.connect(made.viproomWaitingStatepanel);
        return made;
    }

    void followRoom()
    {
        // The panel's own visibility serves as the memory of the last state, so the steps below
        // run once per change and not each frame.
        if (view.viproomWaitingStatepanel.IsVisible == isWaitingInRoom)
            return;
        if (isWaitingInRoom)
            openWaitingForRoomJoin();
        else
            closeWaitingForRoomJoin();
        view.viproomWaitingStatepanel.IsVisible = isWaitingInRoom;
        view.viproomFooter.IsVisible = !isWaitingInRoom;
    }

    void openWaitingForRoomJoin()
    {
        // The host and join panels stay open while their request runs; a seat gained is what
        // closes them here.
        closeHostingSeatPanel();
        onJoiningSeatClose();
    }

    void closeWaitingForRoomJoin()
    {
        onLeaveVipPrivateBaordCancel();
        adapter.blockRequests();
        view.viproomWaitingStatepanel.clear();
    }

    Question buildLeaveQuestion() => Commonpanels.leaveQuestion(onLeaveVipPrivateBaordCancel, onLeaveVipPrivateBaordConfirm);

    void onLeaveVipPrivateBaord()
    {
        // A running request is named first, even if the game has started too. If neither reason
        // applies but mayLeave is false, the call ends below without a word.
        if (room.isAsking)
            say("Please wait");
        else if (room.hasStarted)
            say(Leaveboard.tooLateToLeave);
        if (room.isAsking || !room.mayLeave)
            return;
        // The text is set at each opening, because the same view serves both the host, whose
        // leaving closes the room, and a guest.
        leaveVipBaordPanel.view.say(rooms.isCreatedVipPrivateBoard
            ? "Close this room? Everybody gets their bet back."
            : "Leave this room? You get your bet back.");
        leaveVipBaordPanel.open();
    }

    void onLeaveVipPrivateBaordConfirm()
    {
        // Only the question is closed here. The waiting room goes once followRoom sees that the
        // stay is over.
        onLeaveVipPrivateBaordCancel();
        room.leaveBoard();
    }

    void onLeaveVipPrivateBaordCancel() => leaveVipBaordPanel.close();
}
