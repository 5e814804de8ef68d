using System.Collections.Concurrent;

namespace Engine;

/// <summary>The one queue that brings everything from outside to the game's thread, in the order of its arrival.</summary>
public sealed class GameThread : SynchronizationContext
{
    /// <summary>More than a frame has time for. A single step may take longer.</summary>
    static readonly TimeSpan LongestTurn = TimeSpan.FromMilliseconds(20);

    readonly ConcurrentQueue<Action> _work = new();

    internal event Action? Posted;

    public void Post(Action action)
    {
        _work.Enqueue(action);
        Posted?.Invoke();
    }

    public override void Post(SendOrPostCallback call, object? state) => Post(() => call(state));

    /// <summary>
    /// Runs what has arrived so far. What arrives meanwhile, and what would take too long, waits for the next frame: so a flood can't
    /// hold the window.
    /// </summary>
    public void Drain(TimeProvider time)
    {
        using var scope = new ContextScope(this);
        long start = time.GetTimestamp();
        for (int left = _work.Count; left > 0 && time.GetElapsedTime(start) < LongestTurn && _work.TryDequeue(out var action); left--)
            Log.Guard(action);
        if (!_work.IsEmpty)
            Posted?.Invoke();
    }

    /// <summary>Runs until nothing is left. With both ends of the wire on this queue, the wire is quiet then.</summary>
    public void Settle()
    {
        while (!_work.IsEmpty)
            Drain(TimeProvider.System);
    }
}

/// <summary>While it is open, whatever is awaited comes back through the given context.</summary>
public readonly struct ContextScope : IDisposable
{
    readonly SynchronizationContext? _before = SynchronizationContext.Current;

    public ContextScope(SynchronizationContext context) => SynchronizationContext.SetSynchronizationContext(context);

    public void Dispose() => SynchronizationContext.SetSynchronizationContext(_before);
}
