using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Loudspeaker, microphone and camera are opened, watched and closed on this thread alone: a sound server that hangs would hold
/// the window for half a minute. Nobody ever waits for it, not even at the end of the program.
/// </summary>
public sealed unsafe class MediaThread : IMicrophone, ICamera
{
    const int IdleMilliseconds = 1000;
    const int BusyMilliseconds = 20;

    readonly ConcurrentQueue<MediaDevice> _newDevices = new();
    readonly List<MediaDevice> _devices = [];
    readonly AutoResetEvent _wakeUp = new(false);
    bool _hasSdl;

    public MediaThread() => Speaker = Add(new Loudspeaker(this));

    public ISpeaker Speaker { get; }

    public void Start() => new Thread(() => Log.Guard(Run)) { IsBackground = true, Name = "Sound and camera" }.Start();

    public ICapture Open(Action<ReadOnlySpan<short>> heard) => Add(new Microphone(this, heard));

    public ICapture Open(CameraFormat format, Action<byte[]> seen) => Add(new SdlCamera(this, format, seen));

    internal void WakeUp() => _wakeUp.Set();

    /// <summary>
    /// Null if there is no device. Of a sound server that was there once and is gone the devices aren't taken: it comes back, and
    /// would not find them.
    /// </summary>
    internal ISoundLine? OpenLine(Play? play, Hear? hear)
    {
        if (PulseLine.Open(play, hear, WakeUp) is { } line)
            return line;
        if (PulseLine.HasFoundServer)
            return null;
        LoadSdl();
        return SdlLine.Open(play, hear);
    }

    /// <summary>It takes 2 MB, and a Linux desktop needs it for the camera alone.</summary>
    internal void LoadSdl()
    {
        if (_hasSdl)
            return;
        _hasSdl = true;
        HushAlsa();
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        // Its own way to PulseAudio crashes where that has no loudspeaker.
        if (OperatingSystem.IsLinux())
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,alsa,sndio,jack");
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

    T Add<T>(T device) where T : MediaDevice
    {
        _newDevices.Enqueue(device);
        WakeUp();
        return device;
    }

    void Run()
    {
        while (true)
        {
            while (_newDevices.TryDequeue(out var device))
                _devices.Add(device);
            if (_hasSdl)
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
