/*
 * Shows and runs the free video of the gems and coins sections. SetIAPStore and Update in the
 * class's main part call enableOrDisableAdsButton to refresh the row, and a tap on its key runs
 * watchAdsForFreeReward, which refreshes it again after a finished video.
 */
using Avalonia.Automation;

namespace Game;

// The row that gives coins or gems for a video.
public sealed partial class StoreUiManager
{
    Countdown videoRowIsFresh;

    Freevideo? videoOnRow => selectedShopCategoryIndex switch
    {
        Shopsection.gems => state.storeRules.gemsVideo,
        Shopsection.coins => state.storeRules.coinsVideo,
        _ => null,
    };

    void enableOrDisableAdsButton()
    {
        // Restarted before the early return; otherwise Update would come here in each frame while
        // a section has no video.
        videoRowIsFresh = Countdown.Of(1);
        view.Rvcontainer.IsVisible = videoOnRow is { isOffered: true };
        if (videoOnRow is not { isOffered: true } video)
            return;

        // Comes before left is read, so that the row shows the count of the renewed window.
        video.renewIfOver();
        bool givesCoins = video.reward.name == Rewarditem.coins;
        view.rewardQuantity.Text = Words.of(givesCoins ? "Watch and get {0} coins" : "Watch and get {0} gems", video.reward.quantity);
        view.timeRemaning.Text = video.left > 0 ? Words.of("Videos left: {0}", video.left) : video.getRemaningTime();
        view.rewardedAdsButton.IsVisible = video.left > 0;
        AutomationProperties.SetName(view.rewardedAdsButton, $"{Words.of("Free")}: {view.rewardQuantity.Text}");
    }

    async Task watchAdsForFreeReward()
    {
        if (videoOnRow is not { left: > 0 } video)
            return;
        connection.CallFireBase(video.reward.name == Rewarditem.coins ? "fee_coins_shop_from_RV" : "fee_diamonds_shop_from_RV");
        if (!await Adstep.watch(this, AdName.ShopReward, video.onWatchRV, view.rewardedAdsButton, view.tabs))
            return;
        enableOrDisableAdsButton();
        await purse.holdBack([video.reward]).flyFrom(view.Rvcontainer);
    }
}
