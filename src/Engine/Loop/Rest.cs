namespace Engine;

/// <summary>
/// The pause between two frames while nothing moves: sixty empty frames a second are most of what an idle game costs.
/// Waits, input and all that arrives end it by themselves. Only what moves in an <c>Update</c> has to ask for its next frame.
/// </summary>
public sealed class Rest
{
    /// <summary>What is only looked at in each frame, a countdown or a condition, is noticed this much later at worst.</summary>
    public const double LongestSeconds = .25;

    /// <summary>Components derive their state from each other's, so news takes a few frames to reach the screen.</summary>
    const int FramesAfterNews = 2;

    /// <summary>A shorter pause is no longer than the one between any two frames.</summary>
    const double ShortestSeconds = .02;

    const double SecondsUnseen = .1;

    readonly Lock _lock = new();
    double _seconds;
    int _busyFrames;
    bool _isOn;

    /// <summary>The next frame is due at once. Raised on any thread.</summary>
    public event Action? Broken;

    /// <summary>True from the beginning of a rest to the end of the frame that follows it.</summary>
    public bool WasTaken { get; private set; }

    /// <summary>Nothing has happened in it: there is time for what would hold up an answer to the player.</summary>
    public bool WasUnbroken => WasTaken && _busyFrames == 0;

    /// <summary>Within a frame: the next one is needed after so many seconds.</summary>
    public void EndWithin(double seconds) => _seconds = Math.Min(_seconds, seconds);

    /// <summary>From any thread: something has happened.</summary>
    public void Break()
    {
        lock (_lock)
        {
            _busyFrames = FramesAfterNews;
            if (!_isOn)
                return;
            _isOn = false;
        }

        Broken?.Invoke();
    }

    /// <summary>After a frame: how long until the next one, unless the rest is broken. Zero if there is no time for one.</summary>
    /// <param name="isSeen">Motions that nobody sees need few frames.</param>
    public TimeSpan Take(bool isSeen = true)
    {
        lock (_lock)
        {
            double seconds = isSeen ? _seconds : Math.Max(_seconds, SecondsUnseen);
            _isOn = _busyFrames == 0 && seconds >= ShortestSeconds;
            _busyFrames = Math.Max(0, _busyFrames - 1);
            WasTaken = _isOn;
            return TimeSpan.FromSeconds(_isOn ? seconds : 0);
        }
    }

    internal void BeginFrame()
    {
        lock (_lock)
            _isOn = false;
        _seconds = LongestSeconds;
    }
}
