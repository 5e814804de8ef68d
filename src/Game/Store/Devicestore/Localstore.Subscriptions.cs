/*
 * Keeps the subscription of the signed-in account: what runs, when it renews, and the page that
 * shows its terms and cancels it. Changes to the books go through keep, which saves them and calls
 * planRenewal. That sets renewalDue, and once the time has come Update charges for the next period
 * and delivers the payment. The length of a period comes from nextPeriod, which charge asks while
 * books still lacks the new payment.
 */
namespace Game;

// A subscription is paid a week at a time. Weeks in which the game never ran are not charged.
public sealed partial class Localstore
{
    const long weekSeconds = 7 * 24 * 60 * 60;

    /// <summary>So that a member who is playing is never without the membership.</summary>
    const long renewedEarlyBy = 60;

    const long never = long.MaxValue;

    readonly PanelAnimManager<Question> subscriptionPage;
    long renewalDue = never;

    static long now => GameLoop.Now.ToUnixTimeSeconds();

    /// <summary>
    /// The entry changed last, since Localbooks.including puts that one at the end. It may have run
    /// out already.
    /// </summary>
    Localsubscription? subscription => books.subscriptions.LastOrDefault(entry => entry.payment.account == account);

    Localsubscription? runningSubscription => subscription is { } own && own.paidUntil > now ? own : null;

    /// <summary>What the game no longer sells is not renewed.</summary>
    Storeentry? entryToRenew => subscription is { renews: true } own ? entries.GetValueOrDefault(own.payment.storeId) : null;

    /// <summary>
    /// An earlier entry of the account uses up the trial, even if it has expired or was for another
    /// product.
    /// </summary>
    public bool offersTrial(string storeId) => entries.GetValueOrDefault(storeId) is { trialSeconds: > 0 } && subscription is null;

    public void showSubscription()
    {
        var page = subscriptionPage.view;
        var own = runningSubscription;
        page.Text = own is null ? Words.of("You have no subscription.") : termsOf(own);
        page.YesText = own is { renews: true } ? Words.of("Unsubscribe") : "";
        subscriptionPage.open();
    }

    public void takeBack(Paidpurchase payment) =>
        keep(books with { subscriptions = [.. books.subscriptions.Where(entry => entry.payment != payment)] });

    protected override void Update(float seconds)
    {
        if (now < renewalDue)
            return;
        // Set before charge, because a successful one plans the next renewal through keep. After a
        // failed one it stays, so that the charge isn't repeated in each Update.
        renewalDue = never;
        if (entryToRenew is { } entry && charge(entry) is { } purchase)
            deliver(purchase);
    }

    /// <summary>
    /// For a subscription that ran out while the game was closed this time is already past, so the
    /// next Update renews it.
    /// </summary>
    void planRenewal() => renewalDue = entryToRenew is null ? never : subscription!.paidUntil - renewedEarlyBy;

    Localsubscription nextPeriod(Storeentry entry, Paidpurchase payment)
    {
        // A running period is extended, not cut short: with 3 days left, a paid week ends in 10
        // days. After a lapse the period starts now.
        long start = runningSubscription?.paidUntil ?? now;
        return new(payment, start + (offersTrial(entry.storeId) ? entry.trialSeconds : weekSeconds), renews: true);
    }

    string termsOf(Localsubscription own)
    {
        string left = Durations.text(own.paidUntil - now, displaySeconds: true);
        return own.renews && priceOf(own.payment.storeId) is { } price
            ? Words.of("Your membership renews for {0} in {1}.", price.text, left)
            : Words.of("Your membership will not renew. It ends in {0}.", left);
    }

    Question buildSubscriptionPage()
    {
        var page = new Question { Picture = Art.Picture(Storecategory.membershipPicture), YesTone = Tone.Rose };
        page.sayTitle("My subscription");
        page.sayNo("Close", closeSubscriptionPage);
        page.Accepted += (_, _) => Log.Guard(cancelSubscription);
        return page;
    }

    void cancelSubscription()
    {
        if (runningSubscription is { } own)
            keep(books.including(own with { renews = false }));
        showSubscription();
    }

    void closeSubscriptionPage() => subscriptionPage.close();
}
