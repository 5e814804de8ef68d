namespace Game;

// The capture chest. The server pays all that is in it at the first tap; the player sees it one tap at a time.
public sealed partial class Rewardsui
{
    const double secondsToOpen = .6;
    const double secondsPerItem = 1.5;
    const double usualWait = 8;
    const string chestOpened = "chestOpened";

    static void onChestOpened(List<Rewarditem> items)
    {
        purse.credit(items);

        // A profile that was written before may still come, and not every server tells that it was.
        state.requestOwnProfile();
        state.users.chests = Math.Max(0, state.users.chests - 1);
    }

    static void onOpenChestError(ChestView view)
    {
        _ = view.rewardBox3d.Shake();
        Genericbanner.banner.hideNotificationBanner("Cannot Open Chest", picture: "chest");
    }

    static void doubleRewardInChestAfterAdSuccess(List<Rewarditem> items)
    {
        int amountOf(string kind) => items.FindLast(item => item.name == kind)?.quantity ?? 0;
        var request = new DoubleChestBox(
            sendProfile: true, amountOf(Rewarditem.coins), amountOf(Rewarditem.diamonds), amountOf(Rewarditem.xpBoosters));
        state.claim("sendDoubleChestBox", Json.write(request, Rewardrecords.Default.DoubleChestBox));
    }

    static Rewardcard summaryOf(List<Rewarditem> items)
    {
        bool wasDoubled = false;
        return new(Words.of("Capture chest"), "grand-chest-open", items)
        {
            isPaidAlready = true,
            collectText = items.Count > 0 ? "Collect" : "OK",
            doubling = items.Count > 0 ? AdName.DoubleChestBox : null,
            doubleEvent = "double_reward_in_chest",
            claim = isDoubled =>
            {
                wasDoubled = isDoubled;
                if (isDoubled)
                    doubleRewardInChestAfterAdSuccess(items);
            },
            onTaken = () =>
            {
                if (wasDoubled)
                    Genericbanner.banner.hideNotificationBanner("Magic Chest Reward Doubled!", picture: "chest-open");
            },
        };
    }

    void offerChest()
    {
        connection.listen(this, [(chestOpened, onChestOpenedLate)]);
        Main.main_!.offerKey(Main.main_.view.openChestKey, openRewardBoxPanel);
        Main.main_!.offerDoor(new("Capture chest", "grand-chest", Tone.Blue, openRewardBoxPanel)
        {
            badge = () => state.users.chests,
            detail = () => state.users.chests > 0
                ? Words.of("Ready!")
                : Words.of("{0} /20 kills", state.users.pawnKilled % Navigationbar.capturesPerChest),
        });
    }

    /// <summary>Nobody waits for it any more, and it has paid all the same.</summary>
    void onChestOpenedLate(Payload answer)
    {
        if (isShowing)
            return;
        state.requestOwnProfile();
        if (itemsOf(answer) is [_, ..] items)
            Genericbanner.banner.hideNotificationBanner(Rewarditem.inWords(items), picture: "chest-open");
    }

    static List<Rewarditem> itemsOf(Payload answer) => [.. answer["chest"].Items.SelectMany(Rewarditem.byKind)];

    void openRewardBoxPanel()
    {
        if (state.users.chests > 0)
            open(showChest);
        else
            Genericbanner.banner.hideNotificationBanner("Cannot Open Chest", picture: "chest");
        connection.CallFireBase("chest_button_clicked");
    }

    async Task showChest()
    {
        connection.CallFireBase("Chest_availability_lobby");
        connection.CallFireBase("Chest_opening_lobby");
        var view = new ChestView();
        var rewardBoxPanel = new PanelAnimManager<ChestView>(this, Level.Tray, () => view) { onDismiss = closeRewardBoxPanel };
        view.rewardOpeningButton.onTap(() => view.enableTapAgain(false));
        Routine.AtEnd(rewardBoxPanel.close);
        rewardBoxPanel.open();

        var (chestassetsContainer, unseen) = await openrewardBox(view);
        foreach (var (index, item) in chestassetsContainer.Index())
        {
            if (index > 0)
                await taptoOpenChest(view);
            await showAnimationOfReward(view, item);
        }

        await showDoubleMaginChestContent(rewardBoxPanel, chestassetsContainer, unseen);
        Signals.naturalPause.Raise(("usual", "chest_panel_close"));

        void closeRewardBoxPanel()
        {
            if (view.closeChesPanelButton.IsVisible)
                show?.Stop();
        }
    }

    /// <summary>The summary opens over the chest, which leaves once it is covered.</summary>
    async Task showDoubleMaginChestContent(PanelAnimManager<ChestView> rewardBoxPanel, List<Rewarditem> items, Heldback unseen)
    {
        var summary = summaryOf(items).show(this);
        unseen.release();
        await Seconds(secondsToAdmire);
        rewardBoxPanel.hideAtOnce();
        await summary;
    }

    async Task taptoOpenChest(ChestView view)
    {
        view.enableTapAgain(true);
        await Until(() => !view.rewardOpeningButton.IsEnabled);
    }

    /// <summary>
    /// Asks at each tap until the server has opened a chest, and credits what was in it.
    /// That may be nothing which the game knows, and the chest is used up all the same.
    /// </summary>
    /// <returns>The items, which the purses don't show before the summary hands them over.</returns>
    async Task<(List<Rewarditem> Items, Heldback Unseen)> openrewardBox(ChestView view)
    {
        while (true)
        {
            await taptoOpenChest(view);
            int chestsBefore = state.users.chests;
            bool isOpened() => state.users.chests < chestsBefore;
            var asked = await askForChest(isOpened);
            if (asked.payload["chest"].Items.Any())
            {
                var items = itemsOf(asked.payload);
                var unseen = purse.holdBack(items);
                if (!isOpened())
                    onChestOpened(items);
                return (items, unseen);
            }

            if (asked.answer is null && isOpened())
            {
                Genericbanner.banner.hideNotificationBanner("The chest was opened. All of it is in your purse.", picture: "chest-open");
                show?.Stop();
                await NextFrame();
            }

            onOpenChestError(view);
        }
    }

    /// <summary>Asks once, and waits for as long as the server may have done it: if its answer doesn't come, a profile tells.</summary>
    async Task<Linerequest> askForChest(Func<bool> isOpened)
    {
        var asked = new Linerequest("openChest", Json.empty, chestOpened, "openChestError") { patience = double.PositiveInfinity }.ask();
        bool isTaken = false;
        var closing = Routine.AtEnd(() =>
        {
            if (!isTaken)
                state.requestOwnProfile();
            asked.withdraw();
        });
        await asked.untilKnown(this);

        // A server that names what it has handled would have answered before it sent the profile.
        if (asked.isOpen && isOpened() && !connection.tellsWhatItHasHandled)
            await Until(() => !asked.isOpen, usualWait);
        isTaken = asked.answer == chestOpened;
        closing.RunNow();
        return asked;
    }

    async Task showAnimationOfReward(ChestView view, Rewarditem item)
    {
        Sounds.sounds.playChestSound();
        _ = view.delayinchestOpening();
        await Seconds(secondsToOpen);
        Sounds.sounds.playStarSound();
        Earnings.count(item, "_earned_via_reward_box");
        Run(() => view.reveal(this, item));
        await Seconds(secondsPerItem);
    }
}
