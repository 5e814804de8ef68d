/*
 * Plays clips and live streams through one mixer into SDL's default playback device. SdlThread
 * opens, watches and closes it, while SDL calls Pull for more sound, which Fill renders from the
 * mixer. Loops asked for too early stay in _waitingLoops, which is also the lock for Play and
 * Stop, until MakeClips starts them. While no device is open, Watch renders in place of Pull and
 * drops the result.
 */
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The machine's sound. The clips are made when a device has opened; without one the game is silent.</summary>
sealed unsafe class Loudspeaker(SdlThread thread) : SdlDevice(thread, retrySeconds: 20), ISpeaker
{
    const int BlockFloats = 4096;
    const int FloatsAMillisecond = 2 * Mixer.SamplesASecond / 1000;
    const int LongestCatchUp = BlockFloats / FloatsAMillisecond;

    readonly Mixer _mixer = new();
    readonly float[] _block = new float[BlockFloats];
    readonly ConcurrentDictionary<Clip, short[]> _clips = new();

    /// <summary>Loops that were asked for before their clip or the device was there.</summary>
    readonly HashSet<Clip> _waitingLoops = [];
    SDL_AudioStream* _stream;
    volatile bool _hasDevice;
    int _streams;
    long _lastWatch;

    public override bool IsBusy => !IsOpen && Volatile.Read(ref _streams) > 0;

    public void Play(Clip clip, bool loops = false)
    {
        lock (_waitingLoops)
        {
            // A sound that can't start now is dropped unless it loops.
            if (_hasDevice && _clips.TryGetValue(clip, out short[]? samples))
                _mixer.Play(clip, samples, loops);
            else if (loops)
                _waitingLoops.Add(clip);
        }
    }

    public void Stop(Clip clip)
    {
        lock (_waitingLoops)
        {
            if (!_waitingLoops.Remove(clip) && _clips.ContainsKey(clip))
                _mixer.Stop(clip);
        }
    }

    public void Add(ISoundStream stream)
    {
        _mixer.Add(stream);
        Interlocked.Increment(ref _streams);
        // Without a device the thread may be in its long sleep; woken, it sees IsBusy and runs the
        // stream at once.
        Thread.WakeUp();
    }

    public void Remove(ISoundStream stream)
    {
        _mixer.Remove(stream);
        Interlocked.Decrement(ref _streams);
    }

    /// <summary>
    /// Which output was removed is not compared: any of them closes this one, and the next Tend
    /// opens the default anew.
    /// </summary>
    public override bool IsUnpluggedBy(SDL_Event news) =>
        news.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED && !news.adevice.recording;

    protected override bool TryOpen()
    {
        var format = new SDL_AudioSpec { freq = Mixer.SamplesASecond, channels = 2, format = SDL_AUDIO_F32 };
        _stream = Thread.OpenAudio(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, format, &Pull, Handle);
        // Set before MakeClips, whose calls to Play would otherwise put the waiting loops back.
        _hasDevice = _stream is not null;
        if (_hasDevice)
            MakeClips();
        else
            Log.Once("There is no sound device: the game plays silently.");
        return _hasDevice;
    }

    /// <summary>Without a device the streams play to nobody, so that one still sees who speaks.</summary>
    protected override void Watch()
    {
        long now = Milliseconds;
        // Renders the time since the last pass, capped at what one block holds: a longer gap would
        // overrun it.
        if (IsBusy)
            _mixer.Render(_block.AsSpan(0, (int)Math.Min(now - _lastWatch, LongestCatchUp) * FloatsAMillisecond));
        _lastWatch = now;
    }

    protected override void Release()
    {
        _hasDevice = false;
        Thread.CloseAudio(_stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Pull(nint handle, SDL_AudioStream* stream, int bytes, int total)
    {
        try
        {
            Behind<Loudspeaker>(handle).Fill(stream, bytes);
        }
        catch (Exception fault)
        {
            // An exception that left here would end the process.
            Log.Once($"The sound failed: {fault}");
        }
    }

    void Fill(SDL_AudioStream* stream, int bytes)
    {
        // Rounds up to whole stereo frames of 8 bytes, two floats each: 20 bytes give 27 / 8 = 3
        // frames, so 6 floats.
        for (int left = (bytes + 7) / 8 * 2; left > 0; left -= BlockFloats)
        {
            int floats = Math.Min(BlockFloats, left);
            _mixer.Render(_block.AsSpan(0, floats));
            fixed (float* block = _block)
                SDL_PutAudioStreamData(stream, (nint)block, floats * sizeof(float));
        }
    }

    void MakeClips()
    {
        foreach (var clip in Enum.GetValues<Clip>())
        {
            _clips.GetOrAdd(clip, Recipes.Make);
            // The clip is stored before the lock is taken, so a Play that came earlier has either
            // found it or left its loop here. The nested Play may take the same lock again.
            lock (_waitingLoops)
            {
                if (_waitingLoops.Remove(clip))
                    Play(clip, loops: true);
            }
        }
    }
}
