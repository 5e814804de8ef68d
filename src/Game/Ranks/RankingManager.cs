/*
 * Keeps one player's rank lists, prizes, countdown and claimable rewards, and fills them from
 * server messages and from the rank document. Rankdocument fetches and times that document and
 * hands it to getDataFromJSON, whose result decides whether it counts as arrived. An accepted
 * document also sends a request for the player's own amounts, and the answer comes back through
 * onUserGlobalRanksSent. Multiplayersettings.forgetRanks replaces the whole object, so code that
 * outlives a sign-in must reach it through the state and not hold on to it.
 */
namespace Game;

/// <summary>All that the client knows of rankings, for one signed-in player. It outlives the lobby, whose screens only show it.</summary>
public sealed class RankingManager
{
    /// <summary>The rank document counts as old this long before its interval has passed.</summary>
    const double refreshLead = 120;

    /// <summary>Something has arrived or failed that a screen may show.</summary>
    public static readonly Signal changed = new();

    /// <summary>One of the pages with rankings lies over the lobby.</summary>
    public static Func<bool> rankingsOpen { get; set; } = () => false;

    public RankingManager() => document = new(getDataFromJSON);

    public Rankdocument document { get; }

    public Weeklyranking global { get; } = new();

    public Weeklyranking billionaire { get; } = new();

    public Genericranks legend { get; } = new("legendRanks", documentKey: "legendRank");

    public Genericranks inApp { get; } = new("inAppRanks", documentKey: "inAppRank");

    public League league { get; } = new();

    public Season season { get; } = new();

    public Rmadanranksmanager seasonLists { get; } = new();

    public Wonranks rankRewardList { get; } = new("rankReward", Popup.ranksreward, tellsPlaceAlone: true);

    public Wonranks ramdanranksRewardtobeClaim { get; } = new("ramadanRankReward", Popup.ramadanranksrewarddisplayed);

    public Countdown ranksResetTimer { get; private set; }

    public int rankRefreshRateInteger { get; private set; }

    public string rankRefreshRateString => Durations.text(rankRefreshRateInteger);

    /// <summary>How long a period lasts, in the server's words.</summary>
    public string rankIntervalString { get; private set; } = "";

    /// <summary>
    /// With a refresh rate of 600 this turns true 480 seconds after the last arrival, because the
    /// lead of 120 is added to the age. Before the first arrival the age is infinite, so it is true
    /// then as well. A rate of 120 or less, such as the 0 that stands until rules arrive, keeps it
    /// true.
    /// </summary>
    public bool needsDocument => document.secondsSinceArrival + refreshLead >= rankRefreshRateInteger || !ranksResetTimer.IsRunning;

    /// <summary>"3", or "100+" for somebody who is not in the list.</summary>
    public string GetUserGlobalRank(string userID) => Ranklists.placeText(global.players, userID);

    /// <summary>
    /// Somebody missing from a list of 40 gets "40+", and from an empty one "0+".
    /// </summary>
    public string GetUserBillionaireRank(string userID) => Ranklists.placeText(billionaire.players, userID);

    /// <summary>
    /// Every value falls back to the one already held, so rules that name only some of these
    /// entries leave the rest as they were.
    /// </summary>
    public void takeRules(Payload rules)
    {
        document.takeAddress(rules, "globalRank");
        seasonLists.document.takeAddress(rules, "ramadanRank");
        rankRefreshRateInteger = rules["rankRefreshRates"]["globalRanks"].Int ?? rankRefreshRateInteger;
        rankIntervalString = rules["rankEventInterval"].OnlyText ?? rankIntervalString;
        global.prizes = Podiumrewards.read(rules["rankReward"]["xpRank"]) ?? global.prizes;
        billionaire.prizes = Podiumrewards.read(rules["rankReward"]["earningRank"]) ?? billionaire.prizes;
        legend.takeRules(rules);
        inApp.takeRules(rules);
        season.takeRules(rules);
    }

    public void takeProfile(Payload profile)
    {
        Season.takeProfile(profile);
        rankRewardList.takeProfile(profile);
        ramdanranksRewardtobeClaim.takeProfile(profile);
    }

    public void onUserGlobalRanksSent(Payload answer)
    {
        // The moment is written before the check below, so an answer without rows counts as an
        // answer too.
        Storedmoment.writeNow(connection.getuserId() + "OldRankTime");
        if (!answer.Has("userRanks"))
            return;
        // Rows of type "xp" belong to the experts, and rows of any other type, or of none, to the
        // billionaires.
        global.ownCount = Ranklists.ownCount(answer["userRanks"], type => type == "xp");
        billionaire.ownCount = Ranklists.ownCount(answer["userRanks"], type => type != "xp");
    }

    bool getDataFromJSON(Payload lists)
    {
        // Everything is read and checked before anything is stored, since Rankdocument relies on a
        // refusal leaving the old lists in place. One unreadable list is tolerated if the other
        // has entries: null beside three players passes, null beside an empty list does not. The
        // remaining time is required in either case.
        var experts = Ranklists.read(lists["xpRanks"], Ranklists.weekly);
        var billionaires = Ranklists.read(lists["earningRanks"], Ranklists.weekly);
        if (!Ranklists.areUsable(experts, billionaires) || lists["remainingTime"].Int is not { } remainingTime)
            return false;

        global.take(experts, lists["prevXpRanks"]);
        billionaire.take(billionaires, lists["prevEarningRanks"]);
        ranksResetTimer = Countdown.Of(remainingTime);
        new Linerequest("sendUserGlobalRanks", Json.empty, "userGlobalRanksSent") { isHarmlessTwice = true }.ask();
        return true;
    }
}
