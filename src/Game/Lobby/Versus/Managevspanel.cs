/*
 * Follows a join from the search to the laid board. Update watches lobby.stage: in versus and
 * teamComplete it calls follow, which opens the panel if needed and redraws it when the state
 * differs from the one last shown; in other stages it closes. Beside that run two routines: one
 * shuffles faces on empty seats, the other counts up the pot. The counting sets coinsMayFly, upon
 * which follow sends the coins of each filled seat.
 */
using Avalonia.Automation;
using Avalonia.Controls;
using Rules;

namespace Game;

/// <summary>The versus panel of public boards and teams: the seats fill as the players arrive, and their coins fly into the pot.</summary>
public sealed class Managevspanel : Component
{
    const double countDelay = 1;
    /// <summary>
    /// With the delay before it, the count takes 2 seconds in three steps and about 2.3 in four.
    /// </summary>
    const double stepSeconds = 1 / 3.0;
    const int coinsEachSeat = 6;
    const double shuffleSeconds = .03;

    static readonly string[] randomAvatars =
        ["head-woman", "head-beard", "head-scarf", "head-man-dark", "head-girl", "head-turban", "head-woman-pale", "head-fox"];

    public static Managevspanel? managevspanel { get; private set; }

    readonly PanelAnimManager<VersusView> vsPanel;
    /// <summary>
    /// The cards whose coins have flown since the panel was opened.
    /// </summary>
    readonly HashSet<SeatcardView> havePaid = [];
    Routine? counting, shuffling;
    bool coinsMayFly;
    /// <summary>
    /// The state last drawn, as a boxed tuple; null makes the next follow draw in any case.
    /// </summary>
    object? shown;

    public Managevspanel() => vsPanel = new(this, Level.Room, buildPanel) { onDismiss = goBack };

    public bool isCounting => counting is { IsRunning: true };

    static Lobby lobby => Lobby.lobby;

    static bool isTeamUp => lobby.stage == Joinstage.teamComplete;

    static long totalBet => state.prizeOf(state.board.currentBestAmount, state.board.maxPlayer, isTeamUp);

    VersusView view => vsPanel.view;

    /// <summary>Clockwise from the own corner, as the seats follow each other on the board.</summary>
    SeatcardView[] cards => [view.bottomLeft, view.topLeft, view.topRight, view.bottomRight];

    internal static void create() => managevspanel = GameLoop.Add(new Managevspanel());

    protected override void Created() => connection.listen(this, [("errorMessageSent", hideFlyingCoins)]);

    protected override void Update(float seconds)
    {
        if (lobby.stage is Joinstage.versus or Joinstage.teamComplete)
            follow();
        else if (vsPanel.isOpen)
            close();
    }

    protected override void Destroyed()
    {
        managevspanel = null;
        Sounds.sounds.stopCoinsCollectionSound();
    }

    static void goBack()
    {
        // A team that may still be dissolved is left through the team's own cancelling, anything
        // else by giving up the search.
        if (lobby.mayRemoveTeam)
            Joinpanels.panels?.oncancelteamUP();
        else
            lobby.giveUp();
    }

    static VersusView buildPanel()
    {
        var made = new VersusView();
        made.backButton.onTap(goBack);
        return made;
    }

    static string headline(bool isComplete) => (isTeamUp, isComplete) switch
    {
        (true, true) => Words.of("Opponent Team Found."),
        (true, false) => Words.of("Finding opponents"),
        (false, true) => Words.of("Players found!"),
        _ => Words.of("Finding players"),
    };

    /// <summary>Until the list of the board comes, only the own player is known.</summary>
    static Boardplayer? playerAt(int seat)
    {
        if (state.board.playerAt(seat) is { } listed)
            return listed;
        var own = Boardplayer.own();
        string name = connection.getappleLoginStatus() == "yes" ? own.name : own.name.ToUpperInvariant();
        // The other seats stay null and thus count as empty until the list names their players.
        return seat == own.locationId ? own with { name = name } : null;
    }

