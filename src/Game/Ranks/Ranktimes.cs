namespace Game;

/// <summary>The countdowns of the rankings as text. Both are empty when no time is left.</summary>
public static class Ranktimes
{
    /// <summary>Two units: "2D: 5HR", "3h: 20m", "5M: 7s".</summary>
    public static string ConvertRemTime(double seconds)
    {
        var left = TimeSpan.FromSeconds(Math.Floor(seconds));
        return left switch
        {
            _ when seconds <= 0 => "",
            { Days: > 0, Hours: > 0 } => Words.of(left.Hours > 1 ? "{0}D: {1}HR" : "{0}D: {1}HRS", left.Days, left.Hours),
            { Days: > 0, Minutes: > 0 } => Words.of(left.Minutes > 1 ? "{0}D: {1}M" : "{0}D: {1}Mins", left.Days, left.Minutes),
            { Days: > 0 } => Words.of("{0}D: {1}S", left.Days, left.Seconds),
            { Hours: > 0, Minutes: > 0 } => Words.of("{0}h: {1}m", left.Hours, left.Minutes),
            { Hours: > 0 } => Words.of("{0}h: {1}s", left.Hours, left.Seconds),
            { Minutes: > 0 } => Words.of("{0}M: {1}s", left.Minutes, left.Seconds),
            _ => Words.of("{0}s", left.Seconds),
        };
    }

    /// <summary>The league's form, one whole unit: "3 Days", "14 Minutes".</summary>
    public static string inWholeUnits(double seconds)
    {
        var left = TimeSpan.FromSeconds(Math.Floor(seconds));
        return left switch
        {
            _ when seconds <= 0 => "",
            { Days: > 0 } => Words.of(left.Days > 1 ? "{0} Days" : "1 Day", left.Days),
            { Hours: > 0 } => Words.of(left.Hours > 1 ? "{0} hours" : "{0} hour", left.Hours),
            { Minutes: > 0 } => Words.of(left.Minutes > 1 ? "{0} Minutes" : "{0} Minute", left.Minutes),
            _ => Words.of(left.Seconds == 1 ? "{0} Second" : "{0} Seconds", left.Seconds),
        };
    }

    /// <summary>A chip without a time is not shown.</summary>
    public static void showTime(this Chip chip, string text)
    {
        chip.Text = text;
        chip.IsVisible = text != "";
    }
}
