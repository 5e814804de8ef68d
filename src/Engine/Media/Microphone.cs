/*
 * Gathers the samples of a recording line into packets of fixed length and hands each full one to
 * the heard callback. The media thread opens the line and derives the state from it in Watch,
 * while the line's own thread runs Take and Deliver.
 */
using SDL;
using Wire;

namespace Engine;

sealed class Microphone(MediaThread thread, Action<ReadOnlySpan<short>> heard) : MediaDevice(thread)
{
    /// <summary>macOS opens a microphone that is not allowed, and delivers nothing but zeros.</summary>
    const int BlockedAfterMilliseconds = 3000;

    readonly short[] _packet = new short[Opus.PacketSamples];
    ISoundLine? _line;
    int _filled;
    long _lastSignal;

    public override bool IsUnpluggedBy(SDL_Event news) =>
        news.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED && news.adevice.recording;

    protected override int RetrySeconds => PulseLine.HasFoundServer ? 2 : base.RetrySeconds;

    protected override bool TryOpen()
    {
        // Both are reset before the line opens, because Take may run before OpenLine returns.
        _filled = 0;
        _lastSignal = Milliseconds;
        _line = Thread.OpenLine(play: null, Take);
        return _line is not null;
    }

    protected override void Watch()
    {
        if (_line is { State: CaptureState.Closed })
            Close();
        if (_line is null)
            State = CaptureState.Missing;
        else if (OperatingSystem.IsMacOS() && Milliseconds - _lastSignal > BlockedAfterMilliseconds)
            State = CaptureState.Blocked;
        else
            State = _line.State;
    }

    protected override void Release()
    {
        _line?.Dispose();
        _line = null;
    }

    void Take(ReadOnlySpan<short> samples)
    {
        while (!samples.IsEmpty && State != CaptureState.Closed)
        {
            // With room for 100 samples and 250 arriving, 100 complete this packet and the rest
            // begins the next.
            int taken = Math.Min(samples.Length, _packet.Length - _filled);
            samples[..taken].CopyTo(_packet.AsSpan(_filled));
            samples = samples[taken..];
            _filled += taken;
            if (_filled == _packet.Length)
                Deliver();
        }
    }

    void Deliver()
    {
        // The same array serves for the next packet, so the callback has to copy what it wants to
        // keep.
        _filled = 0;
        if (Loudness.Of(_packet) > 0)
            _lastSignal = Milliseconds;
        try
        {
            heard(_packet);
        }
        catch (Exception fault)
        {
            Log.Once($"The microphone failed: {fault}");
        }
    }
}
