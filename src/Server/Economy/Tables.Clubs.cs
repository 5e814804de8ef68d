namespace Server;

public static partial class Reasons
{
    public const string ClubItem = "clubItem";
    public const string ClubStar = "clubStar";
    public const string ClubJoin = "clubJoin";
    public const string ClubGift = "clubGift";
}

/// <summary>A theme or a card frame. Its id is also the name of its picture in art/documents.</summary>
public sealed record ClubItem(string Kind, string Id, string Name, int Gems)
{
    public const string Theme = "Theme";
    public const string Card = "Card";

    public string File => Id + ".webp";
}

/// <summary>Its id is also the name of its picture in art/documents, where its film lies too.</summary>
/// <param name="Price">Of one gift for one receiver.</param>
public sealed record ClubGift(string Id, string Name, string Film, Reward Price);

public static partial class Tables
{
    public const string FirstClubTheme = "theme-desert";
    public const int ClubJoinGems = 10;
    public const int MostClubGiftsAtOnce = 9_999;

    /// <summary>Worth more than the first prize, so that nobody gains by giving a trifle in an empty club.</summary>
    public const int FewestClubStarPoints = 2_000;

    const int CoinsAClubPoint = 10;
    const int ClubPointsAGem = 20;
    const int ClubPointsOfSecondLevel = 2_000;

    public static readonly IReadOnlyList<Reward> ClubStarPrizes = [Reward.Diamonds(60), Reward.Diamonds(30), Reward.Coins(3_000)];

    public static readonly IReadOnlyList<ClubItem> ClubItems =
    [
        new(ClubItem.Theme, FirstClubTheme, "Desert Moon", 0),
        new(ClubItem.Theme, "theme-reef", "Coral Reef", 40),
        new(ClubItem.Theme, "theme-hall", "Royal Hall", 450),
        new(ClubItem.Theme, "theme-neon", "Neon Night", 150),
        new(ClubItem.Theme, "theme-blossom", "Blossom Lake", 90),
        new(ClubItem.Theme, "theme-aurora", "Northern Lights", 250),
        new(ClubItem.Card, "card-moon", "Moonlight", 25),
        new(ClubItem.Card, "card-blossom", "Blossom", 50),
        new(ClubItem.Card, "card-reef", "Pearls", 80),
        new(ClubItem.Card, "card-frost", "Frost", 120),
        new(ClubItem.Card, "card-neon", "Neon", 180),
        new(ClubItem.Card, "card-royal", "Royal", 300),
    ];

    /// <summary>Those for coins first, and in each currency the cheapest first.</summary>
    public static readonly IReadOnlyList<ClubGift> ClubGifts =
    [
        new("gift-rose", "Rose", "reel-pop", Reward.Coins(100)),
        new("gift-tea", "Mint tea", "reel-pop", Reward.Coins(500)),
        new("gift-teddy", "Teddy", "reel-pop", Reward.Coins(2_000)),
        new("gift-heart", "Love", "reel-pop", Reward.Coins(10_000)),
        new("gift-ring", "Ring", "reel-shine", Reward.Diamonds(10)),
        new("gift-lamp", "Wish lamp", "reel-shine", Reward.Diamonds(30)),
        new("gift-crown", "Crown", "reel-shine", Reward.Diamonds(99)),
        new("gift-roadster", "Roadster", "reel-drive", Reward.Diamonds(299)),
        new("gift-balloon", "Balloon", "reel-rise", Reward.Diamonds(599)),
        new("gift-palace", "Palace", "reel-rise", Reward.Diamonds(1_999)),
    ];

    /// <summary>What a gift of this price adds to its giver's place and to the club's rating.</summary>
    public static long ClubPoints(Reward paid) =>
        paid.Name == Reward.CoinsName ? paid.Quantity / CoinsAClubPoint : paid.Quantity * ClubPointsAGem;

    public static int ClubLevel(long rating) => 1 + (int)Math.Sqrt(rating / (double)ClubPointsOfSecondLevel);

    public static int ClubSeats(int level) => level switch { < 5 => 5, < 12 => 10, _ => 15 };

    public static int ClubCapacity(int level) => 40 + 10 * level;
}
