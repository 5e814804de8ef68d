/*
 * Leads a new player from the lobby into the tutorial or a first game. CheckForTutorial reads the
 * stored step and queues the offer or sets startGameAfterFirtTutorial; offerFirstSteps gives the
 * popups their show methods. The offer's yes loads the tutorial scene, while its no or a dismissal
 * goes on to checkForFirstGameForcefully. From the settings the scene is loaded directly and the
 * stored step stays as it is.
 */
namespace Game;

// The ways from the lobby into the tutorial: an offer, once for each installation, the settings, and the wait for a connection.
// The installation remembers what a new player has seen, so whoever ends the program early goes on from there.
public sealed partial class Main
{
    public const string newUserPreference = "IsNewUser";
    public const int tutorialWasOffered = 2;
    const int firstGameIsOwed = 1;

    PanelAnimManager<Question> RivuGameTutorialObj =>
        field ??= new(this, Level.Question, buildTutorialOffer) { onDismiss = HideTutorialPnl };

    public static void CheckForTutorial()
    {
        int seen = Device.Preferences.GetInt(newUserPreference);
        if (seen == 0)
            state.addPanelToQueue(Popup.tutorialpanel);
        // Or-ing keeps a flag that a finished tutorial has already set, even when the stored value
        // is not 1.
        state.startGameAfterFirtTutorial |= seen == firstGameIsOwed;
    }

    public static void tutorialLoadedFromSettings()
    {
        state.tutorialLoadedFromSettings = true;
        OpenTutorialScene(fromSettings: true);
    }

    static void OpenTutorialScene(bool fromSettings)
    {
        connection.CallFireBase(fromSettings ? "tutorial_btn_clicked_from_settings" : "tutorial_btn_clicked_from_menu");
        if (!fromSettings)
            Device.Preferences.SetInt(newUserPreference, firstGameIsOwed);
        state.removeGameTutorialIfExist();
        Scenemanager.load(Scene.tutorial);
    }

    void offerFirstSteps()
    {
        Popups.offer(this, Popup.tutorialpanel, showTutorialOffer);
        Popups.offer(this, Popup.startgameforefully, showFirstGameStartTutorial);
        deleteForefullPanelFromQueueIfExist();
    }

    Task showTutorialOffer()
    {
        // Stored before the panel shows, so a program closed during the offer starts next time
        // with the game owed, not the offer.
        Device.Preferences.SetInt(newUserPreference, firstGameIsOwed);
        connection.CallFireBase("tutorial_panel_display");
        return RivuGameTutorialObj.showUntilClosed();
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
        // The no key and a dismissal both end here; once the panel is closed a further call is
        // neither reported nor acted on.
        if (!RivuGameTutorialObj.isOpen)
            return;
        connection.CallFireBase("tutorial_skiped_from_lobby");
        RivuGameTutorialObj.close();
        state.startGameAfterFirtTutorial = true;
        checkForFirstGameForcefully();
    }
}
