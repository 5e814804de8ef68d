namespace Server;

public static partial class Reasons
{
    public const string SignUpDouble = "signUpDouble";
    public const string WelcomeBack = "welcomeBack";
    public const string DailyGift = "dailyGift";
    public const string MemberGift = "memberGift";
    public const string MagicPick = "magicPick";
    public const string Chest = "chest";
    public const string DailyVideo = "dailyVideo";
    public const string LevelExtra = "levelExtra";
}

// The lobby's gifts. A video pays a gift at most once more.
public static partial class Tables
{
    public static readonly TimeSpan BetweenMagicPicks = TimeSpan.FromHours(3);

    public static readonly Reward WelcomeBackGift = Reward.Coins(500);

    /// <summary>Each day. A client's store promises these amounts in its own words, whatever the server pays.</summary>
    public static readonly IReadOnlyList<Reward> MemberGift = [Reward.Coins(5_000), Reward.Diamonds(20)];

    /// <summary>A day that is missed is not lost: the week goes on where it stood.</summary>
    public static readonly IReadOnlyList<Reward> GiftWeek =
    [
        Reward.Coins(500), Reward.Diamonds(5), Reward.Coins(1_500), Reward.XpBooster(TimeSpan.FromMinutes(30)), Reward.Diamonds(10),
        Reward.VideoCredit(TimeSpan.FromMinutes(30)), Reward.Coins(5_000),
    ];

    public static readonly IReadOnlyList<Reward> DailyVideos =
    [
        Reward.Coins(300), Reward.Diamonds(2), Reward.XpBooster(TimeSpan.FromMinutes(15)), Reward.VideoCredit(TimeSpan.FromMinutes(10)),
        Reward.Diamonds(5), Reward.Coins(1_000),
    ];

    /// <summary>One video each, after every new level. No two are alike, so a claim says which one it means.</summary>
    public static readonly IReadOnlyList<Reward> LevelExtras = [Reward.Diamonds(3), Reward.Coins(500), Reward.Diamonds(5)];

    /// <summary>A deal has one card of each row.</summary>
    public static readonly IReadOnlyList<IReadOnlyList<Reward>> MagicCards =
    [
        [Reward.Coins(200), Reward.Coins(300), Reward.Coins(400)],
        [Reward.Coins(500), Reward.Coins(750)],
        [Reward.Coins(1_000), Reward.Coins(1_500), Reward.Coins(2_500)],
        [Reward.Diamonds(2), Reward.Diamonds(3), Reward.Diamonds(5)],
        [Reward.Diamonds(10), Reward.Diamonds(15)],
        [Reward.XpBooster(TimeSpan.FromHours(1))],
    ];

    /// <summary>For a player who can't pay the smallest bet: each of them is enough for it.</summary>
    public static readonly IReadOnlyList<Reward> RescueCards =
        [Reward.Coins(500), Reward.Coins(550), Reward.Coins(600), Reward.Coins(700), Reward.Coins(800), Reward.Coins(1_000)];

    /// <summary>A chest holds one item of each row, and shows them in this order.</summary>
    public static readonly IReadOnlyList<IReadOnlyList<Reward>> ChestItems =
    [
        [Reward.XpBooster(TimeSpan.FromMinutes(15)), Reward.XpBooster(TimeSpan.FromMinutes(30)), Reward.XpBooster(TimeSpan.FromHours(1))],
        [Reward.Diamonds(5), Reward.Diamonds(10), Reward.Diamonds(15), Reward.Diamonds(25)],
        [Reward.Coins(1_000), Reward.Coins(1_500), Reward.Coins(2_500), Reward.Coins(5_000)],
    ];
}
