using Avalonia.Animation.Easings;

namespace Engine;

/// <summary>
/// Something that lives on the frame loop: created, started in its first active frame, updated in each, destroyed.
/// Its routines and waits end with it, and a fault ends only the step in which it happened.
/// </summary>
public abstract class Component
{
    readonly List<Action> _cleanups = [];
    bool _hasStarted;
    string? _lastFault;

    public bool IsAlive { get; private set; }

    /// <summary>An inactive component is neither started nor updated; its routines go on.</summary>
    public bool IsActive { get; set; } = true;

    internal bool LivesForRun { get; private set; }

    internal HashSet<Routine> Routines { get; } = [];

    internal GameLoop Loop { get; private set; } = null!;

    /// <summary>Starts a routine, which runs at once up to its first wait. Whatever it awaits, it never wakes once it has ended.</summary>
    public Routine Run(Func<Task> steps) => Routine.Start(this, steps);

    public Routine After(double seconds, Action step) => Run(async () =>
    {
        await Seconds(seconds);
        step();
    });

    public Wait Seconds(double seconds) => new(this, passed => passed >= seconds) { DueAfter = seconds };

    public Wait NextFrame() => Seconds(0);

    /// <summary>Over at once if the condition holds already, and after the given seconds even if it never does.</summary>
    public Wait Until(Func<bool> holds, double atMost = double.PositiveInfinity) =>
        new(this, passed => holds() || passed >= atMost) { IsCompleted = holds(), DueAfter = atMost };

    /// <summary>Calls <paramref name="look"/> now and in each frame until the routine is stopped, and lets the loop rest.</summary>
    public Wait EachFrame(Action look) => Until(() =>
    {
        look();
        return false;
    });

    /// <summary>Calls <paramref name="show"/> now and in each frame with how far the motion has come: first 0, last 1.</summary>
    public Wait Tween(double seconds, Action<double> show, Easing? easing = null)
    {
        show(0);
        return new(this, ShowsLast) { DueAfter = 0 };

        bool ShowsLast(double passed)
        {
            show(passed >= seconds ? 1 : easing?.Ease(passed / seconds) ?? passed / seconds);
            return passed >= seconds;
        }
    }

    /// <summary>For what must be undone when the component goes: a subscription, a view on the screen.</summary>
    public void WhenDestroyed(Action cleanup) => _cleanups.Add(cleanup);

    public void Destroy()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        foreach (var routine in Routines.ToList())
            routine.Stop();
        Log.Guard(Destroyed);
        _cleanups.ForEach(Log.Guard);
        _cleanups.Clear();
    }

    internal void Begin(GameLoop loop, bool livesForRun)
    {
        Loop = loop;
        LivesForRun = livesForRun;
        IsAlive = true;
        Log.Guard(Created);
    }

    internal void Step(float seconds)
    {
        if (!IsAlive || !IsActive)
            return;
        if (!_hasStarted)
        {
            _hasStarted = true;
            Log.Guard(Started);
        }

        try
        {
            if (IsAlive)
                Update(seconds);
        }
        catch (Exception fault)
        {
            // The same fault in sixty frames a second would bury the log.
            if (_lastFault != fault.Message)
                Log.Fault(fault);
            _lastFault = fault.Message;
        }
    }

    internal void Pause() => Log.Guard(Paused);

    internal void Resume() => Log.Guard(Resumed);

    /// <summary>For a motion that is made in <see cref="Update"/>: the loop doesn't rest after this frame.</summary>
    protected void KeepMoving() => Loop.Rest.EndWithin(0);

    protected virtual void Created() { }

    /// <summary>Before the first update, when all components of the scene have been created.</summary>
    protected virtual void Started() { }

    /// <summary>While nothing moves, it comes only four times a second: see <see cref="Rest"/>.</summary>
    protected virtual void Update(float seconds) { }

    /// <summary>The computer has slept. <see cref="GameLoop.Now"/> is still the last moment before.</summary>
    protected virtual void Paused() { }

    /// <summary>Right after <see cref="Paused"/>, with the present moment, before anything that arrived meanwhile.</summary>
    protected virtual void Resumed() { }

    protected virtual void Destroyed() { }
}
