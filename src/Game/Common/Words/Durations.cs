namespace Game;

/// <summary>Amounts of time as text, in the player's language. Parts of a second are cut off.</summary>
public static class Durations
{
    const int minute = 60;
    const int hour = 60 * minute;
    const int day = 24 * hour;

    /// <summary>The two largest units that count: "1 Day: 2 hours", "3 minutes". Empty when no time is left.</summary>
    public static string text(double seconds, bool displaySeconds = false) => text(seconds, displaySeconds, english => Words.of(english));

    /// <summary>The same in English, as analytics events have it.</summary>
    public static string english(double seconds) => text(seconds, displaySeconds: false, english => english);

    /// <summary>The two largest units, for a clock that runs: "1 h: 2 m", "2 m: 5 s", "59 s".</summary>
    public static string inShort(int seconds) => seconds switch
    {
        >= hour when seconds % hour >= minute => Words.of("{0} h: {1} m", seconds / hour, seconds % hour / minute),
        >= hour => Words.of("{0} h: {1} s", seconds / hour, seconds % hour),
        >= minute => Words.of("{0} m: {1} s", seconds / minute, seconds % minute),
        _ => Words.of("{0} s", seconds),
    };

    static string text(double seconds, bool displaySeconds, Func<string, string> translate)
    {
        if (seconds <= 0)
            return "";
        List<string> parts = [];
        long rest = (long)seconds;
        foreach (int unit in (ReadOnlySpan<int>)[day, hour, minute])
        {
            if (rest >= unit)
                parts.Add(count(rest / unit, unit));
            rest %= unit;
        }

        if (displaySeconds)
            parts.Add(count(rest, 1));
        return string.Join(": ", parts.Take(2));

        string count(long number, int unit) => Words.filled(translate(wordsFor(number, unit)), number);
    }

    static string wordsFor(long number, int unit) => unit switch
    {
        day => number > 1 ? "{0} Days" : "1 Day",
        hour => number > 1 ? "{0} hours" : "{0} hour",
        minute => number > 1 ? "{0} minutes" : "{0} minute",
        _ => number > 1 ? "{0} seconds" : "{0} second",
    };
}
