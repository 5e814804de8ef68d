/*
 * Keeps the store's fixed amounts, limits and reason texts as plain data without logic; both
 * classes are partial, so a name added here must be unique across all their parts.
 */
namespace Server;

public static partial class Reasons
{
    /// <summary>Goods that were paid with money.</summary>
    public const string Purchase = "purchase";
    public const string FirstPurchase = "firstPurchase";
    public const string Dice = "dice";
    public const string ShopVideo = "shopVideo";
}

public static partial class Tables
{
    public const int ShopVideosInWindow = 5;
    public const int MembersGetTimes = 2;

    /// <summary>A new player is offered nothing before they have played.</summary>
    public const int GamesBeforeOneTimeOffer = 1;
    /// <summary>
    /// Higher than the one-time threshold: after one or two games a player has reached that one but
    /// not this.
    /// </summary>
    public const int GamesBeforeSpecialOffer = 3;

    public static readonly IReadOnlyList<Reward> FirstPurchaseBonus =
        [Reward.Coins(5_000), Reward.Diamonds(50), Reward.XpBooster(TimeSpan.FromHours(2))];

    public static readonly Reward ShopVideoCoins = Reward.Coins(200);
    public static readonly Reward ShopVideoGems = Reward.Diamonds(3);
    /// <summary>
    /// A length of 24 hours, not a calendar day.
    /// </summary>
    public static readonly TimeSpan ShopVideoWindow = TimeSpan.FromDays(1);
}
