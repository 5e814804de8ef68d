/*
 * Runs once as the component starts: it looks at the last game, queues the popups that fit, and
 * then starts the queue. Created registers the routines that show them. The recovery offer lets
 * the player pick prizes one video at a time; each success claims and credits the reward, and a
 * card then offers to double it.
 */
namespace Game;

/// <summary>For a player who comes back poorer: videos that win something back, and hints to the free rewards.</summary>
public sealed partial class DailyTasksManager : Component
{
    const long largestWinForOffer = 10_000;

    protected override void Created()
    {
        Popups.offer(this, Popup.chancetorecovercoins, showChanceToRecoverPanel);
        offerHints();
    }

    protected override void Started() => checkForAdsAndTutorials();

    static void checkForAdsAndTutorials()
    {
        if (state.lastGame.isGameLost)
            CheckFreeCoinsAd();
        // Cleared once read, so the same loss doesn't bring the offer again at the next start.
        state.lastGame.isGameLost = false;
        if (state.lastGame.BackFromLobby)
            CheckHomebtnAdTotorial();
        determinFreeRewardHintTime();
        // Comes last, after the checks above have filled the queue.
        state.startPanelExecutionAsync();
    }

    static void CheckFreeCoinsAd()
    {
        if (Adshandler.isVipOrPayingUser())
            return;
        // The limit is inclusive: 10,000 still gets the offer, while 10,001 gets none and sets the
        // value back to 0.
        if (state.lastGame.howMuchWinnin <= largestWinForOffer)
            state.addPanelToQueue(Popup.chancetorecovercoins);
        else
            state.lastGame.howMuchWinnin = 0;
    }

    static void adwatchSucess(Rewarditem reward)
    {
        var request = new GameCompleteRewardInfo(reward.name, reward.quantity, sendProfile: true);
        state.claim("collectVideoRewardAfterGameEnd", Json.write(request, Adrecords.Default.GameCompleteRewardInfo));
    }

    Task showRewardtoDDouble(Rewarditem reward) => new Rewardcard(Words.of("Win it back"), "grand-chest-open", [reward])
    {
        isPaidAlready = true,
        collectText = "Claim",
        doubling = AdName.Extrarewardsbacktolobby,
        claim = isDoubled =>
        {
            // The first video has already claimed the reward, so a plain "Claim" sends nothing and
            // only doubling sends a second claim.
            if (isDoubled)
                adwatchSucess(reward);
        },
    }.show(this);

    async Task showChanceToRecoverPanel()
    {
        var rewardList = state.ads.getReward("lobby").Where(reward => reward.kind is not null).Take(VideoofferView.mostOffers).ToList();
        if (rewardList.Count == 0)
            return;

        var prizes = rewardList.Select(reward => reward.asPrize()).OfType<Prize>();
        var offer = new Videooffer(this, "Win it back", "Each video brings you a reward.", "grand-chest", prizes);
        Nothanks.showLater(this, offer.view.noThanksKey);
        // After a video, watched or not, the offer waits for another choice; only declining ends
        // the loop.
        while (await offer.choice() is { } chosen)
            await watchingVideo(offer, chosen, rewardList[chosen]);

        hideFreeCoinsAdPnl();
    }

    static void hideFreeCoinsAdPnl()
    {
        connection.CallFireBase("chance_to_recover_no_thanks");
        // The pause is raised only for someone who has played a game, and not while the lesson on
        // free rewards is still queued.
        if (state.users.gamePlayed != 0 && !state.checkPanelExisInPanelQueue(Popup.watchadstoearnrewards))
            Signals.naturalPause.Raise(("usual", "game_leave"));
    }

    async Task watchingVideo(Videooffer offer, int rewardIndex, Rewarditem reward)
    {
        connection.CallFireBase("chance_to_recover_ad_button");
        // The callback pays as the video succeeds, before the card opens, which is why the card is
        // marked as paid already.
        if (await offer.watch(rewardIndex, AdName.Extrarewardsbacktolobby, FreeRewarsgametoLobbyAdSuccess))
            await showRewardtoDDouble(reward);

        void FreeRewarsgametoLobbyAdSuccess()
        {
            adwatchSucess(reward);
            purse.credit(reward);
        }
    }
}
