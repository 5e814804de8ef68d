/*
 * Holds the latest word on the leagues: the divisions, the player's standings, the time left and
 * the last season's result. onLeagueSent takes an answer apart, queues the reward popup if one is
 * due and raises RankingManager.changed for those who draw it. A reward then goes through two
 * calls: collect sends the claim, and takeCollected hands the list over and empties it. Where an
 * answer lacks a value, some fields keep the old one and others fall back to 0, so each has to be
 * looked at before a change.
 */
using Avalonia.Media;

namespace Game;

/// <param name="order">A higher one is a higher division.</param>
/// <param name="rewards">What the places 1 to 3 win.</param>
public sealed record LeagueDivisionDetail(string LeagueID, string LeagueName, int order, List<Rewarditem> rewards)
{
    public const string legend = "Legend";

    static readonly string[] names = ["Bronze", "Silver", "Gold", "Platinum", "Diamond", legend];

    public string shownName => Words.of(LeagueName);

    public IImage icon => Art.Picture($"league-{metal}");

    public IImage largeIcon => Art.Picture($"large-{metal}");

    /// <summary>A division with an unknown name gets the medal of its order.</summary>
    string metal => (names.Contains(LeagueName) ? LeagueName : names[Math.Clamp(order, 0, names.Length - 1)]).ToLowerInvariant();

    public static LeagueDivisionDetail? read(Payload division)
    {
        // Legend points are dropped before the first places are taken; otherwise they would use up
        // one of them.
        var rewards = Rewarditem.listOf(division["reward"]).Where(item => item.name != Rewarditem.legendPoints);
        // A division without id, name or order gives null.
        return division["_id"].Text is { } id && division["name"].Text is { } name && division["order"].Int is { } order
            ? new(id, name, order, [.. rewards.Take(Rankedlist.podiumPlaces)])
            : null;
    }
}

/// <summary>What the server has said of the leagues. The client works out no standing itself.</summary>
public sealed class League
{
    public const int lastPromotedPlace = 40;
    public const int lastSafePlace = 160;

    const double freshSeconds = 10 * 60;

    readonly Claimunderway lastClaim = new();

    public bool hasArrived { get; private set; }

    /// <summary>The player's division, best first; empty without a league.</summary>
    public IReadOnlyList<Ranked> standings { get; private set; } = [];

    /// <summary>The highest first.</summary>
    public IReadOnlyList<LeagueDivisionDetail> LeagueDivisionLists { get; private set; } = [];

    public Countdown rankTimer { get; private set; }

    /// <summary>0 until the own entry has been found.</summary>
    public int playerPositionInLeague { get; private set; }

    public double playerEarningInLeague { get; private set; }

    public string playerDivisionID { get; private set; } = "";

    /// <summary>The server wants last season's result shown.</summary>
    public bool LeagueCompletionStatus { get; private set; }

    public string LastLeagueID { get; private set; } = "";

    public int LastLeaguePosition { get; private set; }

    public long LastLeagueEarning { get; private set; }

    public IReadOnlyList<Rewarditem> leagueRewardList { get; private set; } = [];

    /// <summary>
    /// Empty standings mean no league only after an answer; before it they are merely unknown.
    /// </summary>
    public bool LeagueLocked => hasArrived && standings.Count == 0;

    /// <summary>
    /// The stored moment alone is not enough, as it doesn't tell whether this object holds the
    /// answer. A season that has run out is stale even within the 10 minutes.
    /// </summary>
    public bool isFresh => hasArrived && rankTimer.IsRunning && Storedmoment.secondsSince(timeKey) <= freshSeconds;

    /// <summary>
    /// playerDivisionID can remain from an earlier answer, so the standings decide whether there is
    /// a division now.
    /// </summary>
    public LeagueDivisionDetail? ownDivision => standings.Count > 0 ? divisionOf(playerDivisionID) : null;

    static string timeKey => connection.getuserId() + "OldLeagueTime";

    public static void RequestLeague() => state.sendAnew("sendLeague", lasts: Lasts.signIn);

    /// <summary>
    /// Unlike RequestLeague, this returns the request, so the caller can wait for its answer.
    /// </summary>
    public static Linerequest ask(double patience) =>
        new Linerequest("sendLeague", Json.empty, "leagueSent") { patience = patience, isAnsweredBy = _ => true }.ask();

    /// <summary>
    /// Place 40 is still Go, 41 to 160 are Yellow, and from 161 on it is Rose.
    /// </summary>
    public static Tone zoneOf(int place) => place <= lastPromotedPlace ? Tone.Go : place <= lastSafePlace ? Tone.Yellow : Tone.Rose;

    public LeagueDivisionDetail? divisionOf(string id) => LeagueDivisionLists.FirstOrDefault(division => division.LeagueID == id);

    public void onLeagueSent(Payload news)
    {
        hasArrived = true;
        Storedmoment.writeNow(timeKey);
        if (news["remainingTime"].Int is { } remainingTime)
            rankTimer = Countdown.Of(remainingTime);
        // The list is turned round to have the highest division first. If it can't be read, the
        // known divisions stay.
        if (Payload.Parse(news["leagues"].OnlyText).ListOf(LeagueDivisionDetail.read) is { } divisions)
            LeagueDivisionLists = [.. Enumerable.Reverse(divisions)];
        takeStandings(news["league"]);
        takeLastSeason(news);
        // ownDivision looks up the player's id among the divisions, so both must have been taken
        // in before this.
        if (LeagueCompletionStatus && ownDivision is not null)
            state.queuePopup(Popup.leaguereward);
        RankingManager.changed.Raise();
    }

    public void collect()
    {
        // Cleared at once, so that a popup whose turn comes later finds nothing to show.
        LeagueCompletionStatus = false;
        lastClaim.send("collectLeagueReward");
    }

    /// <summary>What the server has just paid. It is handed out once.</summary>
    public IReadOnlyList<Rewarditem> takeCollected()
    {
        var paid = leagueRewardList;
        leagueRewardList = [];
        return paid;
    }

    void takeStandings(Payload text)
    {
        // Standings that can't be read become empty, which LeagueLocked takes for no league.
        standings = Ranklists.read(text, Ranklists.ofLeague) ?? [];
        if (Ranklists.ownIn(standings) is not { } own)
            return;

        // Places count from 1 and the array from 0, so place 1 is element 0. This relies on the
        // places following the order of the array.
        var details = Payload.Parse(text.OnlyText)[own.place - 1]["stats"]["league"];
        playerPositionInLeague = own.place;
        playerEarningInLeague = own.count;
        playerDivisionID = details["division"].Text ?? playerDivisionID;
        // Copied to the own Users as well, from which the profile takes its leagues.
        state.users.currentLeagueID = playerDivisionID;
        state.users.heighestLeagueID = details["highestDivision"].Text ?? state.users.heighestLeagueID;
    }

    void takeLastSeason(Payload news)
    {
        leagueRewardList = Rewarditem.listIn(news["leagueReward"]) ?? leagueRewardList;
        // While a claim is under way, an answer that still asks for the panel must not bring the
        // popup up again.
        LeagueCompletionStatus = news["viewPanel"].Flag == true && !lastClaim.isUnderWay;
        if (news.Has("viewPanel"))
            LastLeagueID = news["lastLeagueDivision"].Text ?? LastLeagueID;
        // Unlike the id above, these two fall back to 0 when an answer leaves them out.
        LastLeaguePosition = news["lastLeaguePosition"].Int ?? 0;
        LastLeagueEarning = news["lastLeagueEarnings"].Long ?? 0;
    }
}
