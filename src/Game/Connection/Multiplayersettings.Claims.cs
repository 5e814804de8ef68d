using System.Security.Cryptography;

namespace Game;

// What the player has earned is kept, on the disk too, until the server has heard of it.
public sealed partial class Multiplayersettings
{
    const double secondsAfterLongestSilence = 10;

    readonly List<EventEmiter> claims = [];
    readonly Dictionary<EventEmiter, Countdown> claimsUnderWay = [];

    /// <summary>The user id whose claims these are. Another player's wait on the disk until that one signs in again.</summary>
    string? claimsOwner;

    string claimsKey => "claims" + claimsOwner;

    /// <summary>Not every server acknowledges. A line that still stands this much later was not dead when the claim went out.</summary>
    static double secondsToPresumeDelivery => connection.longestSilence + secondsAfterLongestSilence;

    /// <summary>Sends a collect that must not get lost.</summary>
    public EventEmiter claim(string eventname, string eventdata = Json.empty, Action<Payload>? onAnswer = null)
    {
        loadClaims();
        var entry = addeventtoList(eventname, eventdata, Lasts.delivery, onAnswer);
        entry.claimId = RandomNumberGenerator.GetInt32(Packets.FirstClaimId, Packets.LastClaimId);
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
        eventqueue.RemoveAll(claims.Contains);
        claims.ForEach(entry => entry.isFired = false);
        eventqueue.InsertRange(0, claims);
    }

    void loadClaims()
    {
        if (claimsOwner == connection.getuserId())
            return;

        claimsOwner = connection.getuserId();
        eventqueue.RemoveAll(claims.Contains);
        claimsUnderWay.Clear();
        claims.Clear();
        foreach (var stored in Payload.Parse(Device.Preferences.GetText(claimsKey)).Items)
        {
            string data = stored["data"].Text ?? Json.empty;
            claims.Add(new(stored["eventName"].Text ?? "", data, Lasts.delivery) { claimId = stored["id"].Int });
        }
    }

    void storeClaims()
    {
        Storedclaim[] open = [.. claims.Select(entry => new Storedclaim(entry.eventName, entry.data, entry.claimId))];
        if (open.Length == 0)
            Device.Preferences.Delete(claimsKey);
        else
            Device.Preferences.SetText(claimsKey, Json.write(open, Connectionrecords.Default.StoredclaimArray));
    }

    void awaitDelivery(EventEmiter entry)
    {
        if (entry.lasts == Lasts.delivery)
            claimsUnderWay[entry] = Countdown.Of(secondsToPresumeDelivery);
    }

    void presumeClaimsDelivered()
    {
        if (claimsUnderWay.Count == 0)
            return;
        if (!connection.isAuthenticated)
            claimsUnderWay.Clear();
        foreach (var entry in claimsUnderWay.Keys.Where(entry => !claimsUnderWay[entry].IsRunning).ToList())
            forgetClaim(entry);
    }

    void forgetClaim(EventEmiter entry)
    {
        claimsUnderWay.Remove(entry);
        if (!claims.Remove(entry))
            return;

        storeClaims();
        if (entry.isMissingInProfile)
            requestOwnProfile();
    }

    /// <summary>A profile has replaced the purse, and may have set out before these arrived. Some bring another one themselves.</summary>
    void noteClaimsMissingInProfile() =>
        claims.ForEach(entry => entry.isMissingInProfile = Payload.Parse(entry.data)["sendProfile"].Flag != true);

    /// <summary>The line may have died in the sleep, so the time that has passed proves nothing.</summary>
    protected override void Resumed()
    {
        foreach (var entry in claimsUnderWay.Keys.ToList())
            awaitDelivery(entry);
    }
}

public sealed record Storedclaim(string eventName, string data, int? id);
