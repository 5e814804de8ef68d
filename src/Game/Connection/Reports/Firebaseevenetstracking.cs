using System.Globalization;

namespace Game;

/// <summary>Counts the coins won or lost at the end of a public game. The shares are the analysts' own, not the prizes paid.</summary>
public static class Firebaseevenetstracking
{
    /// <param name="place">The own place, from 1.</param>
    public static void trackEarningAtGameEnd(int place, int seats, long bet)
    {
        if (eventOf(place, seats, bet) is { } name)
            connection.CallFireBase(name);
    }

    public static string? eventOf(int place, int seats, long bet)
    {
        string part(decimal share) => (bet * seats * share).ToString("0.##", CultureInfo.InvariantCulture);
        return (place, seats) switch
        {
            (_, < 2 or > 4) => null,
            (1, _) => $"coins_{part(.5m)}_earned_via_winning_game",
            (2, > 2) => $"coins_{part(.35m)}_earned_via_second_position_in_game",
            (3, 4) => $"coins_{part(.15m)}_earned_via_third_position_in_game",
            _ => bet > 0 || seats == 4 ? $"coins_{bet}_spent_in_losing_game" : null,
        };
    }
}
