/*
 * Checks that a flood of work from one address hardly delays anybody else, neither at another
 * address nor under another account or connection of the same one. Arrive brings a visitor in,
 * Pour queues the flood, Work serves steps and charges their time, and StepsUntilServed then
 * measures the wait of a single player. The queue is driven by hand on one thread, so the wait is
 * counted in steps and not in real time.
 */
namespace Server.Tests;

public sealed class FairQueueTests
{
    const int Flood = 5000;

    static readonly TimeSpan OfStep = TimeSpan.FromMilliseconds(1);

    readonly FairQueue _queue = new();

    [Theory]
    [InlineData("many accounts", false)]
    [InlineData("many accounts", true)]
    [InlineData("many connections", false)]
    [InlineData("many connections", true)]
    [InlineData("many steps", false)]
    public void Whoever_floods_the_server_keeps_a_player_of_another_address_waiting_for_a_step_or_two(string flood, bool isNewcomer)
    {
        var player = Arrive("192.0.2.2", "player", isIn: !isNewcomer);
        Pour(flood, areIn: !isNewcomer);
        // Serves half of the flood, so the player's request meets a queue that has long been busy
        // and still holds 2500 steps.
        Work(Flood / 2);

        Assert.InRange(StepsUntilServed(player), 1, 3);
    }

    [Theory]
    [InlineData("many accounts", true, false)]
    [InlineData("many accounts", true, true)]
    [InlineData("many accounts", false, true)]
    [InlineData("many connections", false, false)]
    [InlineData("many connections", true, true)]
    [InlineData("many steps", false, false)]
    public void Who_shares_an_address_with_them_waits_no_longer(string flood, bool areNewcomers, bool isNewcomer)
    {
        var player = Arrive("192.0.2.1", "player", isIn: !isNewcomer);
        Pour(flood, areIn: !areNewcomers);
        Work(Flood / 2);

        Assert.InRange(StepsUntilServed(player), 1, 3);
    }

    /// <summary>
    /// Each round adds two newcomers and serves one step, so the queue only grows. An order that
    /// prefers the latest arrival would never reach the player; the loop gives up after 50,000
    /// rounds.
    /// </summary>
    [Fact]
    public void Newcomers_without_end_keep_none_of_them_waiting_without_end()
    {
        Pour("many connections", areIn: false);
        var player = _queue.Welcome("192.0.2.1", "one");
        bool isServed = false;
        _queue.Add(player, () => isServed = true);
        for (int step = 0; step < 10 * Flood && !isServed; step++)
        {
            _queue.Add(_queue.Welcome("192.0.2.1", "one"), () => { });
            _queue.Add(_queue.Welcome("192.0.2.1", "one"), () => { });
            Work(1);
        }

        Assert.True(isServed);
    }

    /// <summary>
    /// All visitors arrive before the first step of the flood is queued. In the last case Arrive
    /// runs once and Repeat hands out the same visitor 5000 times, whereas many connections are
    /// 5000 visitors who share an account.
    /// </summary>
    void Pour(string flood, bool areIn)
    {
        var many = Enumerable.Range(0, Flood);
        var visitors = flood switch
        {
            "many accounts" => [.. many.Select(number => Arrive("192.0.2.1", $"{number}", areIn))],
            "many connections" => [.. many.Select(_ => Arrive("192.0.2.1", "one", areIn))],
            _ => Enumerable.Repeat(Arrive("192.0.2.1", "one", areIn), Flood).ToList(),
        };
        visitors.ForEach(visitor => _queue.Add(visitor, () => { }));
    }

    /// <summary>
    /// With isIn the visitor has been served once already and is no newcomer any more. The queue is
    /// empty at this point, so Work(1) takes the very step just added.
    /// </summary>
    FairQueue.Visitor Arrive(string address, string account, bool isIn)
    {
        var visitor = _queue.Welcome(address, account);
        if (isIn)
        {
            _queue.Add(visitor, () => { });
            Work(1);
        }

        return visitor;
    }

    /// <summary>
    /// The player's own step counts too, so 1 means served at once and 3 means that two others went
    /// first.
    /// </summary>
    int StepsUntilServed(FairQueue.Visitor player)
    {
        bool isServed = false;
        _queue.Add(player, () => isServed = true);
        int steps = 0;
        for (; !isServed; steps++)
            Work(1);
        return steps;
    }

    /// <summary>
    /// Each step is taken, run, charged with one millisecond and only then released. Callers have
    /// to queue at least as many steps as they ask for.
    /// </summary>
    void Work(int steps)
    {
        for (; steps > 0; steps--)
        {
            var (step, visitor) = _queue.Take();
            step();
            _queue.Count(visitor!, OfStep);
            _queue.Release(visitor!);
        }
    }
}
