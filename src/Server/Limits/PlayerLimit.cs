namespace Server;

/// <summary>So many players' lines may be open at a time. The server's own machine has no limit of its own.</summary>
public sealed class PlayerLimit(int mostConnections)
{
    /// <summary>The main and the chat line.</summary>
    const int LinesOfPlayer = 2;

    /// <summary>Enough for some hundred players behind one router or one mobile network.</summary>
    const int OfOneAddress = 1000;

    /// <summary>Far more than can play here. Where the system grants few connections, the others are for voices and for strangers.</summary>
    readonly int _ofAll = Math.Min(8000, mostConnections / 10 * 4);

    readonly Dictionary<string, int> _taken = [];
    int _allTaken;

    /// <summary>So many may play at a time.</summary>
    public int Players => _ofAll / LinesOfPlayer;

    /// <summary>In words for the player; null while there is one left.</summary>
    /// <param name="caller">An <see cref="Addresses.Caller"/>.</param>
    public string? WhyNoneIsLeft(string? caller) =>
        _allTaken >= _ofAll ? "The server is full. Please try again later."
        : caller is not null && _taken.GetValueOrDefault(caller) >= OfOneAddress
            ? "Too many players are connected from your address. Please try again later."
        : null;

    public void Take(string? caller) => Count(caller, +1);

    public void GiveBack(string? caller) => Count(caller, -1);

    void Count(string? caller, int change)
    {
        _allTaken += change;
        if (caller is null)
            return;

        _taken[caller] = _taken.GetValueOrDefault(caller) + change;
        if (_taken[caller] == 0)
            _taken.Remove(caller);
    }
}
