/*
 * Celebrates each waiting level in a panel of its own, one after another. celebrate repeats
 * determineLevelUp, which takes the gift, holds its amounts back from the purse, opens the panel,
 * reveals the number, waits for the claim and then offers the video ladder until the panel closes.
 * Taps steer the waiting routine only through shared state: they set isClaimed, close the panel or
 * start WatchAdForGems beside it. showLevelupPanel must run before anything reads view, because it
 * creates the panel and resets isClaimed, ladder and currentIndex.
 */
namespace Game;

/// <summary>Celebrates a new level. The server has paid its rewards; each video after them pays the next rung of a ladder.</summary>
public sealed class HandleLevelUp : Component
{
    const double secondsPerStep = 1;
    const double secondsBeforeFinalKeys = 2;

    /// <summary>
    /// Null until the first showLevelupPanel, and replaced for each level, so view means another
    /// object after the next level begins.
    /// </summary>
    PanelAnimManager<LevelupView> levelUppanel = null!;
    bool isClaimed;
    List<Rewarditem> ladder = [];
    int currentIndex;

    LevelupView view => levelUppanel.view;

    protected override void Created() => Popups.offer(this, Popup.leveluppanel, celebrate);

    /// <summary>The player is never shown an empty slot.</summary>
    static bool canBeShown(Rewarditem reward) =>
        reward.name == Rewarditem.dice ? state.diceOf(reward.diceId) is not null : reward.kind is not null;

    static void count(Rewarditem reward)
    {
        if (reward.name == Rewarditem.dice)
            connection.CallFireBase($"dice_{state.getdiceNameById(reward.diceId)}rewarded_on_level_up");
        else
            Earnings.count(reward, "_earned_via_level_up", booster: "xpboosters");
    }

    static void GemsAdLoadingSuccess(Rewarditem rung)
    {
        var request = new GameCompleteRewardInfo(rung.name, rung.quantity, sendProfile: true);
        state.claim("collectVideoRewardAfterLevelUp", Json.write(request, Adrecords.Default.GameCompleteRewardInfo));
        purse.credit(rung);
    }

    /// <summary>While one level is celebrated, the next may come.</summary>
    async Task celebrate()
    {
        do
            await determineLevelUp();
        while (state.freeRewards.hasNewLevel);
        // Raised once after the last waiting level, not between two of them.
        Signals.naturalPause.Raise(("usual", "level_up"));
    }

    async Task determineLevelUp()
    {
        var gift = state.freeRewards.takeLevelGift();
        var held = purse.holdBack(gift);
        showLevelupPanel();
        connection.CallFireBase($"level_{state.users.number}_reached");
        await Seconds(secondsPerStep);
        showNumber();
        await Seconds(secondsPerStep);
        // The filter decides only which tiles are shown and counted; the whole gift is held back.
        bool hasRewards = await showReward(gift.FindAll(canBeShown), held);

        view.afterClaim.IsVisible = true;
        view.freeGemsAdBtn.IsVisible = ladder.Count > 0;
        view.showExtra(ladder.FirstOrDefault(), ladder.Count);
        view.showFinalKeys(false);
        _ = view.freeGemsAdBtn.Pop();
        // A level without rewards, or a VIP or paying user, gets the closing keys at once; others
        // wait up to 2 seconds.
        await Until(() => !hasRewards || Adshandler.isVipOrPayingUser(), secondsBeforeFinalKeys);
        view.showFinalKeys(true);
        // Returning sooner would let celebrate open the next panel, or end the routine, while this
        // one is still in use.
        await Until(() => !levelUppanel.isOpen);
    }

    /// <summary>Each level has a stage of its own, and its ladder begins at the first rung.</summary>
    void showLevelupPanel()
    {
        // A claim left over from the level before would skip the wait in showReward.
        isClaimed = false;
        ladder = state.freeRewards.LevelUpAdsReward;
        currentIndex = 0;
        levelUppanel = new(this, Level.Tray, build) { onDismiss = onEscape };
        // Registered before opening, so the panel also closes if the routine is stopped midway.
        Routine.AtEnd(levelUppanel.close);
        levelUppanel.open();
        connection.CallFireBase("level_up_panel_displayed");
        Sounds.sounds.playlevelUpSound();
        Run(() => view.land(this));
    }

