/*
 * Stands still until it is advanced, and counts the timers created, so a test can tell whether new
 * ones keep coming.
 */
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

sealed class CountingClock() : FakeTimeProvider(new DateTimeOffset(2026, 3, 1, 18, 0, 0, TimeSpan.Zero))
{
    public int Timers { get; private set; }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        Timers++;
        return base.CreateTimer(callback, state, dueTime, period);
    }
}
