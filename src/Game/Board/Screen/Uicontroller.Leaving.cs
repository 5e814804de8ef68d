namespace Game;

// Every way off the board: leaving with its warning, the return to the lobby, and playing again.
public sealed partial class Uicontroller
{
    const string leavingFailed = "Leaving did not work. Please try again.";
    const double leaveboardRefireTime = 5;
    const double patienceAfterAck = 4;
    const double patienceInMaintenance = 2;

    readonly PanelAnimManager<Question> gameleavePanel;
    Routine? leaveRefire, leavePatience;
    /// <summary>The request under way was made in the waiting room, and does not hold for the game.</summary>
    bool isLeavingRoom;

    /// <summary>A server may take the first request after a room's start for one from the room, and refuse it for the bet's sake.</summary>
    bool insistsOnLeaving;

    /// <summary>The state has been reset, and the scene changes at the end of the frame, or of the ad that is shown.</summary>
    public bool isGoingToLobby { get; private set; }

    public void leavegameButton()
    {
        gameleavePanel.view.say(Widget.TextProperty, leaveWarning);
        Signals.leaveAsked.Raise(gameleavePanel.view);
        gameleavePanel.open();
        closeCompanyPanels();
        connection.CallFireBase("gameleave_button_clicked_gameplay");
    }

    public void leaveGame()
    {
        if (state.gameEndDispalyed)
        {
            joinLobby(isLobbyBtn: true);
            return;
        }

        state.isFireLeaveBoard = true;
        isLeavingRoom = isWaitingRoom;
        insistsOnLeaving = state.isPrivate && !isWaitingRoom;
        leavingincompleteUserCase();
        gameleavePanel.view.IsBusy = true;
        showWallet();
        if (!state.checkLeaveBoardExist() || tracker.dontMakeConection)
            fireLeaveBoard();
        startLeaveBoardTimerWhenFireLeaveBoard();
        After(patienceInMaintenance, leaveUnheardInMaintenance);
        if (isLeavingRoom && !tracker.dontMakeConection)
            Signals.naturalPause.Raise(("coreloop", "leaving_game_without_start"));
    }

    public void onJoinLobbyGreenButtonFirebase()
    {
        connection.CallFireBase("home_gamend");
        joinLobby(isLobbyBtn: true);
    }

    /// <param name="isLobbyBtn">The game came to its end. Otherwise the player has left it, and the lobby reopens nothing.</param>
    public void joinLobby(bool isLobbyBtn)
    {
        if (isGoingToLobby)
            return;
        if (!isLobbyBtn)
            leavingincompleteUserCase();
        Viproomsmanager.instance.isGameStartFromVipSection &= isLobbyBtn;
        state.checkPanelExisInPanelQueueOrNot(Popup.welcomebackreward);
        state.lastGame.isGameLost |= !isLobbyBtn && !isWaitingRoom && !board.winnerList.ContainsKey(ownSeat);
        resetAndLoadLobby(mayShowAd: isLobbyBtn && !state.isPrivate);
    }

    public void onReplayClick()
    {
        if (isGoingToLobby)
            return;
        connection.CallFireBase("Replay_gamend");
        if (!checkUserCanReplay())
        {
            cannotdisableAutoPanel("Not Enough Coins to replay");
            return;
        }

        initilizeBackFromGamePlayVariables();
        resetAndLoadLobby(mayShowAd: true);
    }

    static bool checkUserCanReplay() => state.users.coins >= state.currentBestAmount;

    /// <summary>After a game that ends as usual, the lobby offers the same kind of game again.</summary>
    static void initilizePreviousGameData()
    {
        state.totalnumberofPlayersSelectedInPreviousGame = state.totalplayersinGame;
        state.gameTypeSelectedInPreviousGamePlay = state.modeType;
        state.isPrivateInPreviousGameplay = state.isPrivate;
        state.isTeamInPreviousGameplay = state.isTeam;
        state.betAmountInPreviousGameplay = state.currentBestAmount;
        state.backFromGamePlay = false;
        state.openGameTypePanelAfterGamePlay = true;
    }

    /// <summary>The lobby starts the same game at once.</summary>
    static void initilizeBackFromGamePlayVariables()
    {
        initilizePreviousGameData();
        state.backFromGamePlay = true;
        state.openGameTypePanelAfterGamePlay = false;
    }

    static void leavingincompleteUserCase()
    {
        state.backFromGamePlay = false;
        state.openGameTypePanelAfterGamePlay = false;
    }

