/*
 * Registers a handler for each of three popups when the component is created, and queues the offer
 * itself if the player qualifies. The handlers are tasks that last until their card or panel is
 * closed. The gift and the offer wait for a free page before they show, and the two notices share
 * leadToPanel, which leads on to the page of Refferalui.
 */
using Avalonia;

namespace Game;

/// <summary>The lobby's three popups of invite and earn: the invited player's gift, the offer, and the reward that waits.</summary>
sealed class Referralpopups : Component
{
    const string displayedPreference = "refferalpopupdisplayed";
    const double secondsBeforeOffer = 2;
    const double secondsBeforeGift = 2;
    const double roomForSecondLine = 30;

    /// <summary>The offer is for those who have run out of gems.</summary>
    const int mostGemsForOffer = 4;

    static Referralstate? data => Referralrewards.instance.data;

    protected override void Created()
    {
        // The promise reads the gift at each call, so it names the rewards only while
        // state.referralGift is set.
        Popups.offer(this, Popup.referralreward, openRefferalRewardOnLoginPanel);
        Popups.promise(this, Popup.referralreward, () => state.referralGift?.rewards ?? []);
        Popups.offer(this, Popup.refferalpopup, openRefferalPopoUp);
        Popups.offer(this, Popup.referralrewardready, displayReferralRewardReadyToCollect);
        if (connection.isAuthenticated)
            After(secondsBeforeOffer, checkForRefferalPopoUp);
    }

    /// <summary>
    /// Runs once for each component, and only if the player was signed in when it was created. A
    /// player with 4 gems gets the offer, one with 5 does not.
    /// </summary>
    static void checkForRefferalPopoUp()
    {
        if (Device.Preferences.GetInt(displayedPreference) == 0 && state.users.diamonds <= mostGemsForOffer)
            state.queuePopup(Popup.refferalpopup);
    }

    static Rewardcard papulateRefferalRewardOnLogin(Referralgift gift)
    {
        var card = new Rewardcard(Words.of(gift.headingMessage), "gift", gift.rewards) { isPaidAlready = true };
        // Trim drops the line break that is left when either message is empty.
        card.view.sentence.Text = Words.ofLines($"{gift.referralMessage}\n{gift.referralSubMessage}".Trim());
        card.view.tiles.Margin += new Thickness(0, roomForSecondLine, 0, 0);
        return card;
    }

    /// <summary>While a popup waits for its moment, the player may have begun something else.</summary>
    async Task untilPageIsFree() => await Until(() => Client.window.layers.Top is null && Lobby.lobby.stage == Joinstage.none);

    async Task openRefferalRewardOnLoginPanel()
    {
        await waitForAwhileInRewardReferralLinkDisplay();
        if (state.referralGift is not { } gift)
            return;
        // Taken before the card is shown, so that the promise made in Created is empty from here
        // on and a second turn of this popup finds no gift.
        state.referralGift = null;
        await papulateRefferalRewardOnLogin(gift).show(this);
    }

    async Task waitForAwhileInRewardReferralLinkDisplay()
    {
        await Seconds(secondsBeforeGift);
        await untilPageIsFree();
    }

    async Task openRefferalPopoUp()
    {
        // Fetches only when no figures are held. If still none come, it ends before the preference
        // is written, so a later lobby can make the offer again.
        if ((data ?? await Referralrewards.fetch(this)) is not { } figures)
            return;
        await untilPageIsFree();
        Device.Preferences.SetInt(displayedPreference, 1);
        var view = new ReferralnoticeView();
        view.title.say("Invite and earn");
        view.promise.Text = figures.inviteText;
        view.sentence.Text = figures.friendWillGetText;
        view.openKey.say("Invite friends");
        view.openKey.Click += (_, _) => connection.CallFireBase("referral_popoup_to_referral_and_earn");
        await leadToPanel(view);
    }

    Task displayReferralRewardReadyToCollect()
    {
        var view = new ReferralnoticeView();
        view.title.say("Invite and earn");
        view.promise.Text = Words.of("Your reward is ready");
        view.sentence.say("A friend joined through your link and played.");
        view.openKey.say("Collect");
        return leadToPanel(view);
    }

    /// <summary>
    /// The task ends when the panel closes, by whichever key. The open key closes this panel before
    /// it opens the page; even under the label "Collect" it collects nothing, as that is left to
    /// the page's own key.
    /// </summary>
    Task leadToPanel(ReferralnoticeView view)
    {
        var panel = new PanelAnimManager<ReferralnoticeView>(this, Level.Tray, () => view) { closesOnDismiss = true };
        view.laterKey.onTap(panel.close);
        view.openKey.onTap(() =>
        {
            panel.close();
            Refferalui.refferalui?.openRefferalPanel();
        });
        return panel.showUntilClosed();
    }
}
