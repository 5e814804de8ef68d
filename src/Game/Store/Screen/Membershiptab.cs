/*
 * Runs the membership tab: a ring of benefits with one in front, the subscribe key with its terms,
 * and the questions panel. Created wires the keys once, while SetSubscriptionList writes
 * everything that depends on the store, so it has to be called again when membership, trial or
 * prices change. The index front is shared by turnBy, resetList and SetSubscriptionList, and each
 * passes it to the view. The daily amounts feed both the benefit texts and the estimate of a
 * week's worth.
 */
namespace Game;

/// <summary>Sells the membership: its benefits, its terms, and the answers to the usual questions.</summary>
public sealed class Membershiptab : Component
{
    public const string handHintKey = "subshand";

    const int daysAWeek = 7;
    /// <summary>
    /// 604,800 seconds. It serves as the size of the video credit product, as the amount a member
    /// uses in a week, and as the trial length that is written as 7 days.
    /// </summary>
    const int weekSeconds = daysAWeek * 24 * 60 * 60;

    // The products by which the daily gifts are priced where the shop has them.
    const int gemsInProduct = 500;
    const int coinsInProduct = 10_000;

    readonly Benefit[] benefits;
    readonly SubscriptionProducts offered;
    readonly PanelAnimManager<FaqView> faqPanel;
    /// <summary>
    /// Index into benefits of the one in front, from 0 to 4.
    /// </summary>
    int front;

    public Membershiptab(SubscriptionProducts offered)
    {
        this.offered = offered;
        // The texts are functions, so each showBenefit fetches them anew in the current language
        // and with current prices. The view's ring has four keys, which together with the front
        // one makes room for exactly these five.
        benefits =
        [
            new(() => Words.of("NUZO VIP MEMBERSHIP"), Storecategory.membershipPicture, worthText),
            new(() => Words.of("UNLIMITED VIDEO CREDITS"), "credits-1", () => Words.of(
                "See and hear the others at the table for as long as you like, \n without any credits.")),
            new(() => Words.of("DOUBLE ON EVERY PURCHASE"), "stacks-2", () => Words.of(
                "Gems, coins and boosters are doubled, for the same price. \n Packages stay as they are.")),
            new(() => Words.of("VIP DAILY BENIFITS"), "gems-2", () => Words.of(
                "VIP members get over {0} coins and {1} gems daily. \n  Start your free trial now.", dailyCoins, dailyGems)),
            new(() => Words.of("SPECIAL PROFILE BADGE"), "league-legend", () => Words.of(
                "Your picture wears a golden frame wherever you play, \n and the VIP rooms open their doors.")),
        ];
        faqPanel = new(this, Level.Tray, () => new FaqView()) { onDismiss = closeAQMembership };
    }

    public MembershipView view { get; } = new();

    static StoreManager store => StoreManager.storeManager;

    int dailyCoins => dailyGift(Rewarditem.coins, usual: 5000);

    int dailyGems => dailyGift(Rewarditem.diamonds, usual: 20);

    public void SetSubscriptionList()
    {
        // A member is never offered a trial, whatever the purchaser says.
        bool hasTrial = !store.isMember && store.purchaser.offersTrial(offered);
        view.showBenefit(benefits, front);
        view.totalMemberShips.IsVisible = store.totalVipMemebers > 0;
        view.totalMemberShips.say("{0:N0} members", store.totalVipMemebers);
        view.subscribeKey.IsEnabled = !store.isMember;
        view.subscribeTitle.Text = Words.of(store.isMember ? "Subscribed!" : hasTrial ? "Try it free" : "subscribe!");
        view.subscribeTerms.IsVisible = !store.isMember;
        view.subscribeTerms.Text = hasTrial ? Words.of("{0} Free, then {1}", offered.trialPeriod, offered.priceTxt) : offered.priceTxt;
        // Reads the two texts set just above, so it has to come after them.
        view.subscribeKey.sayName("{0}, {1}", view.subscribeTitle.Text, view.subscribeTerms.Text);
        changePrivacyText(hasTrial);
    }

