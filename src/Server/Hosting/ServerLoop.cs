using System.Collections.Concurrent;

namespace Server;

/// <summary>The one thread on which a hosted server does all its work.</summary>
sealed class ServerLoop
{
    readonly BlockingCollection<Action> _work = [];

    public ServerLoop() => new Thread(Run) { Name = "Server", IsBackground = true }.Start();

    public void Post(Action action)
    {
        try
        {
            _work.Add(action);
        }
        catch (InvalidOperationException)
        {
            // A late timer of a server that has ended.
        }
    }

    public Task<T> RunAsync<T>(Func<T> work)
    {
        var result = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() =>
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
        _work.CompleteAdding();
        last();
        return true;
    });

    void Run()
    {
        foreach (var action in _work.GetConsumingEnumerable())
            action();
    }
}
