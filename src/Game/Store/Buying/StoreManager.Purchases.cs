namespace Game;

/// <summary>What a confirmed purchase has brought, as the lobby tells it.</summary>
public sealed record Purchaseresult(Func<string> quantityTxt, string picture, IReadOnlyList<Rewarditem> items)
{
    public IEnumerable<Prize?> prizes { get; init; } = items.Select(item => item.asPrize());
}

// Buying products and packages. No balance is changed here: the profile brings what was bought.
public sealed partial class StoreManager
{
    Purchaseresult? unseenResult;

    /// <summary>The server has accepted the purchase of the player who is signed in. The profile is still to come.</summary>
    public Signal<StoreProducts> accepted { get; } = new();

    /// <summary>Starts the purchase that it is given, at once or after a question of its own.</summary>
    public Action<StoreProducts, Action> askBefore { get; set; } = (_, buy) => buy();

    /// <summary>The latest purchase that the lobby has not shown yet. It is handed out once.</summary>
    public Purchaseresult? takeResult()
    {
        var result = unseenResult;
        unseenResult = null;
        return result;
    }

    /// <summary>Every purchase of a product or package starts here, in whichever scene.</summary>
    public void OnRequestPurchase(StoreProducts bundle)
    {
        if (!inappPurchaseOpened)
            askBefore(bundle, () => startPurchase(bundle));
    }

    void startPurchase(StoreProducts bundle)
    {
        purchaser.BuyProductID(bundle.bundleID);
        string name = nameInAnalytics(() => bundle.rewardText);
        if (!bundle.isBanner)
            connection.CallFireBase(name + (Scenemanager.inLobby ? "_Pressed_lobby" : "_Pressed_gameplay"), name);
    }

    /// <summary>What is in no list of the catalogue stays with the device's store.</summary>
    public void OnPurchaseSuccess(Paidpurchase purchase, bool isAwaited)
    {
        if (products.Concat(packages).FirstOrDefault(bundle => bundle.bundleID == purchase.storeId) is not { } bought)
            return;
        Firstinapp.instance.notePayment();
        var goods = bought.newItems.ToList();
        string assetType = bought.category?.section == Shopsection.video ? "VideoCredit" : "Shop";
        deliver(purchase, isAwaited, async () =>
        {
            var answer = await PostProductRequest("/purchases", purchase, bought.serverID, assetType);
            return isAccepted(answer);
        }, () => OnSuccessServerResponse(bought, goods));
    }

    public void OnPurchaseFail(string storeId)
    {
        Genericbanner.banner.hideNotificationBanner("Purchase Failed!", picture: "card");
        if (subscriptionProducts.Any(offered => offered.bundleID == storeId))
        {
            connection.CallFireBase("iAP_Subscription_Failed", "iAP_Subscription_Fail");
            Device.Preferences.Delete(subscribeTapKey);
        }
        else if (products.FirstOrDefault(product => product.bundleID == storeId) is { } product)
        {
            string place = Scenemanager.onBoard ? "purchase_failed_gameplay" : "purchase_failed_lobby";
            connection.CallFireBase(nameInAnalytics(() => product.rewardText) + place, "iAP_item_Fail");
        }
    }

    static string nameInAnalytics(Func<string> text) => "iAP_" + Words.inEnglish(text).Replace(" ", "");

    void OnSuccessServerResponse(StoreProducts bought, List<Rewarditem> goods)
    {
        if (bought.isBanner)
            OnSuccessPackageResponse(bought, goods);
        else if (bought.category is not null)
            OnSuccessProductResponse(bought);
        accepted.Raise(bought);
    }

    void OnSuccessPackageResponse(StoreProducts package, List<Rewarditem> goods)
    {
        if (package.bundleID is not (specialOfferId or oneTimeOfferId))
            return;
        connection.CallFireBase(package.bundleID == specialOfferId ? "specialofferpurchased" : "onetimeofferpurchased");
        purse.credit(goods.Where(item => item.name == Rewarditem.dice));
        OnPurchaseSuccessResponse(new(() => package.title, package.picture, goods));
    }

    void OnSuccessProductResponse(StoreProducts product)
    {
        var item = isMember ? product.items[0].doubled() : product.items[0];
        string name = nameInAnalytics(() => item.name == Rewarditem.videoCredits ? amountOf(item) : StoreProducts.titleOf(item));
        connection.CallFireBase(name + "_Purchased", Scenemanager.onBoard ? "iAP_item_Success_gameplay" : "iAP_item_Success_lobby");
        OnPurchaseSuccessResponse(new(() => StoreProducts.titleOf(item), product.picture, [item]));
    }

    /// <summary>A game is not held up by it.</summary>
    void OnPurchaseSuccessResponse(Purchaseresult result)
    {
        if (Scenemanager.onBoard)
        {
            Genericbanner.banner.hideNotificationBanner(Words.of("You received {0}", result.quantityTxt()), picture: result.picture);
            Sounds.sounds.playCoinsCollectionSound();
            return;
        }

        unseenResult = result;
        state.addPanelToQueue(Popup.shopitems);
    }
}
