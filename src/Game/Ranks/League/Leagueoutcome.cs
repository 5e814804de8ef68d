/*
 * Turns the result of a finished season into texts, rewards and analytics events that a view can
 * copy. The constructor compares the division of LastLeagueID with the current one and runs just
 * one of four describe methods. Those share showRewards, which may write detail as well as gems,
 * so the order of their assignments decides which sentence is left at the end.
 */
namespace Game;

/// <summary>What the popup at the end of a season says: first league, retained, promoted or demoted.</summary>
public sealed class Leagueoutcome
{
    const int lastPaidPlace = 10;

    readonly League league;
    readonly List<string> events = [];

    public Leagueoutcome(League league, LeagueDivisionDetail current)
    {
        // The describe methods read league, current and previous, so these must be set before the
        // comparison starts.
        this.league = league;
        this.current = current;
        others = [.. league.leagueRewardList.Where(item => item.name is not (Rewarditem.diamonds or Rewarditem.legendPoints))];
        previous = league.divisionOf(league.LastLeagueID);
        if (previous is null)
            describeFirstLeague();
        else if (previous == current)
            describeRetained();
        else if (previous.order < current.order)
            describePromoted();
        else
            describeDemoted();
    }

    public LeagueDivisionDetail current { get; }

    public LeagueDivisionDetail? previous { get; }

    public bool isDemoted { get; private set; }

    public string headline { get; private set; } = "";

    public string detail { get; private set; } = "";

    public string rankLine { get; private set; } = "";

    /// <summary>Null while the reward box is hidden.</summary>
    public int? gems { get; private set; }

    /// <summary>What the season has paid besides gems and legend points.</summary>
    public IReadOnlyList<Rewarditem> others { get; }

    public string collectText { get; private set; } = Words.of("Collect");

    public IReadOnlyList<string> analyticsEvents => events;

    int place => league.LastLeaguePosition;

    string rankByPlace => Words.of("Rank {0}", place);

    /// <summary>
    /// An earning below 1 counts as no rank, whatever place the server gave.
    /// </summary>
    string rankIfEarned => league.LastLeagueEarning < 1 ? Words.of("No Rank") : rankByPlace;

    void describeFirstLeague()
    {
        headline = Words.of("Congratulations");
        detail = Words.of("League have been Unlocked. Play more to achive high ranks in league");
        rankLine = Words.of("Rank {0}", league.playerPositionInLeague);
        events.Add("league_unlocked_pnl");
    }

    void describeRetained()
    {
        detail = Words.of("You have been retained in the same League");
        rankLine = rankIfEarned;
        events.Add("LR_retained_same_league");
        // Outside the legend division a retained player sees no reward box: gems stays null and
        // headline stays empty.
        if (current.LeagueName != LeagueDivisionDetail.legend)
            return;

        showRewardsOfBestTen();
        rankLine = rankByPlace;
        // Beyond lastPromotedPlace the text stays as it is, unless showRewards has replaced it
        // with a legend point sentence.
        if (place > League.lastPromotedPlace)
            return;
        detail = Words.of("You have Secured your position in Legends & earnend 1 Legend Point");
        events.Add("Legend Point Added ");
    }

    void describePromoted()
    {
        // This must come before detail is set, because showRewards may write a legend point
        // sentence there, which the promotion text has to replace.
        showRewardsOfBestTen();
        headline = Words.of("Congratulations");
        detail = Words.of("You Have been promoted to {0} League", current.shownName);
        rankLine = rankByPlace;
        events.Add($"LR_promoted_{current.LeagueName}_league");
    }

    void describeDemoted()
    {
        isDemoted = true;
        headline = Words.of("Better Luck For Next Season");
        detail = Words.of("You Have been Demoted to {0} League", current.shownName);
        rankLine = rankIfEarned;
        // Here the rewards come after the text, so a legend point entry replaces the demotion
        // sentence. An empty reward list leaves gems null and the box hidden.
        if (league.leagueRewardList.Count > 0)
            showRewards();
        events.Add($"LR_Demoted_{current.LeagueName}_league");
    }

    void showRewardsOfBestTen()
    {
        showRewards();
        // The event is written before gems may be cleared, so it names the amount even for a place
        // that is shown no box.
        events.Add($"League_Reward  {gems} Gems");
        // Place 10 keeps the box and the text Collect; place 11 loses the box and gets Got it.
        if (place <= lastPaidPlace)
            return;
        gems = null;
        collectText = Words.of("Got it");
    }

    void showRewards()
    {
        // Without a diamonds entry gems becomes 0, not null, so the box still shows. If there are
        // several entries, the last one counts.
        gems = league.leagueRewardList.LastOrDefault(item => item.name == Rewarditem.diamonds)?.quantity ?? 0;
        if (league.leagueRewardList.LastOrDefault(item => item.name == Rewarditem.legendPoints) is { } points)
            detail = Words.of("You have earnend {0} Legend Point", points.quantity);
    }
}
