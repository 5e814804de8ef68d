/*
 * Runs the ads of one board. Started waits for the waiting room to end and may then ask for a
 * banner; each Update keeps room for it, removes it for paying or leaving players and decides
 * whether the card is visible. The card is built once, and a tap on it shows an interstitial whose
 * callback claims the reward and starts the wait for the next. The banner belongs to the
 * GoogleAdMobController, which lives for the run, so Destroyed has to remove it.
 */
namespace Game;

/// <summary>The ads of a running board: the banner below it, and the card that pays for an interstitial every so often.</summary>
public sealed class Boardads(Uicontroller screen) : Component
{
    const double bannerHeight = 64;
    const double secondsAfterCall = 1;
    const int mostRewardsOnCard = 2;

    RewardedintView? card;
    Countdown adDealyTimeRewardedInt;
    Countdown quietAfterCall;
    bool isInCall;
    bool RewardedIntEventTracked;

    public static Boardads? instance { get; private set; }

    static GoogleAdMobController wrapper => GoogleAdMobController.adMobController;

    /// <summary>A player who holds a free six sees the card once that is rolled.</summary>
    static bool mayOffer => Adshandler.instance.remote.rewardedIntEnabled != "no" && !state.userHaveFreeSix
        && state.board.gameRuns && !state.board.gameEndDispalyed;

    /// <summary>The card steps aside for a call.</summary>
    public void ManageRewardedIntDuringVideoCall(bool show)
    {
        // The pause is set at either end of a call but matters at the finish: the card returns a
        // second later at the earliest.
        isInCall = !show;
        quietAfterCall = Countdown.Of(secondsAfterCall);
    }

    protected override void Created()
    {
        instance = this;
        EventListner.eventListner.listen(this, [("gameEnded", _ => wrapper.DestroyBannerAdRevised(), Guards.none)]);
    }

    /// <summary>A waiting room needs the whole page.</summary>
    protected override void Started() => Run(async () =>
    {
        // The board may be left or finished during this wait, so both are checked before a banner
        // is asked for.
        await Until(() => !Uicontroller.isWaitingRoom);
        if (!screen.isGoingToLobby && !state.board.gameEndDispalyed)
            Adshandler.instance.checkForBannerAds();
    });

    protected override void Update(float seconds)
    {
        if (screen.isGoingToLobby || Adshandler.isVipOrPayingUser())
            wrapper.DestroyBannerAdRevised();
        screen.view.keepFootFree(wrapper.isBannerShown ? bannerHeight : 0);

        checkForRewardedInt();
    }

    protected override void Destroyed()
    {
        instance = null;
        wrapper.DestroyBannerAdRevised();
    }

    static void informServerAboutRewardedInt(IReadOnlyList<Rewarditem> items)
    {
        foreach (var item in items)
        {
            var body = new Collectrewardedinterstitialadreward(item.name, item.quantity, "game");
            state.claim("collectRewardedInterstitialAdReward", Json.write(body, Adrecords.Default.Collectrewardedinterstitialadreward));
        }

        purse.credit(items);
        var notices = items.Select(item => Words.of("{0} {1} have been added!", item.quantity, Words.of(item.name)));
        Uicontroller.cannotdisableAutoPanel(string.Join(' ', notices));
    }

    void checkForRewardedInt()
    {
        bool isOffered = mayOffer && !isInCall && !quietAfterCall.IsRunning;
        if (isOffered && !RewardedIntEventTracked)
            papulateDataInRewardedInt();
        card?.IsVisible = isOffered;
        card?.showWait(adDealyTimeRewardedInt);
    }

    void papulateDataInRewardedInt()
    {
        // Set before the count is checked: with no rewards, or three, the offer is still counted
        // once, and later frames don't try again.
        RewardedIntEventTracked = true;
        connection.CallFireBase("Rewardedintofferdisplayed");
        var items = state.ads.rewardedIntertitialReward;
        if (items.Count is 0 or > mostRewardsOnCard)
            return;

        card = new RewardedintView();
        card.show(items);
        card.key.onTap(() => showRewardedIntAd(items));
        screen.view.besideNotice.Child = card;
        _ = card.Pop();
    }

    void showRewardedIntAd(IReadOnlyList<Rewarditem> items)
    {
        // The key is locked by showWait only at the next Update, so the wait is tested here too.
        if (adDealyTimeRewardedInt.IsRunning)
            return;
        if (!wrapper.isInterstitialReady)
        {
            Uicontroller.cannotdisableAutoPanel("Ad is not ready!");
            wrapper.RequestAndLoadInterstitialAd();
            return;
        }

        connection.CallFireBase("Rewardedintbuttonpressed");
        wrapper.ShowInterstitialAd(() =>
        {
            // Claim, credit and wait follow even if the board has gone by the time this is called;
            // only the flight needs a living component. The card exists, since its key led here.
            informServerAboutRewardedInt(items);
            adDealyTimeRewardedInt = Countdown.Of(state.ads.adDealyTimeRewardedIntServer);
            if (IsAlive)
                Run(() => purse.holdBack(items).flyFrom(card!));
        });
    }
}
