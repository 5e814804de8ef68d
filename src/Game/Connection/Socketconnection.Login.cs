namespace Game;

// From the wish to sign in to the server's acceptance, and back there after every refusal.
public sealed partial class Socketconnection
{
    const double longestWaitForAcceptance = 10;

    Routine? login, authTimer;
    int refusals;

    /// <summary>The server has accepted this player at least once since the start or the last restart in place.</summary>
    bool userOnceConnected;

    /// <summary>The account was opened on another machine. This one stays away, or the two would drive each other out for ever.</summary>
    public bool isSignedInElsewhere { get; private set; }

    /// <summary>A login is under way, or has succeeded.</summary>
    public bool isSigningIn => login is { IsRunning: true } || Manager is not null;

    /// <summary>Signs in as soon as that is possible. While a login is under way or has succeeded, it does nothing.</summary>
    public void logintoServer()
    {
        if (!isSigningIn)
            startLogin(failures: 0, needsToken: false);
    }

    /// <summary>Gives up a line that may be dead, and signs in on a new one.</summary>
    public void reconnect()
    {
        if (Manager is not null)
            startLogin(failures: 0, needsToken: false);
    }

    void checkuserGuestLoginState()
    {
        if (isRemembered)
            logintoServer();
    }

    void startLogin(int failures, bool needsToken)
    {
        disconnectSocket();
        login?.Stop();
        if (!isSignedInElsewhere)
            login = Run(() => loginAfter(failures, needsToken));
    }

    async Task loginAfter(int failures, bool needsToken)
    {
        if (failures > 0)
            await pauseAfter(failures, this);
        await Until(() => Checkinternetconnectivity.instance.isInternetActive && defaultURL != "");
        if (!mayLogIn())
            return;
        await waitForStoredIdentity();
        await waitOutMaintenance();
        if (needsToken || getToken() == noToken)
            await fetchToken(replacesOne: needsToken);
        CallFireBase("inside_conn_all_ok");
        connecttoServer();
    }

    bool mayLogIn()
    {
        if (!Main.hasConsent)
        {
            Genericbanner.banner.hideNotificationBanner("Please Check Privacy Policy First");
            return false;
        }

        // A running game holds the player's bet, so it may be played to its end.
        if (state.updateRequired && !Scenemanager.onBoard)
        {
            CallFireBase("inside_connect_but_update_required");
            return false;
        }

        callOnce("trying_to_conn_socket");
        return true;
    }

    async Task waitOutMaintenance()
    {
        if (!state.miantanceChecked)
            CallFireBase("inside_connect_no_maintance_true");
        await Until(() => state.miantanceChecked);
        if (tracker.dontMakeConection)
            CallFireBase("inside_conn_b_dis_by_ser");
        await Until(() => !tracker.dontMakeConection);
    }

    async Task fetchToken(bool replacesOne)
    {
        if (!replacesOne)
            CallFireBase("inside_conn_no_token");
        string userBefore = getuserId();
        var answer = await Gettokenforconnection.fetchTokenFromServer();
        if (replacesOne)
            clearDataOnRemakeConnection(isAnotherPlayer: answer["id"].Text != userBefore);
        Gettokenforconnection.getTokenAndLoginRewards(answer);
        CallFireBase("got_new_token_no_connect");
    }

    /// <summary>The server said goodbye, or let the socket in and then kept silent. The socket would not try again by itself.</summary>
    void loginAgainAfterRefusal() => startLogin(++refusals, needsToken: false);

    /// <summary>The first new token is fetched at once; a server that rejects those too is not stormed.</summary>
    void onTokenRejected(Payload _)
    {
        callOnce("token_rejected");
        startLogin(refusals++, needsToken: true);
    }

    void onTokenAuthenticated(Payload answer)
    {
        if (connected != Connected.Connected)
            return;
        bool notInGame = answer["notInGame"].Flag == true;
        bool isRepeat = isAuthenticated;
        authTimer?.Stop();
        isAuthenticated = true;
        forgetFailure();
        tellsWhatItHasHandled = Manager!.LastHandled is not null;
        userOnceConnected = true;
        refusals = 0;
        noteSignIn();
        if (notInGame || !isRepeat)
            state.usercanStartOrAcceptGameChallanges = notInGame;
        if (!notInGame && !isRepeat)
            awaitBoardState();
        if (!isRepeat)
            state.queueOpenClaims();
        Signals.authenticated.Raise(notInGame);
        if (isLobbyLoaded)
            hideconnectionestablish();
        else if (!isRepeat)
            requestLoadLobby();

        // A prize or an answer may have been lost with the line before. The other scenes ask for themselves.
        if (isLobbyLoaded && !isRepeat && (Scenemanager.inLobby || Scenemanager.onBoard))
            state.requestOwnProfile();
        state.executeQueueevents();
    }

    void noteSignIn()
    {
        Analytics.analytics.userId = getuserId();
        callOnce("token_auth_auth_success");
        if (!isSocialLogin)
        {
            callOnce("singin_guest_success_start");
            Device.Preferences.SetInt("guestBenifit", 1);
        }

        Main.SetExternalNotificationID();
    }

    void onMultipleConnectionsDetected(Payload _)
    {
        isSignedInElsewhere = true;
        login?.Stop();
        disconnectSocket();
    }
}
