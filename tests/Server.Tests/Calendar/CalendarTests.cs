/*
 * Checks how the server's calendar follows or distrusts the clock of its machine, and how it
 * closes the days, weeks and months that end. Some tests use the World inherited from WorldTests;
 * those about a wrong clock build a ServerWorld on SettableClock, which can be set back or ahead
 * while measured time runs on. The usual path is to register handlers with WhenOver, move time,
 * perhaps restart the server, and then compare Today, Now or the list of closed periods. A test
 * that wants to note closings after a restart has to register its handlers again.
 */
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class CalendarTests : WorldTests
{
    readonly List<string> _closed = [];

    /// <summary>
    /// The midnight after Sunday 2026-03-01 ends both that day and the week begun on Monday
    /// 2026-02-23, and the day is closed first. The second pass of the loop finds nothing left to
    /// close, so the list stays at three entries.
    /// </summary>
    [Fact]
    public void Periods_that_ended_while_the_server_was_off_are_closed_once_and_in_order()
    {
        Follow();
        World.Stop();
        World.Time.Advance(TimeSpan.FromDays(2));

        for (int start = 0; start < 2; start++)
        {
            World.Restart();
            Follow();
            World.Join();
        }

        Assert.Equal(["day 2026-03-01", "week 2026-02-23", "day 2026-03-02"], _closed);
    }

    [Fact]
    public void The_console_moves_the_date_on_for_good()
    {
        World.Server.Calendar.WhenOver("month", Period.Month, month => _closed.Add(month.Key));

        // March 1 plus 62 days is May 2, beyond the ends of March and April, so two months are
        // closed, each named by its first day.
        new TypedCommands(World.Server).Obey("date 62");
        World.Restart();

        Assert.Equal(["2026-03-01", "2026-04-01"], _closed);
        Assert.Equal("2026-05-02", World.Server.Calendar.Today.Key);
    }

    [Theory]
    [InlineData(10, false)]
    [InlineData(10, true)]
    [InlineData(24 * 400, false)]
    [InlineData(24 * 400, true)]
    public void When_the_machines_clock_is_set_back_the_date_goes_on_from_where_it_was(int hours, bool restarts)
    {
        var clock = new SettableClock();
        using var world = new ServerWorld(null, clock, seed: 1);
        var player = world.Join();
        // This goes from 18:00 to 02:00 on March 2. Set back by 10 hours, the clock shows March 1
        // again, and a date that followed it would allow a second gift.
        clock.Advance(TimeSpan.FromHours(8));
        CollectGift();

        var reached = world.Server.Now;
        clock.SetBack(TimeSpan.FromHours(hours));
        if (restarts)
            world.Restart();
        CollectGift();
        Assert.Equal(reached, world.Server.Now);
        Assert.Equal("2026-03-02", world.Server.Calendar.Today.Key);
        Assert.Single(world.Server.Ledger.RowsOf(player.Account), row => row.Reason == Reasons.DailyGift);

        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("2026-03-03", world.Server.Calendar.Today.Key);

        void CollectGift()
        {
            // Connecting first lets the same steps run after a restart too.
            player.Connect();
            player.Emit("sendProfile");
            player.Emit("collectDailyReward", """{"hasVideoWatched":false,"sendProfile":false}""");
        }
    }

    /// <summary>As on a computer whose clock has no battery: it learns the time from the net, some moments after its start.</summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(20_000, false)]
    [InlineData(20_000, true)]
    public void A_clock_that_is_put_right_after_the_servers_start_moves_the_date_no_further(int days, bool restarts)
    {
        var clock = new SettableClock();
        using var world = new ServerWorld(null, clock, seed: 1);
        world.Join();

        // For 20,000 days this is a clock in 1971. The server starts with it and still keeps its
        // own date; the later jump forward must not count as days gone by.
        clock.SetBack(TimeSpan.FromDays(days));
        world.Restart();
        world.Pass(60);
        Assert.Equal("2026-03-01", world.Server.Calendar.Today.Key);
        clock.SetBack(TimeSpan.FromDays(-days));
        if (restarts)
            world.Restart();

        Assert.Equal("2026-03-01", world.Server.Calendar.Today.Key);
    }

    /// <summary>No way would lead back: the years between would be closed, and paid.</summary>
    [Theory]
    [InlineData(5, false, "2026-03-01")]
    [InlineData(5, true, "2026-03-01")]
    [InlineData(11, false, "2031-02-28")]
    public void A_clock_that_is_years_ahead_is_believed_only_if_it_stays_so(int minutes, bool restarts, string date)
    {
        var clock = new SettableClock();
        using var world = new ServerWorld(null, clock, seed: 1);
        // 1825 days after 2026-03-01 is 2031-02-28, one day short of five years because of the
        // leap day in 2028.
        var years = TimeSpan.FromDays(365 * 5);
        clock.SetBack(-years);
        if (restarts)
            world.Restart();
        world.Join();
        world.Pass(minutes * 60);
        Assert.Equal(date, world.Server.Calendar.Today.Key);

        // After 11 minutes the far date has been accepted, and the clock's return does not undo
        // it; after 5 it has not, and the date was never moved.
        clock.SetBack(years);
        if (restarts)
            world.Restart();
        world.Pass(60);

        Assert.Equal(date, world.Server.Calendar.Today.Key);
    }

    /// <summary>It was years ahead once, and the periods until then are closed.</summary>
    [Fact]
    public void Behind_a_clock_that_stays_wrong_each_day_lasts_a_day_also_while_the_server_is_off()
    {
        var clock = new SettableClock();
        using var world = new ServerWorld(null, clock, seed: 1);
        clock.SetBack(TimeSpan.FromDays(400));

        for (int day = 1; day < 4; day++)
        {
            world.Restart();
            Assert.Equal($"2026-03-0{day}", world.Server.Calendar.Today.Key);
            Assert.Equal(clock.GetUtcNow().TimeOfDay, world.Server.Now.TimeOfDay);
            world.Stop();
            // 25 hours instead of 24 move the time of day too, so the three starts fall at 18:00,
            // 19:00 and 20:00 on successive dates.
            clock.Advance(TimeSpan.FromHours(25));
        }
    }

    [Fact]
    public void A_closing_that_fails_pays_nothing_and_is_tried_again()
    {
        var player = World.Join();
        int attempts = 0;
        World.Server.Calendar.WhenOver("day", Period.Day, _ =>
        {
            // Booked before the throw, so that the failed attempt leaves something to undo: two
            // attempts add one diamond to the 50 at the start.
            World.Server.Wallets.Book(player.Account, Reasons.Operator, give: [Reward.Diamonds(1)]);
            if (++attempts == 1)
                throw new InvalidOperationException();
        });

        World.Server.Calendar.Advance(TimeSpan.FromDays(1));
        World.Pass(70);
        player.Emit("sendRules");

        Assert.Equal((2, 51), (attempts, player.Account.Diamonds));
        Assert.Single(World.Faults);
        World.Faults.Clear();
    }

    /// <summary>As on a real machine, the time that passes is measured beside the clock.</summary>
    sealed class SettableClock() : FakeTimeProvider(new(2026, 3, 1, 18, 0, 0, TimeSpan.Zero))
    {
        TimeSpan _setBack;

        /// <summary>
        /// The fake's timestamp comes from the time it shows, so what was taken off is added again.
        /// Set back from 18:00 to 15:00, the clock loses three hours and the timestamp none.
        /// </summary>
        public override long GetTimestamp() => base.GetTimestamp() + _setBack.Ticks;

        public void SetBack(TimeSpan time)
        {
            _setBack += time;
            // AdjustTime can go backwards, which Advance refuses. A negative time sets the clock
            // ahead.
            AdjustTime(GetUtcNow() - time);
        }
    }

    void Follow()
    {
        World.Server.Calendar.WhenOver("day", Period.Day, day => _closed.Add($"day {day.Key}"));
        World.Server.Calendar.WhenOver("week", Period.Week, week => _closed.Add($"week {week.Key}"));
    }
}
