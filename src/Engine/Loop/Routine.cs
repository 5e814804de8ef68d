namespace Engine;

/// <summary>
/// Steps with waits between them. The routine is the context of all that it awaits, a wait or an answer from outside alike,
/// and so it can refuse to wake once it was stopped or its component is gone.
/// A <c>finally</c> or <c>using</c> round a wait would never run then: the build refuses them, and <see cref="AtEnd"/> does their work.
/// </summary>
public sealed class Routine : SynchronizationContext
{
    /// <summary>None once it has ended: whoever still remembers the routine must not keep a whole scene in memory by that.</summary>
    Component? _owner;
    List<Cleanup>? _cleanups;

    public bool IsRunning => _owner is { IsAlive: true };

    /// <summary>Runs the step when the calling routine ends, however it ends: done, failed, stopped, or with its component.</summary>
    public static Cleanup AtEnd(Action step)
    {
        var routine = Current as Routine ?? throw new InvalidOperationException("Only a routine has an end: call this inside Run.");
        var cleanup = new Cleanup(step);
        routine._cleanups ??= [];
        routine._cleanups.RemoveAll(earlier => earlier.HasRun);
        routine._cleanups.Add(cleanup);
        if (!routine.IsRunning)
            routine.Stop();
        return cleanup;
    }

    /// <summary>The cleanups run at once, the latest first.</summary>
    public void Stop()
    {
        _owner?.Routines.Remove(this);
        _owner = null;
        if (_cleanups is not { } cleanups)
            return;

        _cleanups = null;
        foreach (var cleanup in Enumerable.Reverse(cleanups))
            cleanup.RunNow();
    }

    public override void Post(SendOrPostCallback call, object? state) => _owner?.Loop.Thread.Post(() => Wake(() => call(state)));

    internal static Routine Start(Component owner, Func<Task> steps)
    {
        var routine = new Routine();
        if (!owner.IsAlive)
            return routine;

        routine._owner = owner;
        owner.Routines.Add(routine);
        routine.Wake(() => _ = routine.FollowAsync(steps));
        return routine;
    }

    internal void Wake(Action next)
    {
        if (!IsRunning)
            return;

        using var scope = new ContextScope(this);
        next();
    }

    async Task FollowAsync(Func<Task> steps)
    {
        try
        {
            await steps();
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
        }

        Stop();
    }
}

/// <summary>A step that runs exactly once: at the end of its routine, or earlier if it is told to.</summary>
public sealed class Cleanup(Action step)
{
    internal bool HasRun { get; private set; }

    public void RunNow()
    {
        if (HasRun)
            return;

        HasRun = true;
        Log.Guard(step);
    }
}
