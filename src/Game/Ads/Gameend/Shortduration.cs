namespace Game;

/// <summary>A prize of time as the games of chance write it: "1 hr: 30 mins".</summary>
public static class Shortduration
{
    const int minute = 60;
    const int hour = 60 * minute;
    const int day = 24 * hour;

    public static bool fits(Rewarditem item) => item is { name: Rewarditem.xpBoosters or Rewarditem.videoCredits, quantity: >= minute };

    /// <summary>Empty below a minute. The second part is left out unless it is more than one of its unit.</summary>
    public static string CalculateRemainingBoosterTime(int seconds) => seconds switch
    {
        >= day => Words.of(seconds / day > 1 ? "{0} Days" : "1 Day", seconds / day) + restOf(seconds % day),
        >= hour => hours(seconds) + restOf(seconds % hour),
        >= minute => minutes(seconds),
        _ => "",
    };

    static string restOf(int seconds) => seconds switch
    {
        > hour => ": " + hours(seconds),
        > minute => ": " + minutes(seconds),
        _ => "",
    };

    static string hours(int seconds) => Words.of(seconds / hour > 1 ? "{0} hrs" : "{0} hr", seconds / hour);

    static string minutes(int seconds) => Words.of(seconds / minute > 1 ? "{0} mins" : "{0} min", seconds / minute);
}
