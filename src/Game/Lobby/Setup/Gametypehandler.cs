/*
 * Runs the set-up of a game from the home keys to the request. Each entry ends in open, which
 * stores the choice, resets the bet through Matchmaking and shows the panel; startGame turns
 * choice and bet into Gameterms and hands them to the matching lobby method. From then on
 * lobby.stage leads: Update calls followLobby, which locks the controls while a board is being
 * created and hides the panels once the lobby has moved on. Opening, starting and closing by key
 * are refused while the stage is not none.
 */
using Avalonia.Controls;
using Rules;

namespace Game;

/// <summary>
/// The set-up panel: mode, bet and Start for a public board, a team or a private board. The choice lives here and is handed over with each
/// request, so a refusal leaves it in place.
/// </summary>
public sealed partial class Gametypehandler : Component
{
    const double popupPause = 1;

    /// <summary>
    /// Set in Created and null again after Destroyed, so a caller has to expect null outside the
    /// lobby's life.
    /// </summary>
    public static Gametypehandler? handler { get; private set; }

    readonly PanelAnimManager<GametypeView> gametypePanel;
    readonly GameRuleManager rules;
    readonly Matchmaking matchmaking = new();

    (int maxPlayer, string modeType, bool isTeam, bool isPrivate) choice;
    (long coins, int bet, long prize, bool canRaise, bool isWaiting)? shown;

    /// <summary>Whom the private board that is being set up is for; empty unless it is a challenge.</summary>
    string inviteeId = "";

    public Gametypehandler()
    {
        gametypePanel = new(this, Level.Tray, buildPanel) { onDismiss = onCloseKey };
        codePanel = new(this, Level.Question, buildCodePanel) { onDismiss = closeEnterCode };
        rules = new(this);
    }

    public event Action<GametypeView>? opened;

    /// <summary>Asked at the Start key. True: an offer has opened, and will start the game itself.</summary>
    public Func<bool>? offerBeforeStart { get; set; }

    public bool isOpen => gametypePanel.isOpen;

    /// <summary>No popup opens while the player sets up a game or is on the way to one.</summary>
    public bool holdsPopups => isOnTheWay || isOpen || Viproomsuimanager.instance is { isOpen: true };

    /// <summary>
    /// A waiting nextGame counts too: until Backfromgameplay has taken it and set it to null, a
    /// game may be about to be laid ready.
    /// </summary>
    static bool isOnTheWay => lobby.stage != Joinstage.none || state.nextGame is not null;

    static Lobby lobby => Lobby.lobby;

    GametypeView view => gametypePanel.view;

    public void onnumberofplayersClick(int totalplayers)
    {
        // Until the resources are there, the tap only brings up the banner: it is not counted and
        // opens nothing.
        if (!state.usercanStartOrAcceptGameChallanges)
        {
            Genericbanner.banner.hideNotificationBanner("Loading Resources Please Wait..");
            return;
        }

        connection.CallFireBase(totalplayers == 2 ? "two_players" : "four_players");
        connection.CallFireBase("total_game_types");
        open(totalplayers, Gametype.classic, isTeam: false, isPrivate: false);
    }

    public void onteamupClick()
    {
        connection.CallFireBase("team");
        connection.CallFireBase("total_game_types");
        open(Seats.Count, Gametype.classic, isTeam: true, isPrivate: false);
    }

    public void onPrivateGameClick()
    {
        connection.CallFireBase("private");
        connection.CallFireBase("total_game_types");
        open(Seats.Count, Gametype.classic, isTeam: false, isPrivate: true);
    }

    /// <summary>From anywhere in the lobby, also while a code is being typed.</summary>
    public void challenge(string playerId)
    {
        Lobby.closeOtherWaysIn();
        // The order matters: open does nothing unless the lobby's stage is none, so the other ways
        // in are closed before it, and it empties inviteeId, so the player is noted only after it.
        onPrivateGameClick();
        keepFor(playerId);
    }

    /// <summary>Opens the panel with a choice already made.</summary>
    public void open(int maxPlayer, string modeType, bool isTeam, bool isPrivate)
    {
        if (lobby.stage != Joinstage.none)
            return;
        // Stored before the view is touched, because the title, the tick of the team box and the
        // first bet are derived from it.
        choice = (maxPlayer, modeType, isTeam, isPrivate);
        // Otherwise a private board set up after a challenge would still go to the player
        // challenged before.
        inviteeId = "";
        view.tray.say(Tray.HeaderProperty, title);
        view.joinTeamButton.IsVisible = isTeam && !isPrivate;
        view.joinPrivateGameButton.IsVisible = isPrivate;
        view.privateInTeams.IsVisible = isPrivate;
        view.privateInTeams.IsChecked = isTeam;
        ongametypeSelect(modeType);
        gametypePanel.open();
        // Raised last, when the view is filled and open; the guard keeps a failing subscriber from
        // breaking the opening.
        Log.Guard(() => opened?.Invoke(view));
    }

