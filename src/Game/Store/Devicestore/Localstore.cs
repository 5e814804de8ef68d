/*
 * Sells the entries given to start through a payment page and reports to the listener. A purchase
 * runs from purchase over the page to pay, charge and deliver, or ends in refuse. What is paid
 * stays pending in books until confirm, and catchUp delivers it again after start and after a
 * change of account. Before start there is no listener, so nothing is delivered.
 */
using System.Security.Cryptography;

namespace Game;

/// <summary>The store of a computer that has none. It moves no real money, and keeps its books like one that does.</summary>
public sealed partial class Localstore : Component, IDevicestore
{
    const int orderDigits = 24;

    readonly string country;
    readonly PanelAnimManager<PaymentView> paymentPage;
    Dictionary<string, Storeentry> entries = [];
    IStorelistener? listener;
    Localbooks books = new([], []);
    /// <summary>
    /// What the open payment page sells. Null while no payment waits for an answer, which makes pay
    /// and refuse do nothing.
    /// </summary>
    Storeentry? onPage;

    public Localstore(string country)
    {
        this.country = country;
        paymentPage = new(this, Level.Alert, buildPaymentPage) { onDismiss = () => refuse(Purchasefailure.UserCancelled) };
        subscriptionPage = new(this, Level.Question, buildSubscriptionPage) { onDismiss = closeSubscriptionPage };
    }

    public string account
    {
        get;
        set
        {
            if (field == value)
                return;
            // Comes before the new value, so that an open payment is refused while the old account
            // still holds. After that catchUp delivers what the new account has pending.
            refuse(Purchasefailure.UserCancelled);
            field = value;
            catchUp();
        }
    } = "";

    public void start(IReadOnlyList<Storeentry> wanted, IStorelistener newListener)
    {
        // Of two entries with the same id the first wins; without DistinctBy, ToDictionary would
        // throw.
        entries = wanted.Where(entry => entry.dollars > 0).DistinctBy(entry => entry.storeId).ToDictionary(entry => entry.storeId);
        books = Localbooks.load();
        if (entries.Count == 0)
        {
            newListener.OnInitializeFailed("NoProductsAvailable");
            return;
        }

        listener = newListener;
        listener.OnInitialized();
        catchUp();
    }

    public Localprice? priceOf(string storeId) =>
        entries.TryGetValue(storeId, out var entry) ? Localprices.of(entry.dollars, country) : null;

    /// <summary>A subscription that runs on is delivered again, not sold again.</summary>
    public void purchase(string storeId)
    {
        if (runningSubscription is { renews: true } running && running.payment.storeId == storeId)
        {
            deliver(running.payment);
            return;
        }

        // Throws for an id that isn't in entries, so ask only for what priceOf has a price for.
        onPage = entries[storeId];
        paymentPage.view.show(onPage, Localprices.of(onPage.dollars, country).text, offersTrial(storeId));
        paymentPage.open();
    }

    /// <summary>A confirmation that the disk loses only means that the purchase is delivered once more.</summary>
    public void confirm(Paidpurchase purchase)
    {
        if (!books.pending.Contains(purchase))
            return;
        // Unlike in keep, the change holds in memory even if the save fails.
        books = books with { pending = [.. books.pending.Except([purchase])] };
        books.save();
    }

    public bool restore()
    {
        // A subscription just bought is both pending and running. Union compares records by value,
        // so it is delivered once.
        var found = ownPending().Union(runningSubscription is { } running ? [running.payment] : []).ToList();
        found.ForEach(deliver);
        return found.Count > 0;
    }

    List<Paidpurchase> ownPending() => [.. books.pending.Where(purchase => purchase.account == account)];

    void deliver(Paidpurchase purchase) => listener?.ProcessPurchase(purchase);

    void catchUp()
    {
        ownPending().ForEach(deliver);
        planRenewal();
    }

    PaymentView buildPaymentPage()
    {
        var view = new PaymentView();
        view.payKey.onTap(pay);
        view.cancelKey.onTap(() => refuse(Purchasefailure.UserCancelled));
        view.declineKey.onTap(() => refuse(Purchasefailure.PaymentDeclined));
        return view;
    }

    void pay()
    {
        if (onPage is not { } entry)
            return;
        if (charge(entry) is not { } purchase)
        {
            refuse(Purchasefailure.PaymentDeclined);
            return;
        }

        // Closing clears onPage, so it comes before the delivery: a purchase that the listener
        // starts in answer would otherwise lose its entry.
        closePaymentPage();
        deliver(purchase);
    }

    void refuse(Purchasefailure reason)
    {
        if (onPage is not { } entry)
            return;
        closePaymentPage();
        listener?.OnPurchaseFailed(entry.storeId, reason);
    }

    void closePaymentPage()
    {
        onPage = null;
        paymentPage.close();
    }

    /// <summary>A payment that can't be written down is not taken.</summary>
    Paidpurchase? charge(Storeentry entry)
    {
        // Makes each receipt unique. Two payments for the same bundle would otherwise be equal
        // records, and confirming one would strike out both.
        string order = RandomNumberGenerator.GetHexString(orderDigits, lowercase: true);
        string receipt = Json.write(new Localreceipt(order, account, entry.storeId), Storerecords.Default.Localreceipt);
        var purchase = new Paidpurchase(entry.storeId, account, receipt, entry.isSubscription);
        var changed = books with { pending = [.. books.pending, purchase] };
        // The payment and the period it pays for go to the disk in one save, so that neither is
        // recorded without the other.
        return keep(entry.isSubscription ? changed.including(nextPeriod(entry, purchase)) : changed) ? purchase : null;
    }

    bool keep(Localbooks changed)
    {
        // A failed save leaves books and the planned renewal as they were, and charge then returns
        // null.
        if (!changed.save())
            return false;
        books = changed;
        planRenewal();
        return true;
    }
}
