using Wire;

namespace Engine;

/// <summary>
/// Keeps a flood from the window. Of each event so many a second pass, more than any sound server sends. Of those beyond only the
/// latest follows, when the second is over: so what is shown in the end is true.
/// </summary>
/// <param name="post">Brings a late step to the game's thread, as long as the line is open.</param>
sealed class Valve(TimeProvider time, Handlers handlers, Action<Action> post, Action<string, Payload> pass)
{
    const int MostASecond = 100;

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, Flow> _flows = [];

    public void Take(string name, Payload argument)
    {
        if (!handlers.Hears(name))
            return;

        var flow = _flows.GetValueOrDefault(name);
        if (flow is null || (flow.Latest is null && time.GetElapsedTime(flow.Start) >= Second))
            _flows[name] = flow = new(time.GetTimestamp());
        if (++flow.Passed <= MostASecond)
        {
            pass(name, argument);
            return;
        }

        if (flow.Latest is null)
            _ = PassLatestAsync(name, flow);
        flow.Latest = argument;
    }

    async Task PassLatestAsync(string name, Flow flow)
    {
        await Task.Delay(Second, time);
        post(() =>
        {
            _flows.Remove(name);
            Take(name, flow.Latest!.Value);
        });
    }

    sealed class Flow(long start)
    {
        public long Start => start;

        public int Passed { get; set; }

        public Payload? Latest { get; set; }
    }
}
