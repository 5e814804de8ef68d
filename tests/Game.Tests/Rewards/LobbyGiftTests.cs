/*
 * Plays the lobby's gifts (magic pick, chests, free videos, level rewards, the offer to win coins
 * back) through a running client and a server that the test can look into. A test opens a
 * Testgame, bends the wire or the state, taps keys by their visible names and lets game time pass.
 * Faults on the wire have to be set before the tap whose message they should hit. Most of the
 * tests end by comparing the purse with the server's ledger, which is the authority on what was
 * paid.
 */
using Avalonia.Input;
using Server;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class LobbyGiftTests
{
    /// <summary>
    /// Seconds are dropped, not rounded: 59 gives 0 minutes and 150 gives 2. 7500 is 2 × 3600 + 5 ×
    /// 60, hence "2 H: 5 m". The space after "Hours" is part of the expected text.
    /// </summary>
    [Theory]
    [InlineData(59, "0 minutes")]
    [InlineData(60, "1 minute")]
    [InlineData(150, "2 minutes")]
    [InlineData(3600, "1 Hours ")]
    [InlineData(3660, "1 Hours ")]
    [InlineData(7500, "2 H: 5 m")]
    public void The_wait_for_the_next_magic_pick_counts_whole_minutes(int seconds, string text) =>
        Assert.Equal(text, Rewardsui.calculateTime(seconds));

    [AvaloniaFact]
    public void A_card_can_be_picked_after_eight_seconds_pays_what_it_shows_and_locks_the_key_until_the_wait_is_over()
    {
        using var game = Testgame.AtHome();
        // Shortens the wait that the answer to the pick announces, so that the end of the lock can
        // be seen within the test.
        game.World.Wire.Edit("magicPicChosen", answer => answer["nextMagicPicTime"] = 20);
        game.Tap("Magic pick");
        // PassUntil returns the seconds that went by; the range around 8 leaves room for the steps
        // in which time advances.
        Assert.InRange(game.PassUntil(() => game.CanTap("Card 4")), 7.9, 8.3);
        Assert.False(State.userHaveXpBooster);
        // "Card 4" is index 3 of the deal. Single makes the test fail if a card holds more than
        // one kind of gift.
        var (kind, amount) = game.World.Wire.Sent("magicPicOpened").Single()["magicPic"][3].Members.Single();

        game.TapWhenThere("Card 4").TapWhenThere("Collect").Pass(3);

        // The newest row of the account must match the card in kind and amount.
        Assert.Equal(new(kind, amount.Long!.Value), game.World.Server.Ledger.RowsOf(game.Account)[^1].Change);
        Assert.False(game.CanTap("Magic pick"));
        // Pass(3) has used up part of the 20 seconds, so 18 more are enough.
        game.PassUntil(() => game.CanTap("Magic pick"), atMost: 18);
        game.TapEach("Magic pick");
        // The edit shortened the wait in the answer alone: the key opens by it, yet the pick is
        // still refused. The message then goes away without a tap.
        Assert.True(game.Sees("The cards are not ready"));
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 2);
    }

    [AvaloniaTheory]
    [InlineData("openMegicPic")]
    [InlineData("magicPicOpened")]
    public void Cards_that_were_asked_for_as_the_line_broke_are_dealt_all_the_same(string lost)
    {
        using var game = Testgame.AtHome();
        // One case breaks the line at the request for the cards, the other at the answer. "Magic
        // pick" is tapped only once, so the client has to recover the deal by itself.
        game.World.Wire.CutAt(lost);
        game.Tap("Magic pick");

        game.TapWhenThere("Card 1").TapWhenThere("Collect").Pass(3);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_chest_that_is_closed_just_as_its_answer_comes_still_fills_the_purse()
    {
        using var game = Testgame.AtHome().Own(Server.Reward.Chests(1));

        // Tap does not wait as TapWhenThere does, so the chest is closed while its answer is still
        // due; the pass after it lets the answer arrive.
        game.TapWhenThere("Open").TapWhenThere("Tap To Open Chest").Tap("Close");
        game.Pass(3);

        Assert.Equal(0, game.Account.Chests);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_chest_that_is_refused_or_never_answered_shows_no_old_prize_and_can_be_closed(bool isRefused)
    {
        // The first chest leaves a prize behind in the view, which the second must not show.
        using var game = Testgame.AtHome().OpenChest().TapWhenThere("Collect");
        game.Pass(2);
        // Refused: only the client's count says that there is a chest, and the server has none.
        // Unanswered: the server does own one and opens it, but its answer is lost.
        if (isRefused)
            Wallet.chests = 1;
        else
            game.Own(Server.Reward.Chests(1)).World.Wire.Drop("chestOpened");

        game.TapWhenThere("Open").TapWhenThere("Tap To Open Chest").Await(isRefused ? "Cannot Open Chest" : "The chest was opened");

        // A refused chest stays on screen and needs "Close". One whose answer was lost counts as
        // opened and can't be tapped again.
        Assert.Equal(isRefused, game.CanTap("Tap To Open Chest"));
        if (isRefused)
            game.TapEach("Close");
        Assert.Equal(0, Wallet.chests);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_chest_whose_answer_is_slow_shows_what_is_in_it_and_the_next_one_too()
    {
        using var game = Testgame.AtHome().Own(Server.Reward.Chests(2));
        // Only the first answer is slow, so the second round shows whether the delay left anything
        // wrong for the next chest.
        game.World.Wire.Delay("chestOpened", 9, times: 1);
        for (int chest = 0; chest < 2; chest++)
        {
            game.TapWhenThere("Open").TapWhenThere("Tap To Open Chest");
            game.TapWhenThere("Tap Again To Open Chest").TapWhenThere("Tap Again To Open Chest").TapWhenThere("Collect").Pass(3);
        }

        Assert.Equal((0, 0), (game.Account.Chests, Wallet.chests));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void The_videos_are_paid_in_order_also_by_a_slow_server_and_after_midnight_there_are_new_ones()
    {
        using var game = Testgame.AtHome();
        // One answer comes 10 seconds late and one claim is lost; neither may change the order or
        // the number of payments.
        game.World.Wire.Delay("videoRewardCollected", 10, times: 1);
        game.World.Wire.Drop("collectVideoReward", times: 1);
        game.TapEach("Free Rewards");
        // Counts down to the videos that must be left after each ad, ending at 0, and waits for
        // that number before the next one.
        for (int left = Tables.DailyVideos.Count - 1; left >= 0; left--)
        {
            game.TapForAd("Watch");
            game.PassUntil(() => RewardedAdsManager.rewardedAdsManager.videosLeft == left);
            game.Pass(2);
        }

        var paid = game.World.Server.Ledger.RowsOf(game.Account).Where(row => row.Reason == Reasons.DailyVideo);
        Assert.Equal(Tables.DailyVideos, paid.Select(row => row.Change));
        game.ExpectPurseOfLedger();
        game.TapEach("Back", "Home", "Free Rewards");
        Assert.True(game.Sees("No Free Reward Available"));

        // Five hours are 18,000 seconds: 300 frames of 60 seconds instead of 360,000 of .05. The
        // fine step is set again before the client's reaction is awaited.
        game.FrameSeconds = 60;
        game.Sleep(5 * 3600);
        game.FrameSeconds = .05;
        game.PassUntil(() => RewardedAdsManager.rewardedAdsManager.videosLeft == Tables.DailyVideos.Count);
    }

    [AvaloniaFact]
    public void The_page_of_videos_outlasts_a_reconnect_and_keeps_popups_back()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.leveluppanel);
        game.TapEach("Free Rewards");
        game.World.Wire.Cut();
        game.Pass(5);
        // Gives enough experience for a level while the page is open. "Watch" can still be tapped,
        // so neither the reconnect nor the popup has taken the page away; the popup comes after
        // "Back".
        game.Own(Server.Reward.Xp(Levels.FirstXp(1))).Pass(3);
        Assert.True(game.CanTap("Watch"));

        game.TapWhenThere("Back").Await("Level up!");
    }

    [AvaloniaFact]
    public void Each_level_offers_the_whole_ladder_and_no_rung_beyond_it()
    {
        using var game = Testgame.AtHome();
        foreach (int level in new[] { 1, 2 })
        {
            game.ReachLevel(level).TapWhenThere("Claim").Await("Share");
            // One ad for each rung. After the last the key must be gone, and the next level starts
            // the ladder afresh.
            foreach (var _ in Tables.LevelExtras)
                game.TapForAd("Extra reward");
            Assert.False(game.CanTap("Extra reward"));
            game.TapWhenThere("GOT IT").Pass(2);
        }

        // The diamonds on the ladder add up to 8 for a level, so two levels give 16.
        Assert.Equal(2 * 8, game.World.Server.Ledger.Sum(game.Account, Rewarditem.diamonds, Reasons.LevelExtra));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_pays_the_price_of_the_dice_that_the_player_has_bought(bool passesLevel)
    {
        using var game = Testgame.AtHome();
        game.TapEach("Dice", "Ruby, locked", "Purchase", "Buy", "Close", "Home");
        // After a restart the client has to learn anew that the dice are owned.
        game.Kill();
        game.GoHome().ReachLevel(passesLevel ? 6 : 5);

        Assert.False(game.Sees("Ruby"));
        // Each level pays 250 times its number, and the owned dice turn into 20,000 coins. Level 5
        // gives 250 × 15 + 20,000 = 23,750; going on to 6 gives 250 × 21 + 20,000 = 25,250.
        int coins = 250 * (passesLevel ? 1 + 2 + 3 + 4 + 5 + 6 : 1 + 2 + 3 + 4 + 5) + 20_000;
        Assert.True(game.Sees(Matchmaking.getBetAmuntInKM(coins)));
        // The purse must not show the reward before it is claimed.
        Assert.Equal(5_000, Shared.purse.shown(Rewarditem.coins));
        game.TapWhenThere("Claim").TapWhenThere("Close").Pass(2);
        Assert.Equal(5_000 + coins, game.Account.Coins);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory]
    [InlineData("[]", 0)]
    [InlineData("""[{"name":"dice","quantity":1,"diceId":"unknown"}]""", 0)]
    [InlineData("""[{"name":"coins"},{"name":"diamonds"},{"name":"xpBoosters"},{"name":"videoCredits"},{"name":"nuzoPoints"}]""", 5)]
    public void A_level_with_any_list_of_rewards_can_be_closed(string rewards, int slots)
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.leveluppanel);
        // With three dollar signs only triple braces insert a value; the single ones are part of
        // the JSON. Unknown dice get no slot, while a known name without a quantity does.
        game.Hear("profileSent", $$$"""{"stats":{"level":{"number":3}},"levelUpReward":{{{rewards}}}}""").Pass(4);

        Assert.Equal(slots, game.Find<LevelupView>().rewards.Children.Count);
        if (slots > 0)
            game.Press(PhysicalKey.Escape);
        game.TapWhenThere("Close").Await("2 Players");
    }

    [AvaloniaTheory]
    [InlineData(10_000, false, true)]
    [InlineData(10_001, false, false)]
    [InlineData(0, true, false)]
    public void Only_a_player_who_has_won_little_and_pays_nothing_is_offered_to_win_it_back(int won, bool hasPaid, bool isOffered)
    {
        using var game = Testgame.AtHome();
        // Written straight into the state in place of a lost game; loading the lobby is what
        // evaluates it. The limit of 10,000 is inclusive.
        State.lastGame.isGameLost = true;
        State.lastGame.howMuchWinnin = won;
        State.firstInAppPurchaseStatus = hasPaid;

        Scenemanager.load(Scene.lobby);
        game.Pass(1);

        // Asks the queue and not the screen, so it doesn't matter which popup is in front.
        Assert.Equal(isOffered, State.checkPanelExisInPanelQueue(Popup.chancetorecovercoins));
    }

    [AvaloniaFact]
    public void Who_leaves_a_waiting_room_has_lost_nothing_to_win_back()
    {
        using var game = Testgame.AtHome().Host();
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);
        game.Pass(1);

        Assert.False(State.checkPanelExisInPanelQueue(Popup.chancetorecovercoins));
    }

    [AvaloniaFact]
    public void The_lesson_comes_once_and_then_the_hand_once_a_day()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.UnionWith([Popup.watchadstoearnrewards, Popup.freerewardindicatorafter24hours]);
        game.SitDown().Leave();
        game.TapWhenThere("GOT IT").Pass(1);

        game.SitDown().Leave();
        game.Await("Free Video Credit").Await("Free Rewards").SitDown().Leave();
        // On the third return nothing may cover the lobby any more, so its keys are free at once.
        game.Await("2 Players").Pass(2);

        Assert.True(game.CanTap("Free Rewards"));
    }
}
