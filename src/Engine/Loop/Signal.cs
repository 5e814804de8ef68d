namespace Engine;

/// <summary>News that components listen to for as long as they live. A listener that fails costs the others nothing.</summary>
public sealed class Signal<T>
{
    readonly List<Action<T>> _listeners = [];

    public void Listen(Component owner, Action<T> listener)
    {
        if (!owner.IsAlive)
            return;

        _listeners.Add(listener);
        owner.WhenDestroyed(() => _listeners.Remove(listener));
    }

    public void Raise(T news)
    {
        foreach (var listener in _listeners.ToArray().Where(_listeners.Contains))
            Log.Guard(() => listener(news));
    }
}

/// <summary>A <see cref="Signal{T}"/> that only says that something has happened.</summary>
public sealed class Signal
{
    readonly Signal<bool> _signal = new();

    public void Listen(Component owner, Action listener) => _signal.Listen(owner, _ => listener());

    public void Raise() => _signal.Raise(true);
}
