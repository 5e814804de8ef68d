using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class SpareMemoryTests
{
    const int Megabyte = 1 << 20;

    /// <summary>Whoever plays on a server with many players must not pay for memory that is in use.</summary>
    [Theory]
    [InlineData(100, 0, 0, 100)]
    [InlineData(900, 800, 41, 128)]
    [InlineData(900, 0, 6, 900)]
    public void A_minute_after_a_crowd_has_left_its_memory_is_given_back_in_parts(int held, int spare, int mostCollections, int mostLeft)
    {
        var time = new FakeTimeProvider();
        int collections = 0;
        _ = new SpareMemory(time, () => (long)held * Megabyte, Collect).WatchAsync();

        for (int step = 0; step < 650; step++)
            time.Advance(TimeSpan.FromMilliseconds(100));

        Assert.InRange(collections, 0, mostCollections);
        Assert.InRange(held, 0, mostLeft);

        // As the runtime does: the first only finds out what is spare.
        void Collect()
        {
            int part = ++collections == 1 ? 0 : Math.Min(20, spare);
            held -= part;
            spare -= part;
        }
    }
}
