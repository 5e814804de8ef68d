using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The lobby screen. It is made anew each time the lobby scene is loaded.</summary>
public sealed partial class Main : Component
{
    const double profileRequestDelay = .2;

    /// <summary>None opens before the rules have come.</summary>
    const double longestWaitForPopups = 3;

    /// <summary>When the last lobby ended.</summary>
    static Tab lastTab;

    public static Main? main_ { get; private set; }

    public Main()
    {
        loginScreenPanel = new(this, Level.Room, buildLoginScreen) { onDismiss = askToLeave };
        covers = buildCovers();
        gameleavePanelVIP = new(this, Level.Alert, buildLeaveQuestion) { onDismiss = onleaveGamePressedCancel };
        boosterInfoPanel = new(this, Level.OnPage, buildBoosterInfo);
    }

    public HomeView view { get; } = new();

    protected override void Created()
    {
        main_ = this;
        this.mount(view, onEscape: goBack);
        GameLoop.Add(covers);
        CheckPrivacy();
        connectHomeKeys();
        offerFirstSteps();
        enableHomeScreen();
        Run(tellPage);
    }

    protected override void Started()
    {
        Sounds.sounds.startLobbyMusic();
        if (connection.isLobbyLoaded && Scenemanager.cameFrom is Scene.clubs or Scene.cash or Scene.tutorial && lastTab != Tab.home)
            showTab(lastTab);
        if (tracker is { dontMakeConection: true, dataResetWhenMaintanceRecieved: false })
            softRestGame();
    }

    protected override void Update(float seconds)
    {
        hasBeenHome |= connection.isLobbyLoaded;
        offerKeysOnCover(seconds);
        updateCountdowns();
    }

    protected override void Paused() => gameleavePanelVIP.hideAtOnce();

    protected override void Destroyed()
    {
        main_ = null;
        lastTab = tab;
        state.removeDisplayedPanelInstance();
    }

    /// <summary>Takes login screen and cover away, and opens the home tab unless the player is busy in another.</summary>
    public void EnableHomeScene()
    {
        endQuietWait();
        covers.hideWaitingAtOnce();
        loginScreenPanel.hideAtOnce();
        if (tab is not (Tab.dice or Tab.shop) && !state.freeRewards.rewardedAddsPanelOpened && !state.userOpendConversation)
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

    /// <summary>Back in the lobby: a game has changed the wallet. Without a line, the next one begins with this question.</summary>
    async Task requestprofile()
    {
        await Seconds(profileRequestDelay);
        if (connection.isAuthenticated)
            state.requestOwnProfile();
        await Until(() => connection.isAuthenticated);
        await untilPageIsFree();
        PushNotificationManager.manager.checkForNotificationPrompt();
    }

    /// <summary>Popups come one after the other, and the page shows for a moment between them.</summary>
    async Task untilPageIsFree() => await Until(() => Client.window.layers.Top is null && !state.isPopupDue);

    /// <summary>
    /// For who can't see that the login page or the last panel has gone. What comes up in the same moment is read out first, and a key
    /// that has the keyboard again is named by the screen reader.
    /// </summary>
    async Task tellPage()
    {
        await Until(() => connection.isLobbyLoaded);
        await Until(() => state.userhaveGameRules, longestWaitForPopups);
        while (true)
        {
            await untilPageIsFree();
            if (Client.window.FocusManager.GetFocusedElement() is not Button && view.bottomBar.SelectedItem is TabStripItem { Content: string name })
                Device.Announcer.Say(name, view.bottomBar);
            await Until(() => Client.window.layers.Top is { Level: not Level.Cover });
            Device.Announcer.Forget(view.bottomBar);
        }
    }
}
