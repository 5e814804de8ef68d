/*
 * Connects the home page's rank key with a panel that sums up the weekly, season, legend and elite
 * rankings. Opening the panel fetches what is old or missing and draws what is already known;
 * RankingManager.changed then calls draw again as documents arrive. All drawing reads state.ranks
 * afresh, so nothing is cached here. Full lists and rules are left to Ranksui, and the season's
 * page to Ramadanranksui.
 */
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>The home page's rank key, and the panel behind it that gathers all rankings.</summary>
public sealed class RankingUIManager : Component
{
    const double seasonFace = 64;
    const double smallFace = 50;

    readonly Ramadanranksui seasonScreen;
    readonly PanelAnimManager<RankingsView> rankingPanel;
    /// <summary>
    /// One Ranksui serves all four lists, so it also remembers which weekly list was opened last.
    /// </summary>
    readonly Ranksui lists = GameLoop.Add(new Ranksui());
    readonly HomeView home = Main.main_!.view;

    public RankingUIManager(Ramadanranksui seasonScreen)
    {
        this.seasonScreen = seasonScreen;
        // Dismissal goes through OnRankingPanel, so that it does the same closing work as a call
        // with false.
        rankingPanel = new(this, Level.Room, build) { onDismiss = () => OnRankingPanel(false) };
    }

    public bool rankingsOpen => rankingPanel.isOpen;

    static RankingManager ranks => state.ranks;

    /// <summary>Beside the weekly lists, which have a document of their own.</summary>
    static bool hasOtherLists =>
        ranks.legend is { isEnabled: true, document.hasArrived: true } || ranks.inApp is { isEnabled: true, document.hasArrived: true }
        || (ranks.season.enableRamdanRanks && ranks.seasonLists.document.hasArrived);

    public void OnRankingPanel(bool enable)
    {
        // A repeated call must end here, or it would send the click event or raise the natural
        // pause a second time.
        if (enable == rankingsOpen)
            return;

        rankingPanel.show(enable);
        if (!enable)
        {
            // Closing counts as a natural pause only if the weekly rankings had arrived.
            if (ranks.document.hasArrived)
                Signals.naturalPause.Raise(("unusual", "ranks_to_lobby"));
            return;
        }

        connection.CallFireBase("Ranks_Home_Button_Clicked");
        rankingPanel.view.column.ScrollToHome();
        // These requests start before draw, which then shows the lists already known, or the
        // loader while the weekly document is missing.
        fetchXpGlobalRanksIfOld();
        fetchIfMissing(ranks.seasonLists.document, ranks.season.enableRamdanRanks);
        fetchIfMissing(ranks.legend.document, ranks.legend.isEnabled);
        fetchIfMissing(ranks.inApp.document, ranks.inApp.isEnabled);
        draw();
    }

    protected override void Created()
    {
        Main.main_!.offerKey(home.RankMainButton, () => OnRankingPanel(true));
        Main.main_!.offerDoor(new("Rankings", "cup", Tone.Blue, () => OnRankingPanel(true)) { detail = ownRankText });
        RankingManager.changed.Listen(this, draw);
        Signals.challengeChosen.Listen(this, rankingPanel.close);
        // New rules can change what counts as old. Rules that were there before this listener are
        // dealt with further down.
        Signals.rules.Listen(this, _ => fetchXpGlobalRanksIfOld());
        Run(() => this.every(1, showCountdowns));
        // When the reset timer runs out, the lists of the ended period must be replaced, even if
        // the panel is closed.
        Run(() => Rankdocument.atEachPeriodEnd(this, () => ranks.ranksResetTimer.IsRunning, fetchXpGlobalRanksIfOld));
        if (state.userhaveGameRules)
            fetchXpGlobalRanksIfOld();
        draw();
    }

    /// <summary>
    /// Empty until the weekly document is here, so the key shows no rank that isn't known yet.
    /// </summary>
    static string ownRankText() => ranks.document.hasArrived ? Words.of("Rank {0}", ranks.global.ownPlace) : "";

