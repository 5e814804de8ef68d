/*
 * Pins the name under which a finished game is counted, from place, seats and bet: second of two
 * has lost, second of three has earned, third of three gets no name.
 */
namespace Game.Tests;

public class EarningsTests
{
    [Theory]
    [InlineData(1, 2, 1000, "coins_1000_earned_via_winning_game")]
    [InlineData(2, 3, 500, "coins_525_earned_via_second_position_in_game")]
    [InlineData(3, 4, 1500, "coins_900_earned_via_third_position_in_game")]
    [InlineData(2, 2, 500, "coins_500_spent_in_losing_game")]
    [InlineData(4, 4, 0, "coins_0_spent_in_losing_game")]
    [InlineData(3, 3, 0, null)]
    public void A_game_end_is_counted_by_place_and_pot(int place, int seats, long bet, string? name) =>
        Assert.Equal(name, Firebaseevenetstracking.eventOf(place, seats, bet));
}
