/*
 * Offers a new player a popup in two steps, the number of players and then the mode.
 * checkForFirstGameForcefully queues it, showFirstGameStartTutorial opens it at the first step,
 * and the tap on two players brings the second after a short pause. There each picked mode stores
 * its lowest bet in firstGame, which startGameForceFully passes to Gametypehandler.
 * state.startGameAfterFirtTutorial says whether the popup is still due; this code only ever clears
 * it.
 */
using Avalonia.Automation;

namespace Game;

// Leads a player who has never played into a game of two, with two taps.
public sealed partial class Main
{
    const Popup firstGamePopup = Popup.startgameforefully;
    const int firstGameCoins = 500;
    const double secondPartAfter = .5;

    (string modeType, int bet) firstGame;

    /// <summary>
    /// Built at first use and then kept, so each showing has to reset what the last one changed.
    /// </summary>
    PanelAnimManager<FirstgameView> startFirstGameForcefully =>
        field ??= new(this, Level.Tray, buildFirstGamePanel) { onDismiss = declineFirstGame };

    /// <summary>With every own profile.</summary>
    public static void checkForFirstGameForcefully()
    {
        bool isDue = state.users is { gamePlayed: 0, coins: >= firstGameCoins } && !state.checkPanelExisInPanelQueue(firstGamePopup);
        // Can only turn the flag off: it must have been set elsewhere, and the profile must show
        // no game played and at least 500 coins. With 499 coins the flag falls and nothing is
        // queued. A popup already in the queue also makes isDue false, so it is not added twice.
        state.startGameAfterFirtTutorial &= isDue;
        if (state.startGameAfterFirtTutorial)
            state.addPanelToQueue(firstGamePopup);
        state.tutorialLoadedFromSettings = false;
    }

    /// <summary>The popup has expired when the player has found a board without it.</summary>
    public static void deleteForefullPanelFromQueueIfExist()
    {
        // Nothing has expired while the player is off the board and has played no game.
        if (!Scenemanager.onBoard && state.users.gamePlayed == 0)
            return;
        state.checkPanelExisInPanelQueueOrNot(firstGamePopup);
        state.startGameAfterFirtTutorial = false;
        Device.Preferences.SetInt(newUserPreference, tutorialWasOffered);
    }

    Task showFirstGameStartTutorial()
    {
        // Noted when the popup is shown, not when a game starts, so declining it counts as offered
        // too.
        Device.Preferences.SetInt(newUserPreference, tutorialWasOffered);
        var panel = startFirstGameForcefully.view;
        panel.playersPart.IsVisible = true;
        panel.gamestartPanelforcefully.IsVisible = false;
        // The tap of an earlier showing has switched this off.
        panel.twoplayersButtonForcestart.IsHitTestVisible = true;
        return startFirstGameForcefully.showUntilClosed();
    }

    FirstgameView buildFirstGamePanel()
    {
        var panel = new FirstgameView();
        panel.twoplayersButtonForcestart.onTap(onnumberofplayersClickForcefully);
        panel.modes.picked += mode =>
        {
            Sounds.sounds.playButtonClickSound();
            changeGameTypeOnForceStartPanel(mode);
        };
        panel.startButton.onTap(startGameForceFully);
        return panel;
    }

    void onnumberofplayersClickForcefully()
    {
        var key = startFirstGameForcefully.view.twoplayersButtonForcestart;
        // Hit testing serves as a once-only mark: it goes off with the first tap, so a second
        // during the pause neither reports the event again nor schedules the next step twice.
        if (!key.IsHitTestVisible)
            return;
        key.IsHitTestVisible = false;
        connection.CallFireBase("two_players_button_forcefully");
        hideFirstGameStartTutorial();
    }

    void hideFirstGameStartTutorial()
    {
        state.startGameAfterFirtTutorial = false;
        After(secondPartAfter, changeTextAndHide2PlayersButton);
    }

    void changeTextAndHide2PlayersButton()
    {
        var panel = startFirstGameForcefully.view;
        panel.playersPart.IsVisible = false;
        panel.gamestartPanelforcefully.IsVisible = true;
        panel.usercoinsonForceStartPanel.Text = Matchmaking.getBetAmuntInKM(purse.shown(Rewarditem.coins));
        // Leaves open only the modes whose lowest bet the player can pay: with 500 coins a mode
        // that starts at 1000 is not allowed.
        panel.modes.allow(mode => lowestBetOf(mode) <= state.users.coins);
        changeGameTypeOnForceStartPanel(Gametype.classic);
    }

    void changeGameTypeOnForceStartPanel(string modeType)
    {
        var panel = startFirstGameForcefully.view;
        // Stored at each pick, so the start key uses the mode and bet last shown.
        firstGame = (modeType, lowestBetOf(modeType));
        panel.modes.mark(modeType);
        panel.entryForcefully.Text = shortAmount(firstGame.bet);
        panel.rewardForcefully.Text = shortAmount(state.prizeOf(firstGame.bet, players: 2, isTeam: false));
        // Joins the two amounts from the texts set just above, so those have to be filled first.
        // The result names the start text for screen readers.
        panel.pressStartButtonText.say(AutomationProperties.NameProperty, () => string.Join(
            ". ",
            $"{Words.of("YOUR BET")}: {panel.entryForcefully.Text}",
            $"{Words.of("WINNER TAKES")}: {panel.rewardForcefully.Text}",
            Words.of("Press start, and good luck!")));
    }

    /// <summary>
    /// Uses a Matchmaking of its own as a calculator, so asking for a mode's lowest bet leaves the
    /// player's real choice alone.
    /// </summary>
    static int lowestBetOf(string modeType)
    {
        var matchmaking = new Matchmaking();
        matchmaking.initialBetPlacement(modeType, isPrivate: false);
        return matchmaking.bet;
    }

    static string shortAmount(long coins) => Matchmaking.getBetAmuntInKM(coins).ToLowerInvariant();

    void startGameForceFully()
    {
        // After the first tap has closed the panel, a further one must not ask for a second board.
        if (!startFirstGameForcefully.isOpen)
            return;
        connection.CallFireBase("started_game_forcefully");
        startFirstGameForcefully.close();
        state.removeDisplayedPanelInstance();
        Gametypehandler.handler!.startFirstGame(firstGame.modeType, firstGame.bet);
    }

    /// <summary>
    /// Runs when the player dismisses the panel. Clearing the flag keeps the next profile from
    /// queueing the popup again.
    /// </summary>
    void declineFirstGame()
    {
        state.startGameAfterFirtTutorial = false;
        startFirstGameForcefully.close();
    }
}