    /// <summary>False if the player can't pay it.</summary>
    public bool placeBet(int amount)
    {
        // The amount is kept even if the purse is too light, so that the panel can show what is
        // lacking.
        matchmaking.placeBet(amount);
        showBet();
        return matchmaking.isAffordable;
    }

    public void startGame()
    {
        // Backfromgameplay calls this without a tap on the Start key, so the key's own lock is not
        // enough and the conditions are tested again.
        if (!isOpen || lobby.stage != Joinstage.none || !matchmaking.isAffordable)
            return;
        var terms = new Gameterms(choice.modeType, matchmaking.bet, choice.maxPlayer, choice.isPrivate, choice.isTeam);
        // Only a private board without teams carries the invitee; in the other three cases
        // inviteeId is not passed on.
        Action<Gameterms> request = (choice.isTeam, choice.isPrivate) switch
        {
            (true, true) => lobby.createPrivateTeamBoard,
            (true, false) => lobby.createTeamBoard,
            (false, true) => board => lobby.createPrivateBoard(board, inviteeId),
            _ => lobby.joinrandomBoard,
        };
        request(terms);
        trackStart();
        // Shows the new stage at once instead of at the next Update, so the controls are locked
        // before another tap.
        followLobby();
    }

    public void closegametypepanel()
    {
        if (!isOpen || lobby.stage != Joinstage.none)
            return;
        hideEveryPanel();
        connection.CallFireBase("mode_to_lobby");
    }

    /// <summary>
    /// Closes without asking for the stage and without an event, as followLobby needs it when the
    /// lobby has moved on.
    /// </summary>
    public void hideEveryPanel()
    {
        gametypePanel.close();
        codePanel.close();
        rules.EnablePanel(false);
    }

    protected override void Created()
    {
        handler = this;
        // This hold knows no exception: on the way to a game even the level-up panel waits. The
        // hold below lets that one through while merely a set-up panel is open.
        Popups.holdWhile(this, () => isOnTheWay, popupPause);

        // The purse lacks what a new level has paid until that is celebrated.
        Popups.holdWhile(this, () => holdsPopups, popupPause, exception: Popup.leveluppanel);
        var home = Main.main_!.view;
        home.twoPlayersKey.onTap(() => onnumberofplayersClick(2));
        home.fourPlayersKey.onTap(() => onnumberofplayersClick(Seats.Count));
        home.teamUpKey.onTap(onteamupClick);
        home.privateKey.onTap(onPrivateGameClick);
    }

    protected override void Update(float seconds)
    {
        if (isOpen)
            followLobby();
    }

    protected override void Destroyed() => handler = null;

    GametypeView buildPanel()
    {
        var made = new GametypeView();
        made.modes.picked += mode =>
        {
            Sounds.sounds.playButtonClickSound();
            ongametypeSelect(mode);
        };
        made.bet.betCurrencyText.Raised += (_, _) => stepBet(matchmaking.increaseBet);
        made.bet.betCurrencyText.Lowered += (_, _) => stepBet(matchmaking.decreaseBet);
        made.bet.shopButton.onTap(closegametypeOpenShop);
        made.coinsonGameSelectPanel.Click += (_, _) => Log.Guard(closegametypepanelgoingshop);
        made.privateInTeams.IsCheckedChanged += (_, _) => playPrivateGameinTeam(made.privateInTeams.IsChecked == true);
        made.rulesButton.onTap(() => rules.open(choice.modeType));
        made.joinTeamButton.onTap(onjoinTeam);
        made.joinPrivateGameButton.onTap(onJoinPrivateTeamJoin);
        made.gameStartButton.onTap(startGameLite);
        return made;
    }

    void startGameLite()
    {
        // Without an offer to ask, the result is null, which starts the game just as false does.
        if (offerBeforeStart?.Invoke() != true)
            startGame();
    }

    void onCloseKey()
    {
        closegametypepanel();
        // closegametypepanel refuses while a request is under way, so the pause is announced only
        // if the panel has really closed.
        if (!isOpen)
            Signals.naturalPause.Raise(("usual", "mode_to_lobby"));
    }

