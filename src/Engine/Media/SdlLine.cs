/*
 * Plays or records sound on the default device through an SDL audio stream. The callback given to
 * Open decides the direction, and from then on SDL drives the line: it calls Wanted when playback
 * needs samples and Arrived when recorded ones are there, possibly on a thread of its own. Both
 * find their SdlLine through the handle passed along as user data, then go on to Write or Read.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A line by way of SDL, for all systems without a <see cref="PulseLine"/>.</summary>
sealed unsafe class SdlLine : ISoundLine
{
    const int BlockFloats = 4096;

    static int _openLines;

    readonly Play? _play;
    readonly Hear? _hear;
    /// <summary>
    /// Keeps this object alive while SDL refers to it, and gives SDL a value that stays valid when
    /// the garbage collector moves the object.
    /// </summary>
    readonly GCHandle _handle;
    readonly float[] _played = new float[BlockFloats];
    readonly short[] _heard = new short[Wire.Opus.PacketSamples];
    readonly SDL_AudioStream* _stream;

    SdlLine(Play? play, Hear? hear)
    {
        (_play, _hear) = (play, hear);
        _handle = GCHandle.Alloc(this);
        nint owner = GCHandle.ToIntPtr(_handle);
        if (play is not null)
        {
            var format = new SDL_AudioSpec { freq = Mixer.SamplesASecond, channels = 2, format = SDL_AUDIO_F32 };
            _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Wanted, owner);
        }
        else
        {
            var format = new SDL_AudioSpec { freq = Wire.Opus.SamplesASecond, channels = 1, format = SDL_AUDIO_S16 };
            _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &format, &Arrived, owner);
        }

        // SDL opens such a stream paused, so without this no callback would come.
        SDL_ResumeAudioStreamDevice(_stream);
        _openLines++;
    }

    public CaptureState State => _stream is null ? CaptureState.Closed : CaptureState.Open;

    /// <summary>Null without a device. Exactly one of the two is given.</summary>
    public static SdlLine? Open(Play? play, Hear? hear)
    {
        // Only a fresh start finds a sound server that came late, but it would kill a line that is open.
        if (_openLines == 0)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                return null;
        }

        var line = new SdlLine(play, hear);
        if (line.State == CaptureState.Open)
            return line;
        // Even without a device the constructor has counted the line and allocated its handle;
        // this undoes both.
        line.Dispose();
        return null;
    }

    public void Dispose()
    {
        // The stream goes first: a callback that came after the handle was freed could no longer
        // find its line.
        SDL_DestroyAudioStream(_stream);
        _openLines--;
        _handle.Free();
    }

    static SdlLine Behind(nint handle) => (SdlLine)GCHandle.FromIntPtr(handle).Target!;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Wanted(nint handle, SDL_AudioStream* stream, int bytes, int total) => Behind(handle).Write(stream, bytes);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Arrived(nint handle, SDL_AudioStream* stream, int bytes, int total) => Behind(handle).Read(stream);

    void Write(SDL_AudioStream* stream, int bytes)
    {
        // Rounds up to whole stereo frames of 8 bytes, or two floats: 100 bytes become 13 frames,
        // so 26 floats. Larger requests go out in blocks, 10000 floats as 4096, 4096 and 1808.
        for (int left = (bytes + 7) / 8 * 2; left > 0; left -= BlockFloats)
        {
            int floats = Math.Min(BlockFloats, left);
            // The buffer still holds the block before, so _play has to fill the whole span.
            _play!(_played.AsSpan(0, floats));
            fixed (float* block = _played)
                SDL_PutAudioStreamData(stream, (nint)block, floats * sizeof(float));
        }
    }

    void Read(SDL_AudioStream* stream)
    {
        fixed (short* samples = _heard)
        {
            int bytes;
            // Ends at 0, when nothing is left, and at a negative result, when SDL fails. The last
            // piece may be shorter than the buffer.
            while ((bytes = SDL_GetAudioStreamData(stream, (nint)samples, _heard.Length * sizeof(short))) > 0)
                _hear!(_heard.AsSpan(0, bytes / sizeof(short)));
        }
    }
}
