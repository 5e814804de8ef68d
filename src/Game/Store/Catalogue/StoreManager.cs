namespace Game;

/// <summary>
/// What the store has on offer. The catalogue is taken over once in a run, so that prices never change under the player's hand;
/// a newer one is stored for the next start.
/// </summary>
public sealed partial class StoreManager : Component
{
    public const string specialOfferId = "rivu.nuzo.game.specialoffer";
    public const string oneTimeOfferId = "rivu.nuzo.game.onetimeoffer";

    public static StoreManager storeManager { get; private set; } = null!;

    readonly Cataloguedocument shop;

    public StoreManager()
    {
        shop = new(this, "shop", RequestIAPData);
        purchaser = new(this, GameLoop.AddForRun(new Localstore(Client.settings.storeCountry)));
    }

    public Purchaser purchaser { get; }

    public bool isDataFetched { get; private set; }

    /// <summary>The catalogue has neither come nor failed to.</summary>
    public bool awaitsCatalogue => !isDataFetched && !shop.isMissing;

    public IReadOnlyList<StoreProducts> products { get; private set; } = [];

    /// <summary>How the store writes its currency: "$", "PKR".</summary>
    public string currancyNotation => products.LastOrDefault()?.currancySign.Trim().ToUpperInvariant() ?? "";

    public IReadOnlyList<StoreProducts> packages { get; private set; } = [];

    public IReadOnlyList<SubscriptionProducts> subscriptionProducts { get; private set; } = [];

    /// <summary>
    /// The bonus for a first purchase. Until the catalogue has come, the last start's is known: it may still wait to be collected.
    /// </summary>
    public IReadOnlyList<Rewarditem> firstinappReward
    {
        get => field ??= bonusIn(shop.stored);
        private set;
    }

    public int totalVipMemebers { get; private set; }

    /// <summary>The one that every screen shows.</summary>
    public SubscriptionProducts? membership => subscriptionProducts is [var first, ..] ? first : null;

    internal static void create() => storeManager = GameLoop.AddForRun(new StoreManager());

    public IEnumerable<StoreProducts> productsOf(Shopsection section) => products.Where(product => product.category?.section == section);

    public bool hasItems(Shopsection section) => section == Shopsection.vip ? membership is not null : productsOf(section).Any();

    public StoreProducts? packageOf(string bundleId) => packages.LastOrDefault(package => package.bundleID == bundleId);

    /// <summary>The single product that gives exactly this.</summary>
    public StoreProducts? findBundle(Rewarditem item) => products.LastOrDefault(product => product.items.Contains(item));

    public void fetchShopFromS3(Payload source) => shop.load(source);

    protected override void Created()
    {
        Shopdoor.offer(
            this, isRunning: () => inappPurchaseOpened, isAwaited: () => awaitsCatalogue, isBuying,
            hasSpecialOffer: () => packageOf(specialOfferId) is not null);
        Shopdoor.subscriptionWanted.Listen(this, purchaser.showSubscription);
        tracker.handlers.Listen(this, [("inAppDetailSent", answer => RequestIAPData(Payload.Parse(answer["inAppDetail"].OnlyText)))]);
        Signals.ownProfile.Listen(this, onOwnProfile);
        Signals.identityForgotten.Listen(this, forgetPlayer);
        Popups.holdWhile(this, () => inappPurchaseOpened);
    }

    static IReadOnlyList<Rewarditem> bonusIn(Payload document) =>
        document["firstPurchaseReward"].IsList ? [.. Rewarditem.listOf(document["firstPurchaseReward"]), new(Rewarditem.noAds, 0)] : [];

    void onOwnProfile(Payload profile)
    {
        OnUpdateMemberShip(profile["timeBasedAssets"].Has("Membership"));
        purchaser.OnChangeUserID(connection.getuserId());
    }

    void forgetPlayer()
    {
        purchaser.OnChangeUserID("");
        wasMembershipDenied = false;
        unseenResult = null;
        Device.Preferences.Delete(subscribeTapKey);
        Device.Preferences.SetInt(Membershiptab.handHintKey, 0);
    }

    /// <summary>Packages name dice by their ids, so the store opens only once the dice are known.</summary>
    bool RequestIAPData(Payload document)
    {
        if (Cataloguedocument.readAll(document["bundles"], StoreProducts.read) is not { } bundles
            || Cataloguedocument.readAll(document["memberships"], SubscriptionProducts.read) is not { } memberships)
        {
            return false;
        }

        Run(async () =>
        {
            await Until(() => state.dicePopulated);
            if (!isDataFetched)
                FetchIAPProducts(document, bundles, memberships);
        });
        return true;
    }

    void FetchIAPProducts(Payload document, List<StoreProducts> bundles, List<SubscriptionProducts> memberships)
    {
        isDataFetched = true;
        products = bundles.FindAll(bundle => !bundle.isBanner);
        packages = bundles.FindAll(bundle => bundle.isBanner);
        subscriptionProducts = memberships;
        totalVipMemebers = document["membershipCount"].Int ?? 0;
        firstinappReward = bonusIn(document);
        purchaser.InitializePurchasing();
    }
}