    /// <summary>
    /// The first matching arm wins: a private board with teams is called "Private", and a team
    /// board, which also has four seats, "Team Up" and not "4 Players".
    /// </summary>
    string title() => choice switch
    {
        { isPrivate: true } => Words.of("Private"),
        { isTeam: true } => Words.of("Team Up"),
        { maxPlayer: 2 } => Words.of("2 Players"),
        _ => Words.of("4 Players"),
    };

    void stepBet(Action change)
    {
        change();
        showBet();
    }

    void ongametypeSelect(string type)
    {
        choice.modeType = type;
        view.modes.mark(type);
        view.gameTypeHeader.say(Lettering.TextProperty, () => Gametype.titleOf(type));
        view.modeInShort.say(TextBlock.TextProperty, () => Gametype.inShort(type));
        // A change of mode discards the chosen bet: a private board goes back to no bet, another
        // to the first listed bet in classic and to the second in the other modes.
        matchmaking.initialBetPlacement(type, choice.isPrivate);
        showBet();
    }

    void playPrivateGameinTeam(bool isTicked)
    {
        // Open sets the box from choice.isTeam, which raises the same event as a tap. The values
        // are equal then, so neither a sound nor an analytics event follows.
        if (isTicked == choice.isTeam)
            return;
        choice.isTeam = isTicked;
        Sounds.sounds.playButtonClickSound();
        // The bet stays, but teams change the prize that each winner gets.
        showBet();
        connection.CallFireBase(isTicked ? "PrivateTeam_checkd" : "PrivateTeam_uncheckd");
    }

    /// <summary>The board that is being set up is for this player alone.</summary>
    void keepFor(string playerId)
    {
        inviteeId = playerId;
        view.joinPrivateGameButton.IsVisible = false;
        view.privateInTeams.IsVisible = false;
    }

    void openShop()
    {
        // Copied before leaving, since open resets the bet and the invitee. On the way back the
        // order is fixed: open first, then the invitee and the bet, which it would otherwise wipe
        // out.
        var (left, bet, invitee) = (choice, matchmaking.bet, inviteeId);
        Shopdoor.open(Shopsection.coins, comeBack: () =>
        {
            open(left.maxPlayer, left.modeType, left.isTeam, left.isPrivate);
            if (invitee != "")
                keepFor(invitee);
            placeBet(bet);
        });
    }

    void closegametypeOpenShop()
    {
        closegametypepanel();
        openShop();
    }

    void closegametypepanelgoingshop()
    {
        // While a board is being created, leaving for the shop would hide the panel that a refusal
        // has to come back to.
        if (lobby.stage != Joinstage.none)
            return;
        hideEveryPanel();
        openShop();
    }

    /// <summary>The panel stays while a board is being created, so that a refusal leaves the player's choice in place.</summary>
    void followLobby()
    {
        // With a board under way or none, the figures are compared at each Update, so coins that
        // arrive meanwhile appear without an event, yet the view is written only when something
        // differs.
        if (lobby.stage is not (Joinstage.none or Joinstage.creating))
            hideEveryPanel();
        else if (shown != figures())
            showBet();
    }

    (long coins, int bet, long prize, bool canRaise, bool isWaiting) figures()
    {
        // The two winners of a team share the prize: of 4000 each takes 2000, and that is the
        // number shown. Without teams it stays whole.
        long prize = state.prizeOf(matchmaking.bet, choice.maxPlayer, choice.isTeam) / (choice.isTeam ? 2 : 1);
        return (purse.shown(Rewarditem.coins), matchmaking.bet, prize, matchmaking.canRaise, lobby.stage == Joinstage.creating);
    }

    void showBet()
    {
        var now = figures();
        shown = now;
        view.coinsonGameSelectPanel.Text = Matchmaking.getBetAmuntInKM(now.coins);
        view.bet.show(now.bet, now.prize, matchmaking.isAffordable);
        view.bet.prizeCaption.say(TextBlock.TextProperty, () => choice.isTeam ? Words.of("EACH WINNER TAKES") : Words.of("WINNER TAKES"));
        view.bet.betCurrencyText.CanLower = matchmaking.canLower;
        view.bet.betCurrencyText.CanRaise = now.canRaise;
        view.gameStartButton.IsEnabled = matchmaking.isAffordable;
        // Locks mode, bet and the rest of the choices while the request is out, so the panel goes
        // on showing what was asked for.
        view.choices.IsEnabled = !now.isWaiting;
        view.coinsonGameSelectPanel.IsEnabled = !now.isWaiting;
    }
}