    /// <summary>The own player, the partner, and the two opponents. Their seats are not known before the game starts.</summary>
    static Boardplayer?[] teams()
    {
        var (ours, theirs) = (lobby.attempt!.teamMembers, lobby.attempt.opponentTeamMembers);
        // Steps from the own seat, in the order own, partner, opponents. With own seat 1 they give
        // 1, 3, 2 and 0: the partner sits opposite, two seats on.
        if (state.board.gameStarted)
            return [.. new[] { 0, 2, 1, 3 }.Select(step => state.board.playerAt((state.board.locationId + step) % Seats.Count))];
        // Before that the lists of the attempt are used. Whoever is missing becomes null, and the
        // place is drawn as still open.
        var own = ours.FirstOrDefault(player => player.isOwn) ?? Boardplayer.own();
        return [own, ours.FirstOrDefault(player => !player.isOwn), theirs.ElementAtOrDefault(0), theirs.ElementAtOrDefault(1)];
    }

    void follow()
    {
        var way = lobby.attempt!;
        // Holds what the drawn panel depends on. A value that is newly shown in setDataOnVsPanel
        // belongs in here too, or its change won't be drawn.
        object now = (
            way.stage, state.board.locationId, state.board.boardPlayers, way.teamMembers, way.opponentTeamMembers, totalBet, lobby.isEndingSearch);
        // Comes before the comparison, because open sets shown to null and so forces the first
        // drawing.
        if (!vsPanel.isOpen)
            open();
        if (!now.Equals(shown))
            setDataOnVsPanel();
        shown = now;
        // Set at each Update, as these two permissions are not part of the compared state.
        view.backButton.IsVisible = lobby.mayGiveUp || lobby.mayRemoveTeam;
        // Tried again each time, so that a player who arrives after the count has begun still
        // pays.
        if (coinsMayFly)
            flyCoins();
    }

    void open()
    {
        shown = null;
        coinsMayFly = false;
        view.totalBet.Text = "";
        view.moneyTray.Source = Art.Picture(isTeamUp ? "pot" : "pot-empty");
        havePaid.Clear();
        vsPanel.open();
        shuffling = Run(showopponentimageShuffle);
        // The pot is counted only on boards without teams and with something in it. A team sees
        // the full pot from the start, and no coins fly.
        if (!isTeamUp && totalBet > 0)
            counting = Run(calculateBetOnUi);
    }

    void close()
    {
        // Both routines write to the view, so they end before the panel closes.
        counting?.Stop();
        shuffling?.Stop();
        Sounds.sounds.stopCoinsCollectionSound();
        vsPanel.close();
    }

    /// <summary>Whatever the server has to say, the pot is no longer certain.</summary>
    void hideFlyingCoins(Payload panel)
    {
        // A refusal that belongs to an earlier request must not empty the pot of the present one.
        if (!vsPanel.isOpen || lobby.isOutdatedRefusal(panel))
            return;
        counting?.Stop();
        coinsMayFly = false;
        view.totalBet.Text = "";
        Sounds.sounds.stopCoinsCollectionSound();
    }

    void setDataOnVsPanel()
    {
        string bet = Matchmaking.getBetAmuntInKM(state.board.currentBestAmount);
        string prize = Matchmaking.getBetAmuntInKM(totalBet);
        string modeType = state.board.modeType;
        bool isTeam = isTeamUp;
        if (isTeam)
            setwaitingforotherteamHeader(bet);
        else
            showSeats(bet);
        var withoutTeams = state.board.maxPlayer == 2 ? Lineup.duel : Lineup.table;
        view.arrange(isTeam ? Lineup.teams : withoutTeams);

        // Asked only after the cards have been filled above. Hidden cards need no player, so a
        // board for two is complete with two.
        bool isComplete = cards.All(card => !card.IsVisible || card.player is not null);
        view.headline.say(Lettering.TextProperty, () => headline(isComplete));
        view.say(AutomationProperties.NameProperty, () => headline(isComplete));
        view.statusText.say(
            isComplete ? "The board is being laid" : lobby.isEndingSearch ? Lobby.endsSearchFirst : "This takes a few seconds");
        view.gameTypeHeaderVsPanel.Source = Gametype.pictureOf(modeType);
        view.modeText.say(TextBlock.TextProperty, () => Gametype.titleOf(modeType));
        view.BetText.say(isTeam ? "BET  {0}" : "Entry  {0}", bet);
        bool isOfFour = !isTeam && state.board.maxPlayer == Seats.Count;
        view.rewardText.say(Lettering.TextProperty, () => Words.of(isOfFour ? "REWARD {0}" : "REWARD  {0}", prize));
    }

