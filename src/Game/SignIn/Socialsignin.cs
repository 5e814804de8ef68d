namespace Game;

/// <summary>
/// One sign-in, from the service's page to the switch of identity. Nothing is written, and the player who is there stays connected,
/// until the game server has given a token for the proof. So a cancel or a failure has nothing to undo.
/// </summary>
public abstract class Socialsignin : Component
{
    const double watchdogSeconds = 30;

    readonly Signinpage page;
    readonly bool isFacebook;
    readonly PanelAnimManager<Cover> progress;
    readonly PanelAnimManager<Question> loginFailedPanel;
    Routine? attempt;

    protected Socialsignin(Signinpage page, bool isFacebook)
    {
        this.page = page;
        this.isFacebook = isFacebook;
        progress = new(this, Level.Cover, () => Commonpanels.cover("Signing in"));
        loginFailedPanel = new(this, Level.Question, buildFailure) { closesOnDismiss = true };
    }

    /// <summary>Where the running sign-in was started.</summary>
    protected Signinplace loginState { get; private set; }

    protected static void tell(string message) => Genericbanner.banner.hideNotificationBanner(message);

    protected override void Created() => Popups.holdWhile(this, () => attempt is { IsRunning: true });

    protected void signIn(Signinplace place)
    {
        if (attempt is { IsRunning: true })
            return;
        loginState = place;
        attempt = Run(takeSteps);
    }

    /// <summary>Asks the service for what else the game wants to know. Null fails the sign-in.</summary>
    protected virtual Task<Credential?> complete(Credential opened) => Task.FromResult<Credential?>(opened);

    protected abstract void countOutcome(bool isSuccess);

    async Task takeSteps()
    {
        if (await page.logIn(isFacebook) is not { } opened)
        {
            handleLoginFailedCase(cancelled: true);
            return;
        }

        progress.open();

        // By then a profile may have told that the player is signed in.
        var watchdog = After(watchdogSeconds, () => handleLoginFailedCase(cancelled: connection.socialId == opened.id));
        Routine.AtEnd(progress.close);
        Routine.AtEnd(watchdog.Stop);
        if (await complete(opened) is { } credential && await Gettokenforconnection.ask(credential) is { } identity)
            switchTo(credential, identity);
        else
            handleLoginFailedCase(cancelled: false);
    }

    void switchTo(Credential credential, Payload identity)
    {
        bool leavesGuest = connection.getGuestLoginState() == "yes" && identity["id"].Text != connection.getuserId();
        countOutcome(isSuccess: true);
        Device.Preferences.SetInt(isFacebook ? "fbBenifit" : "appleBenifit", 1);
        Main.switchIdentity(credential, identity);
        if (leavesGuest)
            Genericbanner.banner.hideNotificationBanner("Your guest account waits for you on this computer.", Genericbanner.longSeconds, "key");
    }

    void handleLoginFailedCase(bool cancelled)
    {
        countOutcome(isSuccess: false);
        if (!cancelled)
            loginFailedPanel.open();
        attempt?.Stop();
    }

    Question buildFailure()
    {
        var failure = new Question { Picture = Art.Picture("offline") };
        failure.say(isFacebook ? "Facebook Login is not working right now" : "Apple Login is not working right now");
        failure.sayYes("Close", () => loginFailedPanel.close());
        return failure;
    }
}
