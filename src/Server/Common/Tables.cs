namespace Server;

/// <summary>The figures of play: what the clients are told and what the boards pay by.</summary>
public static class Tables
{
    public const int TurnMilliseconds = 10_000;
    public const int AcknowledgementSeconds = 8;

    public static readonly IReadOnlyList<int> Bets = [500, 2_000, 5_000, 10_000, 50_000, 100_000];
    public static readonly IReadOnlyList<int> VipBets = [5_000, 25_000, 100_000];

    /// <summary>Percent of the pot for each place but the last. A team's share is for both partners together.</summary>
    public static IReadOnlyList<int> PrizeShares(int players, bool isTeam = false) => (players, isTeam) switch
    {
        (_, true) or (2, _) => [100],
        (3, _) => [60, 40],
        (4, _) => [50, 35, 15],
        _ => throw new ArgumentOutOfRangeException(nameof(players), players, "A game has two to four players."),
    };
}
