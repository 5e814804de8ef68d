/*
 * Pins down how a length of time is written, in full words and as a short clock.
 */
namespace Game.Tests;

public class DurationsTests
{
    /// <summary>
    /// The fraction is cut off, so 125.9 gives 5 seconds. Units of zero in between are passed over:
    /// 86,461 seconds are 1 day, 0 hours, 1 minute and 1 second, written as "1 Day: 1 minute".
    /// </summary>
    [Theory]
    [InlineData(0, true, "")]
    [InlineData(59, false, "")]
    [InlineData(1, true, "1 second")]
    [InlineData(61, true, "1 minute: 1 second")]
    [InlineData(125.9, true, "2 minutes: 5 seconds")]
    [InlineData(125, false, "2 minutes")]
    [InlineData(3600, false, "1 hour")]
    [InlineData(3600, true, "1 hour: 0 second")]
    [InlineData(3660, true, "1 hour: 1 minute")]
    [InlineData(3725, false, "1 hour: 2 minutes")]
    [InlineData(86461, false, "1 Day: 1 minute")]
    [InlineData(90061, true, "1 Day: 1 hour")]
    [InlineData(172800, false, "2 Days")]
    public void A_time_is_written_with_its_two_largest_units(double seconds, bool displaySeconds, string text) =>
        Assert.Equal(text, Durations.text(seconds, displaySeconds));

    /// <summary>
    /// 7,500 seconds are 2 hours and 300 seconds, hence "2 h: 5 m". A full hour ends in "0 s", not
    /// in "0 m".
    /// </summary>
    [Theory]
    [InlineData(59, "59 s")]
    [InlineData(60, "1 m: 0 s")]
    [InlineData(150, "2 m: 30 s")]
    [InlineData(3600, "1 h: 0 s")]
    [InlineData(3660, "1 h: 1 m")]
    [InlineData(7500, "2 h: 5 m")]
    public void A_running_clock_is_written_in_short(int seconds, string text) => Assert.Equal(text, Durations.inShort(seconds));
}
