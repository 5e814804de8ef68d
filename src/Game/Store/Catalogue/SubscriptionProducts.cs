namespace Game;

/// <summary>A weekly membership.</summary>
public sealed class SubscriptionProducts
{
    public required string productName { get; init; }

    public required string bundleID { get; init; }

    public required string serverID { get; init; }

    public decimal dollars { get; init; }

    /// <summary>0: there is no free trial.</summary>
    public int trialSeconds { get; init; }

    public required IReadOnlyList<SubscriptionGains> subscriptionBenifits { get; init; }

    /// <summary>For one week: the catalogue's price, until the device's store has named a local one.</summary>
    public string price { get; private set; } = "";

    public string priceTxt => Words.of("{0}/7 Days", price);

    public string title => Words.of(productName);

    public string trialPeriod => trialSeconds > 0 ? StoreManager.timeText(trialSeconds) : Words.of("subscribe!");

    public static SubscriptionProducts read(Payload entry) => new()
    {
        productName = entry.NeedText("name"),
        bundleID = entry.NeedText("storeId"),
        serverID = entry.NeedText("_id"),
        price = "$" + entry.NeedText("price"),
        dollars = Localprices.needPrice(entry["price"]),
        trialSeconds = Math.Max(0, entry.NeedInt("freeTrial")),
        subscriptionBenifits = [.. entry.Need("benefit").Items.Select(SubscriptionGains.read)],
    };

    public void GetLocalizedValues(string localizedPriceText) => price = localizedPriceText;
}

/// <summary>One benefit of a membership. Here boosters are counted in hours and video credits in minutes.</summary>
public sealed record SubscriptionGains(string gainName, int quantity)
{
    const int hoursADay = 24;

    public string rewardText => gainName switch
    {
        Rewarditem.coins => StoreManager.ConvertCoins(quantity),
        Rewarditem.diamonds => StoreManager.ConvertGems(quantity),
        Rewarditem.xpBoosters => Words.of(quantity >= 2 * hoursADay ? "{0} Days" : "{0} Day", quantity / hoursADay),
        Rewarditem.videoCredits => StoreManager.ConvertVideoCredits(quantity),
        _ => "",
    };

    public static SubscriptionGains read(Payload entry) => new(entry.NeedText("name"), entry.NeedInt("quantity"));
}
