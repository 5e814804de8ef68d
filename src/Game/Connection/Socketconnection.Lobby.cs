namespace Game;

// Making the lobby ready, and what it shows until then.
public sealed partial class Socketconnection
{
    public const double askAgainAfter = 5;
    const double connectingBannerEvery = 20;

    const string lobbyFields = "id _id username name image gender bio countryId stats assets hasPurchased timeBasedAssets timeBasedRewards "
        + "apple dice dailyReward dailyMembershipReward levelUpReward rankReward ramadanRankReward imageUpdatePendingTime imageUpdateCost";

    /// <summary>The first own profile of this identity has arrived.</summary>
    public bool isLobbyLoaded;

    Routine? lobbyRequest, rulesRequest, boardRequest;
    double connectingtime;
    DateTimeOffset lobbyRequestedAt;

    public double secondsSinceLobbyRequest => (GameLoop.Now - lobbyRequestedAt).TotalSeconds;

    bool isReconnecting => userOnceConnected && !isAuthenticated && !isSignedInElsewhere;

    /// <summary>The player wants in and is not, and no announced maintenance is the reason.</summary>
    public bool isConnecting => isSigningIn && !isAuthenticated && !tracker.dontMakeConection;

    /// <summary>Whether the connecting overlay is up. It follows from what is being waited for, so it can't outlast the wait.</summary>
    public bool coversLobby => (isSigningIn && !isLobbyLoaded) || (isReconnecting && !Shopdoor.isProcessingPurchase);

    /// <summary>The lobby is ready: the login screen gives way to the home screen.</summary>
    public void hideconnectionestablish()
    {
        Main.main_?.EnableHomeScene();
        Main.CheckForTutorial();
    }

    /// <summary>Asks for the rules now, and again until they are there.</summary>
    public void requestRules()
    {
        rulesRequest?.Stop();
        rulesRequest = Run(() => askUntil(() => false, "sendRules", Json.empty, inAnyScene: true));
    }

    public void resetRulesMechansim()
    {
        rulesRequest?.Stop();
        state.deleteInstanceIfAlreadyExist("sendRules");
    }

    /// <summary>Only the lobby takes the answer in, so a token that was renewed at a board asks once the player is back.</summary>
    void requestLoadLobby()
    {
        lobbyRequest?.Stop();
        lobbyRequestedAt = GameLoop.Now;
        var wish = new LoadlobbyOnStart(lobbyFields, credential?.facebookfriendsList ?? []);
        string request = Json.write(wish, Connectionrecords.Default.LoadlobbyOnStart);
        lobbyRequest = Run(async () =>
        {
            // Yesterday's gift has to be collected before the profile offers today's.
            await Until(() => !state.haveClaimsToWaitForRules, askAgainAfter);
            await askUntil(() => isLobbyLoaded, "loadLobby", request);
        });
    }

    /// <summary>Without "notInGame" the server sends the player's board unasked. If that is lost, no game could ever be opened.</summary>
    void awaitBoardState()
    {
        boardRequest?.Stop();
        boardRequest = Run(async () =>
        {
            await Seconds(askAgainAfter);
            await askUntil(() => state.usercanStartOrAcceptGameChallanges, "sendBoardState", Json.empty);
        });
    }

    /// <summary>What another scene hears leaves the lobby's question open.</summary>
    void onBoardNews(Payload _)
    {
        if (Scenemanager.inLobby)
            boardRequest?.Stop();
    }

    /// <summary>No second copy is queued while the first still waits, so that a long outage ends with one request.</summary>
    public async Task askUntil(Func<bool> isAnswered, string eventname, string data, bool inAnyScene = false)
    {
        while (true)
        {
            await Until(() => inAnyScene || Scenemanager.inLobby);
            if (isAnswered())
                return;
            if (!state.isQueued(eventname))
                state.addeventtoList(eventname, data);
            state.executeQueueevents();
            await Seconds(askAgainAfter);
        }
    }

    void updateConnectingTimer(float seconds)
    {
        bool isUnexplained = isConnecting && Checkforupdates.checkforupdates is not { showsMaintenance: true };
        connectingtime = isUnexplained && Scenemanager.inLobby ? connectingtime + seconds : 0;
        if (connectingtime < connectingBannerEvery)
            return;
        connectingtime = 0;
        Genericbanner.banner.hideNotificationBanner(Words.of("Check Your Internet Connection") + trouble, Genericbanner.longSeconds);
    }
}

/// <param name="fields">The wanted parts of the profile, with blanks between them.</param>
public sealed record LoadlobbyOnStart(string fields, List<string> fbFriends);
