/*
 * Offers the week of daily gifts and the members' gift as popups, and the week through a door as
 * well. Both ways into the week run showDailyRewardPanel, which keeps the days it found, waits in
 * isTodayChosen for a tap or a close, and passes today's card to collectDailyReward. The server
 * hears of a gift only through the claim callback of its reward card. The lists and the displayed
 * flags are shared state outside this class, and a profile may replace them while a panel is still
 * waiting.
 */
namespace Game;

/// <summary>The week of daily gifts, and the members' gift.</summary>
public sealed class Dailyrewards : Component
{
    /// <summary>
    /// Begins with an underscore because it is joined straight to the name of what was earned.
    /// </summary>
    const string ending = "_earned_in_daily_reward";
    const double secondsBeforeCloseKey = 2;
    const double secondsToLinger = 2;

    /// <summary>
    /// Keeps its last routine after that has ended, so readers must test IsRunning and not just
    /// null.
    /// </summary>
    Routine? openedByHand;

    /// <summary>Loyal players have a week of their own, in which a day may pay several things.</summary>
    static List<Nuzocashdailyreward> week =>
        Withdrawmanager.instance is { isLoyal: true, nuzocashdailyrewards: [_, ..] days }
            ? days
            : state.freeRewards.dailyrewards.ConvertAll(day => new Nuzocashdailyreward(day.hasCollected, [day.reward]));

    protected override void Created()
    {
        Popups.offer(this, Popup.dailyrewardpanel, showDailyRewardPanel);
        Popups.offer(this, Popup.vipdailyrewardpanel, showvipDailyRewardPanel);
        Popups.holdWhile(this, () => openedByHand is { IsRunning: true });
        Main.main_!.offerDoor(new("Daily gifts", "mystery-box", Tone.Green, openByHand)
        {
            isShown = () => week.Exists(day => !day.hasCollected),
            detail = () => Words.of("Ready!"),
            badge = () => 1,
        });
    }

    /// <param name="day">Midnight may have passed since the gift was offered.</param>
    static void claim(IReadOnlyList<Rewarditem> items, string? day, bool isDoubled)
    {
        var request = new DoubleReward(hasVideoWatched: isDoubled, sendProfile: isDoubled, day);
        state.claim("collectDailyReward", Json.write(request, Rewardrecords.Default.DoubleReward), isOfToday: true);
        // Both lists have to go: with only the loyal one emptied, week would fall back to the
        // ordinary days. While both are empty the door hides and the panel returns at once.
        state.freeRewards.dailyrewards = [];
        Withdrawmanager.instance.nuzocashdailyrewards = [];
        if (isDoubled)
            return;

        count(items);

        // The members' gift may come only with the profile after the day's, and a member who then plays no game would miss it.
        if (state.users.hasMembership)
            state.requestOwnProfile();
    }

    /// <summary>The empty body tells it from the day's gift.</summary>
    static void collectVipDailyReward() => state.claim("collectDailyReward", isOfToday: true);

    /// <summary>
    /// Names boosters and nuzo points here, as 50 points give "Np_50_earned_in_daily_reward", and
    /// leaves the rest to Earnings, which sends nothing for kinds it doesn't know.
    /// </summary>
    static void count(IEnumerable<Rewarditem> items)
    {
        foreach (var item in items)
        {
            string booster = "xpbooster_" + Durations.english(item.quantity);
            if (item.name == Rewarditem.xpBoosters)
                connection.CallFireBase(booster + ending, booster + "Hr_earned_in_daily_reward");
            else if (item.name == Rewarditem.nuzoPoints)
                connection.CallFireBase($"Np_{item.quantity}{ending}");
            else
                Earnings.count(item, ending);
        }
    }

    /// <summary>
    /// Coins and diamonds must have a prize, or the copy with new text throws; other kinds may give
    /// null.
    /// </summary>
    static Prize? memberPrize(Rewarditem item) => item.name switch
    {
        Rewarditem.coins => item.asPrize()! with { Text = Words.of("{0}\nCOINS", item.quantity) },
        Rewarditem.diamonds => item.asPrize()! with { Text = Words.of("{0}\nGEMS", item.quantity) },
        _ => item.asPrize(),
    };

