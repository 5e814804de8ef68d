using System.Globalization;

namespace Game;

// What the player has earned is kept, on the disk too, until the server has heard of it.
public sealed partial class Multiplayersettings
{
    const double secondsAfterLongestSilence = 10;

    readonly List<Claim> claims = [];
    readonly Dictionary<Claim, Countdown> claimsUnderWay = [];

    /// <summary>Whether this server pays a claim once, however often it comes. Null until its rules are there.</summary>
    bool? serverKnowsRepeats;

    /// <summary>The user id whose claims these are. Another player's wait on the disk until that one signs in again.</summary>
    string? claimsOwner;

    string claimsKey => "claims" + claimsOwner;

    /// <summary>Not every server acknowledges. A line that still stands this much later was not dead when the claim went out.</summary>
    static double secondsToPresumeDelivery => connection.longestSilence + secondsAfterLongestSilence;

    /// <summary>What an earlier line may have taken along can't go out before the rules say whether it may come twice.</summary>
    public bool haveClaimsToWaitForRules => serverKnowsRepeats is null && claims.Exists(isAside);

    /// <summary>By this computer's clock. Most servers name no day.</summary>
    public static string today => GameLoop.Now.UtcDateTime.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>Sends a collect that must not get lost.</summary>
    /// <param name="isOfToday">It names no day: sent tomorrow, it could take tomorrow's.</param>
    /// <param name="isCounted">The purse counts already what it brings. If not, a profile may tell before the receipt comes.</param>
    public Claim claim(
        string eventname, string eventdata = Json.empty, Action<Payload>? onAnswer = null, bool isOfToday = false, bool isCounted = true)
    {
        loadClaims();
        var entry = new Claim(eventname, eventdata)
        {
            onAnswer = onAnswer,
            day = isOfToday ? today : null,
            mayRepeat = serverKnowsRepeats == true,
            isCounted = isCounted,
            isMissingInProfile = Payload.Parse(eventdata)["sendProfile"].Flag == true,
        };
        eventqueue.Add(entry);
        claims.Add(entry);
        storeClaims();
        executeQueueevents();
        return entry;
    }

    /// <summary>On a new line: whatever may have been lost goes out first, so that the next profile counts it.</summary>
    public void queueOpenClaims()
    {
        loadClaims();
        claimsUnderWay.Clear();
        eventqueue.RemoveAll(entry => entry is Claim);
        claims.ForEach(entry => entry.isFired = false);
        queueClaimsAside();
        if (haveClaimsToWaitForRules)
            connection.requestRules();
    }

    public void takeClaimRules(Payload rules)
    {
        serverKnowsRepeats = rules["claimReceipts"].Flag == true;
        queueClaimsAside();
        executeQueueevents();
    }

    bool isAside(Claim entry) => !claimsUnderWay.ContainsKey(entry) && !eventqueue.Contains(entry);

    bool canOnlyCountOnce(Claim entry) =>
        entry.isHarmlessTwice
        || (serverKnowsRepeats ?? entry.mayRepeat) || (!entry.hasGoneOut && (entry.day ?? today) == today);

    void queueClaimsAside()
    {
        eventqueue.InsertRange(0, claims.FindAll(entry => isAside(entry) && canOnlyCountOnce(entry)));
        if (serverKnowsRepeats is not null)
            dropClaimsAside();
    }

    /// <summary>Whether such a claim has arrived, only the next profile tells.</summary>
    void dropClaimsAside()
    {
        if (claims.RemoveAll(isAside) == 0)
            return;

        storeClaims();
        if (!connection.isLobbyLoaded)
            return;
        requestOwnProfile();
        Run(tellOfLostEarnings);
        Signals.claimsInDoubt.Raise();
    }

