/*
 * Stands between StoreManager and the device's store. InitializePurchasing hands over the
 * catalogue with this object as listener, and OnInitialized then copies the store's prices back
 * into the catalogue. BuyProductID notes the product being paid for, and ProcessPurchase or
 * OnPurchaseFailed clears that note and passes the outcome to the model. The model posts a paid
 * purchase to the server and comes back to OnCompletePurchase once the server has it.
 */
namespace Game;

/// <summary>The one link between the store model and the device's store.</summary>
public sealed class Purchaser(StoreManager model, IDevicestore store) : IStorelistener
{
    /// <summary>What the player is paying for. A renewal that arrives meanwhile is not its answer.</summary>
    public string? purchasingProductId { get; private set; }

    /// <summary>
    /// True only while RestorePurchases runs, so purchases that the store hands over within that
    /// call count as awaited.
    /// </summary>
    bool isRestoring;

    /// <summary>The device's store has started and has named its prices.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>The device's store has been asked for a purchase or a restore, and has not answered.</summary>
    public bool isProcessingPurchase => purchasingProductId is not null || isRestoring;

    IEnumerable<StoreProducts> bundles => model.products.Concat(model.packages);

    /// <summary>
    /// Needs the model's lists to be filled already, since the entries are built from them here and
    /// not again later.
    /// </summary>
    public void InitializePurchasing() => store.start([.. bundles.Select(entryOf), .. model.subscriptionProducts.Select(entryOf)], this);

    public void OnChangeUserID(string playerid) => store.account = playerid;

    public bool offersTrial(SubscriptionProducts membership) =>
        IsInitialized ? store.offersTrial(membership.bundleID) : membership.trialSeconds > 0;

    public void BuyProductID(string productId)
    {
        // A player who came straight back to a board has had no profile in the lobby.
        OnChangeUserID(connection.getuserId());
        // A missing price means that the device's store does not offer this product, so no
        // purchase is begun and nothing is left pending.
        if (!IsInitialized || store.account == Socketconnection.noUserId || store.priceOf(productId) is null)
        {
            Genericbanner.banner.hideNotificationBanner("Error Occured!", picture: "warning");
            return;
        }

        // Set before the store is asked: an answer that came within the call would otherwise pass
        // for an unasked purchase, and the id would stay set afterwards.
        purchasingProductId = productId;
        store.purchase(productId);
    }

    public void RestorePurchases()
    {
        isRestoring = true;
        if (!IsInitialized || !store.restore())
            Genericbanner.banner.hideNotificationBanner("There is nothing to restore.", picture: "shop");
        isRestoring = false;
    }

    public void OnCompletePurchase(Paidpurchase purchase) => store.confirm(purchase);

    public void takeBack(Paidpurchase payment) => store.takeBack(payment);

    public void showSubscription() => store.showSubscription();

    public void OnInitialized()
    {
        IsInitialized = true;
        foreach (var bundle in bundles)
        {
            // A product without a store price keeps the values it had from the catalogue.
            if (store.priceOf(bundle.bundleID) is { } price)
                bundle.GetLocalizedValues(price.amount, price.text);
        }

        foreach (var membership in model.subscriptionProducts)
        {
            if (store.priceOf(membership.bundleID) is { } price)
                membership.GetLocalizedValues(price.text);
        }
    }

    public void OnInitializeFailed(string reason) => Log.Note("OnInitializeFailed InitializationFailureReason:" + reason);

    public void ProcessPurchase(Paidpurchase purchase)
    {
        // While "a" is being paid for, a renewal of "b" gives false and leaves the id in place, so
        // the player still waits for "a". The id is cleared before the model takes over, because a
        // leftover one would keep inappPurchaseOpened true and block further buying.
        bool isAwaited = isRestoring || purchase.storeId == purchasingProductId;
        if (isAwaited)
            purchasingProductId = null;
        if (purchase.isSubscription)
            model.OnSubscriptionSuccess(purchase, isAwaited);
        else
            model.OnPurchaseSuccess(purchase, isAwaited);
    }

    public void OnPurchaseFailed(string storeId, Purchasefailure reason)
    {
        purchasingProductId = null;
        Log.Note($"{storeId}: {reason}");
        model.OnPurchaseFail(storeId);
    }

    /// <summary>
    /// The title is passed as a function, so it is read when the entry is asked for it.
    /// </summary>
    static Storeentry entryOf(StoreProducts bundle) => new(bundle.bundleID, bundle.dollars, () => bundle.title, bundle.picture);

    static Storeentry entryOf(SubscriptionProducts membership) =>
        new(membership.bundleID, membership.dollars, () => membership.title, Storecategory.membershipPicture)
        {
            isSubscription = true,
            trialSeconds = membership.trialSeconds,
        };
}