    public void resetList()
    {
        front = 0;
        view.showBenefit(benefits, front);
    }

    public void closeAQMembership() => faqPanel.close();

    protected override void Created()
    {
        // The first key of the ring shows the benefit after the front one, hence step + 1 to bring
        // it forward.
        foreach (var (step, key) in view.ring.Index())
            key.onTap(() => turnBy(step + 1));
        view.subscribeKey.onTap(() => store.OnRequestSubscription(offered));
        view.restoreKey.onTap(store.OnRequestRestore);
        view.faqKey.onTap(faqPanel.open);
        view.termsLink.onTap(() => Settings.settings.openTerms());
        view.privacyLink.onTap(() => Settings.settings.openPrivacy());
        view.cancelLink.onTap(Shopdoor.showSubscription);
        checkHandHintToDisplay();
    }

    /// <summary>The price of an amount: by the product that gives as much as named, else by the largest that gives the same kind.</summary>
    static decimal priceOf(string kind, decimal quantity, int inProduct)
    {
        // An exact match is preferred. Otherwise only products with a single item count, because
        // the price of a mixed package can't be split among its goods.
        var product = store.findBundle(new(kind, inProduct)) ?? store.products
            .Where(other => other.items is [var only] && only.name == kind)
            .MaxBy(other => other.items[0].quantity);
        // Scales the price in proportion: if 10,000 coins cost 2.00, a week of 5,000 a day is
        // 35,000 coins and comes to 7.00. Without a product, or with one that gives nothing, the
        // result is 0 and there is no division by zero.
        return product?.items[0].quantity is > 0 and var given ? product.localizedPrice * quantity / given : 0;
    }

    /// <summary>
    /// The usual amount stands in only when the subscription doesn't name this kind of gift.
    /// </summary>
    int dailyGift(string kind, int usual) =>
        offered.subscriptionBenifits.FirstOrDefault(gain => gain.gainName == kind)?.quantity ?? usual;

    /// <summary>A week of video credit and of daily gifts, at the prices of the shop.</summary>
    string worthText()
    {
        // A part that has no price adds 0, so the sum may cover only some of the gifts. If it is 0
        // altogether, the text names no worth.
        decimal week = priceOf(Rewarditem.videoCredits, weekSeconds, inProduct: weekSeconds)
            + priceOf(Rewarditem.diamonds, dailyGems * daysAWeek, gemsInProduct)
            + priceOf(Rewarditem.coins, dailyCoins * daysAWeek, coinsInProduct);
        return week > 0
            ? Words.of(
                "VIP members get video credits, coins and gems, worth around {0}! \n Special VIP Badge \n Twice the value in every purchase",
                store.products[0].asPrice(week))
            : Words.of("VIP members get video credits, coins and gems! \n Special VIP Badge \n Twice the value in every purchase");
    }

    void changePrivacyText(bool hasTrial)
    {
        string trial = offered.trialSeconds == weekSeconds ? Words.of("7 days") : offered.trialPeriod;
        view.trialPromise.IsVisible = hasTrial;
        view.trialPromise.Text = Words.of("You will not be charged during Free Trial Period of first {0},", trial);
        string charge = Words.of(
            "{0} will be charged after every 7 Days, unless you cancel the subscription prior to the charge.", offered.price);
        view.PolicyText.Text = hasTrial ? Words.of("After Free Trial period of {0} ends, {1}", trial, charge) : charge;
    }

    /// <summary>
    /// The hand appears only the first time on this device. The mark is written at once, whether or
    /// not the player then taps a key.
    /// </summary>
    void checkHandHintToDisplay()
    {
        view.hand.IsVisible = Device.Preferences.GetInt(handHintKey) == 0;
        Device.Preferences.SetInt(handHintKey, 1);
    }

    void turnBy(int steps)
    {
        view.hand.IsVisible = false;
        // Wraps round: from 3, four steps lead to 7 % 5 = 2.
        front = (front + steps) % benefits.Length;
        view.showBenefit(benefits, front);
        Run(view.benefitPicture.Pop);
    }
}
