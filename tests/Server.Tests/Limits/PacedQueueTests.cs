/*
 * Checks how PacedQueue gives out turns when 5000 waiters of one address and account stand there
 * first. The constructor queues that flood anew for each test case, as xUnit makes an instance for
 * each. A test then adds one player, moves the fake clock by 10 milliseconds and counts who was
 * let in. The flood shares one token, so that all of it can hang up at once.
 */
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class PacedQueueTests : IDisposable
{
    const int Flood = 5000;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10);
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    readonly FakeTimeProvider _time = new();
    readonly CancellationTokenSource _hangingUp = new();
    readonly PacedQueue _turns;
    readonly List<Task<bool>> _flood;

    public PacedQueueTests()
    {
        _turns = new(_time);
        _flood = [.. Enumerable.Range(0, Flood).Select(_ => WaitAsync("192.0.2.1", "one", _hangingUp.Token))];
    }

    public void Dispose() => _hangingUp.Dispose();

    [Theory]
    [InlineData("192.0.2.1", "one")]
    [InlineData("192.0.2.1", "another")]
    [InlineData("192.0.2.2", "another")]
    public async Task Who_comes_now_waits_behind_nobody_of_a_flood(string address, string account)
    {
        var player = WaitAsync(address, account);
        _time.Advance(Moment);

        // Patience runs on the real clock: a turn that never comes ends in a TimeoutException, not
        // in a test that hangs.
        Assert.True(await player.WaitAsync(Patience));
        Assert.InRange(_flood.Count(one => one.IsCompleted), 0, 100);
    }

    [Fact]
    public async Task Who_hangs_up_takes_no_turn()
    {
        var player = WaitAsync("192.0.2.1", "one");
        await _hangingUp.CancelAsync();
        _time.Advance(Moment);

        Assert.True(await player.WaitAsync(Patience));
        // WhenAll would throw if a waiter ended as cancelled, so whoever hangs up has to get
        // false.
        Assert.InRange((await Task.WhenAll(_flood)).Count(isLetIn => isLetIn), 1, 100);
    }

    Task<bool> WaitAsync(string address, string account, CancellationToken hangingUp = default) =>
        _turns.WaitAsync(_turns.Welcome(address, account), Moment / 20, hangingUp);
}
