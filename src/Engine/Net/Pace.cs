namespace Engine;

/// <summary>
/// What a line brings faster than the game hears it waits on the line, and not in this machine's memory: while much is unheard,
/// nothing more is read.
/// </summary>
sealed class Pace(GameThread thread)
{
    const int MostUnheard = 200;

    /// <summary>A longer one counts as several.</summary>
    const int BytesOfUsualNews = 4 * 1024;

    int _unheard;

    /// <summary>Something was posted to the game's thread.</summary>
    public void Count(int bytes) => Interlocked.Add(ref _unheard, 1 + bytes / BytesOfUsualNews);

    /// <summary>Before each reading.</summary>
    public async ValueTask KeepAsync()
    {
        if (Volatile.Read(ref _unheard) < MostUnheard)
            return;

        Interlocked.Exchange(ref _unheard, 0);
        var allIsHeard = new TaskCompletionSource();
        thread.Post(allIsHeard.SetResult);
        await allIsHeard.Task;
        await Task.Yield(); // away from the game's thread again
    }
}
