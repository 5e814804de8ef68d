/*
 * Steps a game loop by hand on a fake clock, so that the order and timing of its work can be
 * compared exactly. Actors, routines and the fault handler write what happens into one list, the
 * story, and the tests compare it as a whole. Pass moves the clock on by 50 ms and then takes one
 * step, as often as needed. The fault handler hangs on a static event, so Dispose has to take it
 * off again, or later tests would write into an old story.
 */
using Microsoft.Extensions.Time.Testing;

namespace Game.Tests;

public sealed class LoopTests : IDisposable
{
    readonly FakeTimeProvider _time = new();
    readonly GameLoop _loop;
    readonly List<string> _story = [];

    public LoopTests()
    {
        _loop = new(new GameThread(), _time);
        Log.Output = TextWriter.Null;
        Log.Faulted += NoteFault;
    }

    public void Dispose() => Log.Faulted -= NoteFault;

    [Fact]
    public void A_frame_takes_arrivals_in_order_then_updates_then_waits()
    {
        var actor = GameLoop.Add(new Actor(_story));
        // A wait of 0 seconds is registered before the two messages and still comes last, because
        // waits are looked at after the updates.
        actor.After(0, () => _story.Add("wait"));
        _loop.Thread.Post(() => _story.Add("first"));
        _loop.Thread.Post(() => _story.Add("second"));
        Pass(.05);
        Assert.Equal(["created", "first", "second", "started", "update", "wait"], _story);
    }

    [Fact]
    public void What_has_arrived_never_holds_a_frame_for_long()
    {
        const int arrivals = 10;
        int heard = 0;
        for (int number = 0; number < arrivals; number++)
            _loop.Thread.Post(() => HearSlowly());
        List<int> afterEachFrame = [];
        while (heard < arrivals)
        {
            _loop.Step();
            afterEachFrame.Add(heard);
            // While messages are left over the loop may not rest, or they would lie there until
            // the rest is over.
            Assert.True(heard == arrivals || _loop.Rest.Take() == TimeSpan.Zero);
        }

        // Each arrival costs 9 ms. After two of them (18 ms) the frame still takes a third, after
        // three (27 ms) it stops, which makes 3, 6, 9 and then the remaining one.
        Assert.Equal([3, 6, 9, 10], afterEachFrame);

        void HearSlowly()
        {
            heard++;
            _time.Advance(TimeSpan.FromMilliseconds(9));
        }
    }

    [Fact]
    public void A_clock_that_is_set_back_prolongs_no_countdown()
    {
        var clock = new SettableClock(_time);
        var loop = new GameLoop(new GameThread(), clock);
        var countdown = Countdown.Of(3);
        // Only the time of day jumps back by an hour; the timestamps go on evenly. A countdown
        // reckoned from the time of day would show an hour more.
        clock.Shift = TimeSpan.FromHours(-1);
        foreach (int left in (int[])[2, 1, 0])
        {
            _time.Advance(TimeSpan.FromSeconds(1));
            loop.Step();
            Assert.Equal(left, countdown.WholeSecondsLeft);
        }
    }

    [Theory]
    [InlineData("stopped")]
    [InlineData("destroyed")]
    [InlineData("scene left")]
    public void An_ended_routine_wakes_neither_from_a_wait_nor_from_an_answer(string end)
    {
        var actor = GameLoop.Add(new Actor([]));
        // Outlives the change of scene and is never ended itself. Its routine is the
        // counter-check: "lasting" in the story proves that the answer did arrive.
        var lasting = GameLoop.AddForRun(new Actor([]));
        var answer = new TaskCompletionSource();
        Routine[] routines =
        [
            actor.After(1, () => _story.Add("waited")),
            actor.Run(() => NoteAfter(answer.Task, "answered")),
            actor.Run(async () => await lasting.Tween(1, part => _story.AddRange(part > .5 ? ["moved"] : []))),
        ];
        lasting.Run(() => NoteAfter(answer.Task, "lasting"));
        if (end == "stopped")
            Array.ForEach(routines, routine => routine.Stop());
        else if (end == "destroyed")
            actor.Destroy();
        else
            _loop.ChangeScene(() => { });
        Pass(.05);
        answer.SetResult();
        // Two seconds are longer than the wait and the tween of one second each, so anything still
        // awake would have spoken by then.
        Pass(2);
        Assert.Equal(["lasting"], _story);
    }

    [Fact]
    public void A_fault_ends_only_its_own_step_and_is_logged_once()
    {
        var broken = GameLoop.Add(new Actor([]) { Fails = true });
        // All four faults fall into the first frame of .05 s: the message, the update, this wait
        // and the tween. The update fails again in the 19 frames after it but appears once in the
        // story, and the wait of .5 s shows that the component's other routines go on.
        broken.After(.05, () => throw new InvalidOperationException("routine"));
        broken.Run(async () => await broken.Tween(1, part => _ = part == 0 ? 0 : throw new InvalidOperationException("tween")));
        _loop.Thread.Post(() => throw new InvalidOperationException("arrival"));
        broken.After(.5, () => _story.Add("goes on"));
        Pass(1);
        Assert.Equal(["arrival", "update", "routine", "tween", "goes on"], _story);
    }

    [Fact]
    public void Sleep_is_told_and_runs_countdowns_out_but_not_waits()
    {
        var actor = GameLoop.Add(new Actor(_story) { IsActive = false });
        var countdown = Countdown.Of(30);
        actor.After(1, () => _story.Add("waited"));
        // A whole minute passes in one step, which the loop takes for sleep. The countdown of 30 s
        // is over afterwards, while the wait of 1 s has not ended: "waited" is missing from the
        // story.
        _time.Advance(TimeSpan.FromMinutes(1));
        _loop.Step();
        Assert.Equal(["created", "paused", "resumed after 60"], _story);
        Assert.False(countdown.IsRunning);
    }

    async Task NoteAfter(Task answer, string note)
    {
        await answer;
        _story.Add(note);
    }

    void NoteFault(Exception fault) => _story.Add(fault.Message);

    void Pass(double seconds)
    {
        // Rounding makes the number of frames whole, for example 20 for one second. A quotient
        // slightly above 20 would otherwise add a frame.
        for (double left = Math.Round(seconds / .05); left > 0; left--)
        {
            _time.Advance(TimeSpan.FromSeconds(.05));
            _loop.Step();
        }
    }

    sealed class Actor(List<string> story) : Component
    {
        DateTimeOffset _pausedAt;

        public bool Fails { get; init; }

        protected override void Created() => story.Add("created");

        protected override void Started() => story.Add("started");

        /// <summary>
        /// The throw happens while the argument is worked out, so nothing is added here; the word
        /// "update" then reaches the story through NoteFault.
        /// </summary>
        protected override void Update(float seconds) => story.Add(Fails ? throw new InvalidOperationException("update") : "update");

        protected override void Paused()
        {
            _pausedAt = GameLoop.Now;
            story.Add("paused");
        }

        protected override void Resumed() => story.Add($"resumed after {(GameLoop.Now - _pausedAt).TotalSeconds}");
    }

    sealed class SettableClock(TimeProvider steady) : TimeProvider
    {
        public TimeSpan Shift { get; set; }

        public override long TimestampFrequency => steady.TimestampFrequency;

        public override long GetTimestamp() => steady.GetTimestamp();

        public override DateTimeOffset GetUtcNow() => steady.GetUtcNow() + Shift;
    }
}
