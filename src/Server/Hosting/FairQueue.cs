namespace Server;

/// <summary>
/// The steps that wait for the server's one thread. Between visitors, whoever has taken least of its time goes first: nobody waits for
/// all that another has piled up, only for the step that is under way.
/// </summary>
sealed class FairQueue
{
    /// <summary>So many addresses are remembered at least.</summary>
    const int FewestDoors = 1000;

    readonly Queue<Action> _own = [];
    readonly PriorityQueue<Visitor, (TimeSpan Used, long Number)> _visitors = new();
    readonly Dictionary<string, Visitor> _doors = [];

    /// <summary>The time that the visitor had used who was served last. Whoever was idle counts from here on.</summary>
    TimeSpan _used;

    long _lastNumber;

    public bool IsEmpty => _own.Count == 0 && _visitors.Count == 0;

    public void Add(Action own) => _own.Enqueue(own);

    public void Add(Visitor visitor, Action step)
    {
        visitor.Steps.Enqueue(step);
        LineUp(visitor);
    }

    /// <param name="caller">An address. Its visitors share one door, so a thousand who come at once count as one until they are in.</param>
    public Visitor Welcome(string caller)
    {
        if (_doors.Count > FewestDoors)
            ForgetIdleDoors();
        _doors.TryAdd(caller, new());
        return new() { Door = _doors[caller] };
    }

    /// <summary>The server's own steps have no visitor. Another is served again only after <see cref="Release"/>.</summary>
    public (Action Step, Visitor? Visitor) Take()
    {
        if (_own.TryDequeue(out var own))
            return (own, null);

        var first = _visitors.Dequeue();
        _used = first.Used;
        Serve(first);
        if (!first.Newcomers.TryDequeue(out var newcomer))
            return (first.Steps.Dequeue(), first);

        Serve(newcomer);
        return (newcomer.Steps.Dequeue(), newcomer);
    }

    /// <summary>The step is done. A newcomer's first is counted for the door.</summary>
    public void Count(Visitor visitor, TimeSpan used)
    {
        (visitor.Door ?? visitor).Used += used;
        if (visitor.Door is not { } door)
            return;

        visitor.Door = null;
        Release(door);
    }

    public void Release(Visitor visitor)
    {
        visitor.IsServed = false;
        LineUp(visitor);
    }

    static void Serve(Visitor visitor)
    {
        visitor.IsInLine = false;
        visitor.IsServed = true;
    }

    void LineUp(Visitor visitor)
    {
        if (visitor.IsInLine || visitor.IsServed || visitor.Steps.Count + visitor.Newcomers.Count == 0)
            return;

        visitor.IsInLine = true;
        if (visitor.Door is { } door)
        {
            door.Newcomers.Enqueue(visitor);
            LineUp(door);
            return;
        }

        visitor.Used = visitor.Used > _used ? visitor.Used : _used;
        _visitors.Enqueue(visitor, (visitor.Used, ++_lastNumber));
    }

    void ForgetIdleDoors()
    {
        foreach (var (caller, door) in _doors)
        {
            if (door is { IsInLine: false, IsServed: false } && door.Used <= _used)
                _doors.Remove(caller);
        }
    }

    /// <summary>One connection or request; or the door of an address, behind which these wait for their first step.</summary>
    public sealed class Visitor
    {
        public Queue<Action> Steps { get; } = [];

        public Queue<Visitor> Newcomers { get; } = [];

        /// <summary>Null once the visitor is in.</summary>
        public Visitor? Door { get; set; }

        /// <summary>Of the thread's time.</summary>
        public TimeSpan Used { get; set; }

        public bool IsInLine { get; set; }

        public bool IsServed { get; set; }
    }
}
