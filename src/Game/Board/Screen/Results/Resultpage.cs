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
        (this.screen, this.board, this.news) = (screen, board, news);
        gamecompletePanel = new(this, Level.Room, build);
    }

    /// <summary>The player has a result and looks at the board again.</summary>
    public bool isWatching => shown is not null && !gamecompletePanel.isOpen;

    int ownSeat => board.ownSeat;

    public void winCondition(Payload gameEnded) => show(read(gameEnded).concluded().withLeavers(board.userleftlist));

    public void showAgain() => gamecompletePanel.open();

    protected override void Created() => EventListner.eventListner.listen(this, [("gameEndedForWinner", gameEndForWinner, Guards.none)]);

    /// <summary>A game that has ended, or that the server no longer shows to this player, leaves nothing to watch.</summary>
    protected override void Update(float seconds)
    {
        if (shown is null || !board.isOver)
            return;
        gamecompletePanel.view.watchButton.IsVisible = false;
        showAgain();
    }

    protected override void Destroyed() => Sounds.sounds.stopcrowdcheeringSound();

    static Gameresult read(Payload message) =>
        Gameresult.read(message, state.locationIds, state.isTeam, state.currentBestAmount);

    static void addCoinsBackToUserIfHeIsWinner(Gameresult result, Placing own)
    {
        purse.add(Rewarditem.coins, own.coins);
        state.users.gamePlayed++;
        Nuzopointsgameend.setTotalNpAtGameEnd(result, own);
        Firebaseevenetstracking.trackEarningAtGameEnd(own.place!.Value, result.placings.Count, state.currentBestAmount);
        if (result.winningTeam is null || own.place != 1)
            return;
        state.users.gameWon++;
        state.users.teamWon++;
        state.users.privateWon += state.isPrivate ? 1 : 0;
        connection.CallFireBase($"coins_{own.coins}_earned_via_winning_team");
    }

    void gameEndForWinner(Payload message)
    {
        if (shown is not null || state.isTeam || state.boardPlayers.Count <= 2 || state.isFireLeaveBoard)
            return;
        var result = read(message);
        if (result.of(ownSeat)?.place is null)
            return;
        connection.CallFireBase("game_end_panel_display");
        show(result);
    }

    void show(Gameresult result)
    {
        bool isFirst = shown is null;
        shown = result;
        state.gameEndDispalyed = true;
        screen.resetEveryPanel();
        if (isFirst)
            celebrate(result, result.of(ownSeat));
        gamecompletePanel.view.show(result, ownSeat);
        gamecompletePanel.view.showLevel(state.users.xps, news.xpsEarned);
        gamecompletePanel.open();
    }

    void celebrate(Gameresult result, Placing? own)
    {
        if (own is not null)
            addCoinsBackToUserIfHeIsWinner(result, own);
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
        Rateus.rateusmanager.RequestReview();
    }

    ResultView build()
    {
        var view = new ResultView();
        view.joinlobbbutton.onTap(screen.onJoinLobbyGreenButtonFirebase);
        view.replaybutton.onTap(screen.onReplayClick);
        view.watchButton.onTap(gamecompletePanel.close);
        view.sharingButton.onTap(() => onOpenSharing(view));
        return view;
    }

    static void onOpenSharing(ResultView view)
    {
        foreach (string name in new[] { "share_gamend", "sharing_clicked_at_gameend", "sharing_game_end_stats_button" })
            connection.CallFireBase(name);
        (view.keys.IsVisible, view.logo.IsVisible) = (false, true);
        Log.Guard(SocialSharing.shareGameScreenShoot);
        (view.keys.IsVisible, view.logo.IsVisible) = (true, false);
    }
}
