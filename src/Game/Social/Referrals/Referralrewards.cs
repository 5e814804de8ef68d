namespace Game;

/// <summary>Invite and earn, towards the server: the player's referrals, their reward, and the own link.</summary>
public sealed class Referralrewards : Component
{
    public static Referralrewards instance { get; private set; } = null!;

    /// <summary>A reward has been collected, and the purse counts it.</summary>
    public static readonly Signal<IReadOnlyList<Rewarditem>> collected = new();

    bool refferalRequestedInProfile;
    Routine? collecting;

    /// <summary>Null until the server has answered.</summary>
    public Referralstate? data { get; private set; }

    public bool isCollecting => collecting is { IsRunning: true };

    /// <summary>What the next invite earns; empty while that isn't known.</summary>
    public string inviteText => data?.inviteText ?? "";

    internal static void create() => instance = GameLoop.AddForRun(new Referralrewards());

    public static void sendRefferals() => state.sendAnew("sendReferrals", lasts: Lasts.signIn);

    /// <summary>The player's figures, asked for anew. If no answer comes, they are those of before.</summary>
    public static async Task<Referralstate?> fetch(Component owner)
    {
        var asked = new Linerequest("sendReferrals", Json.empty, "referralsSent") { isAnsweredBy = _ => true }.ask();
        await owner.Until(() => !asked.isOpen);
        return instance.data;
    }

    /// <summary>A long link is not kept, nor one with an address that the server has left.</summary>
    public static async Task<string> generateAndSetDynamicLinktoReferrals()
    {
        string preference = "dynamiclinkforref" + connection.getuserId();
        string cached = Device.Preferences.GetText(preference);
        if (cached.StartsWith(Gamelink.server + "/", StringComparison.Ordinal))
            return cached;

        var link = Gamelink.ofReferral();
        if (await Shortlinks.shorten(link) is not { } shortLink)
            return link.longForm;
        Device.Preferences.SetText(preference, shortLink);
        return shortLink;
    }

    public void collectRefferalsReward()
    {
        if (!isCollecting)
            collecting = Run(collect);
    }

    protected override void Created()
    {
        Signals.ownProfile.Listen(this, _ =>
        {
            if (!refferalRequestedInProfile)
                sendRefferals();
            refferalRequestedInProfile = true;
        });
        Signals.identityForgotten.Listen(this, () =>
        {
            collecting?.Stop();
            data = null;
            refferalRequestedInProfile = false;
        });
        connection.listen(this,
        [
            ("referralsSent", onReferralsSent),
            ("referralRewardReadyToCollect", _ => onReferralRewardReadyToCollect()),
            ("referralRewardReminderSent", state.takeReferralGift),
        ]);
    }

    static void onReferralRewardReadyToCollect()
    {
        sendRefferals();
        if (Refferalui.refferalui is not { isOpen: true })
            state.queuePopup(Popup.referralrewardready);
    }

    void onReferralsSent(Payload answer) => data = (data ?? new()).taking(answer);

    /// <summary>If the answer that named the reward was lost, it may have been paid all the same: the server's figures tell.</summary>
    async Task collect()
    {
        bool wasPaid = false;
        var request = state.send("collectReferralReward", lasts: Lasts.signIn, onAnswer: answer =>
            wasPaid = onRefferalCollectConfirmation(answer));
        await Until(() => !state.eventqueue.Contains(request));
        if (wasPaid)
            return;
        sendRefferals();
        state.requestOwnProfile();
    }

    bool onRefferalCollectConfirmation(Payload answer)
    {
        connection.CallFireBase("refferral_reward_collected");
        var rewards = Rewarditem.listOf(answer["rewards"]).FindAll(item => item.quantity > 0);
        if (rewards.Count == 0)
            return false;
        purse.credit(rewards);
        data = data?.changeallRewardsToCollected(rewards);
        collected.Raise(rewards);
        return true;
    }
}
