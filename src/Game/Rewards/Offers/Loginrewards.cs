namespace Game;

/// <summary>A new player's sign-up gift. The profile already counts it, so the top bar holds it back until the card is shown.</summary>
public sealed class Loginrewards : Component
{
    /// <summary>If something keeps the popup from opening, the purses show the truth after this time.</summary>
    const double longestHoldingBack = 1.5;

    Routine? holdingBack;

    static List<Rewarditem> loginrewardList => state.loginRewards;

    protected override void Created()
    {
        Popups.offer(this, Popup.loginrewards, showLoginRewardPanel);
        Signals.ownProfile.Listen(this, _ =>
        {
            if (holdingBack is null && state.checkPanelExisInPanelQueue(Popup.loginrewards))
                holdingBack = Run(holdBack);
        });
    }

    static void claim(bool isDoubled)
    {
        if (isDoubled)
            onWatchAdSuccess();
        else
            noThanks();
    }

    static void noThanks() => connection.CallFireBase("first_time_login_reward_no_thanks");

    static void onWatchAdSuccess()
    {
        var request = new Firstloginrewarddouble(sendProfile: true, hasVideoWatched: true);
        state.claim("sendDoubleSignupReward", Json.write(request, Rewardrecords.Default.Firstloginrewarddouble));
    }

    async Task holdBack()
    {
        purse.holdBack(loginrewardList);
        await Until(() => !state.checkPanelExisInPanelQueue(Popup.loginrewards), longestHoldingBack);
    }

    Task showLoginRewardPanel()
    {
        holdingBack?.Stop();
        connection.CallFireBase("first_time_login_reward_panel_displayed");
        var card = new Rewardcard(Words.of("Welcome gift"), "grand-vault", loginrewardList)
        {
            isPaidAlready = true,
            doubling = AdName.FirstLogin,
            doubleEvent = "double_first_time_login_reward_clicked",
            claim = claim,
        };
        card.view.sentence.say("Welcome! This is for you");
        return card.show(this);
    }
}
