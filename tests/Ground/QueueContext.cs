namespace Ground;

/// <summary>Brings the server's awaits back to the test's queue.</summary>
public sealed class QueueContext(Action<Action> post) : SynchronizationContext
{
    public void Post(Action action) => post(() => Inline.Under(this, action));

    public override void Post(SendOrPostCallback call, object? state) => Post(() => call(state));
}
