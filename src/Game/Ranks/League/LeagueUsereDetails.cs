using Avalonia.Automation;

namespace Game;

/// <summary>The league's key on the home page, and the moments at which the lobby asks for the league by itself.</summary>
public sealed class LeagueUsereDetails(LeagueManager panel) : Component
{
    const int firstLevel = 4;
    const double requestDelay = .5;

    /// <summary>A server may need this long to close a season.</summary>
    const double secondsAfterSeason = 280;

    readonly HomeView home = Main.main_!.view;

    static League league => state.ranks.league;

    protected override void Created()
    {
        Main.main_!.offerKey(home.leagueKey, panel.ShowRanks);
        RankingManager.changed.Listen(this, SetUserLeagueDetails);
        Signals.ownProfile.Listen(this, _ => SetUserLeagueDetails());
        SetUserLeagueDetails();
        Run(requestAfterEachSeason);
        if (state.lastGame.BackFromLobby)
            After(requestDelay, League.RequestLeague);
    }

    static string title() => league.ownDivision?.shownName ?? Words.of("League");

    static bool isTooEarly() => league.standings.Count == 0 && state.users.number < firstLevel;

    static string standing() =>
        league.standings.Count > 0 ? Words.of("No. {0}", league.playerPositionInLeague)
        : isTooEarly() ? Words.of("League unlocks at level 4!")
        : Words.of("Climb to the top");

    async Task requestAfterEachSeason()
    {
        while (true)
        {
            await Until(() => league.hasArrived && !league.rankTimer.IsRunning);
            await Until(() => league.rankTimer.IsRunning, secondsAfterSeason);
            if (!league.rankTimer.IsRunning)
                League.RequestLeague();
            await Until(() => league.rankTimer.IsRunning);
        }
    }

    void SetUserLeagueDetails()
    {
        // A key that is switched off turns pale, and its sentence could not be read.
        home.leagueKey.IsHitTestVisible = !isTooEarly();
        home.leagueKey.Focusable = !isTooEarly();
        home.LeagueIconOnLeaguBtn.Source = league.ownDivision?.icon ?? Art.Picture(isTooEarly() ? "lock" : "trophy");
        home.leagueName.say(Lettering.TextProperty, title);
        home.leaguePlace.say(Lettering.TextProperty, standing);
        home.leagueKey.say(AutomationProperties.NameProperty, () => $"{Words.of("League")}: {league.ownDivision?.shownName} {standing()}");
    }
}
