/*
 * Checks who is cut off when a crowd exceeds its limit: the one who has waited longest at the
 * address with the most entries. The callback only notes the names, so the limit itself has to
 * stop counting those it cuts off.
 */
namespace Server.Tests;

public sealed class CrowdLimitTests
{
    const int Most = 10;
    const string Crowded = "192.0.2.1";
    const string Quiet = "192.0.2.2";

    readonly List<string> _cutOff = [];
    readonly CrowdLimit<string> _crowd;

    public CrowdLimitTests() => _crowd = new(Most, _cutOff.Add);

    [Fact]
    public void When_it_is_full_the_address_with_most_makes_room_for_all_and_there_whoever_has_taken_longest()
    {
        _crowd.Begin("player", Quiet);
        for (int number = 1; number < Most; number++)
            _crowd.Begin($"{number}", Crowded);
        Assert.Empty(_cutOff);

        // Beginning again counts once but makes "1" the newest, so "2" and "3" go for the two
        // newcomers. The end of "4" then leaves room for "late".
        _crowd.Begin("1", Crowded);
        _crowd.Begin("newcomer of the crowd", Crowded);
        _crowd.Begin("newcomer", Quiet);
        _crowd.End("4");
        _crowd.Begin("late", Quiet);

        Assert.Equal(["2", "3"], _cutOff);
    }

    [Fact]
    public void Of_many_addresses_with_one_each_whoever_has_taken_longest_goes()
    {
        for (int number = 1; number <= 2 * Most; number++)
            _crowd.Begin($"{number}", $"192.0.2.{number}");

        Assert.Equal(Enumerable.Range(1, Most).Select(number => $"{number}"), _cutOff);
    }
}
