/*
 * Offers the last welcome-back gift in the state for a video, then a card that can double it.
 * showWelcomeBackReward leads the way: unlock repeats the offer until a video is paid or the
 * player declines, and only after a paid one does the card open. The first video claims and
 * credits the gift; doubling sends the same claim once more.
 */
namespace Game;

/// <summary>One gift for each start of the game: a video unlocks it, and a second one doubles it.</summary>
public sealed class Welcomebackreward : Component
{
    protected override void Created() => Popups.offer(this, Popup.welcomebackreward, showWelcomeBackReward);

    static void claimRewardOfWelcomeBack(Rewarditem gift)
    {
        var request = new WelcomeBackReward(gift.name, gift.quantity, sendProfile: true);
        state.claim("collectWelcomeBackReward", Json.write(request, Rewardrecords.Default.WelcomeBackReward));
    }

    static void informServerAboutRewardcollect(Rewarditem gift, bool isDoubled)
    {
        connection.CallFireBase(isDoubled ? "claim_double_welcome_back_reward" : "claim_welcome_back_reward");
        // The undoubled gift was claimed when the first video succeeded, so here it is only
        // logged.
        if (isDoubled)
            claimRewardOfWelcomeBack(gift);
    }

    Task enableClaimOrDoublePanel(Rewarditem gift) => new Rewardcard(Words.of("Welcome back!"), "grand-chest-open", [gift])
    {
        isPaidAlready = true,
        collectText = "Claim",
        doubling = AdName.Welcomebackreward,
        doubleEvent = "double_claim_button_welcomeback_click",
        claim = isDoubled => informServerAboutRewardcollect(gift, isDoubled),
    }.show(this);

    async Task showWelcomeBackReward()
    {
        // Takes the last entry, so of three gifts the third. An empty list, or a gift that has no
        // prize form, ends the popup before anything is shown or logged.
        if (state.freeRewards.welcomebackRewardList is not [.., var gift] || gift.asPrize() is not { } prize)
            return;

        connection.CallFireBase("welcome_back_panel_displayed");
        if (await unlock(gift, prize))
            await enableClaimOrDoublePanel(gift);
        connection.CallFireBase("welcome_back_panel_closed_clicked");
    }

    /// <summary>False if the player declines.</summary>
    async Task<bool> unlock(Rewarditem gift, Prize prize)
    {
        var offer = new Videooffer(this, "Welcome back!", "A gift is waiting for you.", "mystery-box", [prize]);
        while (await offer.choice() is { } chosen)
        {
            // A video that wasn't paid leaves the offer open, and the loop waits for the next
            // choice.
            if (await onAdButtonClick(offer, chosen, gift))
            {
                // Without this the offer would stay open under the card, as it otherwise closes
                // only when the calling routine ends.
                offer.close();
                return true;
            }
        }

        return false;
    }

    static Task<bool> onAdButtonClick(Videooffer offer, int chosen, Rewarditem gift)
    {
        connection.CallFireBase("ad_button_click_welcomeback");
        return offer.watch(chosen, AdName.Welcomebackreward, earn);

        void earn()
        {
            claimRewardOfWelcomeBack(gift);
            purse.credit(gift);
        }
    }
}