    /// <summary>The profile that has been asked for counts only what has arrived. But a bet may have been taken meanwhile.</summary>
    async Task tellOfLostEarnings()
    {
        if (Scenemanager.inLobby && !usercanStartOrAcceptGameChallanges)
            return;
        var asked = GameLoop.Now;
        string[] times = [Rewarditem.xpBoosters, Rewarditem.videoCredits];
        string[] kinds = [Rewarditem.coins, Rewarditem.diamonds, Rewarditem.nuzoPoints, .. times];
        var counted = kinds.ToDictionary(kind => kind, purse.balance);
        await Until(() => !awaitsOwnProfile);
        double passed = (GameLoop.Now - asked).TotalSeconds + 1;
        if (kinds.Any(kind => purse.balance(kind) < counted[kind] - (times.Contains(kind) ? passed : 0)))
            Genericbanner.banner.hideNotificationBanner("What you collected last did not reach the server.", Genericbanner.longSeconds, "offline");
    }

    void loadClaims()
    {
        if (claimsOwner == connection.getuserId())
            return;

        claimsOwner = connection.getuserId();
        eventqueue.RemoveAll(entry => entry is Claim);
        claimsUnderWay.Clear();
        claims.Clear();
        foreach (var stored in Payload.Parse(Device.Preferences.GetText(claimsKey)).Items)
        {
            claims.Add(new(stored["eventName"].Text ?? "", stored["data"].Text ?? Json.empty)
            {
                id = stored["id"].Int,
                day = stored["day"].Text,
                hasGoneOut = stored["hasGoneOut"].Flag ?? true,
                mayRepeat = stored["mayRepeat"].Flag == true,
            });
        }
    }

    void storeClaims()
    {
        Storedclaim[] open = [.. claims.Select(entry =>
            new Storedclaim(entry.eventName, entry.data, entry.id, entry.day, entry.hasGoneOut, entry.mayRepeat))];
        if (open.Length == 0)
            Device.Preferences.Delete(claimsKey);
        else
            Device.Preferences.SetText(claimsKey, Json.write(open, Connectionrecords.Default.StoredclaimArray));
    }

    void noteClaimGoesOut(Claim entry)
    {
        awaitDelivery(entry);
        entry.hasGoneOut = true;
        entry.mayRepeat = serverKnowsRepeats ?? entry.mayRepeat;
        storeClaims();
    }

    void awaitDelivery(Claim entry) => claimsUnderWay[entry] = Countdown.Of(secondsToPresumeDelivery);

    void presumeClaimsDelivered()
    {
        if (claimsUnderWay.Count == 0)
            return;
        if (!connection.isAuthenticated)
            claimsUnderWay.Clear();
        foreach (var entry in claimsUnderWay.Keys.Where(entry => !claimsUnderWay[entry].IsRunning).ToList())
            forgetClaim(entry);
    }

    void forgetClaim(Claim entry)
    {
        claimsUnderWay.Remove(entry);
        if (!claims.Remove(entry))
            return;

        storeClaims();
        if (entry.isMissingInProfile)
            requestOwnProfile();
    }

    /// <summary>A profile has replaced the purse, and may have set out before these arrived.</summary>
    void noteClaimsMissingInProfile() => claims.ForEach(entry => entry.isMissingInProfile = true);

    /// <summary>
    /// A claim has no number of its own, only that of the event before it, and its acknowledgement is the last that the server says of it.
    /// So what is as new as that event may be older than the claim. Null: this server names no order.
    /// </summary>
    static bool? isInProfile(Claim entry) =>
        entry.sending is { } sent && connection.isOnLine(sent) ? !connection.isOlderThan(sent with { number = sent.number + 1 }) : false;

    /// <summary>What is being heard may have been written before the server had handled all that was claimed. It is asked again after that.</summary>
    /// <param name="lacksSomething">It names less than the player has here.</param>
    public bool isOlderThanClaims(bool lacksSomething)
    {
        var doubtful = claims.FindAll(entry => entry.isCounted && isInProfile(entry) != true);
        if (doubtful.Count > 0)
            noteClaimsMissingInProfile();
        return doubtful.Exists(entry => isInProfile(entry) == false || lacksSomething);
    }

    /// <summary>The line may have died in the sleep, so the time that has passed proves nothing.</summary>
    protected override void Resumed()
    {
        foreach (var entry in claimsUnderWay.Keys.ToList())
            awaitDelivery(entry);
    }
}

/// <param name="hasGoneOut">Older files don't tell, so there it may have.</param>
public sealed record Storedclaim(string eventName, string data, int? id, string? day, bool hasGoneOut, bool mayRepeat);
