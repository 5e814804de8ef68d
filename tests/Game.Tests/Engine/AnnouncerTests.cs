/*
 * Checks in which order an Announcer passes sentences to a screen reader, what it drops and what
 * it interrupts. NotingReader records what it is told, with a mark where it is hushed. Time is a
 * fake clock that Pass moves while stepping the loop, so sentences end without real waiting.
 */
using Microsoft.Extensions.Time.Testing;

namespace Game.Tests;

public sealed class AnnouncerTests
{
    const string LongTalk = "Lina: I have waited for this game all day, and now I roll nothing but ones";

    readonly FakeTimeProvider _time = new();
    readonly GameLoop _loop;
    readonly NotingReader _reader = new();
    readonly Announcer _announcer;

    public AnnouncerTests()
    {
        // The loop is made first, because Add isn't told which loop it is to join.
        _loop = new(new GameThread(), _time);
        _announcer = GameLoop.Add(new Announcer(_reader));
    }

    [Fact]
    public void A_sentence_waits_for_the_one_before_and_is_never_said_once_it_is_old()
    {
        // Sentences sharing this object replace each other while they wait: roll 2 gives way to
        // roll 3, which is said after Lina's.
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
    public void The_own_turn_cuts_off_what_the_reader_reads_and_what_was_lost_by_that_is_said_anew()
    {
        // Something the reader reads by itself: it can be hushed, but isn't repeated afterwards,
        // unlike the announcer's own LongTalk below.
        _announcer.NoteReading("Finding players. Classic. Entry 500. This takes a few seconds");
        _announcer.Say("Your turn", weight: Weight.Call);
        Assert.Equal([NotingReader.Hushed, "Your turn"], _reader.Said);

        Pass(2);
        _reader.Said.Clear();
        _announcer.Say(LongTalk);
        _announcer.Say("Your turn", weight: Weight.Call);
        Pass(5);
        Assert.Equal([LongTalk, NotingReader.Hushed, "Your turn", LongTalk], _reader.Said);
    }

    [Fact]
    public void A_short_sentence_is_heard_to_its_end_before_the_own_turn_and_the_game_goes_before_talk()
    {
        _announcer.Say("Omar rolled 5", weight: Weight.News);
        _announcer.Say(LongTalk);
        _announcer.Say("Omar captured your pawn", weight: Weight.News);
        Pass(.2);
        _announcer.Say("Your turn", weight: Weight.Call);
        Pass(5);
        // No hush appears here, as the short news could finish. The call then overtakes both
        // waiting sentences.
        Assert.Equal(["Omar rolled 5", "Your turn", "Omar captured your pawn", LongTalk], _reader.Said);
    }

    /// <summary>
    /// Moves the clock before each step, so the loop sees the new time. Small steps let several
    /// sentences follow each other: Pass(2) makes about forty.
    /// </summary>
    void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += .05)
        {
            _time.Advance(TimeSpan.FromSeconds(.05));
            _loop.Step();
        }
    }
}
