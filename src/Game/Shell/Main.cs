namespace Game;

/// <summary>The lobby screen. It is made anew each time the lobby scene is loaded.</summary>
public sealed partial class Main : Component
{
    const double profileRequestDelay = .2;

    public static Main? main_;

    public Main()
    {
        loginScreenPanel = new(this, Level.Room, buildLoginScreen) { onDismiss = askToLeave };
        connectivitypanel = new(this, Level.Cover, buildConnectingCover) { onDismiss = askToLeave };
        noInternetPanel = new(this, Level.Cover, buildNoInternetCover) { onDismiss = askToLeave };
        multipleconnectionDetectedPanel = new(this, Level.Alert, buildMultipleConnectionPanel);
        gameleavePanelVIP = new(this, Level.Alert, buildLeaveQuestion) { onDismiss = onleaveGamePressedCancel };
        boosterInfoPanel = new(this, Level.OnPage, buildBoosterInfo);
    }

    public HomeView view { get; } = new();

    internal Dictionary<string, Action> popupOpeners { get; } = [];

    static Multiplayersettings state => Multiplayersettings.instance;

    static Socketconnection connection => Socketconnection.connection;

    protected override void Created()
    {
        main_ = this;
        this.mount(view, onEscape: askToLeave);
        CheckPrivacy();
        connectHomeKeys();
    }

    protected override void Started()
    {
        enableHomeScreen();
        Sounds.sounds.startLobbyMusic();
        if (Socketevenetstracker.instance is { dontMakeConection: true, dataResetWhenMaintanceRecieved: false })
            softRestGame();
    }

    protected override void Update(float seconds) => updateCountdowns();

    protected override void Paused() => gameleavePanelVIP.hideAtOnce();

    protected override void Resumed()
    {
        // The connection takes the cover away again as soon as it knows that it has outlived the sleep.
        if (Multiplayersettings.insideGame)
            connectivitypanel.open();
    }

    protected override void Destroyed()
    {
        main_ = null;
        state.removeDisplayedPanelInstance();
        Sounds.sounds.stopBGMusic();
    }

    /// <summary>Takes login screen and cover away, and opens the home tab unless the player is busy elsewhere.</summary>
    public void EnableHomeScene()
    {
        connectivitypanel.hideAtOnce();
        loginScreenPanel.hideAtOnce();
        if (!state.backFromGamePlay && !state.openGameTypePanelAfterGamePlay && tab is not (Tab.dice or Tab.shop))
            showTab(Tab.home);
    }

    void enableHomeScreen()
    {
        if (connection.connected == Connected.Connected && connection.isLobbyLoaded)
        {
            EnableHomeScene();
            After(profileRequestDelay, requestprofile);
            PushNotificationManager.manager.checkForNotificationPrompt();
            state.backToLobbyAfterGameplay = false;
            return;
        }

        showLoginOrCover();
        if (state.backToLobbyAfterGameplay)
            Run(refireSendProfile);
    }

    async Task refireSendProfile()
    {
        await Until(() => connection.connected == Connected.Connected);
        requestprofile();
        state.backToLobbyAfterGameplay = false;
    }

    static void requestprofile()
    {
        string seasonal = state.enableRamdanRanks ? "ramadanRankReward " : "";
        string fields = "FB.id assets stats apple hasPurchased levelUpReward Level imageUpdatePendingTime timeBasedAssets "
            + $"timeBasedRewards rankReward {seasonal}dailyReward dailyMembershipReward countryId";
        state.addeventtoList("sendProfile", Json.write(new Fetchprofile(connection.getuserId(), fields)));
        state.executeQueueevents();
    }

    static void track(string analyticsEvent) => Socketconnection.CallFireBase(analyticsEvent);
}
