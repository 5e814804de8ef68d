namespace Server;

/// <summary>Does the server's work, one step at a time.</summary>
interface ILoop
{
    /// <summary>For the server's own steps, such as timers. They go before what visitors ask.</summary>
    void Post(Action step);

    /// <summary>The way in for one connection or request, whose steps are taken in their order.</summary>
    /// <param name="caller">Its <see cref="Addresses.Caller"/>.</param>
    /// <param name="account">Whatever tells the accounts of one caller apart; null where there is none.</param>
    Action<Action> WayInFor(string? caller, string? account = null);

    /// <summary>Called by a step whose visitor has to wait for something. What that visitor sends meanwhile waits until the result is called.</summary>
    Action Hold();

    /// <param name="work">Is done beside the loop, and must not touch the server.</param>
    /// <param name="goOn">The step that follows it.</param>
    void Beside(Action work, Action goOn);
}

/// <summary>Everything in the order in which it comes, and nothing beside it: for tests, which own the thread.</summary>
sealed class PlainLoop(Action<Action> post) : ILoop
{
    public void Post(Action step) => post(step);

    public Action<Action> WayInFor(string? caller, string? account) => post;

    public Action Hold() => () => { };

    public void Beside(Action work, Action goOn)
    {
        work();
        goOn();
    }
}
