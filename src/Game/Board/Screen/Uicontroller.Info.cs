/*
 * Shows the money side of the board: the player's purse, the pot, and an info panel with bet and
 * prize, along with short notices. showWallet runs every frame from Update and writes its texts
 * only when an amount has changed. showrewardAndCoins adds the pot, and runs when the page is
 * built and when the seats change. The info panel is filled anew at each tap on its key.
 */
namespace Game;

// The wallet, the pot with its info panel, and the short notices.
public sealed partial class Uicontroller
{
    const double infoSeconds = 2;
    const double freeMilesSeconds = 4;
    const double freeMilesFromBottom = 86;

    readonly PanelAnimManager<GameinfoView> gameInfoPanel;
    readonly PanelAnimManager<Toast> freemilesPanel;
    (long coins, long diamonds)? shownWallet;

    /// <summary>The board's short notice.</summary>
    public static void cannotdisableAutoPanel(string message) =>
        Genericbanner.banner.hideNotificationBanner(message, Genericbanner.longSeconds);

    public void enableFreeMilesPanel(string message)
    {
        freemilesPanel.view.Text = message;
        freemilesPanel.openFor(freeMilesSeconds);
    }

    /// <summary>Whoever leaves before the start has the bet back at once.</summary>
    static void deduceAmountOfBet() => state.users.stake.follow(
        state.board.boardId,
        state.board.currentBestAmount,
        isDown: !(state.isFireLeaveBoard && isWaitingRoom),
        hasBegun: state.board.gameStarted);

    static void onGemsLacking()
    {
        if (Withdrawmanager.instance.isLoyal)
            cannotdisableAutoPanel("Cannot Purchase this item when you have joined NuzoCash Withdrawal Program");
        else
            Shopdoor.offerMissing(Shopsection.gems, Popuppoint.bottom);
    }

    void showrewardAndCoins()
    {
        showWallet();
        // The cast to long keeps a high bet times the players from overflowing an int. An empty
        // board counts as one player, so a bet of 500 shows a pot of 500, and four players make it
        // 2,000.
        long pot = (long)state.board.currentBestAmount * Math.Max(1, state.board.boardPlayers.Count);
        view.pot.Source = Art.Picture(pot > 0 ? "pot" : "pot-empty");
        view.potText.Text = Matchmaking.getBetAmuntInKM(pot);
    }

    void showWallet()
    {
        // Runs before the purse is read, so the amounts compared below are taken after the stake
        // has followed the board.
        deduceAmountOfBet();
        var wallet = (coins: purse.shown(Rewarditem.coins), diamonds: purse.shown(Rewarditem.diamonds));
        // shownWallet starts as null, which equals no pair of amounts, so the first call writes
        // both texts.
        if (wallet == shownWallet)
            return;
        shownWallet = wallet;
        view.totalCoins.Text = Matchmaking.getBetAmuntInKM(wallet.coins);
        view.totalDiamonds.Text = Matchmaking.getBetAmuntInKM(wallet.diamonds);
    }

    void showgameInfioPnael()
    {
        // Filled before the check for an open panel: a second tap refreshes the figures, but
        // neither restarts the two seconds nor announces and reports the panel again.
        setdataInInfoPanel(gameInfoPanel.view);
        if (gameInfoPanel.isOpen)
            return;
        gameInfoPanel.openFor(infoSeconds);
        var told = gameInfoPanel.view;
        Device.Announcer.Say(
            $"{told.modeText.Text}. {Words.of("Bet")}: {told.betText.Text}. {Words.of("First prize")}: {told.prizeText.Text}", gameInfoPanel);
        connection.CallFireBase("gameinfo_button_clicked_gameplay");
    }

    static void setdataInInfoPanel(GameinfoView panel)
    {
        // A partner wins what two have bet. A host who still waits alone is shown what the smallest game would pay.
        int players = state.board.isTeam ? 2 : Math.Max(2, state.board.boardPlayers.Count);
        panel.modePicture.Source = Gametype.pictureOf(state.board.modeType);
        panel.modeText.say(Lettering.TextProperty, () => Gametype.titleOf(state.board.modeType).ToUpperInvariant());
        panel.betText.Text = Matchmaking.getBetAmuntInKM(state.board.currentBestAmount);
        panel.prizeText.Text = Matchmaking.getBetAmuntInKM(state.prizeOf(state.board.currentBestAmount, players, state.board.isTeam));
        panel.boardIdText.Text = state.board.boardId;
    }
}
