/*
 * Records mono sound from SDL's default microphone and hands it on in packets of fixed length. SDL
 * calls Arrived, where Drain fills _packet and Deliver measures and passes on each full one.
 * Meanwhile Watch, on the SdlThread, reads the packet count and times that Deliver leaves, to
 * notice a blocked microphone or a growing lag.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Wire;
using static SDL.SDL3;

namespace Engine;

sealed unsafe class SdlMicrophone(SdlThread thread, Action<ReadOnlySpan<short>> heard) : SdlDevice(thread, retrySeconds: 5)
{
    /// <summary>macOS opens a microphone that is not allowed, and delivers nothing but zeros.</summary>
    const int BlockedAfterMilliseconds = 3000;

    /// <summary>With PulseAudio, SDL never catches up once it has fallen behind. Opening anew does, best while nobody speaks.</summary>
    const int MostLagInPause = 100;
    const int MostLag = 300;
    const int PauseMilliseconds = 300;

    /// <summary>
    /// Reused for each packet, so what hears it must finish with the span or copy it before
    /// returning.
    /// </summary>
    readonly short[] _packet = new short[Opus.PacketSamples];
    SDL_AudioStream* _stream;
    int _filled;
    long _packets;
    long _leastLag;
    long _lastSignal;
    long _lastSpeech;

    public override bool IsUnpluggedBy(SDL_Event news) =>
        news.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED && news.adevice.recording;

    protected override bool TryOpen()
    {
        // Reset before the stream opens, because Arrived may run before OpenAudio returns.
        // _lastSignal starts at now, or silence would count from the previous opening.
        _filled = 0;
        _packets = 0;
        _leastLag = long.MaxValue;
        _lastSignal = Milliseconds;
        var format = new SDL_AudioSpec { freq = Opus.SamplesASecond, channels = 1, format = SDL_AUDIO_S16 };
        _stream = Thread.OpenAudio(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, format, &Arrived, Handle);
        State = _stream is null ? CaptureState.Missing : CaptureState.Open;
        return _stream is not null;
    }

    protected override void Watch()
    {
        if (!IsOpen)
            return;
        long now = Milliseconds;
        if (OperatingSystem.IsMacOS())
            State = now - _lastSignal > BlockedAfterMilliseconds ? CaptureState.Blocked : CaptureState.Open;
        // Before the first packet the lag would grow with the clock alone, and a slow start would
        // look like falling behind.
        if (_packets > 0 && HasFallenBehind(now))
        {
            // After a successful opening no retry delay is set, so the woken thread opens it anew
            // at once.
            Close();
            Thread.WakeUp();
        }
    }

    protected override void Release() => Thread.CloseAudio(_stream);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Arrived(nint handle, SDL_AudioStream* stream, int bytes, int total)
    {
        try
        {
            Behind<SdlMicrophone>(handle).Drain(stream);
        }
        catch (Exception fault)
        {
            // An exception that left here would end the process.
            Log.Once($"The microphone failed: {fault}");
        }
    }

    bool HasFallenBehind(long now)
    {
        // The lag contains the unknown starting time, so only its growth above the least counts.
        // If packets were 20 ms, 50 at 11000 give 10000, and 92 at 12000 give 10160: 160 too many
        // in a pause, but not during speech.
        long lag = now - _packets * Opus.PacketMilliseconds;
        _leastLag = Math.Min(_leastLag, lag);
        return lag - _leastLag > (now - _lastSpeech > PauseMilliseconds ? MostLagInPause : MostLag);
    }

    void Drain(SDL_AudioStream* stream)
    {
        while (State != CaptureState.Closed)
        {
            int bytes;
            fixed (short* rest = &_packet[_filled])
                bytes = SDL_GetAudioStreamData(stream, (nint)rest, (_packet.Length - _filled) * sizeof(short));
            if (bytes <= 0)
                return;
            _filled += bytes / sizeof(short);
            if (_filled == _packet.Length)
                Deliver();
        }
    }

    void Deliver()
    {
        // Emptied before the packet is heard, so that _filled stays below the length even if that
        // call throws.
        _filled = 0;
        _packets++;
        float level = Loudness.Of(_packet);
        if (level > 0)
            _lastSignal = Milliseconds;
        if (level > Loudness.OfFaintestSpeech)
            _lastSpeech = Milliseconds;
        heard(_packet);
    }
}