    static void showSeason(RankingsView view)
    {
        var season = ranks.season;
        view.ramdanRankButton.IsVisible = season.enableRamdanRanks;
        if (!season.enableRamdanRanks)
            return;

        Ranklists.showLeaders(view.seasonLeaders, ranks.seasonLists.daily, seasonFace);
        view.seasonPicture.Source = Art.Picture(season.picture);
        var cash = season.getCashPrizesList(Season.monthly);
        view.firstPrize.IsVisible = cash.Count > 0;
        view.firstPrize.Text = cash.FirstOrDefault();
        // With cash prizes, the first has its own label and the following ones, up to the number
        // of podium places, are joined here. Without any, the monthly prizes of place 1 are listed
        // instead.
        view.otherPrizes.Content = cash.Count > 0
            ? new Lettering { Classes = { "tab" }, Text = string.Join(" · ", cash.Skip(1).Take(Rankedlist.podiumPlaces - 1)) }
            : season.prizesOf(Season.monthly).linesOf(place: 1, fontSize: 20);
    }

    static void showList(Key key, StackPanel leaders, Genericranks list)
    {
        key.IsVisible = list.isEnabled;
        Ranklists.showLeaders(leaders, list.allList, smallFace);
    }

    RankingsView build()
    {
        var view = new RankingsView();
        // rankingState is read at the tap, so the key explains the weekly ranking opened last, and
        // the global one before that.
        view.rulesKey.onTap(() => lists.openRules(lists.rankingState));
        view.expert.key.onTap(() => lists.ShowRanks(Rankingkind.global));
        view.billionaire.key.onTap(() => lists.ShowRanks(Rankingkind.billionaire));
        view.legendRanksButton.onTap(() => lists.ShowRanks(Rankingkind.legend));
        view.inAppRanksButton.onTap(() => lists.ShowRanks(Rankingkind.inApp));
        view.ramdanRankButton.onTap(seasonScreen.joinRanks);
        return view;
    }

    void fetchXpGlobalRanksIfOld()
    {
        // Both weekly rankings come with this one document. It is asked for even while the panel
        // is closed, since the home key shows a rank from it.
        if (ranks.needsDocument)
            ranks.document.fetch(this, () => rankingsOpen);
    }

    void fetchIfMissing(Rankdocument document, bool isShown)
    {
        // A list that is switched off is not requested, and one that has arrived once is not
        // fetched again from here.
        if (isShown && !document.hasArrived)
            document.fetch(this, () => rankingsOpen);
    }

    void draw()
    {
        home.mainRankText.say(Lettering.TextProperty, ownRankText);
        // TrimEnd removes the space that would be left while the rank text is empty.
        home.RankMainButton.say(AutomationProperties.NameProperty, () => $"{Words.of("Rankings")} {ownRankText()}".TrimEnd());
        // The home key is updated in any case; the panel's contents are only drawn while it is
        // open.
        if (!rankingsOpen)
            return;

        var view = rankingPanel.view;
        bool hasWeekly = ranks.document.hasArrived;
        // While the weekly document is on its way the column stays hidden, even if other lists are
        // here. If it has failed, those lists are shown without the two weekly sections.
        view.column.IsVisible = hasWeekly || (ranks.document.hasFailed && hasOtherLists);
        view.expert.IsVisible = view.billionaire.IsVisible = hasWeekly;
        view.ranksLoader.IsVisible = !hasWeekly;
        // The loader fills both rows when it stands alone, and one when the column is shown too.
        Grid.SetRowSpan(view.ranksLoader, view.column.IsVisible ? 1 : 2);
        if (!hasWeekly)
            view.ranksLoader.showWaiting(ranks.document.hasFailed);
        if (!view.column.IsVisible)
            return;

        view.expert.show(Rankingkind.global);
        view.billionaire.show(Rankingkind.billionaire);
        showSeason(view);
        showList(view.legendRanksButton, view.legendLeaders, ranks.legend);
        showList(view.inAppRanksButton, view.eliteLeaders, ranks.inApp);
        showCountdowns();
    }

    void showCountdowns()
    {
        // Called every second, so it must not touch the panel's view while the panel is closed.
        if (!rankingsOpen)
            return;
        rankingPanel.view.expert.resetsIn.showTime(Rankingkind.global.caption);
        rankingPanel.view.billionaire.resetsIn.showTime(Rankingkind.billionaire.caption);
    }
}
