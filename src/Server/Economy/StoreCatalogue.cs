using System.Text.Json.Nodes;

namespace Server;

/// <summary>Something that is sold for money: a single product, or with several items a package.</summary>
public sealed record Bundle(
    string Id, decimal Price, Reward[] Items, int Picture = 0, decimal Discount = 0,
    bool IsDefault = false, bool IsBestSeller = false, bool IsBestValue = false)
{
    public string StoreId => $"rivu.nuzo.game.{Id}";

    public int Cents => (int)(Price * 100);

    /// <param name="hasEventBoard">Players see the event's board. At other times the packages come without it.</param>
    public Reward[] Goods(bool hasEventBoard) => Array.FindAll(Items, item => hasEventBoard || item.Name != Reward.BoardSkinName);
}

/// <summary>The store's document. Clients open no board before they have read it.</summary>
public static class StoreCatalogue
{
    public static readonly TimeSpan Week = TimeSpan.FromDays(7);

    /// <summary>Its first week is free.</summary>
    public static readonly Bundle Membership = new("vip.week", 3.49m, [Reward.Membership(Week)]);

    static readonly TimeSpan Day = TimeSpan.FromDays(1);
    static readonly TimeSpan Month = TimeSpan.FromDays(30);

    /// <summary>
    /// Clients know the two packages by their store ids, and work out what a membership is worth from the single products of
    /// 10,000 coins, 500 gems and a week of video credit.
    /// </summary>
    public static readonly IReadOnlyList<Bundle> Bundles =
    [
        new("specialoffer", 4.99m, Discount: 50, Items:
            [Reward.Coins(10_000), Reward.Diamonds(500), Reward.Dice(Catalogue.GoldDice), Reward.BoardSkin(Catalogue.EventBoard)]),

        // Its price before the discount is what its parts cost alone.
        new("onetimeoffer", 4.99m, Discount: 59.95m, Items:
        [
            Reward.Coins(50_000), Reward.Diamonds(100), Reward.Dice(Catalogue.CandyDice), Reward.VideoCredit(Week), Reward.XpBooster(Day),
        ]),
        new("coins.10k", 1.99m, [Reward.Coins(10_000)], IsDefault: true),
        new("coins.50k", 6.99m, [Reward.Coins(50_000)], Picture: 1, IsBestSeller: true),
        new("coins.100k", 9.99m, [Reward.Coins(100_000)], Picture: 2),
        new("coins.250k", 19.99m, [Reward.Coins(250_000)], Picture: 3),
        new("coins.800k", 49.99m, [Reward.Coins(800_000)], Picture: 4),
        new("coins.2m", 99.99m, [Reward.Coins(2_000_000)], Picture: 5, IsBestValue: true),
        new("gems.100", 1.49m, [Reward.Diamonds(100)]),
        new("gems.500", 4.99m, [Reward.Diamonds(500)], Picture: 1, IsDefault: true, IsBestSeller: true),
        new("gems.1100", 9.99m, [Reward.Diamonds(1_100)], Picture: 2),
        new("gems.2500", 19.99m, [Reward.Diamonds(2_500)], Picture: 3),
        new("gems.7000", 49.99m, [Reward.Diamonds(7_000)], Picture: 4),
        new("gems.16000", 99.99m, [Reward.Diamonds(16_000)], Picture: 5, IsBestValue: true),
        new("xp.day", 0.99m, [Reward.XpBooster(Day)], IsDefault: true),
        new("xp.week", 3.99m, [Reward.XpBooster(Week)], Picture: 1, IsBestSeller: true),
        new("xp.month", 9.99m, [Reward.XpBooster(Month)], Picture: 2, IsBestValue: true),
        new("video.day", 0.99m, [Reward.VideoCredit(Day)]),
        new("video.week", 2.99m, [Reward.VideoCredit(Week)], Picture: 1, IsDefault: true, IsBestSeller: true),
        new("video.month", 7.99m, [Reward.VideoCredit(Month)], Picture: 2, IsBestValue: true),
    ];

    /// <param name="hasEventBoard">As in <see cref="Bundle.Goods"/>.</param>
    public static JsonObject Document(long members, bool hasEventBoard) => new()
    {
        ["bundles"] = Json.List(Bundles, bundle => Entry(bundle, hasEventBoard)),
        ["memberships"] = new JsonArray(MembershipEntry()),
        ["firstPurchaseReward"] = Reward.List(Tables.FirstPurchaseBonus),
        ["membershipCount"] = members,
    };

    public static JsonObject EmptyDocument() => new() { ["bundles"] = new JsonArray(), ["memberships"] = new JsonArray() };

    static JsonObject Entry(Bundle bundle, bool hasEventBoard) => new()
    {
        ["_id"] = bundle.Id,
        ["storeId"] = bundle.StoreId,
        ["imageId"] = bundle.Picture,
        ["isBestSeller"] = bundle.IsBestSeller,
        ["isDefault"] = bundle.IsDefault,
        ["isBestValue"] = bundle.IsBestValue,
        ["price"] = new JsonObject { ["quantity"] = bundle.Price, ["discount"] = bundle.Discount },
        ["product"] = Json.List(bundle.Goods(hasEventBoard), Item),
    };

    static JsonObject Item(Reward item) => item.Id is null ? item.ToJson() : new() { ["name"] = item.Name, ["id"] = item.Id };

    /// <summary>Benefits have units of their own: boosters count in hours, video credit in minutes.</summary>
    static JsonObject MembershipEntry() => new()
    {
        ["_id"] = Membership.Id,
        ["name"] = "VIP Membership",
        ["storeId"] = Membership.StoreId,
        ["price"] = Membership.Price,
        ["freeTrial"] = (int)Week.TotalSeconds,
        ["benefit"] = Json.List([.. Tables.MemberGift, new(Reward.VideoCreditName, (int)Week.TotalMinutes)], Benefit),
    };

    /// <summary>Here video credit is counted in minutes.</summary>
    static JsonObject Benefit(Reward item) => new() { ["name"] = item.Name, ["quantity"] = item.Quantity, ["imageId"] = 0 };
}
