namespace Game;

/// <summary>A place in one ranking with what it pays. Only a season's prize rows name cash.</summary>
public sealed record Wonrank(string type, int position, List<Rewarditem> reward, double cash, string currency)
{
    public static Wonrank? read(Payload entry) => entry["position"].Int is { } position
        ? new(
            entry["type"].Text ?? "", position, Rewarditem.listOf(entry["reward"]),
            entry["cash"].Number ?? 0, entry["currency"].Text ?? "")
        : null;

    public bool isSameAs(Wonrank? other) =>
        (type, position) == (other?.type, other?.position) && reward.SequenceEqual(other!.reward);
}

/// <summary>Rewards for places that the player has won and not yet claimed.</summary>
/// <param name="profileKey">Under which the own profile lists them.</param>
/// <param name="tellsPlaceAlone">A place that pays nothing is shown, too.</param>
public sealed class Wonranks(string profileKey, Popup popup, bool tellsPlaceAlone = false)
{
    readonly Claimunderway lastClaim = new();
    Wonrank? lastClaimed;

    /// <summary>How many equal to the last one were left as that was claimed.</summary>
    int equalsLeft;

    List<Wonrank> waiting = [];

    public Wonrank? first => waiting.FirstOrDefault();

    public void takeProfile(Payload profile)
    {
        waiting = profile[profileKey].ListOf(Wonrank.read)?.FindAll(won => tellsPlaceAlone || won.reward.Count > 0) ?? waiting;
        if (lastClaim.isUnderWay && waiting.FindAll(isLastClaimed).Count > equalsLeft)
            waiting.RemoveAt(waiting.FindIndex(isLastClaimed));
        if (waiting.Count > 0)
            state.addPanelToQueue(popup);
    }

    bool isLastClaimed(Wonrank won) => won.isSameAs(lastClaimed);

    public void claim(Wonrank shown, string rankType)
    {
        // A profile may have replaced the list while the reward was shown.
        int index = waiting.FindIndex(won => won.type == shown.type);
        if (index >= 0)
            waiting.RemoveAt(index);
        lastClaimed = shown;
        equalsLeft = waiting.FindAll(isLastClaimed).Count;
        lastClaim.send("collectRankReward", Json.write(new RankType(rankType), Rankrecords.Default.RankType));
    }
}

/// <summary>
/// Until the server has paid a claim, what it says may still offer the same reward. That must not be shown again, unless the claim has died
/// with its line.
/// </summary>
public sealed class Claimunderway
{
    /// <summary>An acknowledgement proves nothing: a server may give it long before it acts, or never.</summary>
    const double longestWait = 30;

    Countdown patience;
    EventEmiter? sent;

    public bool isUnderWay => patience.IsRunning && (sent?.sending is not { } sending || connection.isOnLine(sending));

    public void send(string eventname, string data = Json.empty)
    {
        patience = Countdown.Of(longestWait);
        sent = state.claim(eventname, data);
    }
}
