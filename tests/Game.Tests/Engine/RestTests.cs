/*
 * Measures how often the loop wants a frame and how quickly it wakes, by playing the window's part
 * on a fake clock. FramesUntil moves the clock on by the rest that the loop last granted, or by
 * one frame if there was none, then steps and asks for the next rest. When something breaks a
 * rest, the event sets it to zero, so the next frame comes after 16 ms. The constructor runs until
 * the first rest, so each test begins within one.
 */
using Microsoft.Extensions.Time.Testing;

namespace Game.Tests;

/// <summary>The loop as a window drives it: a frame, then a rest if there is time for one.</summary>
public sealed class RestTests
{
    static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(16);

    readonly FakeTimeProvider _time = new();
    readonly GameLoop _loop;
    readonly Actor _actor;
    TimeSpan _rest;
    bool _isSeen = true;

    public RestTests()
    {
        _loop = new(new GameThread(), _time);
        _loop.Rest.Broken += () => _rest = TimeSpan.Zero;
        _actor = GameLoop.Add(new Actor());
        FramesUntil(() => _rest > TimeSpan.Zero);
    }

    [Theory]
    [InlineData("nothing", 4, 5)]
    [InlineData("condition", 4, 8)]
    [InlineData("tween", 60, 64)]
    [InlineData("update", 60, 64)]
    [InlineData("update that nobody sees", 9, 12)]
    public void Frames_come_only_as_often_as_they_are_needed(string need, int least, int most)
    {
        _actor.Moves = need.StartsWith("update");
        _isSeen = need != "update that nobody sees";
        _loop.NoteInput();
        if (need is "condition" or "tween")
            _actor.Run(async () => await (need == "tween" ? _actor.Tween(9, _ => { }) : _actor.Until(() => false)));
        // The first tenth of a second is left out of the count, since the input noted above may
        // cause extra frames.
        FramesUntil(After(.1));
        Assert.InRange(FramesUntil(After(1)), least, most);
    }

    [Fact]
    public void A_clock_ticks_on_time_although_the_loop_rests()
    {
        // From 9.1 to 4.1 the countdown passes 9, 8, 7, 6 and 5, which makes the five ticks
        // expected below. The first look is noted too, but it is no tick and is skipped.
        var clock = Countdown.Of(9.1);
        List<double> leftAtTicks = [];
        int shown = 0;
        _actor.Looks = () =>
        {
            if (clock.WholeSecondsLeft == shown)
                return;
            shown = clock.WholeSecondsLeft;
            leftAtTicks.Add(clock.SecondsLeft);
        };

        int frames = FramesUntil(After(5));

        // At a tick the time left is just below a whole number: 7.99 gives .01. Up to 20 ms late
        // is allowed, about one frame.
        Assert.All(leftAtTicks.Skip(1), left => Assert.InRange(Math.Ceiling(left) - left, 0, .02));
        Assert.Equal(5, leftAtTicks.Count - 1);
        // Without rests five seconds would take about 312 frames.
        Assert.InRange(frames, 20, 40);
    }

    [Theory]
    [InlineData("key")]
    [InlineData("message")]
    public void What_begins_late_in_a_rest_begins_at_once_and_lasts_its_whole_time(string cause)
    {
        // The clock moves on without a step, so the loop's last frame is .2 s old when something
        // begins. Counted from that frame, the wait would end after .4 s instead of .6 s.
        _time.Advance(TimeSpan.FromSeconds(.2));
        long began = _time.GetTimestamp();
        double? waited = null;
        Countdown countdown = default;
        void Begin()
        {
            countdown = Countdown.Of(1);
            _actor.After(.6, () => waited = _time.GetElapsedTime(began).TotalSeconds);
        }

        if (cause == "key")
            Begin();
        else
            _loop.Thread.Post(Begin);

        Assert.Equal(TimeSpan.Zero, _rest);
        FramesUntil(() => waited is not null);
        Assert.InRange(waited!.Value, .59, .65);
        // One second less the .6 s waited leaves about .4 s.
        Assert.InRange(countdown.SecondsLeft, .35, .42);
    }

    /// <summary>A click opened a page, and in the same frame the memory was tidied: the page waited for it.</summary>
    [Fact]
    public void What_would_hold_up_the_player_waits_for_a_rest_in_which_nothing_has_happened()
    {
        List<bool> hasTime = [];
        _actor.Looks = () => hasTime.Add(_loop.Rest.WasUnbroken);
        _loop.NoteInput();
        FramesUntil(() => hasTime.Contains(true));
        // A click must hold such work back for some frames, yet the chance has to come by the
        // fifth look.
        Assert.InRange(hasTime.Count, 3, 5);
    }

    [Fact]
    public void A_rest_is_no_sleep_but_a_sleep_within_one_is_noticed()
    {
        // A minute made of ordinary rests may not count as sleep, whereas the same minute in a
        // single jump below has to.
        FramesUntil(After(60));
        Assert.False(_actor.HasSlept);
        _time.Advance(TimeSpan.FromMinutes(1));
        _loop.Step();
        Assert.True(_actor.HasSlept);
    }

    Func<bool> After(double seconds)
    {
        var end = _time.GetUtcNow().AddSeconds(seconds);
        return () => _time.GetUtcNow() >= end;
    }

    int FramesUntil(Func<bool> isOver)
    {
        int frames = 0;
        for (; !isOver(); frames++)
        {
            _time.Advance(_rest > TimeSpan.Zero ? _rest : Frame);
            _loop.Step();
            _rest = _loop.Rest.Take(_isSeen);
        }

        return frames;
    }

    sealed class Actor : Component
    {
        public bool Moves { get; set; }

        public Action? Looks { get; set; }

        public bool HasSlept { get; private set; }

        protected override void Update(float seconds)
        {
            Looks?.Invoke();
            if (Moves)
                KeepMoving();
        }

        protected override void Resumed() => HasSlept = true;
    }
}
