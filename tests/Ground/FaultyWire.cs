using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Wire;

namespace Ground;

/// <summary>
/// The network between one machine and the server. A fault names an event (null: every event) and holds for the next
/// <c>times</c> of them, or until <see cref="Mend"/>.
/// </summary>
public sealed partial class FaultyWire
{
    const int Always = int.MaxValue;

    readonly ServerWorld _world;
    readonly Random _chance;
    readonly List<Func<Message, Fate, Fate>> _faults = [];
    readonly List<Link> _links = [];
    readonly HashSet<LineKind> _linesDown = [];
    readonly List<Message> _delivered = [];

    internal FaultyWire(ServerWorld world, int seed)
    {
        _world = world;
        _chance = new(seed);
    }

    public IReadOnlyList<Link> Links => _links;

    public IReadOnlyList<Link> MainLinks => _links.FindAll(link => link.Line == LineKind.Main);

    /// <summary>The events and acknowledgements of all links, in the order of their arrival.</summary>
    public IReadOnlyList<Message> Delivered => _delivered;

    /// <summary>Going offline cuts the open links; dialling and HTTP then fail at once.</summary>
    public bool IsOffline
    {
        get;
        set
        {
            field = value;
            if (value)
                Cut();
        }
    }

    /// <summary>Everything vanishes, pings and requests too, and neither end is told: only time limits find it out.</summary>
    public bool IsBlackHole { get; set; }

    /// <summary>The server at its other end has none of what this project has added to the wire.</summary>
    public bool LeadsToPlainServer { get; set; }

    /// <summary>How many messages never arrived, or not in their order.</summary>
    public int Losses { get; private set; }

    /// <summary>What the server got under this name.</summary>
    public IReadOnlyList<Payload> Received(string name) => Bodies(Way.ToServer, name);

    /// <summary>What the client got under this name.</summary>
    public IReadOnlyList<Payload> Sent(string name) => Bodies(Way.ToClient, name);

    public void Forget()
    {
        _delivered.Clear();
        _requests.Clear();
    }

    /// <summary>Gives the client an event that the server never sent, on the line's newest open link.</summary>
    public void Send(string name, string json = "{}", LineKind line = LineKind.Main) =>
        _links.Last(link => link.IsOpen && link.Line == line).Send(name, json);

    public bool IsOpen(LineKind line) => _links.Exists(link => link.IsOpen && link.Line == line);

    /// <summary>Cuts this line alone, and refuses it until <see cref="Mend"/>.</summary>
    public void TakeDown(LineKind line)
    {
        _linesDown.Add(line);
        Cut(line);
    }

    /// <summary>What follows the event waits behind it.</summary>
    public void Delay(string? name, double seconds, Way way = Way.Both, int times = Always) =>
        Add(name, way, isAck: false, times, (_, fate) => fate with { Seconds = seconds });

    /// <summary>What follows the event overtakes it.</summary>
    public void Reorder(string? name, double seconds, Way way = Way.Both, int times = Always) =>
        Add(name, way, isAck: false, times, (_, fate) => fate with { Seconds = seconds, IsOvertaken = true });

    public void Drop(string? name, Way way = Way.Both, int times = Always) =>
        Add(name, way, isAck: false, times, (_, fate) => fate with { Copies = 0 });

    /// <summary>Keeps back whatever the server says, until <see cref="Mend"/>. Each of it arrives when, and as often as, it is called.</summary>
    public IReadOnlyList<Action> Hold(Func<Message, bool> which)
    {
        List<Action> held = [];
        _faults.Add((message, fate) =>
            message is { Way: Way.ToClient, IsAck: false } && which(message) ? fate with { Copies = 0, Keeper = held } : fate);
        return held;
    }

    public void Double(string? name, Way way = Way.Both, int times = Always) =>
        Add(name, way, isAck: false, times, (_, fate) => fate with { Copies = fate.Copies * 2 });

    /// <summary>The link breaks with this event on it.</summary>
    public void CutAt(string? name, Way way = Way.Both, int times = 1) =>
        Add(name, way, isAck: false, times, (_, fate) => fate with { Cuts = true });

