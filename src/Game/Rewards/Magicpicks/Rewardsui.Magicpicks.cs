/*
 * Runs a magic pick from the key or door to the payout. onpenMegicPicksPanel asks the server for a
 * deal, has the cards shown and shuffled, waits for a pick and then offers to double it for a
 * video. chooseMagicPic reports the choice, credits the purse at once and starts a provisional
 * wait, which onMagicPicChosen replaces with the server's. The countdown nextPick is what the key,
 * the door and askAgainWhenBroke all go by.
 */
namespace Game;

// The magic pick: cards are shown, turned and shuffled, and one is the player's. Then the server makes them wait for the next.
public sealed partial class Rewardsui
{
    const int minute = 60;
    const int hour = 60 * minute;

    // Counted from the deal.
    const double facesShownAt = .5;
    const double facesTurnedAt = 3.5;
    const double shuffleBeginsAt = 4;
    /// <summary>
    /// A swap takes .45 seconds, so one begun just before 7.5 ends at about 7.95, ahead of
    /// pickableAt.
    /// </summary>
    const double lastSwapBeginsAt = 7.5;
    const double pickableAt = 8;

    const double secondsToWaitForCards = 30;
    const double secondsToShowError = 1;
    const double secondsBeforeNoThanks = 2;
    const double secondsToAdmire = .5;
    const double secondsToClose = 2;

    (int minutes, Language language)? shownWait;

    static Countdown nextPick => state.freeRewards.nextMagicPicOpeningTime;

    /// <summary>The wait in whole minutes: "2 H: 5 m", "1 Hours ", "3 minutes".</summary>
    public static string calculateTime(int time)
    {
        // 7500 seconds leave 300 after the full hours, which makes 5 and the text "2 H: 5 m".
        // Seconds are cut off, so 59 gives "0 minutes".
        int minutes = time % hour / minute;
        if (time < hour)
            return Words.of(minutes == 1 ? "{0} minute" : "{0} minutes", minutes);
        // A single odd minute is dropped: 7260 seconds read as "2 Hours ".
        return minutes >= 2 ? Words.of("{0} H: {1} m", time / hour, minutes) : Words.of("{0} Hours ", time / hour);
    }

    /// <summary>
    /// Null if the payload has no such list. Cards beyond mostCards are dropped, since the stage is
    /// laid out for two rows of three.
    /// </summary>
    static List<Magicpicksdata>? onMagicPicOpened(Payload deal) =>
        deal["magicPic"].ListOf(Magicpicksdata.read)?.Take(MagicpicksView.mostCards).ToList();

    static void onMagicPicChosen(Payload answer)
    {
        // Without a time in the answer, the provisional wait from chooseMagicPic stays.
        if (answer["nextMagicPicTime"].Int is { } seconds)
            state.freeRewards.nextMagicPicOpeningTime = Countdown.Of(seconds);
    }

    static void chooseMagicPic(Magicpicksdata card, bool doubleReward)
    {
        connection.CallFireBase("magic_pic_collected");
        // Magicpicksdata.read makes no card without items, so there is a last one. The request
        // names its plain quantity, and hasVideoWatched tells of the doubling: for 50 doubled
        // coins it says 50 and true.
        var named = card.items[^1];
        var request = new ChoseMagicPic(named.name, named.quantity, hasVideoWatched: doubleReward, sendProfile: doubleReward);
        new Linerequest("chooseMagicPic", Json.write(request, Rewardrecords.Default.ChoseMagicPic), "magicPicChosen")
        {
            lasts = Lasts.delivery,
            onEnd = ended =>
            {
                // The purse is credited without waiting for the answer, so when none comes the
                // server's own profile is asked for.
                if (ended.answer is null)
                    state.requestOwnProfile();
            },
        }.ask();

        // Until the server names the real wait.
        state.freeRewards.nextMagicPicOpeningTime = Countdown.Of(Freerewards.magicPickMargin);
        purse.credit(wonWith(card, doubleReward));
        // Counts the quantities on the card, not the doubled ones.
        card.items.ForEach(countPick);
    }

    static List<Rewarditem> wonWith(Magicpicksdata card, bool isDoubled) =>
        card.items.ConvertAll(item => isDoubled ? item.doubled() : item);

    static void countPick(Rewarditem item)
    {
        const string ending = "_earned_via_magic_picks";
        if (item.name == Rewarditem.nuzoPoints)
            connection.CallFireBase($"nuzopoints_{item.quantity}{ending}", $"nuzopoints{item.quantity}{ending}");
        else
            Earnings.count(item, ending, booster: "xpboosters");
    }

