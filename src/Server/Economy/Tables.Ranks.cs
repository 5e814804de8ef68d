namespace Server;

public static partial class Reasons
{
    public const string Rank = "rank";
    public const string League = "league";
    public const string Season = "season";
}

/// <param name="Gems">For the places 1, 2 and 3, and for each further one of the best ten.</param>
public sealed record Division(string Name, IReadOnlyList<int> Gems)
{
    public string Id => $"league-{Name.ToLowerInvariant()}";
}

public static partial class Tables
{
    public const int RankListLength = 100;
    public const int FirstLeagueLevel = 4;

    /// <summary>Clients colour their standings by these two places.</summary>
    public const int LastPromotedPlace = 40;
    public const int LastSafePlace = 160;

    public const int LastPaidLeaguePlace = 10;

    /// <summary>So much experience makes a star of the season's event, and so do so many spent gems.</summary>
    public const int RunsForStar = 10;
    public const int ExtrasForStar = 25;

    /// <summary>Each star is a mile. The residents alone don't quite get there in a month.</summary>
    public const int SeasonMiles = 18_000;

    /// <summary>The lowest first.</summary>
    public static readonly IReadOnlyList<Division> Divisions =
    [
        new("Bronze", [30, 20, 10, 5]),
        new("Silver", [50, 30, 20, 10]),
        new("Gold", [80, 50, 30, 15]),
        new("Platinum", [150, 90, 50, 20]),
        new("Diamond", [250, 150, 80, 30]),
        new("Legend", [400, 250, 120, 50]),
    ];

    /// <summary>What the places 1, 2 and 3 of each list win when its period is over.</summary>
    public static readonly IReadOnlyDictionary<string, Reward[][]> RankPrizes = new Dictionary<string, Reward[][]>
    {
        [Rankings.ExpertName] =
        [
            [Reward.Coins(50_000), Reward.Diamonds(100), Reward.XpBooster(TimeSpan.FromHours(6))],
            [Reward.Coins(25_000), Reward.Diamonds(50), Reward.XpBooster(TimeSpan.FromHours(3))],
            [Reward.Coins(10_000), Reward.Diamonds(25)],
        ],
        [Rankings.BillionaireName] =
        [
            [Reward.Diamonds(300), Reward.VideoCredit(TimeSpan.FromHours(6))],
            [Reward.Diamonds(150), Reward.VideoCredit(TimeSpan.FromHours(3))],
            [Reward.Diamonds(75)],
        ],
        [SeasonEvent.DailyName] =
        [
            [Reward.Coins(10_000), Reward.Diamonds(20)],
            [Reward.Coins(5_000), Reward.Diamonds(10)],
            [Reward.Coins(2_500), Reward.Diamonds(5)],
        ],
        [SeasonEvent.MonthlyName] =
        [
            [Reward.Coins(200_000), Reward.Diamonds(500)],
            [Reward.Coins(100_000), Reward.Diamonds(250)],
            [Reward.Coins(50_000), Reward.Diamonds(100)],
        ],
    };

    /// <summary>The programme's points that the same places win on top in the event with cash prizes.</summary>
    public static readonly IReadOnlyDictionary<string, int[]> SeasonPoints = new Dictionary<string, int[]>
    {
        [SeasonEvent.DailyName] = [200, 100, 50],
        [SeasonEvent.MonthlyName] = [5_000, 2_500, 1_000],
    };

    /// <summary>What a hundred of those points are announced to be worth, by the notation of a currency.</summary>
    public static readonly IReadOnlyDictionary<string, int> CashForHundredPoints =
        new Dictionary<string, int> { ["RS"] = RupeesForHundredPoints, ["PKR"] = RupeesForHundredPoints };
}
