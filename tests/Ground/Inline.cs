namespace Ground;

static class Inline
{
    /// <summary>
    /// Completes a task so that nothing moves to the thread pool: under any synchronisation context the runtime would send
    /// there whatever awaits without one, as the inside of <see cref="HttpClient"/> does.
    /// </summary>
    public static void Complete(Action complete) => Under(null, complete);

    public static void Under(SynchronizationContext? context, Action action)
    {
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(context);
        try
        {
            action();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }
}
