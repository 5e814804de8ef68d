namespace Game;

// The login screen: consent, the ways in with their gifts, and a tip.
public sealed partial class Main
{
    const string privacyKey = "PrivacyCheck";
    const int tips = 4;

    public readonly PanelAnimManager<LoginView> loginScreenPanel;

    readonly int tipIndex = Device.Chance.Next(tips);

    /// <summary>The very first start gives the consent and leaves it open to be taken back; later it is shown locked.</summary>
    bool consentIsLocked;

    internal static bool hasConsent => Device.Preferences.GetInt(privacyKey, 1) == 1;

    /// <summary>Shows what the start-up gate has learnt about the ways in.</summary>
    public void ManageLoginBenifit()
    {
        if (!loginScreenPanel.isOpen || Checkforupdates.checkforupdates is not { } gate)
            return;
        var login = loginScreenPanel.view;
        login.facebookWay.IsVisible = gate.facebookLoginEnabled;
        login.guestBenefitBtn.show(untaken("guestBenifit", gate.guestRewards), login.connectButton);
        login.appleBenefitBtn.show(untaken("appleBenifit", gate.guestRewards), login.connectappleButton);
        login.fbBenefitBtn.show(untaken("fbBenifit", gate.facebookRewards), login.connectfacebookButton);

        static IReadOnlyList<Rewarditem> untaken(string key, IReadOnlyList<Rewarditem> gifts) =>
            Device.Preferences.GetInt(key) == 0 ? gifts : [];
    }

    void CheckPrivacy()
    {
        bool isFirstStart = Device.Preferences.GetInt("FirstStart") == 0;
        if (isFirstStart)
        {
            Device.Preferences.SetInt("FirstStart", 1);
            Device.Preferences.SetInt(privacyKey, 1);
        }

        consentIsLocked = !isFirstStart && hasConsent;
    }

    /// <summary>A remembered player is signed in without a tap, and the home page gets ready meanwhile.</summary>
    void showLoginOrCover()
    {
        if (connection.isRemembered && hasConsent)
        {
            beginQuietWait();
            return;
        }

        loginScreenPanel.openAtOnce();
        ManageLoginBenifit();
        connection.CallFireBase("login_screen");
    }

    LoginView buildLoginScreen()
    {
        var login = new LoginView();
        login.connectButton.onTap(loginWithGuest);
        login.connectfacebookButton.onTap(() => loginWithFacebook(Signinplace.start));
        login.connectappleButton.onTap(() => loginwithApple(Signinplace.start));
        login.privacyToggle.IsChecked = hasConsent;
        login.privacyToggle.IsEnabled = !consentIsLocked;
        login.privacyToggle.IsCheckedChanged += (_, _) => OnAcceptPrivacy(login.privacyToggle.IsChecked == true);
        login.privacyLink.onTap(Settings.settings.openPrivacy);
        login.termsLink.onTap(Settings.settings.openTerms);
        login.languageKey.onTap(LocalizationManager.localizationManager.OnShowLanguages);
        login.quitKey.onTap(Desktop.current.quit);
        login.tipsText.say(Avalonia.Controls.TextBlock.TextProperty, tip);
        return login;
    }

    void loginWithGuest()
    {
        connection.CallFireBase("signin_guest_click_start");
        connection.logintoServer();
    }

    static void OnAcceptPrivacy(bool enable)
    {
        Device.Preferences.SetInt(privacyKey, enable ? 1 : 0);
        connection.CallFireBase(enable ? "privacy_policy_accepted" : "privacy_policy_declined");
    }

    string tip() => tipIndex switch
    {
        0 => Words.of("Tips: a pawn on a star can't be captured."),
        1 => Words.of("Tips: a six gives you another roll."),
        2 => Words.of("Tips: capture a pawn and roll again."),
        _ => Words.of("Tips: every twenty captures earn a chest."),
    };

    /// <summary>Keeps the name under which notifications are addressed to this player.</summary>
    public static void SetExternalNotificationID() => Device.Preferences.SetText("externalid", accountNumber);

    /// <summary>The account's name without a leading "Guest": how support and the push service know the player.</summary>
    public static string accountNumber =>
        connection.getuserName() is var name && name.StartsWith("Guest", StringComparison.Ordinal) ? name["Guest".Length..] : name;
}
