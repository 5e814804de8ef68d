/*
 * Shows the sign-up gift held in the state on a card, when the popup queue calls for it. Since the
 * gift is paid already, the card's result matters only for doubling: a watched video sends a
 * claim, a refusal is just logged.
 */
namespace Game;

/// <summary>A new player's sign-up gift. The profile already counts it.</summary>
public sealed class Loginrewards : Component
{
    protected override void Created()
    {
        Popups.offer(this, Popup.loginrewards, showLoginRewardPanel);
        Popups.promise(this, Popup.loginrewards, () => state.loginRewards);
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

    Task showLoginRewardPanel()
    {
        connection.CallFireBase("first_time_login_reward_panel_displayed");
        var gift = state.loginRewards;
        // Emptied before the card is shown, so a later call can't present the same gift again; the
        // local variable keeps it for this card.
        state.loginRewards = [];
        var card = new Rewardcard(Words.of("Welcome gift"), "grand-vault", gift)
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
