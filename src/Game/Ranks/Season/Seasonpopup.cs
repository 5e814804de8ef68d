namespace Game;

/// <summary>The lobby's popup that announces the season's event.</summary>
public sealed class Seasonpopup(Ramadanranksui screen) : Component
{
    const int gamesBefore = 2;
    const double closeKeyDelay = 2;
    const double confettiSeconds = 3;

    bool hasShownMap;

    static Season season => state.season;

    static bool isRunning => season is { enableRamdanRanks: true, enableRamdanRanksEnded: false };

    protected override void Created()
    {
        Popups.offer(this, Popup.ramadanrankspanel, showRamadanRanksSpecialPanel);
        Signals.rules.Listen(this, _ => determinRamadanRnaksEnabledPanel());
        Signals.ownProfile.Listen(this, _ => determinRamadanRnaksEnabledPanel());
    }

    /// <summary>A new player has enough to look at, and the first game brings the gifts, so it waits for the second.</summary>
    static void determinRamadanRnaksEnabledPanel()
    {
        string stampKey = Season.own("utcforramadanranks");
        bool isDue = isRunning && state.users.gamePlayed >= gamesBefore && Storedmoment.isDueAgain(stampKey, season.panelShowingDelayTime);
        if (!isDue || state.checkPanelExisInPanelQueue(Popup.ramadanrankspanel))
            return;
        state.queuePopup(Popup.ramadanrankspanel);
        connection.CallFireBase("ramdan_tournament_panel_in_lobby");
    }

    /// <summary>The event may have ended while the popup waited for its turn.</summary>
    async Task showRamadanRanksSpecialPanel()
    {
        if (!isRunning)
            return;
        var view = SeasonpopupView.of(season);
        var panel = new PanelAnimManager<SeasonpopupView>(this, Level.Tray, () => view) { closesOnDismiss = true };
        view.enterKey.onTap(() =>
        {
            panel.close();
            screen.informServerAboutJoiningRamadanRanks();
        });
        After(closeKeyDelay, () => view.closeButton.IsVisible = true);
        var show = Run(() => Mapanimation(view));
        await panel.showUntilClosed();
        show.Stop();
    }

    /// <summary>The map of the miles opens once in each lobby. After the confetti the event's own picture takes its place.</summary>
    async Task Mapanimation(SeasonpopupView view)
    {
        if (season.enableFreedomRanks && !hasShownMap)
        {
            hasShownMap = true;
            view.showMap(true);
            Sounds.sounds.playrowdcheeringSound();
            await Azaditournamentmap.uncover(this, view.map, totalFill: 0);
        }

        view.confettii.IsVisible = true;
        await Seconds(confettiSeconds);
        view.confettii.IsVisible = false;
        view.showMap(false);
    }
}
