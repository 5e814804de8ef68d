/*
 * Plays the clips through SDL's default playback device. Open starts a background thread that runs
 * Watch, which opens the device, makes the clips, waits for a removal and begins again. SDL asks
 * for samples through Pull, which renders the mixer block by block. Play and Stop meet that thread
 * under the lock on _waitingLoops.
 */
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The machine's sound. The device is opened and the clips are made on a thread of their own: a sound server that hangs
/// would hold the window for half a minute. Without a device the game is silent and tries again now and then.
/// </summary>
public sealed unsafe class Loudspeaker : ISpeaker
{
    /// <summary>
    /// An even number, so that no block parts a left sample from its right one.
    /// </summary>
    const int BlockFloats = 4096;
    const int RetryMilliseconds = 20_000;
    const int WatchMilliseconds = 500;

    readonly Mixer _mixer = new();
    readonly float[] _block = new float[BlockFloats];
    readonly ConcurrentDictionary<Clip, short[]> _clips = new();

    /// <summary>Loops that were asked for before their clip or the device was there.</summary>
    readonly Dictionary<Clip, float> _waitingLoops = [];
    /// <summary>
    /// Watch writes it without the lock that Play holds while reading it, hence volatile.
    /// </summary>
    volatile bool _hasDevice;

    public void Open() => new Thread(() => Log.Guard(Watch)) { IsBackground = true, Name = "Sound" }.Start();

    public void Play(Clip clip, float gain = 1, bool loops = false)
    {
        // A clip that plays once is dropped if it can't start now, while a loop is kept with its
        // latest gain.
        lock (_waitingLoops)
        {
            if (_hasDevice && _clips.TryGetValue(clip, out short[]? samples))
                _mixer.Play(clip, samples, gain, loops);
            else if (loops)
                _waitingLoops[clip] = gain;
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

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Pull(nint self, SDL_AudioStream* stream, int bytes, int total)
    {
        var speaker = (Loudspeaker)GCHandle.FromIntPtr(self).Target!;
        // Rounds up to whole pairs of floats, 8 bytes each: 20 bytes become 6 floats, which is 24
        // bytes.
        for (int left = (bytes + 7) / 8 * 2; left > 0; left -= BlockFloats)
        {
            int floats = Math.Min(BlockFloats, left);
            speaker._mixer.Render(speaker._block.AsSpan(0, floats));
            fixed (float* block = speaker._block)
                SDL_PutAudioStreamData(stream, (nint)block, floats * sizeof(float));
        }
    }

    /// <summary>
    /// It reads none of the arguments it is called with, as under cdecl the caller clears them
    /// away.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore() { }

    /// <summary>Without a sound card, Linux's sound library writes eight lines of its own at every try.</summary>
    static void HushAlsa()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint set))
        {
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)set)(&Ignore);
        }
    }

    static SDL_AudioStream* OpenStream(nint self)
    {
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        var format = new SDL_AudioSpec { freq = Mixer.SamplesASecond, channels = 2, format = SDL_AUDIO_F32 };
        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)
            ? SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Pull, self)
            : null;
    }

    static void WaitUntilUnplugged()
    {
        // The removal of any playback device ends the wait, up to half a second late.
        for (SDL_Event news; ; Thread.Sleep(WatchMilliseconds))
        {
            while (SDL_PollEvent(&news))
            {
                if (news.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED && !news.adevice.recording)
                    return;
            }
        }
    }

    void Watch()
    {
        HushAlsa();
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        // The handle keeps this object alive while SDL holds its address, and serves every
        // reopening.
        nint self = GCHandle.ToIntPtr(GCHandle.Alloc(this));
        while (true)
        {
            var stream = OpenStream(self);
            if (stream is null)
            {
                Log.Once("There is no sound device: the game plays silently.");
                Thread.Sleep(RetryMilliseconds);
                continue;
            }

            // SDL opens such a stream paused.
            SDL_ResumeAudioStreamDevice(stream);
            // Set before MakeClips, or Play would put the waiting loops back on the list instead
            // of starting them.
            _hasDevice = true;
            MakeClips();
            WaitUntilUnplugged();
            _hasDevice = false;
            SDL_DestroyAudioStream(stream);
        }
    }

    void MakeClips()
    {
        foreach (var clip in Enum.GetValues<Clip>())
        {
            _clips.GetOrAdd(clip, Recipes.Make);
            // The clip is stored before the lock is taken, so a loop asked for meanwhile is either
            // found here or starts by itself in Play. The lock may be taken again by the same
            // thread, as Play does.
            lock (_waitingLoops)
            {
                if (_waitingLoops.Remove(clip, out float gain))
                    Play(clip, gain, loops: true);
            }
        }
    }
}