    void offerMagicPicks()
    {
        Main.main_!.offerKey(Main.main_.view.magicPickKey, onpenMegicPicksPanel);
        connection.listen(this, [("magicPicChosen", onMagicPicChosen)]);
        Run(askAgainWhenBroke);
        Main.main_!.offerDoor(new("Magic pick", "magic-hat", Tone.Rose, onpenMegicPicksPanel)
        {
            isOpen = () => !nextPick.IsRunning,
            detail = () => nextPick.IsRunning ? calculateTime(nextPick.WholeSecondsLeft) : Words.of("Ready!"),
            badge = () => nextPick.IsRunning ? 0 : 1,
        });
    }

    /// <summary>A server may end the wait for a player who has spent the last coins. Only a profile tells.</summary>
    async Task askAgainWhenBroke()
    {
        // An empty or missing list of amounts never counts as broke.
        static bool waitsWithoutCoins() => nextPick.IsRunning && state.bestAmountList is [var smallest, ..] && state.users.coins < smallest;
        while (true)
        {
            // Asks only when no reward panel is showing and there is a handler that does not hold
            // popups.
            await Until(() => waitsWithoutCoins() && !isShowing && Gametypehandler.handler is { holdsPopups: false });
            state.requestOwnProfile();
            // Limits it to one request per spell without coins; without this wait the loop would
            // ask again and again.
            await Until(() => !waitsWithoutCoins());
        }
    }

    /// <summary>The key on the home page is written anew only when its minute is over.</summary>
    void updateMagicPickStopWatchTimer()
    {
        int seconds = nextPick.WholeSecondsLeft;
        bool isReady = seconds == 0;
        // The -1 sets ready apart from the last minute, where 59 / 60 is also 0. The language is
        // part of the value so that switching it rewrites the key.
        var wait = (isReady ? -1 : seconds / minute, Words.language);
        if (wait == shownWait)
            return;

        shownWait = wait;
        var key = Main.main_!.view.magicPickKey;
        key.IsEnabled = isReady;
        key.Badge = Badge.TextOf(isReady ? 1 : 0);
        key.Content = isReady ? Words.of("Magic pick") : calculateTime(seconds);
        Avalonia.Automation.AutomationProperties.SetName(key, isReady ? Words.of("Magic pick") : $"{Words.of("Magic pick")} {key.Content}");
    }

    void onpenMegicPicksPanel() => open(async () =>
    {
        var view = new MagicpicksView();
        var magicpickPanel = new PanelAnimManager<MagicpicksView>(this, Level.Tray, () => view) { onDismiss = closeMegicPicksPanel };
        // The panel closes whenever this routine ends, which is why closemagicpicpanel only has to
        // stop it.
        Routine.AtEnd(magicpickPanel.close);
        magicpickPanel.open();
        Sounds.sounds.playcardShuffleUpSound();
        connection.CallFireBase("magic_pic_button_pressed");
        // A missing deal and an empty one both end here, before any card is laid.
        if (await openMagicPic() is not [_, ..] rewardContainer)
        {
            await onOpenMegicPicError();
            return;
        }

        int userchusedCard = await displaymagicPicksDataOnCards(view, rewardContainer);
        await flipCardAndShowReward(view, userchusedCard, rewardContainer[userchusedCard]);
        closemagicpicpanel();

        void closeMegicPicksPanel()
        {
            // showPicked hides this key, so from then on the panel cannot be dismissed before the
            // prize is settled.
            if (view.closemagicPickButton.IsVisible)
                closemagicpicpanel();
        }
    });

    async Task onOpenMegicPicError()
    {
        Genericbanner.banner.hideNotificationBanner("The cards are not ready. Try again later.", picture: "wand");
        await Seconds(secondsToShowError);
    }

    void closemagicpicpanel()
    {
        show?.Stop();
        Signals.naturalPause.Raise(("usual", "close_magic_pick"));
    }

    async Task<List<Magicpicksdata>?> openMagicPic()
    {
        var asked = new Linerequest("openMegicPic", Json.empty, "magicPicOpened", "openMegicPicError")
        {
            patience = secondsToWaitForCards,
            isHarmlessTwice = true,
        }.ask();
        // If the player closes the panel while waiting, the request is withdrawn with the routine.
        Routine.AtEnd(asked.withdraw);
        await Until(() => !asked.isOpen);
        return onMagicPicOpened(asked.payload);
    }

