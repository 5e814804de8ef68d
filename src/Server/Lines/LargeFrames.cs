namespace Server;

/// <summary>
/// The clients whose last frame was large, until it has been handled. Each takes megabytes. When there are too many, whoever has taken
/// longest is cut off: that is never somebody who merely changes a picture.
/// </summary>
sealed class LargeFrames
{
    const int Most = 32;

    readonly LinkedList<Peer> _senders = [];

    public void Begin(Peer sender)
    {
        Peer? slowest;
        lock (_senders)
        {
            _senders.Remove(sender);
            _senders.AddLast(sender);
            slowest = _senders.Count > Most ? _senders.First!.Value : null;
            if (slowest is not null)
                _senders.RemoveFirst();
        }

        slowest?.CutOff();
    }

    public void End(Peer sender)
    {
        lock (_senders)
            _senders.Remove(sender);
    }
}
