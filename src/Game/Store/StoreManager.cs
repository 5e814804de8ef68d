/*
 * Holds the catalogue for the run and turns amounts into words. fetchShopFromS3 hands a source to
 * Cataloguedocument, which passes a document to RequestIAPData; this reads the bundles and
 * memberships, waits for the dice, and lets FetchIAPProducts fill the lists once. Until then the
 * lists are empty and isDataFetched is false, which is how readers such as StoreUiManager tell a
 * missing catalogue from an empty one.
 */
using System.Globalization;

namespace Game;

/// <summary>
/// What the store has on offer. The catalogue is taken over once in a run, so that prices never change under the player's hand;
/// a newer one is stored for the next start.
/// </summary>
public sealed class StoreManager : Component
{
    const int minutesAnHour = 60;
    const int minutesADay = 24 * minutesAnHour;
    const int minutesAMonth = 30 * minutesADay;

    public static readonly string[] categories = ["diamonds", "coins", "xpBoosters", "videoCredits"];

    public static StoreManager storeManager { get; private set; } = null!;

    readonly Cataloguedocument shop;

    public StoreManager() => shop = new(this, "shop", RequestIAPData);

    public bool isDataFetched { get; private set; }

    public IReadOnlyList<StoreProducts> products { get; private set; } = [];

    public IReadOnlyList<StoreProducts> packages { get; private set; } = [];

    public IReadOnlyList<SubscriptionProducts> subscriptionProducts { get; private set; } = [];

    public IReadOnlyList<Firstinappreward> firstinappReward { get; private set; } = [];

    public int totalVipMemebers { get; private set; }

    internal static void create() => storeManager = GameLoop.AddForRun(new StoreManager());

    /// <summary>
    /// True if at least one single product gives this category. Packages are not searched.
    /// </summary>
    public bool hasItems(string category) => products.Any(product => product.purchaseGain.ContainsKey(category));

    public void fetchShopFromS3(Payload source) => shop.load(source);

    /// <summary>
    /// At most two decimals: 1,500,000 gives "1.5M Coins", 1000 gives "1K Coins" and 999 gives "999
    /// Coins".
    /// </summary>
    public static string ConvertCoins(int quantity) => quantity switch
    {
        >= 1_000_000 => twoDecimals(quantity / 1e6f) + "M Coins",
        >= 1000 => twoDecimals(quantity / 1e3f) + "K Coins",
        _ => twoDecimals(quantity) + " Coins",
    };

    /// <summary>
    /// Unlike coins, exactly 1000 is still written out: 1000 gives "1000 Gems", 1500 gives "1.5K
    /// Gems".
    /// </summary>
    public static string ConvertGems(int quantity) =>
        quantity > 1000 ? twoDecimals(quantity / 1e3f) + "K Gems" : twoDecimals(quantity) + " Gems";

    /// <summary>
    /// Each unit starts at its full length: 59 gives "59 Minutes", 60 gives "1 Hour", 90 gives "1.5
    /// Hours" and 2880 gives "2 Days". A month counts as 30 days.
    /// </summary>
    public static string ConvertVideoCredits(int minutes) => minutes switch
    {
        <= 0 => "Video Credits",
        < minutesAnHour => $"{minutes} Minutes",
        < minutesADay => counted((float)minutes / minutesAnHour, "Hour"),
        < minutesAMonth => counted((float)minutes / minutesADay, "Day"),
        _ => counted((float)minutes / minutesAMonth, "Month"),
    };

    static string counted(float number, string unit) => $"{twoDecimals(number)} {unit}{(number > 1 ? "s" : "")}";

    /// <summary>
    /// The invariant culture keeps the decimal point the same whatever the device's language.
    /// </summary>
    static string twoDecimals(float number) => number.ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>Packages name dice by their ids, so the store opens only once the dice are known.</summary>
    bool RequestIAPData(Payload document)
    {
        // Both lists must be readable before anything is changed, so a document with a broken part
        // leaves the store as it was.
        if (Cataloguedocument.readAll(document["bundles"], StoreProducts.read) is not { } bundles
            || Cataloguedocument.readAll(document["memberships"], SubscriptionProducts.read) is not { } memberships)
        {
            return false;
        }

        Run(async () =>
        {
            await Until(() => state.dicePopulated);
            // Tested after the wait, because two documents may both be waiting for the dice. The
            // first to go on fills the store, and the other is then ignored.
            if (!isDataFetched)
                FetchIAPProducts(document, bundles, memberships);
        });
        // Says only that the document could be read; the products may still be waiting for the
        // dice.
        return true;
    }

    void FetchIAPProducts(Payload document, List<StoreProducts> bundles, List<SubscriptionProducts> memberships)
    {
        isDataFetched = true;
        products = bundles.FindAll(bundle => !bundle.isBanner);
        // isBanner is set for bundles of two or more items, so each bundle lands in exactly one of
        // the two lists.
        packages = bundles.FindAll(bundle => bundle.isBanner);
        subscriptionProducts = memberships;
        totalVipMemebers = document["membershipCount"].Int ?? 0;
        // An unreadable reward leaves the list empty, and the shop then promises no bonus. A
        // readable one gets a last entry of quantity 0 for the picture "noadlogo".
        if (Cataloguedocument.readAll(document["firstPurchaseReward"], Firstinappreward.read) is { } bonus)
            firstinappReward = [.. bonus, new("noadlogo", 0)];
    }
}
