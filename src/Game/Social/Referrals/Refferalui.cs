/*
 * Runs the page where the player shares the link and collects rewards. Opening it shows the
 * figures already held, then starts fill, which asks for new ones and gets the link. Update
 * compares the state held by Referralrewards with the one last shown and redraws the view when it
 * has been replaced. Collecting is left to Referralrewards too, whose signal brings up the reward
 * card here.
 */
namespace Game;

/// <summary>The page of invite and earn.</summary>
public sealed class Refferalui : Component
{
    /// <summary>
    /// Set only between Created and Destroyed, so callers must allow for null.
    /// </summary>
    public static Refferalui? refferalui { get; private set; }

    readonly PanelAnimManager<ReferralView> refferalrewardPanel;
    /// <summary>
    /// The state that the view was last drawn from, compared by reference in Update.
    /// </summary>
    Referralstate? shown;
    Routine? opening;
    string DynamicURLforSharing = "";

    public Refferalui() => refferalrewardPanel = new(this, Level.Room, build) { onDismiss = closeRefferalPanel };

    public bool isOpen => refferalrewardPanel.isOpen;

    static Referralrewards referrals => Referralrewards.instance;

    ReferralView view => refferalrewardPanel.view;

    /// <param name="analyticsEvent">Names the entry that led here.</param>
    public void openRefferalFromProfile(string analyticsEvent)
    {
        connection.CallFireBase(analyticsEvent);
        openRefferalPanel();
    }

    public void openRefferalPanel()
    {
        refferalrewardPanel.open();
        state.checkPanelExisInPanelQueueOrNot(Popup.referralrewardready);
        shown = referrals.data;
        view.checkForReferralContainers(shown);
        // Stops the fill of an earlier opening, so that two of them don't write to the same view.
        opening?.Stop();
        opening = Run(fill);
    }

    protected override void Created()
    {
        refferalui = this;
        Popups.holdWhile(this, () => isOpen);
        Signals.identityForgotten.Listen(this, closeRefferalPanel);
        Signals.invitationWanted.Listen(this, openRefferalFromProfile);
        Referralrewards.collected.Listen(this, rewards => Run(() => openRewardAdedPnale(rewards)));
        // Main must exist by now. Detail and badge are functions, so they read the current figures
        // when asked instead of keeping those of this moment.
        Main.main_!.offerDoor(new("Invite and earn", "invitation", Tone.Teal, () => openRefferalFromProfile("reward_section_invite_earn"))
        {
            detail = () => referrals.inviteText,
            badge = () => referrals.data?.totalRewardToCollect ?? 0,
        });
    }

    protected override void Update(float seconds)
    {
        if (!isOpen)
            return;
        // Polled in each frame, since the collecting runs in Referralrewards and can end without
        // new figures.
        view.collectKey.IsBusy = referrals.isCollecting;
        if (ReferenceEquals(shown, referrals.data))
            return;
        shown = referrals.data;
        view.checkForReferralContainers(shown);
    }

    protected override void Destroyed() => refferalui = null;

    static void shareRefferalURLToFacebook() => SocialSharing.shareReferral(SocialSharing.facebook);

    static void shareRefferalURLToWhatsapp()
    {
        connection.CallFireBase("sharing_refferal_URl_WhatsApp");
        SocialSharing.shareReferral(SocialSharing.whatsApp);
    }

    static void shareRefferalURLToAllSocial()
    {
        connection.CallFireBase("sharing_refferal_URl_Allsocial");
        SocialSharing.shareReferral(SocialSharing.allSocial);
    }

    static void copyUserReferralURL(string url)
    {
        TextCopy.CopyToClipboard(url);
        string warning = Gamelink.warningOn(url);
        if (warning == "")
            Genericbanner.banner.hideNotificationBanner("Referral URL copied", picture: "link");
        else
            Genericbanner.banner.hideNotificationBanner(Words.of("Referral URL copied") + "\n" + warning, Genericbanner.longSeconds, "link");
    }

    /// <summary>
    /// Missing figures take the same way as a count of 0, since a comparison with null is false. A
    /// second tap during a collection starts nothing, as collectRefferalsReward checks for that.
    /// </summary>
    static void onCollectRefferalReward()
    {
        connection.CallFireBase("claim_referral_reward_button");
        if (referrals.data?.totalRewardToCollect > 0)
            referrals.collectRefferalsReward();
        else
            Genericbanner.banner.hideNotificationBanner("Nothing to Collect");
    }

    ReferralView build()
    {
        var made = new ReferralView();
        made.copyKey.onTap(onCopyClick);
        made.whatsappKey.onTap(shareRefferalURLToWhatsapp);
        made.facebookKey.onTap(shareRefferalURLToFacebook);
        made.shareKey.onTap(shareRefferalURLToAllSocial);
        made.collectKey.onTap(onCollectRefferalReward);
        return made;
    }

    async Task fill()
    {
        // Started without awaiting it, so that figures and link are fetched side by side. The
        // figures reach the view through Update, not from here.
        var figures = Referralrewards.fetch(this);
        view.copyKey.IsBusy = true;
        DynamicURLforSharing = await Referralrewards.generateAndSetDynamicLinktoReferrals();
        view.link.Text = DynamicURLforSharing;
        view.copyKey.IsBusy = false;
        // After a failed request, fetch returns the figures of before, so null means that there is
        // nothing to show at all. Only then is the page closed, unless the player has already left
        // it.
        if (await figures is not null || !isOpen)
            return;
        closeRefferalPanel();
        Genericbanner.banner.hideNotificationBanner("No answer came. Please try again.", picture: "offline");
    }

    void closeRefferalPanel() => refferalrewardPanel.close();

    void onCopyClick()
    {
        connection.CallFireBase("copy_invite_url");
        copyUserReferralURL(DynamicURLforSharing);
    }

    /// <summary>
    /// The purse was credited before the signal was raised, hence isPaidAlready.
    /// </summary>
    Task openRewardAdedPnale(IReadOnlyList<Rewarditem> rewards) =>
        new Rewardcard(Words.of("Reward added"), "gems-3", rewards) { isPaidAlready = true, collectText = "OK" }.show(this);
}
