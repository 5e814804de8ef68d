/*
 * Runs the season's rankings screen and the ways into it. The lobby door calls joinRanks directly,
 * while the popup's enter key and the return from the cash programme go through
 * informServerAboutJoiningRamadanRanks first. joinRanks has a cup team chosen if one is needed,
 * then opens the panel, which is reset, supplied with lists and drawn. After that the panel is
 * redrawn on RankingManager.changed and on a change of tab, its timer is updated by a repeating
 * task, and the end of a period fetches new lists. The rules and lists are read from the shared
 * state at each use, so no copy here can grow old.
 */
namespace Game;

/// <summary>The screen of the season's event, and the way into the event.</summary>
public sealed class Ramadanranksui : Component
{
    const double returnCheckDelay = .5;

    readonly PanelAnimManager<SeasonView> ramadanRanksPanel;
    readonly PanelAnimManager<RankrulesView> ramadanRanksRulesPanel;
    readonly Asiacupuimanager cup = GameLoop.Add(new Asiacupuimanager());
    readonly Azaditournamentmap map = GameLoop.Add(new Azaditournamentmap());

    public Ramadanranksui()
    {
        // The panels are made here and not at their fields, because a field initializer can't use
        // this or the instance method build.
        ramadanRanksPanel = new(this, Level.Room, build) { onDismiss = closeRamadanRanksPanel };
        ramadanRanksRulesPanel = new(this, Level.Room, () => new RankrulesView()) { closesOnDismiss = true };
    }

    /// <summary>The player comes in from the popup or the team picker. The rankings open, to lie under the screen.</summary>
    public event Action? entered;

    /// <summary>
    /// Choosing a team counts as open too, although the rankings panel itself opens only after the
    /// choice.
    /// </summary>
    public bool isOpen => ramadanRanksPanel.isOpen || cup.isPicking;

    static Season season => state.season;

    static Rmadanranksmanager lists => state.ranks.seasonLists;

    /// <summary>A board says this in its own way.</summary>
    public static void onRamadanRankStarsUpdated(Payload news)
    {
        if (!Scenemanager.inLobby)
            return;

        int stars = news.NeedInt("quantity");
        string starsEarned = Words.of(stars > 1 ? "{0} stars earned" : "{0} star earned", stars);
        // Only a season with miles takes the first way, since showMilesOrHorsesEarnedMessage shows
        // nothing in other seasons. Those need the plain banner below.
        if (season.enableFreedomRanks)
            season.showMilesOrHorsesEarnedMessage(Words.of("{0} Ratings earned", stars), isMiles: true);
        else
            Genericbanner.banner.hideNotificationBanner(starsEarned, picture: "star");
    }

    static void onDiceBought(Dices dice)
    {
        // Only a purchase that does not cost coins counts as extras. In a season without miles the
        // call shows nothing.
        if (!dice.costsCoins)
            season.showMilesOrHorsesEarnedMessage(Words.of("{0} EXTRAS Earned", dice.price), isMiles: false);
    }

    /// <summary>The event's key. In a cup the team comes first.</summary>
    public void joinRanks()
    {
        if (season.needsTeam)
        {
            // The method ends here while the picker is open. enterWithTeam carries on from the
            // callback, so a picker that never calls back opens no rankings.
            cup.showTeamSelectionPanel(onChosen: enterWithTeam);
            return;
        }

        // The mark is only read here; Season.onRamadanRankJoined sets it. A player who is new to
        // the event also gets freshly fetched lists, as older ones can't include the joining.
        bool isNew = !Season.isRamadanRanksPrefrencesSet;
        if (isNew)
            state.sendAnew("joinRamadanRank", lasts: Lasts.signIn);
        openRamadanRanksPanel(mustFetch: isNew);
    }

    /// <summary>The enter key of the event's popup.</summary>
    public void informServerAboutJoiningRamadanRanks()
    {
        connection.CallFireBase("ramdan_tournament_enter_button_lobby");
        // Where a team is still to be chosen, enterWithTeam raises the event after the choice, so
        // it is raised once on either way. It comes before joinRanks so that the rankings are
        // opened first and lie underneath.
        if (!season.needsTeam)
            entered?.Invoke();
        joinRanks();
    }

    protected override void Created()
    {
        Diceshop.bought.Listen(this, onDiceBought);
        // Both texts and visibility are given as functions, so each reading follows the rules as
        // they are then.
        Main.main_!.offerDoor(new("Season", "crescent", Tone.Teal, joinRanks)
        {
            isShown = () => season.enableRamdanRanks,
            detail = () => Words.of(season.enableRamdanRanksEnded ? "Ended" : "Collect stars, win prizes"),
        });
        RankingManager.changed.Listen(this, draw);
        Popups.holdWhile(this, () => season.trackUserIfDontJoinNuzoProgramForRamadanNuzoRanks);
        After(returnCheckDelay, checkUserCameBackAfterJoiningNuzoCashProgram);
        Run(() => this.every(1, showCountdown));
        Run(() => Rankdocument.atEachPeriodEnd(this, periodsRun, refresh));
    }