    void showSeats(string bet)
    {
        int[] likeliestFirst = [state.board.locationId, .. state.board.locationIds, .. Seats.Order];
        // Takes as many different seats as the board has players, the surest first. With own seat
        // 1, listed seats 1 and 3 and two players, the double 1 drops out and 1 and 3 remain;
        // while the list is empty, Seats.Order supplies the rest.
        int[] inPlay = [.. likeliestFirst.Distinct().Take(state.board.maxPlayer)];
        Func<string> entry = inPlay.Length == 3 ? () => Words.of("Entry : {0}", bet) : () => bet;
        foreach (var (step, card) in cards.Index())
        {
            // Turns the board so that the own seat is at the bottom left: with own seat 2 the card
            // at step 3 shows seat (2 + 3) % 4 = 1.
            int seat = (state.board.locationId + step) % Seats.Count;
            card.IsVisible = inPlay.Contains(seat);
            card.show(seat, playerAt(seat), entry);
        }
    }

    void setwaitingforotherteamHeader(string bet)
    {
        // In the order of teams(): the own player and the partner below, the two opponents above.
        SeatcardView[] places = [view.bottomLeft, view.bottomRight, view.topLeft, view.topRight];
        foreach (var (place, player) in teams().Index())
        {
            places[place].IsVisible = true;
            // The seat is not known yet, so the team's number takes its place: places 0 and 1 give
            // 0, places 2 and 3 give 1.
            places[place].show(place / 2, player, () => Words.of("Entry: {0}", bet));
        }
    }

    /// <summary>The pot grows in even steps: three if it can be divided so, else four.</summary>
    async Task calculateBetOnUi()
    {
        await Seconds(countDelay);
        coinsMayFly = true;
        Sounds.sounds.playCoinsCollectionSound();
        // A pot of 900 grows by 300, 600, 900, and one of 1000 by 250, 500, 750, 1000. Multiplying
        // before dividing makes the last step hit the total exactly, even if the steps between are
        // rounded down.
        int steps = totalBet % 3 == 0 ? 3 : 4;
        for (int step = 1; step <= steps; step++)
        {
            await Seconds(stepSeconds);
            view.moneyTray.Source = Art.Picture("pot");
            view.totalBet.Text = Matchmaking.getBetAmuntInKM(totalBet * step / steps);
        }

        Sounds.sounds.stopCoinsCollectionSound();
    }

    void flyCoins()
    {
        foreach (var card in cards)
        {
            // Add is false for a card that has paid already, so its coins fly once. It stands last
            // so that an empty seat is not noted as paid before its player comes.
            if (card is { IsVisible: true, player: not null } && havePaid.Add(card))
                Run(() => Flight.Coins(card.entry, view.moneyTray, coinsEachSeat));
        }
    }

    Task showopponentimageShuffle() => this.every(shuffleSeconds, () =>
    {
        // A seat drops out of the shuffle as soon as its card has a player; the routine itself
        // goes on until close stops it.
        foreach (var card in cards.Where(card => card is { IsVisible: true, player: null }))
            card.face.Picture = Art.Picture(randomAvatars[Device.Chance.Next(randomAvatars.Length)]);
    });
}
