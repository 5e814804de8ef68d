namespace Server;

/// <summary>
/// Those who do something that is over in a moment, but takes room until then. When there are too many, whoever has taken longest is cut
/// off: that is never somebody who does only that.
/// </summary>
sealed class Passage<T>(int most, Action<T> cutOff)
{
    readonly LinkedList<T> _present = [];

    public void Begin(T newcomer)
    {
        bool isFull;
        T slowest;
        lock (_present)
        {
            _present.Remove(newcomer);
            _present.AddLast(newcomer);
            slowest = _present.First!.Value;
            isFull = _present.Count > most;
            if (isFull)
                _present.RemoveFirst();
        }

        if (isFull)
            cutOff(slowest);
    }

    public void End(T leaver)
    {
        lock (_present)
            _present.Remove(leaver);
    }
}
