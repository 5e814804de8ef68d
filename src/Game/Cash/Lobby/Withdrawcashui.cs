/*
 * Runs the lobby's ways into the cash programme. While the programme is enabled, the points key
 * loads the dashboard's scene; once the rules are known and it is not enabled, a door opens a tray
 * that takes an e-mail address. The key is set again at each rules signal, while the door looks up
 * the state through its own functions. A separate popup shows the balances after the player has
 * left the programme.
 */
namespace Game;

/// <summary>The lobby's key to the dashboard, the panel for a closed programme, and the popup after leaving.</summary>
public sealed class Withdrawcashui : Component
{
    const double secondsForAnswer = 20;

    /// <summary>
    /// Read during construction, so Main.main_ must already be set when this component is made.
    /// </summary>
    readonly Key key = Main.main_!.view.pointsKey;
    readonly PanelAnimManager<CashsoonView> enableCashWithDrawCommingSoon;
    readonly PanelAnimManager<RewardcardView> leaveProgramPayingUser;

    public Withdrawcashui()
    {
        enableCashWithDrawCommingSoon = new(this, Level.Tray, buildComingSoon) { onDismiss = onCloseWithDrawClick };
        leaveProgramPayingUser = new(this, Level.Room, buildAddback) { onDismiss = closeLeaveProgramPayingUser };
    }

    public static void onWithDrawClick() => openDashboard("cash_withdraw_feature");

    public static void onWithDrawClickFreeJoin() => openDashboard("free_enter_panel");

    protected override void Created()
    {
        Main.main_!.offerKey(key, onWithDrawClick);
        enableDisableWithDrawCash();
        // The rules can arrive or change after the lobby is built, and the key's visibility,
        // picture and caption all depend on them.
        Signals.rules.Listen(this, _ => enableDisableWithDrawCash());
        Popups.offer(this, Popup.gemsandcoinsaddbackack, showLeaveProgramRewardAddbackck);
        // Without the check for the rules, the door would call the programme closed before the
        // server has said whether it is.
        Main.main_!.offerDoor(new("NuzoCash", "token", Tone.Teal, enableCashWithDrawCommingSoon.open)
        {
            detail = () => Words.of("Not open yet"),
            isShown = () => state.userhaveGameRules && !Withdrawmanager.instance.isWithdrawEnabled,
        });
    }

    static void openDashboard(string analyticsEvent)
    {
        connection.CallFireBase(analyticsEvent);
        Scenemanager.load(Scene.cash);
    }

    static void updateEmail(string email)
    {
        string json = Json.write(new Email(email), Cashrecords.Default.Email);
        new Linerequest("updateProfile", json, "profileUpdated", "errorMessageSent")
        {
            lasts = Lasts.signIn,
            patience = secondsForAnswer,
            isHarmlessTwice = true,
            onEnd = ended =>
            {
                // A null answer means that none came, and the player is asked to try again. Any
                // answer that did come passes without a word here.
                if (ended.answer is null)
                    Genericbanner.banner.hideNotificationBanner("The server has not answered. Please try again.", picture: "offline");
            },
        }.ask();
    }

    void enableDisableWithDrawCash()
    {
        // A variant that is missing or not listed falls to the last case, so the key always has a
        // picture and a caption.
        var (picture, caption) = Remoteconfigmanager.instance.cashwithdrawButtonVariant switch
        {
            "cashwithdrawA" => ("token", "Points"),
            "cashwithdrawB" => ("cash-2", "NuzoCash"),
            "cashwithdrawC" => ("cash-3", "Withdraw"),
            _ => ("points-1", "NuzoPoints"),
        };
        key.IsVisible = Withdrawmanager.instance.isWithdrawEnabled;
        key.Picture = Art.Picture(picture);
        key.say(caption);
    }

    CashsoonView buildComingSoon()
    {
        var view = new CashsoonView();
        view.updateKey.onTap(onUpdateEmail);
        return view;
    }

    void onUpdateEmail()
    {
        // The box may hold null, which becomes empty text and so gets the request to enter an
        // address. Text that is not blank but fails IsEmail is called invalid instead, and only an
        // address that passes is sent.
        string email = enableCashWithDrawCommingSoon.view.emailField.Text ?? "";
        if (string.IsNullOrWhiteSpace(email))
            Genericbanner.banner.hideNotificationBanner("Enter Valid Email Address", picture: "mail");
        else if (PayoutFields.IsEmail(email))
            updateEmail(email);
        else
            Genericbanner.banner.hideNotificationBanner("Invalid Email Address", picture: "mail");
        // Reported for every tap, including those whose entry was refused.
        connection.CallFireBase("update_email_clicked");
    }

    void onCloseWithDrawClick()
    {
        enableCashWithDrawCommingSoon.close();
        // Emptied on closing, so the next opening does not show the old address. Sending an
        // address does not close the tray.
        enableCashWithDrawCommingSoon.view.emailField.Text = "";
        connection.CallFireBase("cash_withdraw_comming_soon_closed");
    }

    RewardcardView buildAddback() => Cashstage
        .of("chest-open", "All yours again", "You have left NuzoCash, and now have:")
        .withMainKey("OK", closeLeaveProgramPayingUser);

    async Task showLeaveProgramRewardAddbackck()
    {
        // The purse is read at each showing and not in buildAddback, so the tiles hold the
        // balances of that moment.
        leaveProgramPayingUser.view.tiles.showTiles(Cashstage.balances(purse.shown(Rewarditem.coins), purse.shown(Rewarditem.diamonds)));
        await leaveProgramPayingUser.showUntilClosed();
    }

    void closeLeaveProgramPayingUser()
    {
        leaveProgramPayingUser.close();
        // Comes after the OK key and after a dismissal alike, so the profile is asked for however
        // the popup ends.
        state.requestOwnProfile();
    }
}
