namespace Server;

/// <summary>
/// How often one account may make the server tell others something, whatever the event. No client is that quick, and each feature's
/// own allowance is smaller, so whoever is refused floods the others' windows. Only what has reached somebody counts.
/// </summary>
sealed class NewsLimit(GameServer server)
{
    const double SecondsToRefusal = 5;

    /// <summary>Some do and undo a thing all day. Nobody who plays comes near either limit.</summary>
    readonly Allowance _uses = new(server.Time, times: 50, seconds: 5) { InTheLongRun = new(server.Time, times: 100, seconds: 60) };

    /// <summary>Those who will be told that they were refused, and what they own in truth.</summary>
    readonly HashSet<Account> _refused = [];

    Account? _speaker;
    bool _wasHeard;

    /// <summary>Something is being said to this account.</summary>
    public void NoteListener(Account listener) => _wasHeard |= _speaker is not null && listener != _speaker;

    /// <summary>Handles an event, or drops it.</summary>
    public void Handle(Account speaker, string name, Action handler)
    {
        if (_uses.IsUsedUp((speaker.Id, name)))
        {
            Refuse(speaker);
            return;
        }

        (_speaker, _wasHeard) = (speaker, false);
        handler();
        _speaker = null;
        if (_wasHeard)
            _uses.TryUse((speaker.Id, name));
    }

    /// <summary>A client has changed its purse already for what was dropped.</summary>
    void Refuse(Account speaker)
    {
        if (!_refused.Add(speaker))
            return;

        server.After(SecondsToRefusal, () =>
        {
            _refused.Remove(speaker);
            server.Main.SessionOf(speaker.Id)?.ShowError(Allowance.TooManyTries);
            server.Profiles.SendOwn(speaker);
        });
    }
}
