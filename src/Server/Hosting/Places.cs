namespace Server;

/// <summary>So many may be taken at a time by those of one address. The server's own machine has no limit.</summary>
sealed class Places(int ofOneAddress)
{
    readonly Dictionary<string, int> _taken = [];

    /// <summary>Null when the address has taken all of its places. Disposing the result gives the place back.</summary>
    /// <param name="caller">An <see cref="Addresses.Caller"/>.</param>
    public IDisposable? Take(string? caller)
    {
        if (caller is null)
            return new Place(() => { });

        lock (_taken)
        {
            if (_taken.GetValueOrDefault(caller) >= ofOneAddress)
                return null;
            _taken[caller] = _taken.GetValueOrDefault(caller) + 1;
        }

        return new Place(() => GiveBack(caller));
    }

    void GiveBack(string caller)
    {
        lock (_taken)
        {
            if (--_taken[caller] == 0)
                _taken.Remove(caller);
        }
    }

    sealed class Place(Action giveBack) : IDisposable
    {
        public void Dispose() => giveBack();
    }
}
