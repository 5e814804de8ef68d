using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The one owner of SDL. Loudspeaker, microphone and camera are opened, watched and closed on this thread alone: a sound server
/// that hangs would hold the window for half a minute. Nobody ever waits for it, not even at the end of the program.
/// </summary>
public sealed unsafe class SdlThread : IMicrophone, ICamera
{
    const int IdleMilliseconds = 1000;
    const int BusyMilliseconds = 20;

    readonly ConcurrentQueue<SdlDevice> _newDevices = new();
    readonly List<SdlDevice> _devices = [];
    readonly AutoResetEvent _wakeUp = new(false);
    int _audioStreams;

    public SdlThread() => Speaker = Add(new Loudspeaker(this));

    public ISpeaker Speaker { get; }

    public void Start() => new Thread(() => Log.Guard(Run)) { IsBackground = true, Name = "Sound and camera" }.Start();

    public ICapture Open(Action<ReadOnlySpan<short>> heard) => Add(new SdlMicrophone(this, heard));

    public ICapture Open(CameraFormat format, Action<byte[]> seen) => Add(new SdlCamera(this, format, seen));

    internal void WakeUp() => _wakeUp.Set();

    /// <summary>A running stream on that device, or null.</summary>
    internal SDL_AudioStream* OpenAudio(
        SDL_AudioDeviceID device, SDL_AudioSpec format, delegate* unmanaged[Cdecl]<nint, SDL_AudioStream*, int, int, void> call, nint owner)
    {
        // Only a fresh start finds a sound server that came late, but it would kill a stream that is open.
        if (_audioStreams == 0)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                return null;
        }

        var stream = SDL_OpenAudioDeviceStream(device, &format, call, owner);
        if (stream is null)
            return null;
        _audioStreams++;
        SDL_ResumeAudioStreamDevice(stream);
        return stream;
    }

    internal void CloseAudio(SDL_AudioStream* stream)
    {
        SDL_DestroyAudioStream(stream);
        _audioStreams--;
    }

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

    T Add<T>(T device) where T : SdlDevice
    {
        _newDevices.Enqueue(device);
        WakeUp();
        return device;
    }

    void Run()
    {
        HushAlsa();
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        while (true)
        {
            while (_newDevices.TryDequeue(out var device))
                _devices.Add(device);
            CloseUnplugged();
            foreach (var device in _devices)
                device.Tend();
            _devices.RemoveAll(device => device.HasEnded);
            _wakeUp.WaitOne(_devices.Exists(device => device.IsBusy) ? BusyMilliseconds : IdleMilliseconds);
        }
    }

    void CloseUnplugged()
    {
        SDL_Event news;
        while (SDL_PollEvent(&news))
        {
            foreach (var device in _devices)
            {
                if (device.IsUnpluggedBy(news))
                    device.Close();
            }
        }
    }
}
