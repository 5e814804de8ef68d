using Wire;

namespace Engine;

/// <summary>Who hears which event of one line. It outlives the connection objects, so a listener hears every later one too.</summary>
public sealed class Handlers
{
    readonly Dictionary<string, List<Action<Payload>>> _byName = [];

    public IEnumerable<string> Names => _byName.Where(row => row.Value.Count > 0).Select(row => row.Key);

    /// <summary>Adds each handler behind those that its event has already, for as long as the owner lives.</summary>
    public void Listen(Component owner, IEnumerable<(string Name, Action<Payload> Handler)> table)
    {
        foreach (var (name, handler) in table)
            owner.WhenDestroyed(Add(name, handler));
    }

    /// <summary>The result takes the handler away again.</summary>
    public Action Add(string name, Action<Payload> handler)
    {
        _byName.TryAdd(name, []);
        _byName[name].Add(handler);
        return () => _byName[name].Remove(handler);
    }

    internal Action<Payload>[] Of(string name) => [.. _byName.GetValueOrDefault(name, [])];
}
