/*
 * Shows a finished season when the popup's turn comes, and claims the reward once the player has
 * closed it. The payment arrives separately in onLeagueRewardCollected, which credits the purse in
 * any scene and adds the flying gems if a lobby instance exists.
 */
using Avalonia.Animation.Easings;
using Avalonia.Media;

namespace Game;

/// <summary>The popup with the result of a league's season, and the collection of its reward.</summary>
public sealed class LeagueRewardsManager : Component
{
    const double medalDelay = .3;
    const double wingSeconds = .35;
    const double foldedWings = .4;

    static LeagueRewardsManager? inLobby;

    static League league => state.ranks.league;

    /// <summary>In any scene. In the lobby the gems fly from the league's key to their purse.</summary>
    public static void onLeagueRewardCollected()
    {
        var paid = league.takeCollected();
        // Credited before the flight, so the payment doesn't depend on an animation or a lobby.
        purse.credit(paid);
        if (paid.Count > 0)
            inLobby?.Run(() => purse.holdBack(paid).flyFrom(Main.main_!.view.leagueKey));
    }

    protected override void Created()
    {
        inLobby = this;
        Popups.offer(this, Popup.leaguereward, showLeagueRewardPanel);
    }

    protected override void Destroyed() => inLobby = null;

    async Task showLeagueRewardPanel()
    {
        // Checked again, because the state may have changed between the queueing and this turn.
        if (!league.LeagueCompletionStatus || league.ownDivision is not { } division)
            return;

        var outcome = new Leagueoutcome(league, division);
        foreach (string name in outcome.analyticsEvents)
            connection.CallFireBase(name);
        var view = LeaguerewardView.of(outcome);
        var panel = new PanelAnimManager<LeaguerewardView>(this, Level.Tray, () => view) { closesOnDismiss = true };
        view.collectKey.onTap(panel.close);
        // Runs beside the wait below, so the player can close the popup before the show is over.
        Run(() => present(view, outcome));
        await panel.showUntilClosed();

        Signals.naturalPause.Raise(("usual", "league_reward_closed"));
        // Reached by the collect key and by dismissing alike, so either way claims the reward.
        league.collect();
    }

    async Task present(LeaguerewardView view, Leagueoutcome outcome)
    {
        var spread = new ScaleTransform(foldedWings, foldedWings);
        // Folded and invisible before the first pause; otherwise medal and wings would be seen at
        // full size for .3 seconds.
        view.wings.RenderTransform = spread;
        view.wings.Opacity = 0;
        view.medal.Opacity = 0;
        await Seconds(medalDelay);
        view.medal.Opacity = 1;
        view.wings.Opacity = 1;
        _ = view.medal.Pop();
        if (!outcome.isDemoted)
            Sounds.sounds.playStarSound();
        if (outcome.gems is { } gems)
            _ = view.RewardObj.Count(0, gems, count => view.RewardObj.Text = $"{count}");
        await Tween(wingSeconds, unfold, new CubicEaseOut());

        void unfold(double part)
        {
            // From .4 to 1: a part of .5 gives a scale of .7.
            spread.ScaleX = double.Lerp(foldedWings, 1, part);
            spread.ScaleY = spread.ScaleX;
        }
    }
}
