/*
 * Checks whom `Passage` cuts off, and in which order, once `Most` entries are under way.
 */
namespace Server.Tests;

public sealed class PassageTests
{
    const int Most = 10;
    const string Crowded = "192.0.2.1";
    const string Quiet = "192.0.2.2";

    readonly List<string> _cutOff = [];
    readonly Passage<string> _passage;

    public PassageTests() => _passage = new(Most, _cutOff.Add);

    [Fact]
    public void When_it_is_full_the_address_with_most_makes_room_for_all_and_there_whoever_has_taken_longest()
    {
        _passage.Begin("player", Quiet);
        for (int number = 1; number < Most; number++)
            _passage.Begin($"{number}", Crowded);
        Assert.Empty(_cutOff);

        // Beginning "1" again makes it the youngest, so the next two newcomers cost "2" and "3",
        // though one of them comes from the quiet address. The end of "4" leaves room for "late".
        _passage.Begin("1", Crowded);
        _passage.Begin("newcomer of the crowd", Crowded);
        _passage.Begin("newcomer", Quiet);
        _passage.End("4");
        _passage.Begin("late", Quiet);

        Assert.Equal(["2", "3"], _cutOff);
    }

    [Fact]
    public void Of_many_addresses_with_one_each_whoever_has_taken_longest_goes()
    {
        for (int number = 1; number <= 2 * Most; number++)
            _passage.Begin($"{number}", $"192.0.2.{number}");

        Assert.Equal(Enumerable.Range(1, Most).Select(number => $"{number}"), _cutOff);
    }
}
