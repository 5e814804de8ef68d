namespace Engine;

/// <summary>
/// Keeps a flood from the window. Of each kind of news so many a second pass, more than any sound server sends. Of those beyond only the
/// latest follows, when the second is over: so what is shown in the end is true.
/// </summary>
/// <param name="pass">Brings what hears the news to the game's thread, with its length in bytes. Called on any thread.</param>
sealed class Valve(TimeProvider time, Action<Action, int> pass)
{
    const int MostASecond = 100;

    /// <summary>A longer one counts as several.</summary>
    const int BytesOfUsualNews = 16 * 1024;

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);

    readonly Lock _lock = new();
    readonly Dictionary<string, int> _passed = [];
    readonly OrderedDictionary<string, News> _late = [];
    long _start = time.GetTimestamp();

    public void Take(string kind, int bytes, Action hear)
    {
        lock (_lock)
            Take(kind, new(bytes, hear));
    }

    void Take(string kind, News news)
    {
        if (_late.Count == 0 && time.GetElapsedTime(_start) >= Second)
            BeginSecond();

        int passed = _passed.GetValueOrDefault(kind);
        if (passed < MostASecond)
        {
            _passed[kind] = passed + 1 + news.Bytes / BytesOfUsualNews;
            pass(news.Hear, news.Bytes);
            return;
        }

        if (_late.Count == 0)
            _ = PassLateAsync();
        _late.Remove(kind);
        _late.Add(kind, news);
    }

    async Task PassLateAsync()
    {
        await Task.Delay(Second, time);
        lock (_lock)
        {
            var late = _late.ToArray();
            _late.Clear();
            BeginSecond();
            foreach (var (kind, news) in late)
                Take(kind, news);
        }
    }

    void BeginSecond()
    {
        _start = time.GetTimestamp();
        _passed.Clear();
    }

    readonly record struct News(int Bytes, Action Hear);
}
