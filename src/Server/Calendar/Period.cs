using System.Globalization;

namespace Server;

/// <summary>Tells in which period a moment lies, as <see cref="Period.Day"/> does.</summary>
public delegate Period Rhythm(DateTimeOffset moment);

/// <summary>A day, a week, a month or a season. All begin at midnight UTC, and the end belongs to the next one.</summary>
public sealed record Period(DateTimeOffset Start, DateTimeOffset End)
{
    const int DaysAWeek = 7;

    static readonly DateTimeOffset FirstMonday = new(2024, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Its first day: "2026-03-14".</summary>
    public string Key => Start.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>Its start as tables keep it.</summary>
    public long StartSecond => Start.ToUnixTimeSeconds();

    /// <summary>Rises by one from a period to the next of the same length, for things that take turns.</summary>
    public int Number => (int)Math.Floor((Start - FirstMonday) / (End - Start));

    public static Period Day(DateTimeOffset moment) => OfDays(1, moment);

    public static Period Week(DateTimeOffset moment) => OfDays(DaysAWeek, moment);

    public static Period Month(DateTimeOffset moment)
    {
        var start = new DateTimeOffset(moment.UtcDateTime.Year, moment.UtcDateTime.Month, 1, 0, 0, 0, TimeSpan.Zero);
        return new(start, start.AddMonths(1));
    }

    public static Period OfDays(int days, DateTimeOffset moment)
    {
        var start = FirstMonday.AddDays(Math.Floor((moment - FirstMonday).TotalDays / days) * days);
        return new(start, start.AddDays(days));
    }

    public int SecondsLeft(DateTimeOffset now) => (int)Math.Max(0, Math.Ceiling((End - now).TotalSeconds));
}
