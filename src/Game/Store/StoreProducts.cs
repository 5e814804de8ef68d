namespace Game;

/// <summary>One bundle of the store: a single product, or with two or more items a package.</summary>
public sealed record StoreProducts
{
    /// <summary>Stand in <see cref="purchaseGain"/> for a quantity, under the id of the dice or skin.</summary>
    public const int diceGain = -1, boardSkinGain = -2;

    /// <summary>What the device's store calls the bundle.</summary>
    public required string bundleID { get; init; }

    public required string serverID { get; init; }

    public required string priceTxt { get; init; }

    /// <summary>The amount of a single product in words; empty for a package.</summary>
    public required string rewardText { get; init; }

    public int imgID { get; init; }

    /// <summary>In percent.</summary>
    public float discount { get; init; }

    public bool isBanner { get; init; }

    public bool isBestSeller { get; init; }

    public bool isDefault { get; init; }

    public bool isBestValue { get; init; }

    public required OrderedDictionary<string, int> purchaseGain { get; init; }

    public static StoreProducts read(Payload bundle)
    {
        var items = bundle.Need("product").Items;
        return new()
        {
            bundleID = bundle.NeedText("storeId"),
            serverID = bundle.NeedText("_id"),
            priceTxt = "$" + bundle["price"].NeedText("quantity"),
            rewardText = items is [var only] ? amountOf(only.NeedText("name"), only.NeedInt("quantity")) : "",
            imgID = bundle.NeedInt("imageId"),
            discount = (float)(bundle["price"]["discount"].Number ?? 0),
            isBanner = items.Count > 1,
            isBestSeller = bundle["isBestSeller"].Flag ?? false,
            isDefault = bundle["isDefault"].Flag ?? false,
            isBestValue = bundle["isBestValue"].Flag ?? false,
            purchaseGain = gainsOf(items),
        };
    }

    static OrderedDictionary<string, int> gainsOf(IReadOnlyList<Payload> items)
    {
        OrderedDictionary<string, int> gains = [];
        foreach (var item in items)
        {
            var (key, quantity) = item.NeedText("name") switch
            {
                "dice" when items.Count > 1 => (item.NeedText("id"), diceGain),
                "boardSkins" when items.Count > 1 => (item.NeedText("id"), boardSkinGain),
                var name => (name, item.NeedInt("quantity")),
            };
            gains.TryAdd(key, quantity);
        }

        return gains;
    }

    static string amountOf(string name, int quantity) => name switch
    {
        "coins" => StoreManager.ConvertCoins(quantity),
        "diamonds" => StoreManager.ConvertGems(quantity),
        "xpBoosters" or "videoCredits" => Durations.text(quantity),
        _ => "",
    };
}

/// <summary>One item of the bonus for a first purchase.</summary>
public sealed record Firstinappreward(string rewardname, int quantity)
{
    public static Firstinappreward read(Payload entry) => new(entry.NeedText("name"), entry.NeedInt("quantity"));
}
