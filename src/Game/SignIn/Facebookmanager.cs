/*
 * Runs the Facebook sign-in of the lobby and the panel that advertises it. A sign-in enters
 * through loginWithFacebookCall, which checks, counts and hands over to the base class; that one
 * opens the page, calls complete to fill in name, picture and friends, and reports through
 * countOutcome. The panel's own key goes through Main instead of calling this class directly. The
 * static facebookmanager is set by create and cleared by Destroyed.
 */
namespace Game;

/// <summary>The Facebook way in, which brings a name, a picture and friends; and the panel that says what it is good for.</summary>
public sealed class Facebookmanager : Socialsignin
{
    /// <summary>
    /// Rememberedlogin passes the same limit when it restores a missing picture later.
    /// </summary>
    public const int widestPicture = 256;

    /// <summary>Null outside the lobby.</summary>
    public static Facebookmanager? facebookmanager { get; private set; }

    readonly PanelAnimManager<BenefitsView> loginwithfacebookBenifitsPanel;

    Facebookmanager(Signinpage page) : base(page, isFacebook: true)
    {
        loginwithfacebookBenifitsPanel = new(this, Level.Tray, build) { onDismiss = closeloginwithFacebookBenifitsPanel };
    }

    internal static void create(Signinpage page) => facebookmanager = GameLoop.Add(new Facebookmanager(page));

    public void openBenefitsPanel()
    {
        loginwithfacebookBenifitsPanel.view.otherAccountText.IsVisible = connection.isSocialLogin;
        // The gift shows only until a Facebook sign-in has succeeded, as switchTo in the base
        // class then sets fbBenifit to 1, and only if there are rewards to give. Without a
        // Checkforupdates instance it stays hidden.
        loginwithfacebookBenifitsPanel.view.gift.IsVisible =
            Device.Preferences.GetInt("fbBenifit") == 0 && Checkforupdates.checkforupdates is { facebookRewards.Count: > 0 };
        loginwithfacebookBenifitsPanel.open();
    }

    public void closeloginwithFacebookBenifitsPanel() => loginwithfacebookBenifitsPanel.close();

    public void loginWithFacebookCall(Signinplace place)
    {
        if (!Main.hasConsent || Shopdoor.isProcessingPurchase)
        {
            // Consent comes first: if it is missing while a purchase runs, the message is about
            // the policy.
            tell(Main.hasConsent ? "Purchase In Progress Please Wait" : "Please Check Privacy Policy First");
            return;
        }

        // Counted before signIn, so a tap during a running attempt is counted although signIn
        // ignores it.
        connection.CallFireBase(place switch
        {
            Signinplace.settings => "facebook_login_via_settings_panel_button_clicked",
            Signinplace.benefits => "facebook_login_via_benifits_panel_button_clicked",
            Signinplace.start => "facebook_login_starting_screen_button_clicked",
            Signinplace.profile => "facebook_login_via_profile_panel_button_clicked",
        });
        signIn(place);
    }

    protected override void Destroyed() => facebookmanager = null;

    /// <summary>Without friends or without the picture's file the sign-in goes on.</summary>
    protected override async Task<Credential?> complete(Credential opened)
    {
        var me = await GetNameIdProfilePicture(opened);
        // A failed graph call gives a payload without members, so no address is found, and the
        // null ends the attempt with the failure panel.
        if (Signinservice.pictureIn(me) is not { } profilepicURL)
            return null;
        return opened with
        {
            name = me["name"].Name ?? opened.name,
            dpUrl = profilepicURL,
            facebookfriendsList = await GetFriendsPlayingThisGame(opened),
            imageString = await Picturetext.of(profilepicURL, widestPicture) ?? "",
        };
    }

    protected override void countOutcome(bool isSuccess)
    {
        // A start from the profile has a click event but no outcome event, so its null sends
        // nothing.
        string? analyticsEvent = loginState switch
        {
            Signinplace.settings => isSuccess ? "signin_fb_success_settings" : "singin_fb_failed_settings",
            Signinplace.benefits => isSuccess ? "signin_fb_success_social" : "singin_fb_failed_social",
            Signinplace.start => isSuccess ? "signin_fb_success_start" : "singin_fb_failed_start",
            Signinplace.profile => null,
        };
        if (analyticsEvent is not null)
            connection.CallFireBase(analyticsEvent);
    }

    static Task<Payload> GetNameIdProfilePicture(Credential person)
    {
        connection.CallFireBase("fb_api_hit");
        return Signinservice.graph("me?fields=name,id,picture.type(small).redirect(false)", person.proof);
    }

    /// <summary>
    /// A failed call has no data member and gives an empty list, not null.
    /// </summary>
    static async Task<List<string>> GetFriendsPlayingThisGame(Credential person) =>
        (await Signinservice.graph("me/friends?fields=id", person.proof))["data"].ListOf(friend => friend["id"].Text) ?? [];

    static BenefitsView build()
    {
        var view = new BenefitsView();
        view.signInKey.onTap(() => Main.main_!.loginWithFacebook(Signinplace.benefits));
        return view;
    }
}
