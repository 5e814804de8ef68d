namespace Server;

public static partial class Reasons
{
    public const string AdAfterGame = "adAfterGame";
    public const string AdInGame = "adInGame";
    public const string AdLadder = "adLadder";
}

// What ads pay, and how seldom they come unasked. All the ads of one game pay less than a win at the second bet.
public static partial class Tables
{
    public const int GamesWithoutAds = 3;
    public const int SecondsBetweenInterstitials = 600;
    public const int MostSecondsBetweenInterstitials = 900;
    public const int SecondsBetweenCardAds = 180;

    /// <summary>Nothing proves that an ad was watched. This is more than anybody can watch between games, and stops a script.</summary>
    public const int MostAdsADay = 400;

    /// <summary>Of each kind, counted in the largest boxes.</summary>
    public const int MostMysteriesADay = 20;

    public static readonly Reward CardReward = Reward.Coins(100);

    /// <summary>All of it for one ad after a game. Loyal players get <see cref="PointsForOffer"/> with it.</summary>
    public static readonly IReadOnlyList<Reward> OfferList = [Reward.Coins(250), Reward.Diamonds(1)];

    public static readonly Reward PointsForOffer = Reward.Points(10);

    /// <summary>The lobby's offers after a game that was left. Doubled, they give the smallest bet back and no more.</summary>
    public static readonly IReadOnlyList<Reward> RecoveryOffers =
        [Reward.Coins(250), Reward.Diamonds(2), Reward.XpBooster(TimeSpan.FromMinutes(20))];

    public static readonly IReadOnlyList<Reward> WheelPrizes =
    [
        Reward.Coins(1_000), Reward.Diamonds(3), Reward.Coins(300), Reward.XpBooster(TimeSpan.FromMinutes(30)),
        Reward.Coins(400), Reward.Diamonds(5), Reward.Coins(250), Reward.VideoCredit(TimeSpan.FromMinutes(30)),
    ];

    /// <summary>A steady hand can aim, so the best is smaller than on the wheel, and lies between the two least.</summary>
    public static readonly IReadOnlyList<Reward> MeterPrizes =
    [
        Reward.Coins(300), Reward.XpBooster(TimeSpan.FromMinutes(30)), Reward.Coins(200), Reward.Coins(500),
        Reward.VideoCredit(TimeSpan.FromMinutes(10)), Reward.Diamonds(3), Reward.Coins(250), Reward.Diamonds(2),
    ];

    public static readonly IReadOnlyList<Reward> ReelPrizes =
    [
        Reward.Coins(300), Reward.Diamonds(5), Reward.Coins(250), Reward.XpBooster(TimeSpan.FromHours(1)),
        Reward.Coins(1_000), Reward.Diamonds(3), Reward.Coins(400), Reward.VideoCredit(TimeSpan.FromMinutes(30)),
    ];

    /// <summary>The keys of a result page. The points are for loyal players.</summary>
    public static readonly IReadOnlyList<Reward> ResultBonuses = [Reward.Diamonds(1), Reward.Coins(150), Reward.Points(5)];

    public static readonly IReadOnlyList<Reward> ExtraRewards = [Reward.Coins(50), Reward.Coins(100)];

    public static readonly IReadOnlyList<Reward> Ladder =
        [Reward.Coins(100), Reward.Coins(200), Reward.Coins(400), Reward.Diamonds(1), Reward.Diamonds(2)];
}
