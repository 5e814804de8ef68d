using System.Globalization;

namespace Server;

/// <summary>
/// The server's date. Most periods end while the server is off, so no timer closes them: before the server does anything,
/// it closes those that are over, each exactly once and all in the order of their ends.
/// The time never goes back, or a day's gift would be paid twice and a running game end before its start: if the machine's clock is set
/// back, the time runs on from where it was, also after a restart.
/// </summary>
public sealed class Calendar
{
    const string AheadSwitch = "secondsAhead";
    const string LagSwitch = "clockLag";
    const string LatestSwitch = "latestTime";
    const string OpenMark = "open:";

    /// <summary>No sound file names a later moment, and no period reaches beyond what a date can hold.</summary>
    static readonly long LastStart = new DateTimeOffset(9000, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();

    static readonly TimeSpan RetryAfter = TimeSpan.FromMinutes(1);

    /// <summary>So much may be lost if the server is killed.</summary>
    static readonly TimeSpan BetweenNotes = TimeSpan.FromMinutes(1);

    /// <summary>Machines set their clocks right by a little all the time: the date waits for those.</summary>
    static readonly TimeSpan SmallCorrection = TimeSpan.FromSeconds(10);

    /// <summary>A clock that is wrong by less catches up by itself.</summary>
    static readonly TimeSpan LongestWaitForClock = TimeSpan.FromDays(1);

    /// <summary>
    /// From a date that is years ahead there is no way back. A clock that says so is believed once it has stayed with it for a while:
    /// by then most machines have the right time from the net.
    /// </summary>
    static readonly TimeSpan DoubtfulLeap = TimeSpan.FromDays(366);
    static readonly TimeSpan TimeOfDoubt = TimeSpan.FromMinutes(10);

    /// <summary>Any earlier date is wrong for certain, or there was none yet.</summary>
    static readonly DateTimeOffset FirstServer = new(2024, 1, 1, 0, 0, 0, TimeSpan.Zero);

    readonly GameServer _server;
    readonly List<Series> _series = [];
    TimeSpan _ahead;
    DateTimeOffset _latest;
    long _timeOfLatest;
    long? _startOfDoubt;
    DateTimeOffset _nextDue = DateTimeOffset.MaxValue;
    DateTimeOffset _nextNote;

    internal Calendar(GameServer server)
    {
        _server = server;
        _ahead = TimeSpan.FromSeconds(StoredNumber(AheadSwitch) ?? 0);
        GoOnFrom(DateTimeOffset.FromUnixTimeSeconds(server.Database.Number(
            """
            SELECT max(CAST(value AS INTEGER)) FROM switches
            WHERE (name LIKE ?1 OR name = ?2) AND CAST(value AS INTEGER) BETWEEN 0 AND ?3
            """,
            $"{OpenMark}%", LatestSwitch, LastStart)));
    }

    public DateTimeOffset Now
    {
        get
        {
            var clock = Clock;
            var due = _latest + _server.Time.GetElapsedTime(_timeOfLatest);
            if (IsDoubtful(due, clock) || due - clock > SmallCorrection)
                _latest = due;
            else if (clock > _latest)
                _latest = clock;
            _timeOfLatest = _server.Time.GetTimestamp();
            return _latest;
        }
    }

    public Period Today => Period.Day(Now);

    DateTimeOffset Clock => _server.Time.GetUtcNow() + _ahead;

    /// <summary>
    /// Has each period of the rhythm closed when it is over, beginning with the one in which this name was first given.
    /// What <paramref name="close"/> writes is in one transaction with the mark that it is done.
    /// </summary>
    public void WhenOver(string name, Rhythm rhythm, Action<Period> close)
    {
        string mark = OpenMark + name;
        var open = rhythm(StoredNumber(mark) is { } start ? DateTimeOffset.FromUnixTimeSeconds(start) : Now);
        Store(mark, open.Start.ToUnixTimeSeconds());
        _series.Add(new(mark, rhythm, close) { Open = open, Due = open.End });
        _nextDue = _series.Min(series => series.Due);
    }

    /// <summary>Moves the date on for good. There is no way back: closed periods stay closed.</summary>
    public void Advance(TimeSpan time)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(time, TimeSpan.Zero);
        _latest = Now + time;
        _ahead += time;
        Store(AheadSwitch, (long)_ahead.TotalSeconds);
        CatchUp();
    }

    /// <summary>Writes the time down, from which the next start goes on.</summary>
    internal void Note()
    {
        _nextNote = Now + BetweenNotes;
        Store(LatestSwitch, Now.ToUnixTimeSeconds());
    }

    internal void CatchUp()
    {
        if (Now >= _nextNote)
            _server.Guard(Note);
        if (Now < _nextDue)
            return;

        if (Clock >= _latest)
            Store(LagSwitch, 0);
        _nextDue = Now + RetryAfter;
        while (_series.Where(series => series.Due <= Now).MinBy(series => series.Open.End) is { } first)
        {
            // If a closing fails, its period stays open and is tried again a little later. The other series go on.
            first.Due = Now + RetryAfter;
            _server.Guard(() => Close(first));
        }

        _nextDue = _series.Min(series => series.Due);
    }

    bool IsDoubtful(DateTimeOffset due, DateTimeOffset clock)
    {
        if (due < FirstServer || clock - due < DoubtfulLeap)
        {
            _startOfDoubt = null;
            return false;
        }

        _startOfDoubt ??= _server.Time.GetTimestamp();
        return _server.Time.GetElapsedTime(_startOfDoubt.Value) < TimeOfDoubt;
    }

    /// <summary>
    /// The clock may be behind for a moment, until the machine has the time from the net, or for good, if it was years ahead once.
    /// So the date follows it as soon as it has caught up, and until then counts the days with it, also those while the server is off.
    /// </summary>
    /// <param name="reached">The latest time that the server has noted, maybe by a clock that has been set back since.</param>
    void GoOnFrom(DateTimeOffset reached)
    {
        var lag = TimeSpan.Zero;
        if (reached - Clock > LongestWaitForClock)
        {
            lag = TimeSpan.FromSeconds(StoredNumber(LagSwitch) ?? 0);
            if (reached - Clock > lag)
                lag = reached - Clock;
        }

        Store(LagSwitch, (long)lag.TotalSeconds);
        _latest = lag > TimeSpan.Zero ? Clock + lag : reached;
        _timeOfLatest = _server.Time.GetTimestamp();
    }

    void Close(Series series)
    {
        var next = series.Rhythm(series.Open.End);
        _server.Database.Transaction(() =>
        {
            series.Close(series.Open);
            Store(series.Mark, next.Start.ToUnixTimeSeconds());
        });
        series.Open = next;
        series.Due = next.End;
    }

    /// <summary>Of seconds. Null also for a damaged one.</summary>
    long? StoredNumber(string name) =>
        long.TryParse(_server.Switches[name], CultureInfo.InvariantCulture, out long number) && number >= 0 && number <= LastStart
            ? number
            : null;

    void Store(string name, long number) => _server.Switches[name] = number.ToString(CultureInfo.InvariantCulture);

    sealed record Series(string Mark, Rhythm Rhythm, Action<Period> Close)
    {
        public required Period Open { get; set; }

        /// <summary>When it is next looked after: the open period's end, or the next try after a fault.</summary>
        public required DateTimeOffset Due { get; set; }
    }
}
