/*
 * Runs queued steps one after another on a single background thread, so steps never overlap. Post
 * and the ways in from WayInFor add steps under the queue's lock; Run takes them out, runs them
 * outside that lock and charges the time to the visitor, if there is one. Longer work goes to the
 * thread pool through BesideAsync or Beside, and RunAsync hands a step's result back as a task.
 */
using System.Diagnostics;

namespace Server;

/// <summary>The one thread on which a hosted server does all its work.</summary>
sealed class ServerLoop : ILoop
{
    /// <summary>The processor is needed for the games.</summary>
    const int MostBeside = 2;

    /// <summary>Also the lock that guards it, and the sign that something has come.</summary>
    readonly FairQueue _queue = new();

    readonly TaskFactory _beside = new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, MostBeside).ConcurrentScheduler);

    FairQueue.Visitor? _served;
    bool _isHeld;
    bool _isEnding;

    public ServerLoop() => new Thread(Run) { Name = "Server", IsBackground = true }.Start();

    public void Post(Action step) => Change(() => _queue.Add(step));

    public Action<Action> WayInFor(string? caller, string? account = null)
    {
        FairQueue.Visitor visitor;
        lock (_queue)
            visitor = _queue.Welcome(caller, account);
        return step => Change(() => _queue.Add(visitor, step));
    }

    /// <summary>
    /// Call it within a step, as it reads whom the loop is serving at that moment. The visitor is
    /// then released when the result is called, not when the step ends.
    /// </summary>
    public Action Hold()
    {
        if (_served is not { } visitor)
            return () => { };

        _isHeld = true;
        return () => Change(() => _queue.Release(visitor));
    }

    public Task<T> BesideAsync<T>(Func<T> work) => _beside.StartNew(work);

    public void Beside(Action work, Action goOn) => _beside.StartNew(() =>
    {
        work();
        Post(goOn);
    });

    public Task<T> RunAsync<T>(Func<T> work) => RunAsync(work, Post);

    public Task<T> RunAsync<T>(Func<T> work, Action<Action> post)
    {
        // Without this option, code awaiting the task could go on inside SetResult, on the loop's
        // thread, and delay the next steps.
        var result = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        post(() =>
        {
            try
            {
                result.SetResult(work());
            }
            catch (Exception fault)
            {
                result.SetException(fault);
            }
        });
        return result.Task;
    }

    public Task EndAsync(Action last) => RunAsync(() =>
    {
        // Set in a step, so the loop's thread isn't waiting and needs no pulse. Steps still queued
        // run before Next returns null.
        _isEnding = true;
        last();
        return true;
    });

    void Run()
    {
        while (Next() is var (step, visitor))
        {
            _served = visitor;
            _isHeld = false;
            long start = Stopwatch.GetTimestamp();
            step();
            if (visitor is not null)
                Change(() => Finish(visitor, Stopwatch.GetElapsedTime(start)));
        }
    }

    void Finish(FairQueue.Visitor visitor, TimeSpan used)
    {
        _queue.Count(visitor, used);
        if (!_isHeld)
            _queue.Release(visitor);
    }

    /// <summary>Null after the last.</summary>
    (Action Step, FairQueue.Visitor? Visitor)? Next()
    {
        lock (_queue)
        {
            while (_queue.IsEmpty && !_isEnding)
                Monitor.Wait(_queue);
            return _queue.IsEmpty ? null : _queue.Take();
        }
    }

    void Change(Action change)
    {
        lock (_queue)
        {
            change();
            Monitor.Pulse(_queue);
        }
    }
}
