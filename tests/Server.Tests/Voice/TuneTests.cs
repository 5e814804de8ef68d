/*
 * Shows that Tune pulls frames from its source only when a packet is asked for, and replays the
 * kept ones once the source ends.
 */
namespace Server.Tests;

public sealed class TuneTests
{
    [Fact]
    public void A_tune_is_sung_only_as_far_as_it_is_heard_and_then_repeated()
    {
        int sung = 0;
        var tune = new Tune(Song());
        int?[] heard = [.. Enumerable.Range(0, 2).Select(Clock)];
        Assert.Equal((2, 2), (heard.Length, sung));

        // Packets 3 to 6 map onto frames 0, 1, 2 and 0 of a three-frame song, whose last frame is
        // null.
        Assert.Equal([0, 1, null, 0, 1, null, 0], Enumerable.Range(0, 7).Select(Clock));
        Assert.Equal(3, sung);

        int? Clock(int packet) => (int?)tune[packet]?.Clock;

        IEnumerable<VoiceFrame?> Song()
        {
            foreach (uint? clock in new uint?[] { 0, 1, null })
            {
                sung++;
                yield return clock is { } time ? new(VoiceFrameKind.Sound) { Clock = time } : null;
            }
        }
    }
}
