namespace Game;

// The two ways from the lobby into the tutorial: an offer, once for each installation, and the settings.
public sealed partial class Main
{
    public const string newUserPreference = "IsNewUser";
    public const int tutorialWasOffered = 2;

    const string tutorialPopup = "tutorialpanel";

    PanelAnimManager<Question> RivuGameTutorialObj =>
        field ??= new(this, Level.Question, buildTutorialOffer) { onDismiss = HideTutorialPnl };

    public static void CheckForTutorial()
    {
        if (Device.Preferences.GetInt(newUserPreference) != 0)
            return;
        state.addPanelToQueue(tutorialPopup);
        track("tutorial_panel_display");
        Device.Preferences.SetInt(newUserPreference, tutorialWasOffered);
    }

    public static void tutorialLoadedFromSettings()
    {
        state.tutorialLoadedFromSettings = true;
        OpenTutorialScene(fromSettings: true);
    }

    static void OpenTutorialScene(bool fromSettings)
    {
        track(fromSettings ? "tutorial_btn_clicked_from_settings" : "tutorial_btn_clicked_from_menu");
        state.removeGameTutorialIfExist();
        Scenemanager.load(Scene.tutorial);
    }

    void offerFirstSteps()
    {
        Popups.offer(this, tutorialPopup, RivuGameTutorialObj.open);
        Popups.offer(this, firstGamePopup, showFirstGameStartTutorial);
        deleteForefullPanelFromQueueIfExist();
    }

    Question buildTutorialOffer()
    {
        var offer = new Question { Picture = Art.Picture("die-hero") };
        offer.sayTitle("New here?");
        offer.say("Learn the game by playing it. It takes two minutes.");
        offer.sayNo("Skip", HideTutorialPnl);
        offer.sayYes("Show me", () => OpenTutorialScene(fromSettings: false));
        return offer;
    }

    void HideTutorialPnl()
    {
        if (!RivuGameTutorialObj.isOpen)
            return;
        track("tutorial_skiped_from_lobby");
        RivuGameTutorialObj.close();
        state.startGameAfterFirtTutorial = true;
        checkForFirstGameForcefully();
        state.removePanelInstanceFromPanelQueue();
    }
}
