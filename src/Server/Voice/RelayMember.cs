using Wire;

namespace Server;

/// <summary>One person's connection to a room. What it receives is passed on at once, on the connection's own thread.</summary>
sealed class RelayMember(Account account, RelayRoom room, VoiceLink link, TimeProvider time) : Participant(account, room)
{
    readonly RateLimit _frames = new(perSecond: 400, atOnce: 2000, time);
    readonly RateLimit _sounds = new(perSecond: 60, atOnce: 100, time);
    readonly RateLimit _pictures = new(perSecond: 15, atOnce: 15, time);
    readonly RateLimit _texts = new(perSecond: 5, atOnce: 20, time);

    public VoiceLink Link => link;

    /// <summary>A frame too many of its kind is dropped; a flood ends the connection.</summary>
    public void Receive(VoiceFrame frame)
    {
        if (!_frames.TryUse())
        {
            link.Close();
            return;
        }

        if (!Passes(frame))
            return;
        Room.Spread(this, frame);
        if (frame.Kind == VoiceFrameKind.Text)
            Room.ReportText(Account, frame.Text);
    }

    bool Passes(VoiceFrame frame) => frame.Kind switch
    {
        VoiceFrameKind.Sound or VoiceFrameKind.LastSound => MaySpeak && _sounds.TryUse(),
        VoiceFrameKind.Picture => MaySpeak && _pictures.TryUse(),
        VoiceFrameKind.Text => _texts.TryUse(),
        _ => false,
    };

    sealed class RateLimit(double perSecond, double atOnce, TimeProvider time)
    {
        double _used;
        long _lastUse = time.GetTimestamp();

        public bool TryUse()
        {
            long now = time.GetTimestamp();
            _used = Math.Max(0, _used - time.GetElapsedTime(_lastUse, now).TotalSeconds * perSecond);
            _lastUse = now;
            if (_used + 1 > atOnce)
                return false;
            _used++;
            return true;
        }
    }
}