    public void SwallowAcks(string? name = null, int times = Always) =>
        Add(name, Way.ToClient, isAck: true, times, (_, fate) => fate with { Copies = 0 });

    public void DelayAcks(string? name, double seconds, int times = Always) =>
        Add(name, Way.ToClient, isAck: true, times, (_, fate) => fate with { Seconds = seconds, IsOvertaken = true });

    public void DoubleAcks(string? name = null, int times = Always) =>
        Add(name, Way.ToClient, isAck: true, times, (_, fate) => fate with { Copies = fate.Copies * 2 });

    /// <summary>Replaces the JSON text of a server event.</summary>
    public void Rewrite(string name, Func<string, string> rewrite, int times = Always) =>
        Add(name, Way.ToClient, isAck: false, times, (message, fate) => fate with { Json = rewrite(fate.Json ?? message.Body.Json) });

    /// <summary>Changes keys of a server event.</summary>
    public void Edit(string name, Action<JsonObject> edit, int times = Always) => Rewrite(name, json =>
    {
        var payload = JsonNode.Parse(json)!.AsObject();
        edit(payload);
        return payload.ToJsonString();
    }, times);

    /// <summary>Mishaps by chance, the same ones for the same seed.</summary>
    public void Shake(Turbulence turbulence) =>
        _faults.Add((message, fate) => turbulence.Affects(message) ? turbulence.Strike(fate, _chance) : fate);

    public void Cut() => _links.ForEach(link => link.Cut());

    public void Cut(LineKind line) => _links.FindAll(link => link.Line == line).ForEach(link => link.Cut());

    /// <summary>Ends every fault. What is delayed already still arrives at its time.</summary>
    public void Mend()
    {
        _faults.Clear();
        _linesDown.Clear();
        _answers.Clear();
        IsOffline = IsBlackHole = false;
    }

    public Task<WebSocket> Dial(Uri address, CancellationToken stop) =>
        Reach(stop, () => (WebSocket?)Open(address, client: null)?.ClientEnd ?? throw new WebSocketException("Unable to connect."));

    internal Link? Open(Uri address, Action<Frame>? client)
    {
        if (IsOffline || !_world.IsRunning || !_world.Server.Accepts(address))
            return null;
        var link = new Link(_world, this, address, client);
        if (_linesDown.Contains(link.Line))
            return null;

        _links.Add(link);
        _world.Serve(link);
        return link;
    }

    internal Fate FateOf(Message message)
    {
        var decided = _faults.Aggregate(new Fate(), (fate, fault) => fault(message, fate));
        if (decided is { Copies: 0 } or { IsOvertaken: true } or { Cuts: true })
            Losses++;
        return decided;
    }

    internal void Note(Message message) => _delivered.Add(message);

    void Add(string? name, Way way, bool isAck, int times, Func<Message, Fate, Fate> fault) => _faults.Add((message, fate) =>
    {
        bool isMeant = message.IsAck == isAck && way.HasFlag(message.Way) && (name ?? message.Name) == message.Name;
        return isMeant && times-- > 0 ? fault(message, fate) : fate;
    });

    Payload[] Bodies(Way way, string name) =>
        [.. _delivered.Where(message => !message.IsAck && message.Way == way && message.Name == name).Select(message => message.Body)];

    /// <summary>Does the step a turn of the queue later, as a network would, and completes on that same thread.</summary>
    Task<T> Reach<T>(CancellationToken stop, Func<T> step, double seconds = 0)
    {
        var result = new TaskCompletionSource<T>();
        var stopping = stop.Register(() => Inline.Complete(() => result.TrySetCanceled(stop)));
        _world.After(seconds, () =>
        {
            if (IsBlackHole || result.Task.IsCompleted)
                return;
            stopping.Dispose();
            try
            {
                var value = step();
                Inline.Complete(() => result.SetResult(value));
            }
            catch (Exception refusal) when (refusal is WebSocketException or HttpRequestException)
            {
                Inline.Complete(() => result.SetException(refusal));
            }
        });
        return result.Task;
    }
}
