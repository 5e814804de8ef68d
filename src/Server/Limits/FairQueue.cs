namespace Server;

/// <summary>
/// The steps that wait for the server's one thread. Whoever has taken least of its time goes first: between addresses, between the
/// accounts at one address, and between the connections of one account. So nobody waits for all that another has piled up, however many
/// connections or accounts they have, only for the step that is under way.
/// </summary>
public sealed class FairQueue
{
    const string ThisMachine = "";
    const string Newcomers = "newcomers";
    const string Known = "known";

    readonly Queue<Action> _own = [];
    readonly Group _all = new();

    public bool IsEmpty => _own.Count == 0 && !_all.HasWork;

    public void Add(Action own) => _own.Enqueue(own);

    public void Add(Visitor visitor, Action step)
    {
        visitor.Steps.Enqueue(step);
        LineUp(visitor);
    }

    /// <summary>
    /// A visitor is a newcomer until the first step is done. Those of one address share half of its time, however many come at once, so
    /// neither they nor those who are in wait for all of the others.
    /// </summary>
    /// <param name="caller">Its <see cref="Addresses.Caller"/>.</param>
    /// <param name="account">Whatever tells the accounts at one address apart; null for a visitor without one.</param>
    public Visitor Welcome(string? caller, string? account = null)
    {
        var address = _all.Member(caller ?? ThisMachine);
        return new() { Group = Home(address.Member(Newcomers, areNewcomers: true)), Home = Home(address.Member(Known)) };

        Group Home(Group group) => account is null ? group : group.Member(account, group.AreNewcomers);
    }

    /// <summary>The server's own steps have no visitor. Another is served again only after <see cref="Release"/>.</summary>
    public (Action Step, Visitor? Visitor) Take()
    {
        if (_own.TryDequeue(out var own))
            return (own, null);

        Waiter next = _all;
        while (next is Group group)
            next = group.Take();
        var visitor = (Visitor)next;
        return (visitor.Steps.Dequeue(), visitor);
    }

    /// <summary>The step is done.</summary>
    public void Count(Visitor visitor, TimeSpan used)
    {
        visitor.Used += used;
        for (var group = visitor.Group; group is not null; group = group.Group)
        {
            group.Used += used;
            Release(group);
        }

        if (visitor.Home is not { } home)
            return;

        (visitor.Group, visitor.Home) = (home, null);
        visitor.Used = default;
    }

    public void Release(Waiter waiter)
    {
        waiter.IsServed = false;
        LineUp(waiter);
    }

    static void LineUp(Waiter waiter)
    {
        while (waiter is { IsInLine: false, IsServed: false, HasWork: true, Group: { } group })
        {
            group.Add(waiter);
            waiter = group;
        }
    }

    public abstract class Waiter
    {
        /// <summary>Null for the one group that holds all.</summary>
        public Group? Group { get; set; }

        /// <summary>Of the thread's time.</summary>
        public TimeSpan Used { get; set; }

        public bool IsInLine { get; set; }

        public bool IsServed { get; set; }

        public abstract bool HasWork { get; }
    }

    /// <summary>One connection or request.</summary>
    public sealed class Visitor : Waiter
    {
        public Queue<Action> Steps { get; } = [];

        /// <summary>Where it belongs once its first step is done; null from then on.</summary>
        public Group? Home { get; set; }

        public override bool HasWork => Steps.Count > 0;
    }

    /// <summary>An address, its newcomers, an account and so on. It has its turn among others of its kind, and gives that to one of its own.</summary>
    public sealed class Group : Waiter
    {
        /// <summary>So many members are remembered at least.</summary>
        const int FewestMembers = 1000;

        readonly PriorityQueue<Waiter, (TimeSpan Used, long Number)> _line = new();
        readonly Dictionary<string, Group> _members = [];

        /// <summary>The time that the member had used who was served last. Whoever was idle counts from here on.</summary>
        TimeSpan _used;

        long _lastNumber;
        bool _isOldestNext;

        public override bool HasWork => _line.Count > 0;

        /// <summary>
        /// Among those who have used as much, it is by turns for the newest and the oldest: behind a flood nobody would come in, and behind
        /// all who come later somebody would wait without end.
        /// </summary>
        public bool AreNewcomers { get; private init; }

        public Group Member(string name, bool areNewcomers = false)
        {
            if (_members.Count > FewestMembers)
                ForgetIdle();
            _members.TryAdd(name, new() { Group = this, AreNewcomers = areNewcomers });
            return _members[name];
        }

        public void Add(Waiter member)
        {
            member.IsInLine = true;
            member.Used = member.Used > _used ? member.Used : _used;
            _lastNumber++;
            _line.Enqueue(member, (member.Used, AreNewcomers ? -_lastNumber : _lastNumber));
        }

        public Waiter Take()
        {
            var first = _isOldestNext ? RemoveOldest() : _line.Dequeue();
            _isOldestNext = AreNewcomers && !_isOldestNext;
            _used = first.Used;
            first.IsInLine = false;
            first.IsServed = true;
            return first;
        }

        Waiter RemoveOldest()
        {
            var oldest = _line.UnorderedItems.MaxBy(waiting => waiting.Priority.Number).Element;
            _line.Remove(oldest, out _, out _);
            return oldest;
        }

        void ForgetIdle()
        {
            foreach (var (name, member) in _members)
            {
                if (member is { IsInLine: false, IsServed: false } && member.Used <= _used)
                    _members.Remove(name);
            }
        }
    }
}
