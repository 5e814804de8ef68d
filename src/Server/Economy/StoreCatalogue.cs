using System.Text.Json.Nodes;

namespace Server;

/// <summary>The store's document. Clients open no board before they have read it.</summary>
public static class StoreCatalogue
{
    const int WeekInSeconds = 7 * 24 * 60 * 60;
    const int WeekInMinutes = 7 * 24 * 60;
    const int DayInHours = 24;

    static readonly TimeSpan Week = TimeSpan.FromDays(7);

    /// <summary>
    /// Clients know the two packages by their store ids, and work out what a membership is worth from the single products of
    /// 10,000 coins, 500 gems and a week of video credit.
    /// </summary>
    static readonly Bundle[] Bundles =
    [
        new("specialoffer", 4.99m, [Reward.Coins(10_000), Reward.Diamonds(500), Reward.Dice(Catalogue.GoldDice)], Discount: 50),
        new("onetimeoffer", 2.99m, [Reward.Coins(10_000), Reward.VideoCredit(Week)], Discount: 40),
        new("coins.10k", 1.99m, [Reward.Coins(10_000)], IsDefault: true),
        new("coins.50k", 6.99m, [Reward.Coins(50_000)], Picture: 1, IsBestSeller: true),
        new("coins.250k", 19.99m, [Reward.Coins(250_000)], Picture: 2, IsBestValue: true),
        new("gems.100", 1.49m, [Reward.Diamonds(100)]),
        new("gems.500", 4.99m, [Reward.Diamonds(500)], Picture: 1, IsDefault: true, IsBestSeller: true),
        new("gems.2500", 19.99m, [Reward.Diamonds(2_500)], Picture: 2, IsBestValue: true),
        new("xp.day", 0.99m, [Reward.XpBooster(TimeSpan.FromDays(1))], IsDefault: true),
        new("xp.week", 3.99m, [Reward.XpBooster(Week)], Picture: 1),
        new("video.week", 2.99m, [Reward.VideoCredit(Week)], IsDefault: true),
    ];

    public static JsonObject Document() => new()
    {
        ["bundles"] = Json.List(Bundles, Entry),
        ["memberships"] = new JsonArray(Membership()),
        ["firstPurchaseReward"] = Reward.List([Reward.Coins(5_000), Reward.Diamonds(50)]),
    };

    static string StoreId(string id) => $"rivu.nuzo.game.{id}";

    static JsonObject Entry(Bundle bundle) => new()
    {
        ["_id"] = bundle.Id,
        ["storeId"] = StoreId(bundle.Id),
        ["imageId"] = bundle.Picture,
        ["isBestSeller"] = bundle.IsBestSeller,
        ["isDefault"] = bundle.IsDefault,
        ["isBestValue"] = bundle.IsBestValue,
        ["price"] = new JsonObject { ["quantity"] = bundle.Price, ["discount"] = bundle.Discount },
        ["product"] = Json.List(bundle.Items, Item),
    };

    static JsonObject Item(Reward item) => item.Id is null ? item.ToJson() : new() { ["name"] = item.Name, ["id"] = item.Id };

    /// <summary>Benefits have units of their own: boosters count in hours, video credit in minutes.</summary>
    static JsonObject Membership() => new()
    {
        ["_id"] = "vip.week",
        ["name"] = "VIP Membership",
        ["storeId"] = StoreId("vip.week"),
        ["price"] = 3.49m,
        ["freeTrial"] = WeekInSeconds,
        ["benefit"] = new JsonArray(
            Benefit(Reward.DiamondsName, 20),
            Benefit(Reward.CoinsName, 5_000),
            Benefit(Reward.XpBoosterName, DayInHours),
            Benefit(Reward.VideoCreditName, WeekInMinutes)),
    };

    static JsonObject Benefit(string name, int quantity) => new() { ["name"] = name, ["quantity"] = quantity, ["imageId"] = 0 };

    sealed record Bundle(
        string Id, decimal Price, Reward[] Items, int Picture = 0, int Discount = 0,
        bool IsDefault = false, bool IsBestSeller = false, bool IsBestValue = false);
}
