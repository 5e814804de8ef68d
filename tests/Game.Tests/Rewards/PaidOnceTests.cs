/*
 * Checks that a gift with an ad is booked exactly once and in the right amount, however the ad
 * ends and whatever happens to the claim. Gifts says how to reach each one and what it pays, and
 * Cases crosses them with outcomes and troubles. A case runs Reach, EndAd with Disturb inside it,
 * then Recover, and only then reads the ledger. Disturb and Recover are a pair: what one does to
 * the wire the other has to get over, so a new Trouble concerns both. The remaining tests deal
 * with late or lost answers.
 */
using Server;

namespace Game.Tests;

/// <summary>Every gift that a video pays for, with each end of its ad, on a wire that loses and doubles its claim.</summary>
public sealed partial class PaidOnceTests
{
    const string Watch = "Watch";

    /// <summary>
    /// Reach has to end with AdKey on screen, because EndAd taps it without waiting. Claim names
    /// the message that Disturb interferes with, and Reason selects the ledger rows that are
    /// summed. An amount that is left out is 0: without the ad, nothing is booked in coins under
    /// that reason.
    /// </summary>
    static readonly Dictionary<AdName, Gift> Gifts = new()
    {
        [AdName.FirstLogin] = new("sendDoubleSignupReward", Reasons.SignUpDouble, "Double", "Collect", game => game.SignUp())
        {
            WithAd = 25_000,
        },
        [AdName.DoubleDailyReward] = new("collectDailyReward", Reasons.DailyGift, "Double", "OK", game =>
            game.GoHome().ComeBack(days: 1, Popup.dailyrewardpanel).TapWhenThere("Open the gift").Await("OK"))
        {
            Plain = 500,
            WithAd = 1_000,
        },
        [AdName.Welcomebackreward] = new("collectWelcomeBackReward", Reasons.WelcomeBack, "Double", "Claim", game =>
        {
            // This first video earns the gift of 500 itself. The ad that the test then ends is a
            // second one, which doubles it to 1,000.
            game.GoHome().ComeBack(days: 1, Popup.welcomebackreward).Await("No thanks").TapForAd(Watch);
            game.Await("Claim");
        })
        {
            Plain = 500,
            WithAd = 1_000,
        },
        [AdName.DoubleRewardMagicPic] = new("chooseMagicPic", Reasons.MagicPick, "Double", "Collect", game =>
        {
            game.GoHome().Own(Server.Reward.Coins(0));
            // Deals a single card of 600 coins, so that the amounts below are fixed.
            game.World.Wire.Edit("magicPicOpened", deal => deal["magicPic"] = Server.Json.List([Card(600)]));
            game.PickCard();
        })
        {
            Plain = 600,
            WithAd = 1_200,
        },
        [AdName.DailyAdsReaward] = new("collectVideoReward", Reasons.DailyVideo, Watch, "Back", game =>
            game.GoHome().TapEach("Free Rewards"))
        {
            WithAd = 300,
        },
        [AdName.LevelUpFreeGems] = new("collectVideoRewardAfterLevelUp", Reasons.LevelExtra, "Extra reward", "Close", game =>
            game.GoHome().ReachLevel(1).TapWhenThere("Claim").Await("Share").TapForAd("Extra reward"))
        {
            WithAd = 500,
        },
        [AdName.Extrarewardsbacktolobby] = new("collectVideoRewardAfterGameEnd", Reasons.AdAfterGame, "Double", "Claim", game =>
        {
            // The first video brings 250 after the game; the ad under test raises that to 500.
            game.GoHome().GiveUpGame().TapForAd(Watch);
            game.Await("Claim");
        })
        {
            Plain = 250,
            WithAd = 500,
        },
    };

    /// <summary>
    /// What happens to the claim on its way.
    /// </summary>
    public enum Trouble
    {
        None,
        /// <summary>
        /// The claim arrives twice, and the second copy must pay nothing.
        /// </summary>
        Doubled,
        /// <summary>
        /// The line breaks at the claim, so the client has to send it again.
        /// </summary>
        CutBeforeArrival,
        /// <summary>
        /// The server gets the claim, but the client hears nothing of it and repeats a claim that
        /// has already been paid.
        /// </summary>
        CutBeforeAnswer,
        /// <summary>
        /// The claim can't leave before the client is killed, so it has to outlive the process.
        /// </summary>
        KilledOffline,
    }

