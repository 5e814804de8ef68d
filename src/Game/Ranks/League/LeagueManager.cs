/*
 * Opens the standings at once if they are locked or fresh, and otherwise asks for them and waits.
 * ShowRanks chooses between the two, and both end in showFirst. Later news redraws the open panel
 * through RankingManager.changed, and a tick each second moves the countdown.
 */
namespace Game;

/// <summary>The league's panel: the standings of the player's division, with the own row always in sight.</summary>
public sealed class LeagueManager : Component
{
    const double secondsForAnswer = 8;

    readonly PanelAnimManager<LeagueView> panel;
    readonly PanelAnimManager<LeagueinfoView> InfoPnl;
    Routine? waiting;

    public LeagueManager()
    {
        panel = new(this, Level.Room, build) { onDismiss = HideRanks };
        InfoPnl = new(this, Level.Room, () => new LeagueinfoView()) { closesOnDismiss = true };
    }

    public bool isOpen => panel.isOpen;

    static League league => state.ranks.league;

    public void ShowRanks()
    {
        panel.open();
        panel.view.list.rows.Clear();
        // A wait from an earlier opening would otherwise go on beside the new one.
        waiting?.Stop();
        if (league.LeagueLocked || league.isFresh)
            showFirst();
        else
            waiting = Run(awaitFreshStandings);
    }

    protected override void Created()
    {
        RankingManager.changed.Listen(this, () =>
        {
            // During a wait the news is left to awaitFreshStandings, which draws it itself through
            // showFirst.
            if (isOpen && waiting is not { IsRunning: true })
                panel.view.show(league);
        });
        Run(() => this.every(1, () =>
        {
            if (isOpen)
                panel.view.showCountdown(league);
        }));
    }

    LeagueView build()
    {
        var view = new LeagueView();
        view.infoKey.onTap(InfoBtnClick);
        view.list.onTap = Ranklists.OpenProfile;
        return view;
    }

    /// <summary>Any answer ends the wait, also one whose season is over: otherwise each would be followed by a new request.</summary>
    async Task awaitFreshStandings()
    {
        Linerequest? asked = null;
        panel.view.show(league);
        // asked is null at first, so at least one request goes out. Each further one waits 8
        // seconds plus the pause for the failures so far, and the list then shows that it has
        // failed.
        for (int failures = 0; asked?.answer is null; failures++)
        {
            panel.view.list.showWaiting(hasFailed: failures > 0);
            asked = League.ask(secondsForAnswer + Retries.pauseAfter(failures));
            await Until(() => !asked.isOpen);
        }

        showFirst();
    }

    void showFirst()
    {
        panel.view.show(league);
        if (!league.LeagueLocked)
            connection.CallFireBase("League_Home_Button_Clicked");
    }

    void HideRanks()
    {
        // Ends the repeated requests too, which would otherwise go on behind a closed panel until
        // an answer came.
        waiting?.Stop();
        panel.close();
        Signals.naturalPause.Raise(("unusual", "league_to_lobby"));
    }

    void InfoBtnClick()
    {
        InfoPnl.view.show(league);
        InfoPnl.open();
    }
}
