namespace Server;

/// <summary>
/// What a crowd has taken, the garbage collector keeps until there is much to do again. Here it is made to give it back, a little at a time:
/// all at once would hold up those who still play.
/// </summary>
/// <param name="held">What the program takes, in bytes.</param>
/// <param name="collect">Collects all garbage beside everything else.</param>
public sealed class SpareMemory(TimeProvider time, Func<long> held, Action collect)
{
    /// <summary>In bytes. A server with few players takes less.</summary>
    const long Usual = 128 << 20;

    /// <summary>In bytes. Whatever the collector gives back, it is at least so much.</summary>
    const long Part = 4 << 20;

    /// <summary>The first collection only finds out what could be given back.</summary>
    const int MostInVain = 3;

    static readonly TimeSpan BetweenLooks = TimeSpan.FromSeconds(30);

    /// <summary>The longer the collector has had nothing to do, the more it gives back in one go.</summary>
    static readonly TimeSpan BetweenCollections = TimeSpan.FromMilliseconds(100);

    /// <summary>Never ends.</summary>
    public async Task WatchAsync()
    {
        while (true)
        {
            await Task.Delay(BetweenLooks, time);
            for (int inVain = 0; inVain < MostInVain && held() > Usual;)
            {
                long before = held();
                collect();
                await Task.Delay(BetweenCollections, time);
                inVain = before - held() < Part ? inVain + 1 : 0;
            }
        }
    }
}