    /// <summary>For one who has closed the popup without taking the day.</summary>
    void openByHand()
    {
        if (openedByHand is { IsRunning: true })
            return;
        state.checkPanelExisInPanelQueueOrNot(Popup.dailyrewardpanel);
        openedByHand = Run(showDailyRewardPanel);
    }

    async Task showDailyRewardPanel()
    {
        if (week is not [_, ..] days)
            return;

        // Set only once there is something to show, and before any choice. A player who closes the
        // panel has therefore seen the popup, and only the door brings the week back until the
        // flag is reset.
        state.freeRewards.dailyrewardDisplayed = true;
        // Read before the first wait, as a profile that comes meanwhile may change giftDay, and
        // the claim must name the day that was on show.
        string? day = state.freeRewards.giftDay;
        connection.CallFireBase("daily_reward_panel_displayed");
        var view = new DailyView();
        var today = view.papulateDataOnDailyRewardsPanel(days);
        // With all days taken, today is null and its key is hidden, so the panel can only be
        // closed. A true result therefore means that today is there.
        if (!await isTodayChosen(view, today))
        {
            connection.CallFireBase("daily_reward_skipped", "Reward Day", state.freeRewards.dailyrewards.Count);
            return;
        }

        await collectDailyReward(view, today!, day);
        Signals.naturalPause.Raise(("sessionstart", "daily_reward"));
        connection.CallFireBase("ShowInterstitialAd_daily_reward", "ShowingInterstitialAd_daily_reward");
    }

    /// <summary>Opens the week, which stays until the calling routine ends. False: the player closes it instead.</summary>
    async Task<bool> isTodayChosen(DailyView view, DaycardView? today)
    {
        // Null while undecided, true for a tap on either key, false for closing. Both waits below
        // end as soon as it has a value.
        bool? isChosen = null;
        var closeKey = view.dailyRewardCloseButton;
        var dailyrewardsPanel = new PanelAnimManager<DailyView>(this, Level.Tray, () => view) { onDismiss = closeDailyRewardPanel };
        view.todayKey.onTap(() => isChosen = true);
        today?.key.onTap(() => isChosen = true);
        Routine.AtEnd(dailyrewardsPanel.close);
        dailyrewardsPanel.open();
        Run(() => this.popInTurn(view.days.Children));

        closeKey.IsVisible = state.firstInAppPurchaseStatus;
        // Ends at a choice or after two seconds, whichever is first; then the close key shows even
        // for those who didn't have it from the start.
        await Until(() => isChosen is not null, secondsBeforeCloseKey);
        closeKey.IsVisible = true;
        await Until(() => isChosen is not null);
        closeKey.IsVisible = false;
        return isChosen == true;

        void closeDailyRewardPanel()
        {
            // A dismissal counts only while the close key is visible, so an early one is ignored
            // and the panel goes on waiting.
            if (closeKey.IsVisible)
                isChosen = false;
        }
    }

    async Task collectDailyReward(DailyView view, DaycardView today, string? day)
    {
        // Starts when the gift is taken, not when the card has gone: if the card needs half a
        // second to leave, only one and a half remain to see the mark on the day.
        var lingering = default(Countdown);
        view.todayKey.IsVisible = false;
        if (!Withdrawmanager.instance.isLoyal)
            count(today.items);
        await new Rewardcard(Words.of("Daily gift"), "mystery-box", today.items)
        {
            collectText = "OK",
            doubling = AdName.DoubleDailyReward,
            doubleEvent = "double_daily_reward",
            claim = isDoubled => claim(today.items, day, isDoubled),
            onTaken = () =>
            {
                today.markTaken();
                lingering = Countdown.Of(secondsToLinger);
            },
        }.show(this);
        _ = today.takenMark.Pop();
        await Until(() => !lingering.IsRunning);
    }

    async Task showvipDailyRewardPanel()
    {
        var gifts = state.freeRewards.vipdailyrewards;
        // Returns before the flag is set, so a gift that comes with a later profile can still be
        // queued.
        if (gifts.Count == 0)
            return;

        state.freeRewards.vipdailyrewardDisplayed = true;
        var card = new Rewardcard(Words.of("VIP gift"), "vip-crown", gifts)
        {
            prizeOf = memberPrize,
            claim = _ => collectVipDailyReward(),
        };
        card.view.sentence.say("Yours every day, as a member.");
        await card.show(this);
    }
}
