namespace Game;

// The two restarts in place.
public sealed partial class Main
{
    const double firstRecheckAfter = 2;

    /// <summary>Forgets who is signed in and begins again at the login screen. The switches and the language stay.</summary>
    public static void resetGame()
    {
        if (!Shopdoor.refusesDuringPurchase())
            beginAnew();
    }

    static void beginAnew()
    {
        Signals.identityForgotten.Raise();
        forgetIdentity();
        Client.renewSignIn();
        Scenemanager.load(Scene.lobby);
    }

    /// <summary>A logout, after which the player whom the token answer names is signed in.</summary>
    public static void switchIdentity(Credential credential, Payload tokenAnswer)
    {
        beginAnew();
        connection.rememberLogin(credential.isFacebook, credential.id);
        connection.credential = credential;
        Gettokenforconnection.getTokenAndLoginRewards(tokenAnswer);
    }

    /// <summary>The server has deleted the account.</summary>
    public static void resetGameAfterPurchase() => connection.Run(async () =>
    {
        await connection.Until(() => !Shopdoor.isProcessingPurchase);
        Signals.accountDeleted.Raise();
        resetGame();
    });

    /// <summary>For a maintenance: drops the connection and all that came over it, keeps identity and unsent wishes, and waits.</summary>
    public static void softRestGame()
    {
        tracker.dataResetWhenMaintanceRecieved = true;
        tracker.Run(async () =>
        {
            await tracker.NextFrame();
            renewManagersKeepingWishes();
            await tracker.Seconds(firstRecheckAfter);
            if (!state.miantanceChecked)
                Checkforupdates.checkforupdates?.checkForMaintenance();
        });
    }

    /// <summary>A new guest is not remembered before the first profile, and would have to tap again.</summary>
    static void renewManagersKeepingWishes()
    {
        var queue = state.eventqueue;
        bool wantsIn = connection.isSigningIn;
        Client.renewManagers();
        state.eventqueue.AddRange(queue.Where(entry => entry.lasts == Lasts.signIn));
        if (wantsIn)
            connection.logintoServer();
    }

    internal static void forgetIdentity()
    {
        connection.setToken(Socketconnection.noToken);
        connection.forgetLogins();
        connection.setuserName("");
        connection.setSelectedice("");
        connection.setSelectedBoardSkin("");
        SetExternalNotificationID();
        Analytics.analytics.userId = "";
        connection.setuserCurrentLevel(-1);
        connection.setuserId(Socketconnection.noUserId);
    }
}
