namespace Game;

/// <summary>The lobby screen. It is made anew each time the lobby scene is loaded.</summary>
public sealed partial class Main : Component
{
    const double profileRequestDelay = .2;

    public static Main? main_;

    public Main()
    {
        loginScreenPanel = new(this, Level.Room, buildLoginScreen) { onDismiss = askToLeave };
        connectivitypanel = new(this, Level.Cover, () => new Cover()) { onDismiss = askToLeave };
        noInternetPanel = new(this, Level.Cover, Commonpanels.noInternet) { onDismiss = askToLeave };
        multipleconnectionDetectedPanel = new(this, Level.Alert, Commonpanels.signedInElsewhere);
        gameleavePanelVIP = new(this, Level.Alert, buildLeaveQuestion) { onDismiss = onleaveGamePressedCancel };
        boosterInfoPanel = new(this, Level.OnPage, buildBoosterInfo);
    }

    public HomeView view { get; } = new();

    internal Dictionary<string, Action> popupOpeners { get; } = [];

    protected override void Created()
    {
        main_ = this;
        this.mount(view, onEscape: askToLeave);
        CheckPrivacy();
        connectHomeKeys();
        offerFirstSteps();
        enableHomeScreen();
    }

    protected override void Started()
    {
        Sounds.sounds.startLobbyMusic();
        if (tracker is { dontMakeConection: true, dataResetWhenMaintanceRecieved: false })
            softRestGame();
    }

    protected override void Update(float seconds)
    {
        updateCovers();
        offerTutorialOnCover(seconds);
        updateCountdowns();
    }

    protected override void Paused() => gameleavePanelVIP.hideAtOnce();

    protected override void Destroyed()
    {
        main_ = null;
        state.removeDisplayedPanelInstance();
    }

    /// <summary>Takes login screen and cover away, and opens the home tab unless the player is choosing dice or shopping.</summary>
    public void EnableHomeScene()
    {
        endQuietWait();
        connectivitypanel.hideAtOnce();
        loginScreenPanel.hideAtOnce();
        if (tab is not (Tab.dice or Tab.shop))
            showTab(Tab.home);
    }

    void enableHomeScreen()
    {
        if (!connection.isLobbyLoaded)
        {
            showLoginOrCover();
            return;
        }

        EnableHomeScene();
        Run(requestprofile);
    }

    /// <summary>Back in the lobby: a game has changed the wallet, so the profile is asked for, once, as soon as the server hears.</summary>
    async Task requestprofile()
    {
        await Seconds(profileRequestDelay);
        await Until(() => connection.isAuthenticated);
        state.send("sendProfile", Fetchprofile.own());
        await Until(() => Client.window.layers.Top is null);
        PushNotificationManager.manager.checkForNotificationPrompt();
    }
}
