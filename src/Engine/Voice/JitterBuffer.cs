using Wire;

namespace Engine;

/// <summary>
/// Holds back as many packets of a voice as the line has lately been uneven, so that they play without gaps and no later than need be.
/// One thread adds and another takes.
/// </summary>
sealed class JitterBuffer(TimeProvider time)
{
    const int LeastReserve = 2;
    const int MostReserve = 15;
    const int ToleratedSurplus = 2;
    const int Capacity = 40;

    /// <summary>The decoder fills so short a gap with its guesses, which is better than to be late all the time.</summary>
    const int Guessable = 3;

    /// <summary>A packet that came late keeps the voice back for twice as long at most. On a bad line the next one comes sooner.</summary>
    const uint MemoryMilliseconds = 2000;

    readonly Queue<VoiceFrame> _waiting = [];
    readonly Lock _lock = new();
    int _reserve = LeastReserve;
    uint _firstArrival;
    uint _periodStart;
    Transits? _present;
    Transits _past;

    /// <summary>After a pause: the reserve is there, or what is there has waited as long as the reserve would last.</summary>
    public bool IsReady
    {
        get
        {
            lock (_lock)
            {
                uint waited = VoiceFrame.ClockOf(time) - _firstArrival;
                return _waiting.Count >= _reserve || (_waiting.Count > 0 && waited >= _reserve * Opus.PacketMilliseconds);
            }
        }
    }

    public bool HasSurplus
    {
        get
        {
            lock (_lock)
                return _waiting.Count > _reserve + ToleratedSurplus;
        }
    }

    public void Add(VoiceFrame frame)
    {
        uint now = VoiceFrame.ClockOf(time);
        lock (_lock)
        {
            Measure(transit: (int)(now - frame.Clock), now);
            if (_waiting.Count == 0)
                _firstArrival = now;
            _waiting.Enqueue(frame);

            // After a long stall the present matters more than what was said meanwhile.
            int kept = _waiting.Count > Capacity ? _reserve : Capacity;
            while (_waiting.Count > kept)
                _waiting.Dequeue();
        }
    }

    public bool TryTake(out VoiceFrame frame)
    {
        lock (_lock)
            return _waiting.TryDequeue(out frame);
    }

    void Measure(int transit, uint now)
    {
        var single = new Transits(transit, transit);
        if (_present is null || now - _periodStart > MemoryMilliseconds)
        {
            _past = _present ?? single;
            _present = single;
            _periodStart = now;
        }

        _present = _present.Value.With(single);
        double packets = _present.Value.With(_past).Spread / Opus.PacketMilliseconds;
        _reserve = (int)Math.Clamp(Math.Round(packets) + 1 - Guessable, LeastReserve, MostReserve);
    }

    /// <summary>The shortest and the longest way of a packet, in milliseconds between two clocks that need not agree.</summary>
    readonly record struct Transits(int Shortest, int Longest)
    {
        public double Spread => (double)Longest - Shortest;

        public Transits With(Transits other) => new(Math.Min(Shortest, other.Shortest), Math.Max(Longest, other.Longest));
    }
}
