namespace Game;

/// <summary>Amounts of time as text, in the player's language. Parts of a second are cut off.</summary>
public static class Durations
{
    const int minute = 60;
    const int hour = 60 * minute;
    const int day = 24 * hour;

    /// <summary>The two largest units that count: "1 Day: 2 hours", "3 minutes". Empty when no time is left.</summary>
    public static string text(double seconds, bool displaySeconds = false)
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
    }

    static string count(long number, int unit) => unit switch
    {
        day => Words.of(number > 1 ? "{0} Days" : "{0} Day", number),
        hour => Words.of(number > 1 ? "{0} hours" : "{0} hour", number),
        minute => Words.of(number > 1 ? "{0} minutes" : "{0} minute", number),
        _ => Words.of(number > 1 ? "{0} seconds" : "{0} second", number),
    };
}
