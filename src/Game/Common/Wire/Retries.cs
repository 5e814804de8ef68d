namespace Game;

public static class Retries
{
    const double longestPause = 15;

    /// <summary>Seconds to wait after so many failures in a row: 0, 1, 2, 4, 8, and 15 from then on.</summary>
    public static double pauseAfter(int failures) => failures <= 0 ? 0 : Math.Min(Math.Pow(2, failures - 1), longestPause);

    /// <summary>The first step comes after the first pause. It ends with the routine that awaits it.</summary>
    public static async Task every(this Component owner, double seconds, Action step)
    {
        while (true)
        {
            await owner.Seconds(seconds);
            step();
        }
    }
}