    LevelupView build()
    {
        var made = new LevelupView();
        made.levelUpText.Text = $"{state.users.number}";
        made.levelUpText.sayName("Level {0}", state.users.number);
        made.levelupUserImage.showPlayer(state.users.serverspecificId, state.userImageURLTxt, state.users.hasMembership);
        made.claimKey.onTap(() => isClaimed = true);
        made.freeGemsAdBtn.onTap(() => Run(WatchAdForGems));
        made.shareButton.onTap(() => SocialSharing.shareGameScreenShoot(made.afterClaim));
        made.claimAdBtn.onTap(hideLevelupPanel);
        return made;
    }

    void onEscape()
    {
        // Dismissing counts as a claim while the rewards are on offer. It closes the panel only
        // when the close key could be pressed too.
        isClaimed |= view.collectRewardPanel.IsVisible;
        if (view.closelevelupButton is { IsEffectivelyVisible: true, IsEnabled: true })
            hideLevelupPanel();
    }

    void hideLevelupPanel() => levelUppanel.close();

    void showNumber()
    {
        view.levelUpText.IsVisible = true;
        _ = view.levelUpText.Pop();
        Sounds.sounds.playEmojiSound();
    }

    /// <summary>Over when the rewards are claimed. False if the level has none.</summary>
    async Task<bool> showReward(List<Rewarditem> rewards, Heldback underWay)
    {
        if (rewards.Count == 0)
            return false;

        papulateLevelUpReward(rewards);
        await Until(() => isClaimed);
        claimLevelUpReward(underWay);
        return true;
    }

    void papulateLevelUpReward(List<Rewarditem> rewards)
    {
        const double widestSlot = 160;
        const int mostInRow = 4;
        view.rewards.Children.AddRange(rewards.Select(reward => PrizeTile.Of(reward.asPrize()!)));
        Rewarditem.readOut(rewards);
        // Four rewards make one row at most 640 wide; five make two rows, at most 800 wide.
        view.rewards.Rows = rewards.Count > mostInRow ? 2 : 1;
        view.rewards.MaxWidth = rewards.Count * widestSlot;
        view.collectRewardPanel.IsVisible = true;
        rewards.ForEach(count);
        Run(() => this.popInTurn(view.rewards.Children));
    }

    void claimLevelUpReward(Heldback underWay)
    {
        // The flight runs beside the routine, so the ladder appears without waiting for it.
        Run(() => underWay.flyFrom(view.rewards));
        view.collectRewardPanel.IsVisible = false;
    }

    async Task WatchAdForGems()
    {
        if (ladder.ElementAtOrDefault(currentIndex) is not { } rung)
            return;

        // Kept because view may belong to the next level's panel by the time the video ends.
        var stage = view;
        connection.CallFireBase("extra_gems_ad_LU");
        bool isPaid = await Adstep.watch(
            this, AdName.LevelUpFreeGems, () => GemsAdLoadingSuccess(rung),
            stage.freeGemsAdBtn, stage.closelevelupButton, stage.claimAdBtn, stage.shareButton);
        stage.claimAdBtn.IsVisible = true;
        // currentIndex stays where it is, so the next tap tries the same rung again.
        if (!isPaid)
            return;

        currentIndex++;
        // With three rungs, the first payment leaves index 1 and 2 videos; the third leaves index
        // 3, which gives null and 0.
        stage.showExtra(ladder.ElementAtOrDefault(currentIndex), ladder.Count - currentIndex);
        // The rung was credited in GemsAdLoadingSuccess; it is held back here so that the purse
        // fills as the picture lands.
        await purse.holdBack([rung]).flyFrom(stage.extraPicture);
    }
}
