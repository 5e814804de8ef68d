/*
 * Checks which claims and purchases the client repeats after a lost line or a killed program,
 * depending on the server's rules. Tests set HasPlainServer, lose an event or only its
 * acknowledgement, and then bring the game home again. They count what the server received and
 * compare the purse with the ledger. Two theories also run with HasPlainServer off, where a claim
 * that may already have been paid is allowed to go again.
 */
namespace Game.Tests;

/// <summary>With a server that has none of this project's own additions.</summary>
public class PlainServerTests
{
    /// <summary>
    /// A stored claim with name, data and id only; nothing in it tells whether it may be sent
    /// twice.
    /// </summary>
    const string OldClaim = """[{"eventName":"collectPrize","data":"{}","id":123456789}]""";

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_claim_goes_out_once_also_if_its_answer_dies_with_the_line_or_the_program(bool isKilled)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var wire = game.World.Wire;
        // The server gets the claim but the client never learns of it, so a single arrival proves
        // that the client did not repeat it.
        wire.SwallowAcks("collectVideoRewardInShop");
        game.OpenShop(Shopsection.coins).TapForAd("Free");
        game.Pass(1);

        wire.Cut();
        if (isKilled)
            game.Kill();
        game.GoHome().Pass(10);

        Assert.Single(wire.Received("collectVideoRewardInShop"));
        game.ExpectPurseOfLedger();
    }

    /// <summary>Sent again, it could be paid twice there.</summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_is_told_if_the_bonus_of_an_ad_was_lost_with_the_line(bool hasArrived)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var wire = game.World.Wire;
        // Both cases look alike to the client at first, since no acknowledgement comes. In one the
        // server has the event, in the other the line is cut at that very event.
        if (hasArrived)
            wire.SwallowAcks("collectVideoRewardInShop");
        else
            wire.CutAt("collectVideoRewardInShop");
        game.OpenShop(Shopsection.coins).TapForAd("Free");
        wire.Cut();

        bool isTold = false;
        // Looks once a second, so the message is caught even if it is gone again before the ten
        // seconds are over.
        for (int second = 0; second < 10; second++)
        {
            game.Pass(1);
            isTold |= game.Sees("What you collected last did not reach the server.");
        }

        Assert.Equal(!hasArrived, isTold);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void What_never_went_out_still_does()
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        // The line is down before the claim is made, so it cannot have left. After the kill, only
        // what was stored on the device can bring it to the server.
        game.World.Wire.IsOffline = true;
        game.Pass(1);
        State.claim("collectPrize");
        game.Kill();
        game.World.Wire.Mend();
        game.GoHome().Pass(5);

        Assert.Single(game.World.Wire.Received("collectPrize"));
    }

    [AvaloniaFact]
    public void What_pays_nothing_goes_again_after_a_lost_line()
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var omar = game.Buddy("Omar").Account;
        game.World.Wire.CutAt("removeGameBuddy");
        game.TapEach("Social", "Game buddies", "Remove Omar", "Yes");
        game.Pass(3);

        // Judged from the server's list for Omar, because the client's own list could be right
        // although the removal never arrived.
        Assert.Empty(game.World.Server.Feature<Server.Buddies>().Of(omar));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dice_is_paid_once_and_the_player_is_told_if_its_purchase_was_lost_with_the_line(bool hasArrived)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var wire = game.World.Wire;
        if (hasArrived)
            wire.SwallowAcks("purchaseDice");
        else
            wire.CutAt("purchaseDice");
        game.TapEach("Dice", "Wood, locked", "Purchase", "Buy");
        wire.Cut();

        bool isTold = false;
        for (int second = 0; second < 10; second++)
        {
            game.Pass(1);
            isTold |= game.Sees("The dice was not bought");
        }

        // With the event lost, the player is told and the dice cannot be selected; with only the
        // acknowledgement lost, it is the other way round.
        Assert.Equal((!hasArrived, hasArrived), (isTold, game.CanTap("Select")));
        Assert.Equal(hasArrived ? 1 : 0, wire.Received("purchaseDice").Count);
        game.ExpectPurseOfLedger();
    }

    /// <summary>
    /// Yesterday's claim was made offline and may have to be given up. Where claims may be
    /// repeated, both days' claims arrive, which makes 2; on the plain server just 1 does.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void The_gift_of_a_day_never_takes_that_of_the_next(bool isPlain, int claims)
    {
        using var game = new Testgame { HasPlainServer = isPlain }.GoHome();
        game.ComeBack(days: 1, Popup.dailyrewardpanel).TapWhenThere("Open the gift").Await("OK");
        game.World.Wire.IsOffline = true;
        game.TapWhenThere("OK");
        game.Pass(1);
        game.Kill();
        // The clock moves on while the program is closed, so the next launch meets yesterday's
        // unsent claim and today's gift together.
        game.Time.Advance(TimeSpan.FromDays(1));
        game.World.Wire.Mend();

        game.GoHome().TapWhenThere("Open the gift").TapWhenThere("OK").Pass(5);

        Assert.Equal(claims, game.World.Wire.Received("collectDailyReward").Count);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_claim_in_an_older_file_waits_until_the_rules_tell_whether_it_may_come_twice(bool isPlain, int times)
    {
        using var game = new Testgame { HasPlainServer = isPlain }.GoHome();
        // The key contains the user id, so it is built while the player is still signed in.
        string key = "claims" + Connection.getuserId();
        game.Kill();
        var wire = game.World.Wire;
        // Without the first rulesSent the client does not know what kind of server it has. For
        // those 4 seconds it must neither send the stored claim nor rewrite the file.
        wire.Drop("rulesSent", times: 1);

        game.Launch(preferences => preferences.SetText(key, OldClaim)).Pass(4);
        Assert.Empty(wire.Received("collectPrize"));
        Assert.Equal(OldClaim, Device.Preferences.GetText(key));

        game.GoHome().Pass(10);
        // Once the rules are in, the claim is sent (1) or discarded (0), and the old key goes in
        // both cases.
        Assert.Equal(times, wire.Received("collectPrize").Count);
        Assert.False(Device.Preferences.Has(key));
    }
}
