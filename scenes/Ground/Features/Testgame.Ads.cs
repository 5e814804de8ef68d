namespace Scenes;

// Rewarded ads always work. Offers round a game and ads that come unasked are off until a test switches them on.
public sealed partial class Testgame
{
    /// <summary>The server's switches. Set them before the client goes home.</summary>
    public Server.AdSchedule Ads => World.Server.Feature<Server.AdSchedule>();

    /// <summary>A new guest on the home page, with all ads on.</summary>
    public Testgame GoHomeWithAds(string end = "variantB", string start = "app_default", int gamesPlayed = 0)
    {
        Ads.IsOn = true;
        Ads.EndVariant = end;
        Ads.StartVariant = start;
        GoHome();
        if (gamesPlayed == 0)
            return this;

        // The rules are read at the start, so the games must have been played before it, and nobody who left just now is shown an ad.
        var account = Account;
        Kill();
        Pass(.2);
        World.Server.Calendar.Advance(TimeSpan.FromSeconds(Server.Tables.SecondsBetweenInterstitials));
        account.Stats.GamesPlayed = gamesPlayed;
        World.Server.Accounts.Save(account);
        return GoHome();
    }

    /// <summary>From home with ads: leaves a game, and waits until the ladder has opened.</summary>
    public Testgame ReachLadder()
    {
        AllowedPopups.Add(Popup.gametolobbyreward);
        SitDown().Leave();
        PassUntil(() => Scenemanager.inLobby && Sees("Climb for more"));
        Pass(.4);
        return this;
    }

    /// <summary>Taps a key that asks for a rewarded ad, and lets the ad end in this way.</summary>
    public void TapForAd(string key, Adoutcome outcome = Adoutcome.paid)
    {
        Sponsornetwork.instance.trouble = outcome == Adoutcome.failed ? Adtrouble.failsToOpen : Adtrouble.none;
        if (!Named(key).First(IsTappable).GetName().EndsWith(Words.of("Starts an ad"), StringComparison.Ordinal))
            throw new InvalidOperationException($"\"{key}\" does not tell a screen reader that it starts an ad.");
        Tap(key);
        if (outcome == Adoutcome.paid)
            WatchAd();
        else if (outcome == Adoutcome.skipped)
            SkipAd();
        else
            PassUntil(() => Sees("Loading Failed, Try Again...!") && !Adstep.isOnScreen);
        Sponsornetwork.instance.trouble = Adtrouble.none;
        Pass(.2);
    }

    /// <summary>Sits through the ad that has been asked for, rewarded or not, and closes it.</summary>
    public void WatchAd()
    {
        PassUntil(() => Adstep.isOnScreen);
        var key = Find<SponsorbreakView>().leaveKey;
        PassUntil(() => key.IsDefault);
        Click(key);
        Frame();
    }

    /// <summary>Leaves the rewarded ad early, and waits until the game has given up on its reward.</summary>
    public void SkipAd()
    {
        PassUntil(() => Adstep.isOnScreen);
        Click(Find<SponsorbreakView>().leaveKey);
        Pass(1.7);
    }
}