    /// <summary>Shows, turns and shuffles the cards. The result is the number of the one that the player picks.</summary>
    async Task<int> displaymagicPicksDataOnCards(MagicpicksView view, List<Magicpicksdata> cards)
    {
        var dealtAt = GameLoop.Now;
        // Moments count from the deal, so the time an animation takes is not added to the pauses.
        // Laying three cards takes .38 seconds and leaves .12 until facesShownAt; laying six takes
        // the full .5.
        double secondsUntil(double moment) => moment - (GameLoop.Now - dealtAt).TotalSeconds;
        await view.lay(this, cards.ConvertAll(card => Magicpicksdata.faceOf(card.shown)));
        await Seconds(secondsUntil(facesShownAt));
        view.turnAll(faceUp: true);
        Sounds.sounds.playEmojiSound();
        await Seconds(secondsUntil(facesTurnedAt));
        view.turnAll(faceUp: false);
        await Seconds(secondsUntil(shuffleBeginsAt));
        while (cards.Count > 1 && secondsUntil(lastSwapBeginsAt) > 0)
        {
            int one = Device.Chance.Next(cards.Count);
            Sounds.sounds.playcardShuffleUpSound();
            // The offset is from 1 to Count - 1, so a card never swaps with itself: of six cards,
            // card 4 with offset 3 goes with 7 % 6 = 1.
            await view.swap(this, one, (one + Device.Chance.Next(1, cards.Count)) % cards.Count);
        }

        await Seconds(secondsUntil(pickableAt));
        // Swaps move the holders but keep their numbers, so the result still indexes cards.
        return await pickOneCard(view);
    }

    async Task<int> pickOneCard(MagicpicksView view)
    {
        int? picked = null;
        // Taps are wired before showpickoneCard enables the holders. The first tap wins, as ??=
        // ignores later ones.
        foreach (var (number, holder) in view.holders.Index())
            holder.onTap(() => picked ??= number);
        view.showpickoneCard();
        await Until(() => picked is not null);
        return picked!.Value;
    }

    async Task flipCardAndShowReward(MagicpicksView view, int number, Magicpicksdata card)
    {
        Sounds.sounds.playStarSound();
        Rewarditem.readOut(card.shown);
        await view.showPicked(this, number, Magicpicksdata.faceOf(card.shown));
        bool isDoubled = await showAdButton(view, card);

        // Starts before the flight, so the stage stays for at least 2 seconds in all, not 2 more
        // after landing.
        var closing = Countdown.Of(secondsToClose);
        // showAdButton has already credited the same amounts; they are held back now so that the
        // purses fill when the prize lands.
        var underWay = purse.holdBack(wonWith(card, isDoubled));
        view.showTaken(Magicpicksdata.faceOf(isDoubled ? card.shown.doubled() : card.shown));
        await Seconds(secondsToAdmire);
        await underWay.flyFrom(view.pickedCard);
        await Until(() => !closing.IsRunning);
    }

    /// <summary>True if the card was doubled. An ad that pays nothing leaves both ways open.</summary>
    async Task<bool> showAdButton(MagicpicksView view, Magicpicksdata card)
    {
        // Null means undecided, true asks for the video, false declines it.
        bool? wantsDouble = null;
        view.doubleRewardButton.onTap(() => wantsDouble = true);
        view.noThanksButton.onTap(() => wantsDouble = false);
        view.keys.IsVisible = true;
        // VIP and paying users see the refusal at once, others after 2 seconds or as soon as they
        // tap to double.
        await Until(() => Adshandler.isVipOrPayingUser() || wantsDouble is not null, secondsBeforeNoThanks);
        view.noThanksButton.IsVisible = true;
        while (true)
        {
            await Until(() => wantsDouble is not null);
            if (wantsDouble == false)
                break;
            if (await ondoubleRewardButton(view, card))
                return true;
            // Without this reset the next wait would pass at once and start another video unasked.
            wantsDouble = null;
        }

        // Only the refusal is reported here; a watched video has already reported the doubled card
        // through earn.
        chooseMagicPic(card, doubleReward: false);
        return false;
    }

    Task<bool> ondoubleRewardButton(MagicpicksView view, Magicpicksdata card)
    {
        connection.CallFireBase("double_magic_pic_reward");
        return Adstep.watch(this, AdName.DoubleRewardMagicPic, earn, view.doubleRewardButton, view.noThanksButton);

        void earn() => chooseMagicPic(card, doubleReward: true);
    }
}
