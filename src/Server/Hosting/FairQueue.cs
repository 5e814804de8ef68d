namespace Server;

/// <summary>
/// The steps that wait for the server's one thread. Between visitors, whoever has taken least of its time goes first: nobody waits for
/// all that another has piled up, only for the step that is under way.
/// </summary>
sealed class FairQueue
{
    /// <summary>What a newcomer counts for, before it is known. So a thousand at once from one address stand behind everybody else.</summary>
    static readonly TimeSpan TimeOfArrival = TimeSpan.FromMilliseconds(.25);

    /// <summary>So many addresses are remembered at least.</summary>
    const int FewestAddresses = 1000;

    readonly Queue<Action> _own = [];
    readonly PriorityQueue<Visitor, (TimeSpan Used, long Number)> _visitors = new();
    readonly Dictionary<string, TimeSpan> _arrivals = [];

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

    /// <param name="caller">Those of one address take turns in arriving.</param>
    public Visitor Welcome(string caller)
    {
        if (_arrivals.Count > FewestAddresses)
            ForgetEarlierArrivals();
        var last = _arrivals.GetValueOrDefault(caller);
        return new() { Used = _arrivals[caller] = (last > _used ? last : _used) + TimeOfArrival };
    }

    /// <summary>The server's own steps have no visitor. Another is served only after <see cref="Release"/>.</summary>
    public (Action Step, Visitor? Visitor) Take()
    {
        if (_own.TryDequeue(out var own))
            return (own, null);

        var visitor = _visitors.Dequeue();
        visitor.IsInLine = false;
        visitor.IsServed = true;
        _used = visitor.Used;
        return (visitor.Steps.Dequeue(), visitor);
    }

    public void Release(Visitor visitor, TimeSpan used)
    {
        visitor.Used += used;
        visitor.IsServed = false;
        LineUp(visitor);
    }

    void LineUp(Visitor visitor)
    {
        if (visitor.IsInLine || visitor.IsServed || visitor.Steps.Count == 0)
            return;

        visitor.IsInLine = true;
        visitor.Used = visitor.Used > _used ? visitor.Used : _used;
        _visitors.Enqueue(visitor, (visitor.Used, ++_lastNumber));
    }

    void ForgetEarlierArrivals()
    {
        foreach (var (caller, last) in _arrivals)
        {
            if (last <= _used)
                _arrivals.Remove(caller);
        }
    }

    /// <summary>One connection or request.</summary>
    public sealed class Visitor
    {
        public Queue<Action> Steps { get; } = [];

        /// <summary>Of the thread's time.</summary>
        public TimeSpan Used { get; set; }

        public bool IsInLine { get; set; }

        public bool IsServed { get; set; }
    }
}
