namespace Server;

/// <summary>
/// The uploads that wait to be looked at. First comes whoever has cost least with this one, so nobody waits for all that another sends,
/// nor for a crowd of new accounts whose pictures take long.
/// </summary>
sealed class PictureQueue
{
    const int Most = 32;

    readonly List<Upload> _waiting = [];

    /// <summary>Of each account and each address, since nobody has waited.</summary>
    readonly Dictionary<string, int> _costs = [];

    /// <returns>The one that has to give way when there are too many.</returns>
    public Upload? Add(Upload upload)
    {
        _waiting.Add(upload);
        if (_waiting.Count <= Most)
            return null;

        var last = _waiting.MaxBy(TotalOf)!;
        _waiting.Remove(last);
        return last;
    }

    /// <summary>Null when nobody waits.</summary>
    public Upload? Take()
    {
        if (_waiting.Count == 0)
        {
            _costs.Clear();
            return null;
        }

        var first = _waiting.MinBy(TotalOf)!;
        _waiting.Remove(first);
        foreach (string sender in first.Senders)
            _costs[sender] = _costs.GetValueOrDefault(sender) + first.Cost;
        return first;
    }

    int TotalOf(Upload upload) => upload.Cost + upload.Senders.Sum(sender => _costs.GetValueOrDefault(sender));

    /// <param name="Senders">The account, and its address if that is known.</param>
    /// <param name="Cost">A <see cref="PictureCheck.CostOf"/>.</param>
    public sealed record Upload(string[] Senders, byte[] File, int Cost, Action<PictureCheck> GoOn);
}
