namespace Game;

/// <summary>A weekly membership.</summary>
/// <param name="trialPeriod">The length of the free trial in words, or "subscribe!" without one.</param>
public sealed record SubscriptionProducts(
    string productName,
    string bundleID,
    string priceTxt,
    string serverID,
    string trialPeriod,
    IReadOnlyList<SubscriptionGains> subscriptionBenifits)
{
    public static SubscriptionProducts read(Payload entry) => new(
        entry.NeedText("name"),
        entry.NeedText("storeId"),
        $"${entry.NeedText("price")}/7 Days",
        entry.NeedText("_id"),
        entry.NeedInt("freeTrial") is >= 1 and var seconds ? Durations.text(seconds) : "subscribe!",
        [.. entry.Need("benefit").Items.Select(SubscriptionGains.read)]);
}

/// <summary>One benefit of a membership. Here boosters are counted in hours and video credits in minutes.</summary>
public sealed record SubscriptionGains(string gainName, int quantity, int imgID)
{
    const int hoursADay = 24;

    public string rewardText => gainName switch
    {
        "coins" => StoreManager.ConvertCoins(quantity),
        "diamonds" => StoreManager.ConvertGems(quantity),
        "xpBoosters" => quantity / hoursADay + (quantity >= 2 * hoursADay ? " Days" : " Day"),
        "videoCredits" => StoreManager.ConvertVideoCredits(quantity),
        _ => "",
    };

    public int gainCategory => Math.Max(0, Array.IndexOf(StoreManager.categories, gainName));

    public static SubscriptionGains read(Payload entry) => new(entry.NeedText("name"), entry.NeedInt("quantity"), entry.NeedInt("imageId"));
}