    static void fireLeaveBoard()
    {
        state.returningUser = false;
        string request = Json.write(new Leaveboard(ownSeat), Lobbyrecords.Default.Leaveboard);

        // During maintenance the queue holds everything back.
        if (tracker.dontMakeConection && connection.emit("leaveBoard", request))
            return;

        // A room that is out of step may be a game by now. The next repeat goes out if it is not.
        if (!isWaitingRoom || !state.isPaused)
            state.send("leaveBoard", request);
    }

    Question buildLeaveQuestion() => Commonpanels.leaveQuestion(closeleavegameleavePanel, leaveGame);

    string leaveWarning()
    {
        // A finished player of a team may have a place, but has no prize yet.
        bool hasPlace = !state.isTeam && board.winnerList.ContainsKey(ownSeat);
        if (state.currentBestAmount <= 0 || isWaitingRoom || hasPlace)
            return Words.of("Are you sure you want to leave the game?");
        string bet = Matchmaking.getBetAmuntInKM(state.currentBestAmount);
        var programme = Withdrawmanager.instance;
        return (programme.isLoyal, state.isPrivate) switch
        {
            (true, false) => Words.of("You would lose the {0} coins and {1} NuzoPoints Are you sure?", bet, programme.losingNP),
            (true, true) => Words.of(
                "Leaving the game will result in losing {0} coins and {1} NuzoPoints Are you sure?", bet, programme.losingNPPrivate),
            (false, false) => Words.of("You would lose the {0} coins if you leave the game", bet),
            (false, true) => Words.of("Leaving the game will result in losing {0} coins Are you sure?", bet),
        };
    }

    void onBackKey()
    {
        bool isOwnTurn = state.gameRuns && board.playerturnNumber == ownSeat;
        if (!isOwnTurn && !state.gameEndDispalyed && connection.connected == Connected.Connected)
            leavegameButton();
    }

    /// <summary>A request that is on its way can't be taken back.</summary>
    void closeleavegameleavePanel()
    {
        if (!state.isFireLeaveBoard)
            gameleavePanel.close();
    }

    /// <summary>It goes on through a board state or a sleep, which may have dropped the request from the queue.</summary>
    void startLeaveBoardTimerWhenFireLeaveBoard()
    {
        leavePatience?.Stop();
        leaveRefire?.Stop();
        leaveRefire = Run(() => this.every(leaveboardRefireTime, fireLeaveBoard));
    }

    /// <summary>The server has heard the request. Its word that the seat is free may still get lost.</summary>
    void stopLeaveBoardTimerWhenFireLeaveBoard()
    {
        if (leaveRefire is not { IsRunning: true })
            return;
        leaveRefire.Stop();
        leavePatience = Run(async () =>
        {
            await Seconds(patienceAfterAck);
            await Until(() => connection.isAuthenticated);
            connection.emit("sendBoardStateLite", Json.empty);
            await Seconds(patienceAfterAck);
            stayOnBoard(leavingFailed);
        });
    }

    /// <summary>A server that goes into maintenance may not answer any more.</summary>
    void leaveUnheardInMaintenance()
    {
        if (tracker.dontMakeConection)
            joinLobby(isLobbyBtn: false);
    }

    void onReleased(EventEmiter entry)
    {
        if (entry.eventName == "leaveBoard")
            stopLeaveBoardTimerWhenFireLeaveBoard();
    }

    void onLeaveRefused(string message)
    {
        if (message == "already left")
        {
            joinLobby(isLobbyBtn: false);
        }
        else if (insistsOnLeaving && message == Lobby.tooLateToLeave)
        {
            insistsOnLeaving = false;
            fireLeaveBoard();
            startLeaveBoardTimerWhenFireLeaveBoard();
        }
        else
        {
            stayOnBoard(string.IsNullOrWhiteSpace(message) ? leavingFailed : message);
            if (isWaitingRoom)
                Reconnecting.reconnecting!.fetchBoardState();
        }
    }

    void stayOnBoard(string reason)
    {
        leaveRefire?.Stop();
        leavePatience?.Stop();
        state.removeLeaveBoardFromQueue();
        state.isFireLeaveBoard = false;
        isLeavingRoom = false;
        insistsOnLeaving = false;
        gameleavePanel.view.IsBusy = false;
        initilizePreviousGameData();
        gameleavePanel.close();
        cannotdisableAutoPanel(reason);
    }

    void resetAndLoadLobby(bool mayShowAd)
    {
        isGoingToLobby = true;
        leaveRefire?.Stop();
        leavePatience?.Stop();
        state.usercanStartOrAcceptGameChallanges = true;
        state.clearEverything();
        if (mayShowAd)
            Signals.naturalPause.Raise(("coreloop", "game_end"));

        // A replay must not seat the player while an ad is still up.
        Run(async () =>
        {
            await Until(() => !mayShowAd || !Adstep.isOnScreen);
            Scenemanager.load(Scene.lobby);
        });
    }
}
