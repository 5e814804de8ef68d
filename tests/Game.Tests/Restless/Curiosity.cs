using System.Text.RegularExpressions;
using Avalonia.Automation.Peers;
using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>Chooses among the keys within reach: those it has seldom used, and those that once led to such keys.</summary>
sealed partial class Curiosity(Random chance)
{
    /// <summary>How much of a place's appeal passes to the key that leads there.</summary>
    const double Carried = .4;

    readonly Dictionary<string, int> _uses = [];
    readonly Dictionary<string, string> _leadsTo = [];
    readonly Dictionary<string, double> _appealOfPlace = [];
    (string Place, string Key)? _last;

    public int KeysUsed => _uses.Count;

    public ControlAutomationPeer Choose(string place, IReadOnlyList<ControlAutomationPeer> keys)
    {
        if (_last is { } last && last.Place != place)
            _leadsTo[last.Key] = place;

        // The rows of a list count as one key, or two hundred flags would hold the player for a day.
        var kinds = keys.GroupBy(key => $"{place}/{KindOf(key)}").ToList();
        _appealOfPlace[place] = kinds.Max(kind => AppealOf(kind.Key));
        var chosen = Draw(kinds, kind => AppealOf(kind.Key));
        _uses[chosen.Key] = _uses.GetValueOrDefault(chosen.Key) + 1;
        _last = (place, chosen.Key);
        return chosen.ElementAt(chance.Next(chosen.Count()));
    }

    static string KindOf(ControlAutomationPeer key) => key.Owner.FindAncestorOfType<Rows>() is { } list
        ? $"{list.Name}/{key.Owner.Name}/{key.Owner.GetType().Name}"
        : Numbers().Replace(key.GetName(), "");

    [GeneratedRegex(@"[\d.,:]+")]
    private static partial Regex Numbers();

    double AppealOf(string key)
    {
        double own = Math.Pow(1 + _uses.GetValueOrDefault(key), -3);
        return _leadsTo.TryGetValue(key, out string? place) ? Math.Max(own, Carried * _appealOfPlace[place]) : own;
    }

    T Draw<T>(List<T> choices, Func<T, double> weightOf)
    {
        double left = chance.NextDouble() * choices.Sum(weightOf);
        return choices.Find(choice => (left -= weightOf(choice)) <= 0) ?? choices[^1];
    }
}
