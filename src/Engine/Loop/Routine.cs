namespace Engine;

/// <summary>
/// Steps with waits between them. The routine is the context of all that it awaits, a wait or an answer from outside alike,
/// and so it can refuse to wake once it was stopped or its component is gone.
/// </summary>
public sealed class Routine : SynchronizationContext
{
    readonly Component _owner;
    bool _hasEnded;

    Routine(Component owner) => _owner = owner;

    public bool IsRunning => !_hasEnded && _owner.IsAlive;

    public void Stop() => _hasEnded = true;

    public override void Post(SendOrPostCallback call, object? state) => _owner.Loop.Thread.Post(() => Wake(() => call(state)));

    internal static Routine Start(Component owner, Func<Task> steps)
    {
        var routine = new Routine(owner);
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

        _hasEnded = true;
    }
}
