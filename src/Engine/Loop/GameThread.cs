using System.Collections.Concurrent;

namespace Engine;

/// <summary>The one queue that brings everything from outside to the game's thread, in the order of its arrival.</summary>
public sealed class GameThread : SynchronizationContext
{
    readonly ConcurrentQueue<Action> _work = new();

    internal event Action? Posted;

    public void Post(Action action)
    {
        _work.Enqueue(action);
        Posted?.Invoke();
    }

    public override void Post(SendOrPostCallback call, object? state) => Post(() => call(state));

    /// <summary>Runs what has arrived so far. What arrives meanwhile waits for the next frame, so a flood can't hold the window.</summary>
    public void Drain()
    {
        using var scope = new ContextScope(this);
        for (int left = _work.Count; left > 0 && _work.TryDequeue(out var action); left--)
            Log.Guard(action);
    }

    /// <summary>Runs until nothing is left. With both ends of the wire on this queue, the wire is quiet then.</summary>
    public void Settle()
    {
        while (!_work.IsEmpty)
            Drain();
    }
}

/// <summary>While it is open, whatever is awaited comes back through the given context.</summary>
public readonly struct ContextScope : IDisposable
{
    readonly SynchronizationContext? _before = SynchronizationContext.Current;

    public ContextScope(SynchronizationContext context) => SynchronizationContext.SetSynchronizationContext(context);

    public void Dispose() => SynchronizationContext.SetSynchronizationContext(_before);
}
