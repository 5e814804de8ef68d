/*
 * Plays seeded random games in each mode and seating through WatchedGame, and checks over many bot
 * games that no seat wins far too often or too rarely.
 */
namespace Rules.Tests;

public class WholeGameTests
{
    static readonly int Games = Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 100_000 : 100;

    public static MatrixTheoryData<Mode, string> Kinds => new(Enum.GetValues<Mode>(), ["2", "3", "4", "4 in teams"]);

    /// <summary>
    /// A text longer than one character means teams and its first character is the number of
    /// players, so "4 in teams" gives four seats.
    /// </summary>
    [Theory]
    [MemberData(nameof(Kinds))]
    public void Random_games_end_and_server_client_and_referee_agree_at_every_step(Mode mode, string players) =>
        Parallel.For(0, Games, seed => new WatchedGame(mode, isTeam: players.Length > 1, Seats.InPlay(players[0] - '0'), seed).Play());

    [Fact]
    public void No_seat_is_favoured_beyond_its_place_in_the_order()
    {
        const int games = 1000;
        var random = new Random(7);
        var wins = Enumerable.Range(0, games).CountBy(_ => Bot.PlayOut(new Match(Mode.Quick, false, [0, 1, 2, 3]), random).Ranking()[0]);
        // An even share is 250 wins of 1,000; the band allows 190 to 310.
        Assert.All(wins, seat => Assert.InRange(seat.Value, games * 0.19, games * 0.31));
    }
}
