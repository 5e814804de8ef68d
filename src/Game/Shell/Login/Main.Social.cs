namespace Game;

/// <summary>Where a sign-in was started.</summary>
public enum Signinplace
{
    settings,
    benefits,
    start,
    profile,
}

// The keys of the two ways in besides the guest's, wherever they stand.
public sealed partial class Main
{
    Action<Signinplace>? facebookWay;
    Action<Signinplace>? appleWay;
    Action? keyCopying;

    /// <summary>A link may lead to a board while any page is open. A switch of identity would abandon that seat.</summary>
    static bool isJoining => Lobby.lobby.stage != Joinstage.none;

    public void offerSignIn(Action<Signinplace> facebook, Action<Signinplace> apple, Action copyKey)
    {
        keyCopying = copyKey;
        facebookWay = facebook;
        appleWay = apple;
    }

    /// <summary>For a player who is signed in that way already, the key leads out.</summary>
    public void loginWithFacebook(Signinplace place)
    {
        if (place == Signinplace.start)
            connection.CallFireBase("signin_fb_click_start");
        if (connection.fbLogin)
            Settings.settings.askToLogOut();
        else if (!isJoining)
            facebookWay?.Invoke(place);
    }

    /// <summary>The key by which the player signs in on another computer.</summary>
    public void copySignInKey() => keyCopying?.Invoke();

    public void loginwithApple(Signinplace place)
    {
        if (place == Signinplace.start)
            connection.CallFireBase("signin_apple_click_start");
        if (!isJoining && !Shopdoor.refusesDuringPurchase())
            appleWay?.Invoke(place);
    }
}
