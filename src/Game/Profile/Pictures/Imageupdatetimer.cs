namespace Game;

public static class Imageupdatetimer
{
    /// <summary>The wait for the next free picture in its two largest units: "1 h: 2 m", "2 m: 5 s", "59 s".</summary>
    public static string text(int seconds) => TimeSpan.FromSeconds(seconds) switch
    {
        { TotalHours: >= 1, Minutes: > 0 } left => Words.of("{0} h: {1} m", (int)left.TotalHours, left.Minutes),
        { TotalHours: >= 1 } left => Words.of("{0} h: {1} s", (int)left.TotalHours, left.Seconds),
        { Minutes: > 0 } left => Words.of("{0} m: {1} s", left.Minutes, left.Seconds),
        var left => Words.of("{0} s", left.Seconds),
    };
}