    /// <summary>
    /// A paid ad meets all five troubles, a skipped one only None, and any other outcome only
    /// CutBeforeAnswer. With paid, skipped and failed that is 5 + 1 + 1 = 7 cases a gift.
    /// </summary>
    public static IEnumerable<TheoryDataRow<AdName, Adoutcome, Trouble>> Cases =>
        from purpose in Gifts.Keys
        from outcome in Enum.GetValues<Adoutcome>()
        from trouble in Enum.GetValues<Trouble>()
        where outcome == Adoutcome.paid || trouble == (outcome == Adoutcome.skipped ? Trouble.None : Trouble.CutBeforeAnswer)
        select new TheoryDataRow<AdName, Adoutcome, Trouble>(purpose, outcome, trouble);

    [AvaloniaTheory]
    [MemberData(nameof(Cases))]
    public void A_gift_is_paid_once_and_the_purse_ends_equal_to_the_ledger(AdName purpose, Adoutcome outcome, Trouble trouble)
    {
        var gift = Gifts[purpose];
        using var game = new Testgame();
        gift.Reach(game);

        // Disturb is handed over as an action, since the right moment for it depends on the
        // outcome.
        EndAd(game, gift.AdKey, outcome, () => Disturb(game, gift.Claim, trouble));
        // Without a paid ad the player still has to take the plain gift by the other key.
        if (outcome != Adoutcome.paid)
            game.TapWhenThere(gift.OtherKey);
        Recover(game, trouble);

        // Only coins count. The extra reward that Reach has already taken for LevelUpFreeGems adds
        // none, so Plain stays 0 there.
        long paid = game.World.Server.Ledger.Sum(game.Account, Rewarditem.coins, gift.Reason);
        Assert.Equal(outcome == Adoutcome.paid ? gift.WithAd : gift.Plain, paid);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory]
    [InlineData(Adoutcome.paid, Trouble.None)]
    [InlineData(Adoutcome.paid, Trouble.Doubled)]
    [InlineData(Adoutcome.paid, Trouble.CutBeforeAnswer)]
    [InlineData(Adoutcome.paid, Trouble.KilledOffline)]
    [InlineData(Adoutcome.skipped, Trouble.None)]
    [InlineData(Adoutcome.failed, Trouble.None)]
    public void A_chest_pays_what_it_has_shown_and_twice_that_for_a_video(Adoutcome outcome, Trouble trouble)
    {
        using var game = Testgame.AtHome().OpenChest();
        // The content is read from the server's message and not assumed; items without coins count
        // as 0.
        long shown = game.World.Wire.Sent("chestOpened").Single()["chest"].Items.Sum(item => item["coins"].Long ?? 0);
        Assert.True(game.Sees(Matchmaking.getBetAmuntInKM(shown)));

        EndAd(game, "Double", outcome, () => Disturb(game, "sendDoubleChestBox", trouble));
        if (outcome != Adoutcome.paid)
            game.TapWhenThere("Collect");
        Recover(game, trouble);

        // The chest and its doubling share one reason, so the sum is twice what was shown and not
        // just the second half.
        Assert.Equal(outcome == Adoutcome.paid ? 2 * shown : shown, game.World.Server.Ledger.Sum(game.Account, "coins", Reasons.Chest));
        Assert.Equal((0, 0), (game.Account.Chests, Wallet.chests));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_late_profile_or_a_dead_line_takes_no_gift_out_of_the_purse(bool isLineDead)
    {
        using var game = Testgame.AtHome().ComeBack(days: 1, Popup.dailyrewardpanel);
        game.TapWhenThere("Close").OpenShop(Shopsection.coins);
        var wire = game.World.Wire;
        wire.IsBlackHole = isLineDead;
        // The profile comes 8 seconds late, after the gifts have been taken, and may carry a
        // balance without them.
        wire.Delay("profileSent", 8, times: 1);
        game.TapForAd("Free");
        game.TapEach("Rewards", "Daily gifts", "Day 1", "OK");
        game.Pass(3);
        // A black hole loses messages while the line seems to stand. The cut makes the client
        // connect anew.
        if (isLineDead)
        {
            wire.IsBlackHole = false;
            wire.Cut();
        }

        game.Pass(20);

        Assert.Equal(500, game.World.Server.Ledger.Sum(game.Account, Rewarditem.coins, Reasons.DailyGift));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void The_profile_that_one_gift_brings_takes_no_later_gift_out_of_the_purse()
    {
        using var game = new Testgame();
        game.GoHome().GiveUpGame();
        // No message is named, so the delay isn't tied to a single one. What the first gift brings
        // arrives when the second has already been taken.
        game.World.Wire.Delay(null, 14, Way.ToClient);
        game.TapForAd(Watch);
        game.Await("Claim").TapForAd("Double");

        // The highest balance so far: the purse may rise or stand still but not fall, not even for
        // a second. 30 seconds outlast two delays of 14 in a row.
        long most = 0;
        for (int second = 0; second < 30; second++)
        {
            game.Pass(1);
            Assert.True(Wallet.coins >= most, $"{most - Wallet.coins} coins are gone after {second} s.");
            most = Wallet.coins;
        }

        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_list_or_a_count_that_was_lost_with_its_line_is_there_again_after_it()
    {
        using var game = new Testgame();
        // Both lists are lost as they are sent after the start, so the client can have them only
        // by getting them again.
        game.World.Wire.CutAt("videoRewardSent");
        game.World.Wire.CutAt("abTestingRewardSent");
        game.GoHomeWithAds().Pass(12);
        Assert.Equal(Tables.DailyVideos.Count, RewardedAdsManager.rewardedAdsManager.videosLeft);
        Assert.Equal(Tables.WheelPrizes.Count, State.ads.abtestrewardsgameend.variantA.Count);

        game.TapEach("Dice", "Melon");
        foreach (string count in new[] { "1/3", "2/3" })
        {
            // Set anew for each video, so that each new count is lost with its line.
            game.World.Wire.CutAt("watchAdsForAssetSent");
            game.TapForAd(Watch);
            game.Pass(12);
            Assert.True(game.Sees(count), count);
        }

        // The third of three videos completes the count, so "Select" has to appear in its place.
        game.World.Wire.CutAt("watchAdsForAssetSent");
        game.TapForAd(Watch);
        game.Pass(12);
        Assert.True(game.CanTap("Select"));
    }

    static System.Text.Json.Nodes.JsonObject Card(int coins) => new() { ["coins"] = coins };

    static void EndAd(Testgame game, string key, Adoutcome outcome, Action disturb)
    {
        if (outcome == Adoutcome.paid)
        {
            game.Tap(key);
            // The trouble starts only when the ad is up, so that it meets the claim at the end and
            // not the opening of the ad.
            game.PassUntil(() => Adstep.isOnScreen);
            disturb();
            game.WatchAd();
            return;
        }

        // Here the trouble is set before the tap, as an ad that fails never comes on screen to be
        // waited for.
        disturb();
        Sponsornetwork.instance.trouble = outcome == Adoutcome.failed ? Adtrouble.failsToOpen : Adtrouble.none;
        game.Tap(key);
        // A failed ad has nothing to skip.
        if (outcome == Adoutcome.skipped)
            game.SkipAd();
        game.Pass(1);
    }

    static void Disturb(Testgame game, string claim, Trouble trouble)
    {
        var wire = game.World.Wire;
        if (trouble == Trouble.Doubled)
            wire.Double(claim);
        if (trouble == Trouble.CutBeforeArrival)
            wire.CutAt(claim);
        if (trouble == Trouble.KilledOffline)
            wire.IsOffline = true;
        if (trouble != Trouble.CutBeforeAnswer)
            return;

        // Both signs of success are lost, the receipt and the answer, but just once: the repeated
        // claim gets its reply.
        wire.SwallowAcks(claim, times: 1);
        wire.Drop("videoRewardCollected", times: 1);
    }

    static void Recover(Testgame game, Trouble trouble)
    {
        // Gives the claim time to reach the server before the line is cut.
        game.Pass(1);
        if (trouble == Trouble.CutBeforeAnswer)
            game.World.Wire.Cut();
        if (trouble == Trouble.KilledOffline)
        {
            // The order matters: the client dies while still offline, so the claim can't slip out
            // early, and the line returns only after the restart.
            game.Kill();
            game.World.Restart();
            game.World.Wire.IsOffline = false;
            // Popups that Reach has allowed are no longer expected after the restart.
            game.AllowedPopups.Clear();
            game.GoHome();
        }

        // Leaves time to reconnect, repeat the claim and settle the purse.
        game.Pass(12);
    }

    /// <param name="Reach">Leads to the two keys.</param>
    sealed record Gift(string Claim, string Reason, string AdKey, string OtherKey, Action<Testgame> Reach)
    {
        /// <summary>The coins in the ledger if the ad pays nothing.</summary>
        public long Plain { get; init; }

        /// <summary>
        /// The whole sum if the ad pays, with Plain included: 500 and another 500 are 1,000.
        /// </summary>
        public long WithAd { get; init; }
    }
}

static class Purses
{
    /// <summary>
    /// Compares the purse with the ledger, then the two totals on the home view in their shortened
    /// form. It needs a launched client, as Main.main_ must be set, and enough time passed for late
    /// answers to be in.
    /// </summary>
    public static void ExpectPurseOfLedger(this Testgame game)
    {
        var home = Main.main_!.view;
        game.AssertPurseIsLedger();
        Assert.Equal(Matchmaking.getBetAmuntInKM(game.Owns(Rewarditem.coins)), home.totalCoins.Text);
        Assert.Equal(Matchmaking.getBetAmuntInKM(game.Owns(Rewarditem.diamonds)), home.totalDiamonds.Text);
    }
}
