/*
 * Shows the day's videos and plays the ad of the first unwatched one. The routine follow is the
 * open page: starting it opens the panel, stopping it closes it, and on each frame it brings rows,
 * clock and busy state in line with RewardedAdsManager. A tap on the ready ticket runs watchAd,
 * which on success hands the row to the manager. When the manager raises paid, celebrate lets the
 * prize fly from that ticket.
 */
namespace Game;

/// <summary>The page of the day's videos, and the ways to it. Only the first unwatched row can be played.</summary>
public sealed class Dailyvideos : Component
{
    const double secondsLockedAfterFailure = 2;

    Routine? following;
    bool isWatching;
    /// <summary>
    /// While set, follow doesn't rebuild the rows, so the paid ticket is still there for its prize
    /// to start from.
    /// </summary>
    bool isAboutToFly;
    /// <summary>
    /// Null at first, so the badge is set on the first update even when no videos are left.
    /// </summary>
    int? shownBadge;
    VideoticketView? readyTicket;

    public static Dailyvideos? instance { get; private set; }

    static RewardedAdsManager manager => RewardedAdsManager.rewardedAdsManager;

    PanelAnimManager<DailyvideosView> rewardedAdsPanel => field ??= new(this, Level.Room, build) { onDismiss = closeRewadedAdsPanel };

    public void showRewadedAdsPanel()
    {
        showRewardedAdsPanel();
        connection.CallFireBase("rewards_rewaded_ads_button_clicked");
    }

    protected override void Created()
    {
        instance = this;
        Main.main_!.offerKey(Main.main_.view.freeGiftsKey, checkforRewardedAdsMain);
        Popups.holdWhile(this, () => state.freeRewards.rewardedAddsPanelOpened);
        Signals.tabShown.Listen(this, _ => closeRewadedAdsPanel());
        manager.paid.Listen(this, celebrate);
    }

    protected override void Update(float seconds)
    {
        if (shownBadge == manager.videosLeft)
            return;
        shownBadge = manager.videosLeft;
        Main.main_!.view.freeGiftsKey.Badge = Badge.TextOf(manager.videosLeft);
    }

    protected override void Destroyed() => instance = null;

    void checkforRewardedAdsMain()
    {
        connection.CallFireBase("free_rewards_under_chest_clicked");
        if (manager.checkforAllAdsWatched())
        {
            Genericbanner.banner.hideNotificationBanner("No Free Reward Available", picture: "hourglass");
            // No list and a used-up list look alike to the check above; this event marks the first
            // case.
            if (!manager.userhaveVideoADsData)
                connection.CallFireBase("no_free_rewards_ads_available");
            return;
        }

        showRewardedAdsPanel();
        connection.CallFireBase("lobby_rewaded_ads_clicked");
    }

    void showRewardedAdsPanel()
    {
        DailyTasksManager.changeUserAdsWatchStatus();
        // Ends an earlier follow first, so that two never drive the page at once.
        closeRewadedAdsPanel();
        following = Run(follow);
    }

    /// <summary>
    /// Stopping the routine is enough: its end handlers close the panel and clear the flag that
    /// holds back popups.
    /// </summary>
    void closeRewadedAdsPanel() => following?.Stop();

    DailyvideosView build()
    {
        var view = new DailyvideosView();
        view.backKey.onTap(closeRewadedAdsPanel);
        return view;
    }

    /// <summary>Keeps the page open, and its rows and clock as the manager has them.</summary>
    async Task follow()
    {
        var rewards = state.freeRewards;
        var view = rewardedAdsPanel.view;
        rewards.rewardedAddsPanelOpened = true;
        Routine.AtEnd(() => rewards.rewardedAddsPanelOpened = false);
        Routine.AtEnd(rewardedAdsPanel.close);
        rewardedAdsPanel.open();
        IReadOnlyList<DailyAdsdata>? shownRows = null;
        await EachFrame(() =>
        {
            // Compares references, which works because the manager replaces its list at each
            // change. The null start makes the first frame fill the page.
            if (shownRows != manager.dailyadsdata && !isAboutToFly)
            {
                shownRows = manager.dailyadsdata;
                papulateDataInRewardedAdsPanel(view, shownRows);
            }

            // Stays busy after the ad too, until the manager has cleared the row that waits for
            // payment.
            readyTicket?.ReadyToPlay.IsBusy = isWatching || manager.clickedAdIndex is not null;
            view.timeRemaning.IsVisible = manager.checkforAllAdsWatched();
            if (view.timeRemaning.IsVisible)
                view.timeRemaning.Text = manager.timeRemaning;
        });
    }

    void papulateDataInRewardedAdsPanel(DailyvideosView view, IReadOnlyList<DailyAdsdata> rows)
    {
        // Counts the watched rows at the front. With watched, watched, unwatched, unwatched it is
        // 2: rows 0 and 1 show as watched, row 2 is ready and row 3 locked.
        int ready = rows.TakeWhile(row => row.hasWatched).Count();
        view.rewardedAdsContainer.Show(rows.Index(), row =>
        {
            var ticket = VideoticketView.of(row.Index, row.Item.reward);
            if (row.Index != ready)
                return row.Index < ready ? ticket.asWatched() : ticket.asLocked();

            ticket.ReadyToPlay.onTap(() => Run(() => watchAd(row.Index)));
            readyTicket = ticket;
            _ = ticket.Swell();
            return ticket.asReady();
        });
    }

    async Task watchAd(int adNumber)
    {
        // A second video now would overwrite the row number that the manager is still waiting to
        // have paid.
        if (isWatching || manager.clickedAdIndex is not null)
            return;

        isWatching = true;
        Routine.AtEnd(() => isWatching = false);
        connection.CallFireBase("rewaded_ad_clicked", "ad_number", adNumber);
        var outcome = await Adstep.outcomeOf(this, AdName.DailyAdsReaward, onAdWatchSuccess);
        // Success needs no branch, as the callback has dealt with it; a skip is only logged.
        if (outcome == Adoutcome.skipped)
            onNuzoTvadsSkipped();
        else if (outcome == Adoutcome.failed)
            await onAdWatchFailed();

        void onNuzoTvadsSkipped() => connection.CallFireBase("rewaded_ad_skipped", "ad_number", adNumber);

        void onAdWatchSuccess()
        {
            connection.CallFireBase("rewaded_ad_watched", "ad_number", adNumber);
            manager.collectVideoReward(adNumber);
        }
    }

    async Task onAdWatchFailed()
    {
        Genericbanner.banner.hideNotificationBanner("Failed to Load Ad data");
        // watchAd waits for this, so isWatching stays set and the ticket can't be played for two
        // more seconds.
        await Seconds(secondsLockedAfterFailure);
    }

    void celebrate(Rewarditem reward)
    {
        // With the page closed there is no ticket to fly from, so nothing is held back.
        if (following is { IsRunning: true } && readyTicket is { } ticket)
            Run(() => fly(reward, ticket));
    }

    /// <summary>The server may answer while the ad is still on the screen. The ticket stays golden until its prize has left it.</summary>
    async Task fly(Rewarditem reward, VideoticketView ticket)
    {
        // Done before the wait, as the manager credits the purse just before it raises paid.
        var underWay = purse.holdBack([reward]);
        isAboutToFly = true;
        await Until(() => !Adstep.isOnScreen);
        // Cleared before the flight, so the rows may be redrawn while the prize is on its way. The
        // ticket comes as a parameter, so a new readyTicket doesn't change where it starts.
        isAboutToFly = false;
        await underWay.flyFrom(ticket.picture);
    }
}
