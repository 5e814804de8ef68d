/*
 * Runs the settings panel and keeps its switches in the device's preferences. The constructor
 * prepares four panels: the settings, the two account questions and the document reader. build
 * ties up the controls, while openSettings refreshes what depends on the scene and the player, so
 * changing facts belong there. Other code reads the switches through the static properties, which
 * ask the preferences each time. Scenemanager calls create for every scene, after
 * LocalizationManager.create, whose instance build needs.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The settings panel, the same in every scene. What concerns the account is offered only in the lobby.</summary>
public sealed partial class Settings : Component
{
    public static Settings settings { get; private set; } = null!;

    readonly PanelAnimManager<SettingsView> settingsPnael;

    public Settings()
    {
        settingsPnael = new(this, Level.Tray, build) { onDismiss = closeSettings };
        logoutPanel = new(this, Level.Question, buildLogoutQuestion) { closesOnDismiss = true };
        // Dismissing this question goes through a method that refuses while a deletion is under
        // way; the others close at once.
        deleteaccountPanel = new(this, Level.Question, buildDeleteQuestion) { onDismiss = closeDeleteMyAccountWrrningDialogue };
        documentPanel = new(this, Level.Question, buildDocument) { closesOnDismiss = true };
    }

    // The names are stored ones: "music" governs the effects and "volume" the music, and 0 means on.
    public static bool effectsAreOn => isOn("music");

    public static bool musicIsOn => isOn("volume");

    public static bool vibrationIsOn => isOn("vibration");

    public static bool chatIsOn => isOn("chat");

    internal static void create() => settings = GameLoop.Add(new Settings());

    public void openSettings()
    {
        Sounds.sounds.playButtonClickSound();
        var view = settingsPnael.view;
        // The panel serves other scenes too, where the account part and the tutorial key stay
        // hidden.
        view.account.IsVisible = Scenemanager.inLobby;
        view.tutorialKey.IsVisible = Scenemanager.inLobby;
        view.ownFace.showPlayer(state.users.serverspecificId, state.myAvatar, state.users.hasMembership);
        view.ownName.Text = state.users.username;
        showLoginKind(view);
        settingsPnael.open();
    }

    public void closeSettings() => settingsPnael.close();

    /// <summary>
    /// A profile that arrives while the panel is open may change the kind of login, so the login
    /// keys are set anew. A closed panel gets them at its next opening.
    /// </summary>
    protected override void Created() => Signals.ownProfile.Listen(this, _ =>
    {
        if (settingsPnael.isOpen)
            showLoginKind(settingsPnael.view);
    });

    static bool isOn(string key) => Device.Preferences.GetInt(key) == 0;

    static void connectSwitch(ToggleButton button, string key, Action<bool> pressed)
    {
        // Set before the handler is attached, so showing the stored state neither writes it back
        // nor clicks nor reports anything.
        button.IsChecked = isOn(key);
        button.IsCheckedChanged += (_, _) => Log.Guard(() =>
        {
            // Stored first, so the calls below already find the new state. A checked switch stores
            // 0, any other state 1.
            Device.Preferences.SetInt(key, button.IsChecked == true ? 0 : 1);
            Sounds.sounds.playButtonClickSound();
            pressed(isOn(key));
        });
    }

    /// <summary>
    /// Reports the same event for on and off.
    /// </summary>
    static void vibrationButtonPressed(bool isNowOn) => connection.CallFireBase("Vibrate_in_settings");

    static void chatButtonPressed(bool isNowOn) =>
        connection.CallFireBase(isNowOn ? "chat_on_button_lobby" : "chat_off_button_lobby");

    static void volumeButtonPressed(bool isNowOn) =>
        connection.CallFireBase(isNowOn ? "volume_on_button_lobby" : "volume_off_button_lobby");

    static void musicButtonPressed(bool isNowOn)
    {
        if (isNowOn)
            Sounds.sounds.playBGMusic();
        else
            Sounds.sounds.stopBGMusic();
        connection.CallFireBase(isNowOn ? "music_on_button_lobby" : "music_off_button_lobby");
    }

    SettingsView build()
    {
        var view = new SettingsView();
        connectSwitch(view.vibrationButton, "vibration", vibrationButtonPressed);
        connectSwitch(view.chatButton, "chat", chatButtonPressed);
        // The names cross over here: the "volume" switch starts and stops the background music,
        // while the "music" switch, for the effects, only reports its change.
        connectSwitch(view.volumeButton, "volume", musicButtonPressed);
        connectSwitch(view.musicButton, "music", volumeButtonPressed);
        view.languageName.say(TextBlock.TextProperty, () => Words.language == Language.arabic ? Words.of("Arabic") : "English");
        // Binds to the instance that exists now, unlike the two login keys below, which look up
        // Main.main_ at the tap.
        view.languageBtn.onTap(LocalizationManager.localizationManager.OnShowLanguages);
        view.loginwithfacebookButton.onTap(() => Main.main_!.loginWithFacebook(Signinplace.settings));
        view.loginwithapple.onTap(() => Main.main_!.loginwithApple(Signinplace.settings));
        view.tutorialKey.onTap(Main.tutorialLoadedFromSettings);
        view.devicesKey.onTap(Devicesettings.OpenSettings);
        view.logoutButton.onTap(askToLogOut);
        view.deleteAccountButton.onTap(deleteaccountPanel.open);
        view.applicationCurrentVersion.Text = "v" + Socketconnection.version;
        connectLinks(view);
        return view;
    }
}
