/*
 * Turns payload entries of the catalogues into records, and derives from a dice's currency and
 * price what its price tag shows.
 */
namespace Game;

/// <param name="moneytype">"coins" or "diamonds".</param>
/// <param name="imageName">Names the pictures of the dice.</param>
public sealed record Dices(string id, string name, int price, string moneytype, string imageName)
{
    public bool costsCoins => moneytype == Rewarditem.coins;

    public string pricePicture => costsCoins ? "coin" : "gem";

    public string priceText => Matchmaking.getBetAmuntInKMShop(price);

    /// <summary>
    /// A negative quantity throws a FormatException, while 0 passes as a price. Any currency word
    /// but "coins" later gets the gem picture.
    /// </summary>
    public static Dices read(Payload entry) => new(
        entry.NeedText("_id"),
        entry.NeedText("name"),
        entry["price"].NeedInt("quantity") is >= 0 and var price ? price : throw new FormatException($"{entry["price"]} is no price."),
        entry["price"].NeedText("name"),
        entry.NeedText("fileName"));
}

public sealed record Boardskins(string id, string name)
{
    public static Boardskins read(Payload entry) => new(entry.NeedText("_id"), entry.NeedText("name"));
}
