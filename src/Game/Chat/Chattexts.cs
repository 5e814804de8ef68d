using System.Globalization;

namespace Game;

/// <summary>How times and last messages read, by the clock of this computer.</summary>
public static class Chattexts
{
    const int longestInRow = 30;
    const long lastSecond = 200_000_000_000;

    public static DateOnly dayOf(long seconds) => Words.dayOf(timeOf(seconds));

    public static string clockOf(long seconds) => Words.localOf(timeOf(seconds)).ToString("HH:mm", CultureInfo.InvariantCulture);

    public static string nameOf(DateOnly day) => (Words.today.DayNumber - day.DayNumber) switch
    {
        0 => Words.of("Today"),
        1 => Words.of("Yesterday"),
        _ => day.ToString("d", CultureInfo.CurrentCulture),
    };

    /// <summary>The clock for today, else the day. Nothing for no time.</summary>
    public static string GetTime(long seconds) => seconds < 1 ? "" : dayOf(seconds) == Words.today ? clockOf(seconds) : nameOf(dayOf(seconds));

    /// <summary>Its first line, cut between two letters.</summary>
    public static string shortened(string lastMessage)
    {
        var line = new StringInfo(lastMessage.Split('\n')[0]);
        return line.LengthInTextElements <= longestInRow ? line.String : line.SubstringByTextElements(0, longestInRow) + " ...";
    }

    /// <summary>A screen reader needs no room for the whole message.</summary>
    public static string spoken(string lastMessage) => TypedText.OnOneLine(Chatlines.limited(lastMessage));

    static DateTimeOffset timeOf(long seconds) => DateTimeOffset.FromUnixTimeSeconds(Math.Clamp(seconds, 0, lastSecond));
}