    protected override void Paused()
    {
        if (season.enableRamdanRanks)
            Storedmoment.writeNow("utcongoingbackgroundforramadanranks");
    }

    /// <summary>
    /// Both must run. With the day over and ten days left of the month this is false, because the
    /// daily list is already out of date.
    /// </summary>
    static bool periodsRun() => lists.ramadanranksResetTimerDaily.IsRunning && lists.ramadanranksResetTimerMonthly.IsRunning;

    SeasonView build()
    {
        var view = new SeasonView();
        view.rulesKey.onTap(openRulesPanel);
        view.mapKey.onTap(map.showMap);
        view.teamsKey.onTap(cup.showAsiaCupStats);
        view.tabs.SelectionChanged += (_, _) => Log.Guard(switchToRanks);
        view.list.onTap = Ranklists.OpenProfile;
        return view;
    }

    void enterWithTeam()
    {
        entered?.Invoke();
        openRamadanRanksPanel(mustFetch: true);
    }

    void openRamadanRanksPanel(bool mustFetch)
    {
        // The view is reset before it opens, so it starts on the daily tab with no rows and empty
        // gauges. draw follows the request at once and shows the lists already held, or the
        // waiting state.
        connection.CallFireBase("ramadan_ranks_opend");
        ramadanRanksPanel.view.reset();
        ramadanRanksPanel.open();
        // An interval of 0 accepts no older lists. A player who joined before, with both periods
        // running, gets the season's own interval: in a cash season that is 600, so lists younger
        // than that are kept.
        double interval = mustFetch || !periodsRun() ? 0 : season.ramadanRankRefreshTimer;
        lists.document.fetchIfOlder(interval, this, () => ramadanRanksPanel.isOpen);
        draw();
    }

    void closeRamadanRanksPanel() => ramadanRanksPanel.close();

    void switchToRanks()
    {
        // reset moves the tabs while the panel may still be closed, and that can raise
        // SelectionChanged. Without this check it would be reported as a switch by the player.
        if (!ramadanRanksPanel.isOpen)
            return;

        var view = ramadanRanksPanel.view;
        connection.CallFireBase(view.isDaily ? "switching_to_ramadan_ranks_daily" : "switching_to_ramadan_ranks_monthly");
        // The rows of the other tab go first, so that none of them are carried over into the list
        // drawn next.
        view.list.rows.Clear();
        draw();
    }

    void openRulesPanel()
    {
        var cash = season.getCashPrizesList(Season.monthly);
        List<string> rules = [Words.of("Play to earn stars. The best three of each day and of the month win prizes.")];
        if (season.hasGoals)
        {
            rules.Add(Words.of("Each XP at a board is a run. {0} runs make a star.", season.totalXpToEarnInRamadanRanks));
            rules.Add(Words.of("Each gem that you spend is an extra. {0} extras make a star.", season.totalDiamondToEarnInRamadanRanks));
        }

        if (cash.Count > 0)
            rules.Add(Words.of("Cash prizes are paid as NuzoPoints to members of NuzoCash."));
        var prizes = season.prizesOf(Season.monthly);
        // Places count from 1 and the cash list from 0. With two cash prizes, place 2 reads index
        // 1, and place 3 reads index 2 and gets null, thus no cash.
        ramadanRanksRulesPanel.view.show("Monthly Reward", season.picture, prizes, [.. rules], place => cash.ElementAtOrDefault(place - 1));
        ramadanRanksRulesPanel.open();
    }

    /// <summary>
    /// A closed panel fetches nothing. The next opening finds a period run out and then asks with
    /// an interval of 0.
    /// </summary>
    void refresh()
    {
        if (ramadanRanksPanel.isOpen)
            lists.document.fetch(this, () => ramadanRanksPanel.isOpen);
    }

    void checkUserCameBackAfterJoiningNuzoCashProgram()
    {
        if (!Withdrawmanager.instance.isLoyal || !season.trackUserIfDontJoinNuzoProgramForRamadanNuzoRanks)
            return;
        // Cleared before entering, so the return counts once and the hold on the popups set up in
        // Created ends.
        season.trackUserIfDontJoinNuzoProgramForRamadanNuzoRanks = false;
        informServerAboutJoiningRamadanRanks();
    }

    void draw()
    {
        if (ramadanRanksPanel.isOpen)
            ramadanRanksPanel.view.show(season, lists);
    }

    /// <summary>
    /// Changes only the timer's text, so the rows are not rebuilt at each tick.
    /// </summary>
    void showCountdown()
    {
        if (ramadanRanksPanel.isOpen)
            ramadanRanksPanel.view.showCountdown(season, lists);
    }
}
