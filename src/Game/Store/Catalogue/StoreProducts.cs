using System.Globalization;

namespace Game;

/// <summary>One bundle of the store: a single product, or with two or more items a package.</summary>
public sealed class StoreProducts
{
    const int whole = 100;

    char decimalMark = '.';

    /// <summary>What the device's store calls the bundle.</summary>
    public required string bundleID { get; init; }

    public required string serverID { get; init; }

    /// <summary>The catalogue's price.</summary>
    public decimal dollars { get; init; }

    public int imgID { get; init; }

    /// <summary>In percent.</summary>
    public decimal discount { get; init; }

    public bool isBanner { get; init; }

    public bool isBestSeller { get; init; }

    public bool isDefault { get; init; }

    public bool isBestValue { get; init; }

    /// <summary>Each kind once, and each dice or board skin once.</summary>
    public required IReadOnlyList<Rewarditem> items { get; init; }

    /// <summary>What this player would get, and see.</summary>
    public IEnumerable<Rewarditem> newItems =>
        items.Where(item => !item.isOwned && (item.name != Rewarditem.boardSkins || state.season.enableFreedomRanks));

    /// <summary>The catalogue's price, until the device's store has named a local one.</summary>
    public string priceTxt { get; private set; } = "";

    public decimal localizedPrice { get; private set; }

    /// <summary>What stands beside the digits of the local price, with its blanks.</summary>
    public string currancySign { get; private set; } = "";

    /// <summary>0 where the sign stands before the amount.</summary>
    public int currancyNotationIndex { get; private set; }

    /// <summary>The price before the discount; empty where there is none to show.</summary>
    public string discountedPriceTxt => discount > 0 && localizedPrice > 0 ? asPrice(localizedPrice * whole / (whole - discount)) : "";

    /// <summary>The amount of a single product in words; empty for a package.</summary>
    public string rewardText => !isBanner && items is [var only] ? StoreManager.amountOf(only) : "";

    /// <summary>None for a package, and for a kind that the shop has no tab for.</summary>
    public Storecategory? category => !isBanner && items is [var only] ? Storecategory.of(only.name) : null;

    public string picture => category?.pictureOf(imgID) ?? (bundleID == StoreManager.oneTimeOfferId ? "grand-vault" : "grand-chest-open");

    /// <summary>What the bundle is called where it stands alone.</summary>
    public string title => bundleID switch
    {
        StoreManager.specialOfferId => Words.of("Special Offer"),
        StoreManager.oneTimeOfferId => Words.of("One time Offer"),
        _ => category is null ? Words.of("Package") : titleOf(items[0]),
    };

    public static string titleOf(Rewarditem item) => item.name switch
    {
        Rewarditem.xpBoosters => Words.of("{0} Boosters", StoreManager.amountOf(item)),
        Rewarditem.videoCredits => Words.of("{0} Video Credits", StoreManager.amountOf(item)),
        _ => StoreManager.amountOf(item),
    };

    public static StoreProducts read(Payload bundle)
    {
        var items = bundle.Need("product").Items;
        return new()
        {
            bundleID = bundle.NeedText("storeId"),
            serverID = bundle.NeedText("_id"),
            priceTxt = "$" + bundle["price"].NeedText("quantity"),
            dollars = Localprices.needPrice(bundle["price"]["quantity"]),
            imgID = bundle.NeedInt("imageId"),
            discount = readDiscount(bundle["price"]["discount"]),
            isBanner = items.Count > 1,
            isBestSeller = bundle["isBestSeller"].Flag ?? false,
            isDefault = bundle["isDefault"].Flag ?? false,
            isBestValue = bundle["isBestValue"].Flag ?? false,
            items = [.. items.Select(item => readItem(item, inPackage: items.Count > 1)).DistinctBy(item => item.diceId ?? item.name)],
        };
    }

    public void GetLocalizedValues(decimal price, string localizedPriceText)
    {
        priceTxt = localizedPriceText;
        localizedPrice = price;
        string withoutMarks = string.Concat(priceTxt.Where(letter => letter is not (',' or '.')));
        currancySign = string.Concat(withoutMarks.Where(letter => !char.IsAsciiDigit(letter)));
        currancyNotationIndex = Math.Max(0, withoutMarks.IndexOf(currancySign, StringComparison.Ordinal));
        decimalMark = priceTxt.LastOrDefault(letter => letter is ',' or '.', '.');
    }

    /// <summary>Another amount, written as this bundle's price is.</summary>
    public string asPrice(decimal amount)
    {
        string number = amount.ToString("0.00", CultureInfo.InvariantCulture).Replace('.', decimalMark);
        return currancyNotationIndex == 0 ? currancySign + number : number + currancySign;
    }

    static decimal readDiscount(Payload percent) => percent.Number is > 0 and < whole and var number ? (decimal)number : 0;

    static Rewarditem readItem(Payload item, bool inPackage) => item.NeedText("name") switch
    {
        (Rewarditem.dice or Rewarditem.boardSkins) and var name when inPackage => new(name, 1, item.NeedText("id")),
        var name when item.NeedInt("quantity") is > 0 and var quantity => new(name, quantity),
        var name => throw new FormatException($"Nothing is sold of {name}."),
    };
}
