namespace Game;

// Every way off the board: leaving with its warning, the return to the lobby, and playing again.
public sealed partial class Uicontroller
{
    readonly PanelAnimManager<Question> gameleavePanel;

    /// <summary>The state has been reset, and the scene changes at the end of the frame, or of the ad that is shown.</summary>
    public bool isGoingToLobby { get; private set; }

    /// <summary>For what covers the board alone: Escape takes it away first. False if there was nothing.</summary>
    public Func<bool>? makesWay { get; set; }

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
        if (state.board.gameEndDispalyed)
        {
            joinLobby(isLobbyBtn: true);
            return;
        }

        gameleavePanel.view.IsBusy = true;
        state.leaving?.Destroy();
        state.leaving = GameLoop.Add(new Leaving(this));
        showWallet();
        if (isWaitingRoom && !tracker.dontMakeConection)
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

        // A server that goes into maintenance may call the game off.
        if (state.leaving is not null && !tracker.dontMakeConection && state.board is { gameStarted: true, gameEndDispalyed: false })
            Unheardgame.hear(isWon: false);
        state.nextGame = isLobbyBtn ? nextGame(isReplay: false) : null;
        state.checkPanelExisInPanelQueueOrNot(Popup.welcomebackreward);
        state.lastGame.isGameLost |= !isLobbyBtn && !isWaitingRoom && !board.winnerList.ContainsKey(ownSeat);
        resetAndLoadLobby(mayShowAd: isLobbyBtn && !state.board.isPrivate);
    }

    /// <summary>The server keeps the player at the board.</summary>
    public void stayOnBoard(string reason)
    {
        state.leaving?.Destroy();
        giveKeysBack(reason);
    }

    public void giveKeysBack(string reason)
    {
        gameleavePanel.view.IsBusy = false;
        gameleavePanel.close();
        cannotdisableAutoPanel(reason);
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

        state.nextGame = nextGame(isReplay: true);
        resetAndLoadLobby(mayShowAd: true);
    }

    static bool checkUserCanReplay() => state.users.coins >= state.board.currentBestAmount;

    static Nextgame nextGame(bool isReplay) => new(state.board.terms with { players = state.board.totalplayersinGame }, isReplay);

    Question buildLeaveQuestion() => Commonpanels.leaveQuestion(closeleavegameleavePanel, leaveGame);

    string leaveWarning()
    {
        // A finished player of a team may have a place, but has no prize yet.
        bool hasPlace = !state.board.isTeam && board.winnerList.ContainsKey(ownSeat);
        if (state.board.currentBestAmount <= 0 || isWaitingRoom || hasPlace)
            return Words.of("Are you sure you want to leave the game?");
        string bet = Matchmaking.getBetAmuntInKM(state.board.currentBestAmount);
        var programme = Withdrawmanager.instance;
        return (programme.isLoyal, state.board.isPrivate) switch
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
        if (makesWay?.Invoke() == true)
            return;
        bool isOwnTurn = state.board.gameRuns && board.playerturnNumber == ownSeat;
        if (!isOwnTurn && !state.board.gameEndDispalyed && connection.connected == Connected.Connected)
            leavegameButton();
    }

    /// <summary>A request that is on its way can't be taken back.</summary>
    void closeleavegameleavePanel()
    {
        if (!state.isFireLeaveBoard)
            gameleavePanel.close();
    }

    void resetAndLoadLobby(bool mayShowAd)
    {
        isGoingToLobby = true;

        // The server has counted it, and the next request for a seat may go out before the profile comes.
        state.users.gamePlayed += state.board.gameStarted && !state.board.gameEndDispalyed ? 1 : 0;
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
