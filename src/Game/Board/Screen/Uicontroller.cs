/*
 * Runs the page round the table. The constructor prepares the panels; Created mounts the view,
 * adds the helper components, subscribes to the board's events and paints the first state. From
 * then on seat events repaint the seats and the pot, Update refreshes purse, waiting room and
 * company, and the events that end a game lead to the result page or back to the lobby. The static
 * uicontroller points to the page from Created until Destroyed.
 */
using Avalonia;
using Avalonia.Layout;

namespace Game;

/// <summary>The page round the table, from the waiting room to the result. It is built anew for every board.</summary>
public sealed partial class Uicontroller : Component
{
    const double secondsToReadEnd = 1;

    public static Uicontroller? uicontroller { get; private set; }

    readonly Zozigamecontroller board;
    readonly PanelAnimManager<Cover> sorrygameendedPanel;
    /// <summary>
    /// Set in Created, like resultpage, banners and invites, so none of them can be used in the
    /// constructor.
    /// </summary>
    Boardnews news = null!;

    public Uicontroller(Zozigamecontroller board)
    {
        this.board = board;
        sorrygameendedPanel = new(this, Level.Cover, () => Commonpanels.cover("The game has already ended", "hourglass"));
        gameInfoPanel = new(this, Level.OnPage, () => new GameinfoView());
        freemilesPanel = new(this, Level.Banner, () => new Toast
        {
            Margin = new Thickness(12, 0, 12, freeMilesFromBottom),
            VerticalAlignment = VerticalAlignment.Bottom,
            Picture = Art.Picture("medal"),
            IsHitTestVisible = false,
        });
        gameleavePanel = new(this, Level.Question, buildLeaveQuestion) { onDismiss = closeleavegameleavePanel };
        privategamestartPanel = new(this, Level.OnPage, buildStartPanel);
    }

    /// <summary>The game has begun or ended: whatever lies over the board should go.</summary>
    public event Action? panelsClosing;

    public BoardView view { get; } = new();

    public Resultpage resultpage { get; private set; } = null!;

    public Seatbanners banners { get; private set; } = null!;

    /// <summary>
    /// Fails if there is no Socketioplayer instance, so one has to exist before the page asks for
    /// its own seat.
    /// </summary>
    static int ownSeat => Socketioplayer.instance!.playerId;

    public void resetEveryPanel()
    {
        gameleavePanel.close();
        gameInfoPanel.close();
        closeCompanyPanels();
        Settings.settings.closeSettings();
        panelsClosing?.Invoke();
    }

    protected override void Created()
    {
        uicontroller = this;
        view.tablePlace.Child = board.table;
        this.mount(view, onEscape: onBackKey);
        // The reach is asked for each time a banner is placed, so it follows what the seat says at
        // that moment.
        banners = GameLoop.Add(new Seatbanners(board, view.bannerLayer, seat => speech[seat].reach));
        news = GameLoop.Add(new Boardnews(this));
        resultpage = GameLoop.Add(new Resultpage(this, board, news));
        // Has to exist before showWaitingRoom runs below: in a private room that needs the start
        // panel, whose builder takes its handlers from invites.
        invites = GameLoop.Add(new Friendsandbuddyinviteinprivate());
        Ownpurse.showAt(this, Rewarditem.coins, view.totalCoins);
        Ownpurse.showAt(this, Rewarditem.diamonds, view.totalDiamonds);
        connectKeys();
        setUpCompany();
        followBoard();

        showSeats();
        showrewardAndCoins();
        showWaitingRoom();
        view.notificationPanel.Text = state.circularMessageFromServer;
    }

    protected override void Started()
    {
        state.lastGame.BackFromLobby = true;
        // Raises the stored number to at least 1 and leaves a higher one alone: 0 becomes 1, and 3
        // stays 3.
        Device.Preferences.SetInt("adtutorialwatchstatus", Math.Max(1, Device.Preferences.GetInt("adtutorialwatchstatus")));
        state.removeGameTutorialIfExist();
        state.checkPanelExisInPanelQueueOrNot(Popup.chancetorecovercoins);
        tracker.gameOnceLoadedForMaintanceCheck = true;
        // If connections were already barred when the page came up, it leaves at once, just as
        // maintenanceBegan would make it do.
        if (tracker.dontMakeConection)
            leaveGame();
    }

    /// <summary>All of this follows from the state of the frame, so that nothing can outlast its reason.</summary>
    protected override void Update(float seconds)
    {
        // resetAndLoadLobby has called clearEverything by then, but the scene can stay up until an
        // ad is gone. Painting on would show the cleared state.
        if (isGoingToLobby)
            return;
        showWallet();
        showWaitingRoom();
        showCompany();
        view.makeRoomForHints(board.table.bar, hasToast: freemilesPanel.isOpen);
    }

    protected override void Destroyed() => uicontroller = null;

    void connectKeys()
    {
        view.leaveBoardButton.onTap(leavegameButton);
        view.infoButton.onTap(showgameInfioPnael);
        view.settingsButton.onTap(Settings.settings.openSettings, clicks: false);
        connectFreeSeats();
    }

    void followBoard()
    {
        board.seatsChanged += onSeatsChanged;
        board.startRefused += onStartRefused;
        board.notice += cannotdisableAutoPanel;
        board.gemsLacking += onGemsLacking;
        board.gameEndReached += onGameEnd;
        board.gameIsGone += onGameGone;
        board.ownSeatLeft += () => joinLobby(isLobbyBtn: false);
        // A refusal that comes while no leaving is under way is dropped.
        board.leaveRefused += message => state.leaving?.onRefused(message);
        board.maintenanceBegan += leaveGame;
    }

    void onSeatsChanged()
    {
        showSeats();
        showrewardAndCoins();
    }

    void onGameEnd(Payload gameEnded)
    {
        if (state.isFireLeaveBoard)
            connection.CallFireBase("leave_game");
        else
            Log.Guard(() => resultpage.winCondition(gameEnded));
        // The flag is still off if no result came up, be it that the player is leaving or that
        // winCondition didn't get that far. The page then closes through onGameGone instead of
        // staying on a finished game.
        if (!state.board.gameEndDispalyed)
            onGameGone();
    }

    /// <summary>The game is over, and there is no result to show.</summary>
    void onGameGone()
    {
        // Whoever had already asked to leave skips the cover and goes to the lobby as a player who
        // left.
        if (state.leaving is not null)
        {
            joinLobby(isLobbyBtn: false);
            return;
        }

        sorrygameendedPanel.open();
        // Leaves a second to read the cover. If something else starts the return meanwhile,
        // joinLobby ignores this later call.
        After(secondsToReadEnd, () => joinLobby(isLobbyBtn: true));
    }
}
