using System.Globalization;

namespace Server;

public static partial class Reasons
{
    /// <summary>Bought coins and gems leave the wallet when their owner joins the cash programme, and come back on leaving.</summary>
    public const string Frozen = "frozen";
    public const string ProgrammeCost = "programmeCost";
    public const string ProgrammeWelcome = "programmeWelcome";
    public const string GamePoints = "gamePoints";
    public const string GameLeft = "gameLeft";

    /// <summary>The points of a withdrawal, and their way back if it is refused.</summary>
    public const string Withdrawal = "withdrawal";
}

/// <param name="Id">The country's place in the table of flags.</param>
/// <param name="Rate">The play money that a hundred points are worth.</param>
public sealed record PayoutCountry(int Id, string Name, string Sign, decimal Rate)
{
    const int Hundred = 100;

    public decimal CashFor(CashPackage package) => Math.Round((package.Points + package.Bonus) * Rate / Hundred, 2);

    /// <summary>For a few points, which are worth less than the smallest coin.</summary>
    public string WorthOf(int points) => Sign + (points * Rate / Hundred).ToString("0.###", CultureInfo.InvariantCulture);

    public string Written(decimal cash) => Sign + cash.ToString(decimal.IsInteger(cash) ? "0" : "0.00", CultureInfo.InvariantCulture);
}

/// <param name="Bonus">Points that are paid out on top. A package with any is golden.</param>
public sealed record CashPackage(int Points, int Bonus = 0)
{
    public string Id => $"cash-{Points}";
}

public static partial class Tables
{
    public const int GamesBeforeProgrammeInvitation = 5;

    /// <summary>Once for each account: enough to try a withdrawal at once.</summary>
    public const int WelcomePoints = 250;

    public const int ShortestGameForPoints = 60;
    public const int PointsLostByLeaving = 20;
    public const int PointsLostByLeavingPrivate = 10;
    public const int RupeesForHundredPoints = 10;

    public static readonly IReadOnlyList<CashPackage> CashPackages =
        [new(100), new(500), new(1_000), new(2_500, Bonus: 500), new(5_000), new(10_000, Bonus: 2_500)];

    public static readonly IReadOnlyList<PayoutCountry> PayoutCountries =
    [
        new(7, "United States", "$", .1m),
        new(3, "Saudi Arabia", "SAR ", .4m),
        new(4, "Egypt", "EGP ", 3),
        new(22, "Morocco", "MAD ", 1),
        new(0, "Pakistan", "Rs ", RupeesForHundredPoints),
        new(1, "India", "Rs ", RupeesForHundredPoints),
    ];

    static readonly int[] DailyPoints = [20, 30, 40, 50, 60, 80, 150];

    /// <summary>A loyal player's daily gifts are the usual ones with points on top.</summary>
    public static IReadOnlyList<IReadOnlyList<Reward>> ProgrammeWeek =>
        [.. GiftWeek.Zip(DailyPoints, (gift, points) => new[] { gift, Reward.Points(points) })];

    /// <summary>By place; in a team game partners share one. A place that is not listed earns nothing.</summary>
    public static IReadOnlyList<int> GamePoints(int players, bool isTeam) => (isTeam ? 2 : players) switch
    {
        2 => [100],
        3 => [120, 50, 20],
        _ => [150, 75, 30],
    };
}
