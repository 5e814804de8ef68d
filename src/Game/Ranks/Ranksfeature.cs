/*
 * Connects the rankings to the rest of the game in two steps. startForConnection routes signals
 * and server messages to the state, the RankingManager and the league and season classes.
 * joinScene adds the components that show them, in the lobby only. Data handlers wrapped in
 * redrawing raise RankingManager.changed, which tells screens to draw again.
 */
using System.Text.Json.Serialization;

namespace Game;

sealed class Ranksfeature : IFeature
{
    /// <summary>
    /// Looked up on each use, because forgetRanks puts a new manager into the state; a stored one
    /// would go on receiving messages for the former player.
    /// </summary>
    static RankingManager ranks => state.ranks;

    public void startForConnection()
    {
        Signals.rules.Listen(state, state.takeRankRules);
        Signals.ownProfile.Listen(state, profile => ranks.takeProfile(profile));
        Signals.identityForgotten.Listen(state, state.forgetRanks);
        Signals.claimsInDoubt.Listen(state, League.RequestLeague);
        Signals.profileChanged.Listen(state, _ => RankingManager.changed.Raise());
        // Entries without redrawing go straight to their handler, and no change is raised for them
        // here.
        connection.listen(state,
        [
            ("userGlobalRanksSent", redrawing(news => ranks.onUserGlobalRanksSent(news))),
            ("legendRanksSent", redrawing(news => ranks.legend.takePushed(news))),
            ("inAppRanksSent", redrawing(news => ranks.inApp.takePushed(news))),
            ("leagueSent", news => ranks.league.onLeagueSent(news)),
            ("leagueRewardCollected", _ => LeagueRewardsManager.onLeagueRewardCollected()),
            ("userRamadanRanksSent", redrawing(news => ranks.seasonLists.onUserRamadanRanksSent(news))),
            ("ramadanRankJoined", _ => Season.onRamadanRankJoined()),
            ("ramadanRankStarsUpdated", Ramadanranksui.onRamadanRankStarsUpdated),
        ]);
    }

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby)
            return;

        // The season and league components come first because others take them in their
        // constructors.
        var season = GameLoop.Add(new Ramadanranksui());
        var rankings = GameLoop.Add(new RankingUIManager(season));
        var league = GameLoop.Add(new LeagueManager());
        GameLoop.Add(new Seasonpopup(season));
        GameLoop.Add(new LeagueUsereDetails(league));
        GameLoop.Add(new LeagueRewardsManager());
        GameLoop.Add(new Rankrewards());
        season.entered += () => rankings.OnRankingPanel(true);
        // The function is static but captures components of this lobby, so it is put back to a
        // plain false when the rankings component is destroyed.
        RankingManager.rankingsOpen = () => rankings.rankingsOpen || league.isOpen || season.isOpen;
        rankings.WhenDestroyed(() => RankingManager.rankingsOpen = () => false);
        Popups.holdWhile(rankings, RankingManager.rankingsOpen);
    }

    static Action<Payload> redrawing(Action<Payload> take) => news =>
    {
        // The data is taken before the signal is raised, so that listeners draw the new state and
        // not the old one.
        take(news);
        RankingManager.changed.Raise();
    };
}

public sealed record RankType(string rankType);

/// <summary>
/// The parameter's name becomes the key in the JSON, so renaming it changes the message sent to the
/// server.
/// </summary>
public sealed record JoinAsiacup(int countryId);

[JsonSerializable(typeof(RankType))]
[JsonSerializable(typeof(JoinAsiacup))]
partial class Rankrecords : JsonSerializerContext;
