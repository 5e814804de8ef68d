namespace Server;

/// <summary>
/// Those who do something that is over in a moment, but takes room until then. When there are too many, one is cut off: of the address
/// with most of them, whoever has taken longest. That is never somebody who does only that.
/// </summary>
public sealed class CrowdLimit<T>(int most, Action<T> cutOff) where T : notnull
{
    const string ThisMachine = "";

    readonly Dictionary<T, LinkedListNode<Stay>> _present = [];
    readonly Dictionary<string, LinkedList<Stay>> _ofAddress = [];
    long _lastNumber;

    /// <summary>Whoever is here already begins anew.</summary>
    /// <param name="caller">An <see cref="Addresses.Caller"/>.</param>
    public void Begin(T newcomer, string? caller)
    {
        caller ??= ThisMachine;
        T? slowest = default;
        bool isFull;
        lock (_present)
        {
            Remove(newcomer);
            _ofAddress.TryAdd(caller, []);
            _present[newcomer] = _ofAddress[caller].AddLast(new Stay(newcomer, caller, ++_lastNumber));
            isFull = _present.Count > most;
            if (isFull)
            {
                slowest = _ofAddress.Values.MaxBy(stays => (stays.Count, -stays.First!.Value.Number))!.First!.Value.Who;
                Remove(slowest);
            }
        }

        if (isFull)
            cutOff(slowest!);
    }

    public void End(T leaver)
    {
        lock (_present)
            Remove(leaver);
    }

    void Remove(T leaver)
    {
        if (!_present.Remove(leaver, out var stay))
            return;

        var others = stay.List!;
        others.Remove(stay);
        if (others.Count == 0)
            _ofAddress.Remove(stay.Value.Caller);
    }

    sealed record Stay(T Who, string Caller, long Number);
}
