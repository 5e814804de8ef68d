using Microsoft.Extensions.Time.Testing;

namespace Game.Tests;

public sealed class AnnouncerTests
{
    readonly FakeTimeProvider _time = new();
    readonly GameLoop _loop;
    readonly NotingReader _reader = new();
    readonly Announcer _announcer;

    public AnnouncerTests()
    {
        _loop = new(new GameThread(), _time);
        _announcer = GameLoop.Add(new Announcer(_reader));
    }

    [Fact]
    public void A_sentence_waits_for_the_one_before_and_is_never_said_once_it_is_old()
    {
        object rolls = new();
        _announcer.Say("Omar rolled 1", rolls);
        _announcer.Say("Omar rolled 2", rolls);
        _announcer.Say("Lina has left");
        _announcer.Say("Omar rolled 3", rolls);
        Assert.Equal(["Omar rolled 1"], _reader.Said);

        Pass(5);
        Assert.Equal(["Omar rolled 1", "Lina has left", "Omar rolled 3"], _reader.Said);
    }

    [Fact]
    public void What_asks_for_the_player_is_said_at_once_with_all_that_is_not_old()
    {
        object rolls = new();
        _announcer.Say("A long sentence that takes its time");
        _announcer.Say("Omar rolled 2", rolls);
        _announcer.Say("Omar captured your pawn");
        _announcer.SayAtOnce("Your turn");
        Assert.Equal("Omar captured your pawn. Your turn", _reader.Said[^1]);

        Pass(5);
        Assert.Equal(2, _reader.Said.Count);
    }

    void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += .05)
        {
            _time.Advance(TimeSpan.FromSeconds(.05));
            _loop.Step();
        }
    }
}
