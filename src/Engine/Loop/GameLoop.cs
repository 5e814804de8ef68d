namespace Engine;

/// <summary>
/// One frame, in this order: what arrived from outside, every component's update, every wait that is over, a change of scene.
/// The window calls <see cref="Step"/> before it draws; a test calls it after it has moved the clock.
/// </summary>
public sealed class GameLoop : IDisposable
{
    const float UsualFrameSeconds = 1f / 60;

    /// <summary>A longer gap between two frames means that the computer has slept.</summary>
    static readonly TimeSpan LongestFrame = TimeSpan.FromSeconds(5);

    static readonly TimeSpan Attention = TimeSpan.FromSeconds(20);

    readonly List<Component> _components = [];
    readonly List<Wait> _waits = [];
    DateTimeOffset _now;
    DateTimeOffset? _lastInput;
    TimeSpan _setBack;
    long _lastFrame;
    int _waitsOfLastFrame;
    bool _isInFrame;
    Action? _nextScene;

    public GameLoop(GameThread thread, TimeProvider time)
    {
        Thread = thread;
        Time = time;
        _now = time.GetUtcNow();
        _lastFrame = time.GetTimestamp();
        thread.Posted += Rest.Break;
        Current = this;
    }

    public static GameLoop Current { get; private set; } = null!;

    /// <summary>
    /// The moment of this frame, or of a key that is pressed during a rest.
    /// It never goes back: a clock that is set back would prolong every countdown.
    /// </summary>
    public static DateTimeOffset Now => Current._now + Current.RestSoFar;

    /// <summary>Nobody has touched mouse or keys for a while. Motions that only call for a tap stand still until somebody does.</summary>
    public static bool IsUnattended => Now - Current._lastInput > Attention;

    public GameThread Thread { get; }

    public TimeProvider Time { get; }

    public Rest Rest { get; } = new();

    /// <summary>Tests keep even background work on their own thread, so that every run is the same.</summary>
    public bool KeepsWorkOnItsThread { get; init; }

    public IEnumerable<Component> Components => _components.Where(component => component.IsAlive);

    TimeSpan RestSoFar => Rest.WasTaken && !_isInFrame ? Time.GetElapsedTime(_lastFrame) : TimeSpan.Zero;

    /// <summary>Brings a component to life until the scene changes.</summary>
    public static T Add<T>(T component) where T : Component => Current.Begin(component, livesForRun: false);

    /// <summary>Brings a component to life that survives every change of scene.</summary>
    public static T AddForRun<T>(T component) where T : Component => Current.Begin(component, livesForRun: true);

    /// <summary>At the end of the frame the scene's components are destroyed and the next scene is built. The last request holds.</summary>
    public void ChangeScene(Action build)
    {
        _nextScene = build;
        Rest.Break();
    }

    /// <summary>Work that would hold up a frame, or that must go on when the routine that asked for it has ended.</summary>
    public Task<T> Background<T>(Func<Task<T>> work)
    {
        if (!KeepsWorkOnItsThread)
            return Task.Run(work);
        using var scope = new ContextScope(Thread);
        return work();
    }

    public void NoteInput()
    {
        _lastInput = Now;
        Rest.Break();
    }

    public void Step()
    {
        using var scope = new ContextScope(Thread);
        _isInFrame = true;
        Rest.BeginFrame();
        float seconds = MoveClock();
        Thread.Drain(Time);
        UpdateComponents(seconds);
        EndWaits(seconds);
        if (_nextScene is { } build)
        {
            _nextScene = null;
            DestroyAll(component => !component.LivesForRun);
            Log.Guard(build);
        }

        _components.RemoveAll(component => !component.IsAlive);
        _waitsOfLastFrame = _waits.Count;
        _isInFrame = false;
    }

    public void Dispose()
    {
        Thread.Posted -= Rest.Break;
        DestroyAll(_ => true);
        _components.Clear();
        _waits.Clear();
    }

    internal void Watch(Wait wait)
    {
        _waits.Add(wait);
        if (_isInFrame)
            Rest.EndWithin(wait.DueAfter);
        else
            Rest.Break();
    }

    T Begin<T>(T component, bool livesForRun) where T : Component
    {
        _components.Add(component);
        Rest.Break();
        component.Begin(this, livesForRun);
        return component;
    }

    float MoveClock()
    {
        var calendar = Time.GetUtcNow();
        long frame = Time.GetTimestamp();
        var gap = Time.GetElapsedTime(_lastFrame, frame);
        _lastFrame = frame;
        if (calendar + _setBack < _now)
            _setBack = _now + gap - calendar;
        var now = calendar + _setBack;

        // The steady clock stands still during sleep on some systems; the calendar's does not.
        bool hasSlept = gap > LongestFrame || now - _now > LongestFrame;
        if (hasSlept)
            Tell(component => component.Pause());
        _now = now;
        if (hasSlept)
            Tell(component => component.Resume());
        return hasSlept ? 0 : (float)gap.TotalSeconds;
    }

    void Tell(Action<Component> news)
    {
        foreach (var component in Components.ToList())
            news(component);
    }

    void UpdateComponents(float seconds)
    {
        for (int i = 0; i < _components.Count; i++)
            _components[i].Step(seconds);
    }

    /// <summary>A wait that begins in this pass is first looked at in the next, so a loop of waits can't hold the frame.</summary>
    void EndWaits(float seconds)
    {
        for (int i = 0, count = _waits.Count; i < count; i++)
        {
            bool beganAfterRest = Rest.WasTaken && i >= _waitsOfLastFrame;
            _waits[i].Step(beganAfterRest ? Math.Min(seconds, UsualFrameSeconds) : seconds);
        }

        _waits.RemoveAll(wait => wait.HasEnded);
    }

    void DestroyAll(Func<Component, bool> which)
    {
        foreach (var component in Components.Where(which).Reverse().ToList())
            component.Destroy();
    }
}
