namespace Game;

/// <summary>
/// The result of a board, early for one who finishes while others play on, and final for all. The page may be shown twice;
/// the player is paid and counted once.
/// </summary>
public sealed class Resultpage : Component
{
    const double waitOfOthers = 2;
    const long largeAmount = 100_000;

    readonly Uicontroller screen;
    readonly Zozigamecontroller board;
    readonly Boardnews news;
    readonly PanelAnimManager<ResultView> gamecompletePanel;
    Gameresult? shown;

    public Resultpage(Uicontroller screen, Zozigamecontroller board, Boardnews news)
    {
        this.screen = screen;
        this.board = board;
        this.news = news;
        gamecompletePanel = new(this, Level.Room, build) { onDismiss = goHome };
        news.walletTaken += showLevel;
    }

    /// <summary>The page has opened with the first result of this board. What opens now lies over it.</summary>
    public event Action<Gameresult, ResultView>? firstShown;

    /// <summary>The page is open, and nothing lies over it.</summary>
    public bool isOnTop => gamecompletePanel.isOpen && Client.window.layers.Top?.View == gamecompletePanel.view;

    /// <summary>Something small may lie over it.</summary>
    public bool isInSight => shown is not null && Client.window.layers.Shows(gamecompletePanel.view);

    /// <summary>Others play on.</summary>
    bool isEarly => shown is not null && shown.placings.Any(placing => placing.place is null);

    int ownSeat => board.ownSeat;

    public void winCondition(Payload gameEnded) => show(read(gameEnded).concluded().withLeavers(board.userleftlist));

    protected override void Created()
    {
        EventListner.eventListner.listen(this,
        [
            ("gameEndedForWinner", gameEndForWinner, Guards.none),
            ("gameEnded", completeEarlyResult, Guards.none),
        ]);
        Signals.authenticated.Listen(this, _ => leaveOpenPlaces());
    }

    protected override void Destroyed() => Sounds.sounds.stopcrowdcheeringSound();

    static Gameresult read(Payload message) =>
        Gameresult.read(message, state.board.locationIds, state.board.isTeam, state.board.currentBestAmount);

    static void addCoinsBackToUserIfHeIsWinner(Gameresult result, Placing own)
    {
        if (Unheardgame.isCounted)
            state.requestOwnProfile();
        else
            countGame(result, own);
        int place = result.isOfLosingTeam(own) ? result.placings.Count : own.place!.Value;
        Firebaseevenetstracking.trackEarningAtGameEnd(place, result.placings.Count, state.board.currentBestAmount);
        if (result.winningTeam is not null && own.place == 1)
            connection.CallFireBase($"coins_{own.coins}_earned_via_winning_team");
    }

    static void countGame(Gameresult result, Placing own)
    {
        purse.add(Rewarditem.coins, own.coins);
        state.users.gamePlayed++;
        Nuzopointsgameend.setTotalNpAtGameEnd(result, own);
        if (result.winningTeam is null || own.place != 1)
            return;
        state.users.gameWon++;
        state.users.teamWon++;
        state.users.privateWon += state.board.isPrivate ? 1 : 0;
    }

    void gameEndForWinner(Payload message)
    {
        if (shown is not null || state.board.isTeam || state.board.boardPlayers.Count <= 2 || state.isFireLeaveBoard)
            return;
        var result = read(message);
        if (result.of(ownSeat)?.place is null || Listnerqueue.listnerqueue!.holdsResult)
            return;
        connection.CallFireBase("game_end_panel_display");
        EventManager.instance!.closeBoard();
        show(result);
    }

    /// <summary>The board is closed for an early finisher, but the places that were open can still be filled in.</summary>
    void completeEarlyResult(Payload gameEnded)
    {
        if (isEarly && !screen.isGoingToLobby)
            winCondition(gameEnded);
    }

    /// <summary>On a new line a server may tell no more of a game in which the own part is over.</summary>
    void leaveOpenPlaces()
    {
        if (isEarly)
            gamecompletePanel.view.leaveOpenPlaces();
    }

    void show(Gameresult result)
    {
        bool isFirst = shown is null;
        // Points are paid, or not, by the time that an early finisher has played.
        result = result with { gameTime = shown?.gameTime ?? result.gameTime };
        shown = result;
        state.board.gameEndDispalyed = true;
        screen.resetEveryPanel();
        Device.Announcer.ForgetNews();
        if (isFirst)
            celebrate(result, result.of(ownSeat));
        gamecompletePanel.view.show(result, ownSeat);
        showLevel();
        gamecompletePanel.open();
        if (isFirst)
            Log.Guard(() => firstShown?.Invoke(result, gamecompletePanel.view));
    }

    void showLevel()
    {
        if (shown is not null)
            gamecompletePanel.view.showLevel(state.users.xps, news.xpsEarned);
    }

    void celebrate(Gameresult result, Placing? own)
    {
        state.lastGame.howMuchWinnin = own?.coins ?? 0;
        if (own is not null)
            addCoinsBackToUserIfHeIsWinner(result, own);
        Unheardgame.hear(isWon: own?.place == 1);
        if (result.winningTeam is null)
            Sounds.sounds.playrowdcheeringSound();
        Run(() => enableDisableReplayAndJoinLobby(own?.coins ?? 0));
        if (own?.place == 1)
            Run(callReviewRequest);
    }

    async Task enableDisableReplayAndJoinLobby(long won)
    {
        if (!state.subscribtionTime.IsRunning && !state.firstInAppPurchaseStatus && won <= largeAmount)
            await Seconds(waitOfOthers);
        gamecompletePanel.view.keys.IsVisible = true;
    }

    async Task callReviewRequest()
    {
        if (!state.subscribtionTime.IsRunning && state.users.coins <= largeAmount)
            await Seconds(waitOfOthers);

        // Not over an offer, which opens later in this frame.
        await NextFrame();
        await Until(() => isOnTop);
        Rateus.rateusmanager.RequestReview(gamecompletePanel.view.questionPlace);
    }

    void goHome()
    {
        if (gamecompletePanel.view.keys.IsVisible)
            screen.onJoinLobbyGreenButtonFirebase();
    }

    ResultView build()
    {
        var view = new ResultView();
        view.joinlobbbutton.onTap(screen.onJoinLobbyGreenButtonFirebase);
        view.replaybutton.onTap(screen.onReplayClick);
        view.sharingButton.onTap(() => onOpenSharing(view));
        return view;
    }

    static void onOpenSharing(ResultView view)
    {
        connection.CallFireBase("share_gamend");
        connection.CallFireBase("sharing_clicked_at_gameend");
        SocialSharing.shareGameScreenShoot(view.keys, view.offers);
    }
}
