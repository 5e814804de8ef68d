/*
 * Runs the panel in which a member chooses mode, table size and bet, and sends that choice to the
 * lobby as a private VIP board. Both ways in, the host button and hostAgain, meet in
 * openHostPanel, which sets the fields and the controls together. The controls then write to the
 * fields, and onHostStartPress reads the fields, not the controls. followHostPanel draws what
 * depends on bet, size and purse, after each bet step and each frame while the panel is open.
 */
namespace Game;

// The host's panel. It always opens on Classic, two players and the first bet, and creates exactly what it shows.
public sealed partial class Viproomsuimanager
{
    const int fewestPlayers = 2;

    readonly PanelAnimManager<ViphostView> seatHostingPnael;
    string modeType = Gametype.classic;
    int totalPlayersInBoard = fewestPlayers;
    int betIndex;
    (int bet, int players, long coins, bool isAsking)? shownBet;

    /// <summary>
    /// An empty list of bets gives 0 here, which any purse could pay; the start button therefore
    /// also checks that the list has entries.
    /// </summary>
    int betAmount => state.betsAmountVip.ElementAtOrDefault(betIndex);

    bool isAffordable => state.users.coins >= betAmount;

    ViphostView hostView => seatHostingPnael.view;

    /// <summary>Lays the choice of the last game ready, for a player who wants to play it again.</summary>
    public void hostAgain(Gameterms last)
    {
        // The panel knows just two sizes, so a last game of three opens as a full table. A last
        // bet that is no longer offered has index -1, which placeBet turns into 0, the first bet.
        int players = last.players > fewestPlayers ? Rules.Seats.Count : fewestPlayers;
        if (state.users.hasMembership)
            openHostPanel(last.modeType, players, state.betsAmountVip.IndexOf(last.betAmount));
    }

    ViphostView buildHostPanel()
    {
        var made = new ViphostView();
        made.modes.picked += onChangeModeType;
        made.players.SelectionChanged += (_, _) =>
            onChangeNumberOfPlayers(made.players.SelectedIndex == 0 ? fewestPlayers : Rules.Seats.Count);
        made.bet.betCurrencyText.Raised += (_, _) => increaseBet();
        made.bet.betCurrencyText.Lowered += (_, _) => decreaseBet();
        made.bet.shopButton.onTap(() => redirectUsertoinapp(Shopsection.coins));
        made.gameStartButton.onTap(onHostStartPress);
        return made;
    }

    void onHostSeatClick()
    {
        connection.CallFireBase("Hosting_seat_button");
        if (mayAskForSeat("Vip_button_home"))
            openHostPanel(Gametype.classic, fewestPlayers, 0);
    }

    void openHostPanel(string mode, int players, int bet)
    {
        // The fields come before the controls: marking the size can raise SelectionChanged, and
        // onChangeNumberOfPlayers then finds an equal count and plays no click.
        modeType = mode;
        totalPlayersInBoard = players;
        hostView.modes.mark(mode);
        hostView.players.SelectedIndex = players == fewestPlayers ? 0 : 1;
        placeBet(bet);
        seatHostingPnael.open();
    }

    void closeHostingSeatPanel() => seatHostingPnael.close();

    void onChangeModeType(string type)
    {
        modeType = type;
        Sounds.sounds.playButtonClickSound();
    }

    void onChangeNumberOfPlayers(int count)
    {
        if (count != totalPlayersInBoard)
            Sounds.sounds.playButtonClickSound();
        totalPlayersInBoard = count;
    }

    void increaseBet() => placeBet(betIndex + 1);

    void decreaseBet() => placeBet(betIndex - 1);

    void placeBet(int index)
    {
        // Keeps the index within the list: with five bets, 5 becomes 4 and -1 becomes 0. With no
        // bets the upper end is -1, and the outer Max still gives 0, where Math.Clamp would throw.
        betIndex = Math.Max(0, Math.Min(index, state.betsAmountVip.Count - 1));
        followHostPanel();
    }

    /// <summary>The panel stays until the room is open, so that a refusal leaves the choice in place.</summary>
    void onHostStartPress()
    {
        // The stay begins with the request, so hostsOrJoins also stops a second press while the
        // first is unanswered.
        if (rooms.hostsOrJoins || !isAffordable || !seatHostingPnael.isOpen)
            return;
        Lobby.lobby.hostVipBoard(new(modeType, betAmount, totalPlayersInBoard, isPrivate: true));
        connection.CallFireBase("seat_hosted");
    }

    void followHostPanel()
    {
        // The tuple is compared by value, so an idle frame costs no redraw. It is null at first,
        // so the first call draws. Anything new that the panel shows must join the tuple, or its
        // changes will go unseen.
        var now = (betAmount, totalPlayersInBoard, coins: purse.shown(Rewarditem.coins), room.isAsking);
        if (shownBet == now)
            return;
        shownBet = now;
        hostView.purse.Text = Matchmaking.getBetAmuntInKM(now.coins);
        hostView.bet.show(betAmount, state.prizeOf(betAmount, totalPlayersInBoard, isTeam: false), isAffordable);
        hostView.bet.betCurrencyText.CanLower = betIndex > 0;
        hostView.bet.betCurrencyText.CanRaise = betIndex < state.betsAmountVip.Count - 1;
        hostView.gameStartButton.IsEnabled = isAffordable && state.betsAmountVip.Count > 0;
        hostView.gameStartButton.IsBusy = room.isAsking;
    }
}
