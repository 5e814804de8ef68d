namespace Game;

public enum GiftLoadingState
{
    loading,
    loaded,
    failed,
}

/// <param name="name">"coins"; anything else means gems.</param>
public sealed record GiftPrice(string name, float quantity);

/// <summary>A theme, a card frame or a gift, as the club server lists it.</summary>
/// <param name="updatedAt">Only ever compared with the stamp beside the cached file.</param>
public sealed record ServerThemesData(GiftPrice price, string _id, string itemName, string image, List<string> bundle, string updatedAt)
{
    public bool isPaidInCoins => price.name == Rewarditem.coins;

    public int priceOfOne => (int)Math.Max(0, price.quantity);

    /// <summary>By the player's own club.</summary>
    public bool isPurchased { get; set; }

    public bool isSelected { get; set; }

    public static ServerThemesData? read(Payload item)
    {
        if (item["_id"].Text is not { Length: > 0 } id || item["price"]["quantity"].Number < 0)
            return null;

        var price = new GiftPrice(item["price"]["name"].Text ?? "", (float)(item["price"]["quantity"].Number ?? 0));
        string stamp = item["updatedAt"].Text ?? "";
        return new(price, id, item["itemName"].Text ?? "", item["image"].OnlyText ?? "", item["bundle"].Texts ?? [], stamp)
        {
            isPurchased = item["isPurchased"].Flag == true,
            isSelected = item["isSelected"].Flag == true,
        };
    }
}

/// <summary>An item of a catalogue with what was loaded for it.</summary>
public sealed class Catalogueentry<T>(ServerThemesData giftData) where T : class
{
    public ServerThemesData giftData { get; } = giftData;

    public GiftLoadingState loadState { get; internal set; }

    /// <summary>None until it is loaded.</summary>
    public T? content { get; internal set; }
}
