using System.Globalization;

namespace Game;

/// <summary>A point in time among the preferences: its ticks in UTC, marked as a local time. The empty text is none.</summary>
public static class Storedmoment
{
    const long localMark = long.MinValue;
    const long ticksOnly = (1L << 62) - 1;

    public static DateTimeOffset? read(string key)
    {
        bool isNumber = long.TryParse(Device.Preferences.GetText(key), CultureInfo.InvariantCulture, out long stored);
        long ticks = stored & ticksOnly;
        return isNumber && ticks <= DateTimeOffset.MaxValue.UtcTicks ? new DateTimeOffset(ticks, TimeSpan.Zero) : null;
    }

    public static void write(string key, DateTimeOffset moment) =>
        Device.Preferences.SetText(key, (moment.UtcTicks | localMark).ToString(CultureInfo.InvariantCulture));

    public static void writeNow(string key) => write(key, GameLoop.Now);

    /// <summary>Endless if none is stored, or one that is still to come: it was written while the computer's clock was wrong.</summary>
    public static double secondsSince(string key) =>
        read(key) is { } moment && moment <= GameLoop.Now ? (GameLoop.Now - moment).TotalSeconds : double.PositiveInfinity;

    /// <summary>For what may come once in so many seconds. It keeps the moment of each yes, so ask it last.</summary>
    public static bool isDueAgain(string key, double seconds)
    {
        bool isDue = secondsSince(key) >= seconds;
        if (isDue)
            writeNow(key);
        return isDue;
    }
}
