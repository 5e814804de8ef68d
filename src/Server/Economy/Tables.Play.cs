namespace Server;

/// <summary>Why a wallet changed. The texts lie in the ledger, so they never change. Each feature has its own beside its amounts.</summary>
public static partial class Reasons
{
    public const string Opening = "opening";
    public const string Operator = "operator";
    public const string SignUp = "signUp";
    public const string Bet = "bet";
    public const string BetBack = "betBack";
    public const string Prize = "prize";
    public const string Play = "play";
    public const string Undo = "undo";
    public const string Gift = "gift";
    public const string Mystery = "mystery";
    public const string Level = "level";
}

/// <summary>Every amount and price, a file for each feature: what the clients are told and what the server pays by.</summary>
public static partial class Tables
{
    public const int TurnMilliseconds = 10_000;
    public const int AcknowledgementSeconds = 8;
    public const int XpForHome = 1;
    public const int XpForCapture = 2;
    public const int XpForWin = 5;
    public const int CapturesForChest = 20;
    public const int GiftCoins = 50;
    public const int GiftGems = 2;

    public static readonly IReadOnlyList<Reward> SignUpGift = [Reward.Coins(25_000), Reward.Diamonds(50)];

    /// <summary>The client opens the mystery box and names the amount; it is never paid more than this.</summary>
    public static readonly IReadOnlyList<Reward> LargestMysteries =
        [Reward.Coins(500), Reward.Diamonds(5), Reward.XpBooster(TimeSpan.FromHours(1)), Reward.VideoCredit(TimeSpan.FromHours(1))];

    public static readonly IReadOnlyList<int> Bets = [500, 2_000, 5_000, 10_000, 25_000, 50_000, 100_000];
    public static readonly IReadOnlyList<int> VipBets = [5_000, 25_000, 100_000];

    /// <summary>The upper end of a wallet: far beyond what can be earned, and within what every client can count.</summary>
    public static long MostInWallet(string kind) => kind switch
    {
        Reward.CoinsName => 1_000_000_000_000,
        Reward.DiamondsName or Reward.PointsName => 1_000_000_000,
        Reward.XpName => 10_000_000,
        Reward.ChestsName => 1_000_000,
        Reward.XpBoosterName or Reward.VideoCreditName or Reward.MembershipName => (long)TimeSpan.FromDays(3650).TotalSeconds,
        _ => 1,
    };

    /// <summary>Percent of the pot for each place but the last. A team's share is for both partners together.</summary>
    public static IReadOnlyList<int> PrizeShares(int players, bool isTeam = false) => (players, isTeam) switch
    {
        (_, true) or (2, _) => [100],
        (3, _) => [60, 40],
        (4, _) => [50, 35, 15],
        _ => throw new ArgumentOutOfRangeException(nameof(players), players, "A game has two to four players."),
    };
}
