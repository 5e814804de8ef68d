/*
 * Declares the functions, constants and structs of libpulse that a playing or recording line
 * needs. PulseLine asks IsInstalled first, then creates a threaded main loop, a context on it and
 * a stream on that. The library reports back through unmanaged function pointers, and returns the
 * owner value given with each of them as the last argument. Numbers, field order and field sizes
 * have to match the library's C headers, since nothing checks them at run time.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>What <see cref="PulseLine"/> uses of PulseAudio's own library, by its own names.</summary>
static unsafe class PulseLibrary
{
    const string Library = "libpulse.so.0";

    /// <summary>
    /// Lower values are the steps of connecting. PulseLine takes all above Ready as the end, so the
    /// order matters.
    /// </summary>
    public enum ContextState
    {
        Ready = 4,
        Failed,
        Terminated,
    }

    public enum StreamState
    {
        Ready = 2,
        Failed,
        Terminated,
    }

    /// <summary>
    /// Both are little-endian: 16-bit integers and 32-bit floats.
    /// </summary>
    public enum SampleFormat
    {
        Short = 3,
        Float = 5,
    }

    [Flags]
    public enum StreamFlags
    {
        /// <summary>
        /// Lets the server adjust the device's own latency to the buffer sizes that are asked for.
        /// </summary>
        AdjustLatency = 0x2000,
    }

    [Flags]
    public enum Subjects
    {
        Sources = 2,
    }

    /// <summary>
    /// An import is only resolved at its first call, and would throw there without the library.
    /// </summary>
    public static bool IsInstalled => OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out _);

    [DllImport(Library)]
    public static extern nint pa_threaded_mainloop_new();

    [DllImport(Library)]
    public static extern nint pa_threaded_mainloop_get_api(nint loop);

    [DllImport(Library)]
    public static extern int pa_threaded_mainloop_start(nint loop);

    /// <summary>Waits for the callback that runs, and no other follows.</summary>
    [DllImport(Library)]
    public static extern void pa_threaded_mainloop_stop(nint loop);

    [DllImport(Library)]
    public static extern void pa_threaded_mainloop_free(nint loop);

    /// <summary>
    /// Names are zero-terminated UTF-8.
    /// </summary>
    [DllImport(Library)]
    public static extern nint pa_context_new(nint api, byte* program);

    [DllImport(Library)]
    public static extern void pa_context_set_state_callback(nint context, delegate* unmanaged[Cdecl]<nint, nint, void> call, nint owner);

    [DllImport(Library)]
    public static extern int pa_context_connect(nint context, byte* server, int flags, nint spawn);

    [DllImport(Library)]
    public static extern ContextState pa_context_get_state(nint context);

    [DllImport(Library)]
    public static extern void pa_context_disconnect(nint context);

    [DllImport(Library)]
    public static extern void pa_context_unref(nint context);

    [DllImport(Library)]
    public static extern void pa_context_set_subscribe_callback(
        nint context, delegate* unmanaged[Cdecl]<nint, int, uint, nint, void> call, nint owner);

    /// <summary>
    /// Returns an operation that the caller has to release with pa_operation_unref.
    /// </summary>
    [DllImport(Library)]
    public static extern nint pa_context_subscribe(nint context, Subjects subjects, nint call, nint owner);

    /// <summary>
    /// The callback gets the source with 0 as its third argument, then a positive number at the end
    /// of the list, or a negative one if the query failed.
    /// </summary>
    [DllImport(Library)]
    public static extern nint pa_context_get_source_info_by_index(
        nint context, uint source, delegate* unmanaged[Cdecl]<nint, SourceInfo*, int, nint, void> call, nint owner);

    [DllImport(Library)]
    public static extern void pa_operation_unref(nint operation);

    [DllImport(Library)]
    public static extern nint pa_stream_new(nint context, byte* name, SampleSpec* format, nint channels);

    [DllImport(Library)]
    public static extern void pa_stream_set_state_callback(nint stream, delegate* unmanaged[Cdecl]<nint, nint, void> call, nint owner);

    [DllImport(Library)]
    public static extern void pa_stream_set_moved_callback(nint stream, delegate* unmanaged[Cdecl]<nint, nint, void> call, nint owner);

    [DllImport(Library)]
    public static extern void pa_stream_set_write_callback(nint stream, delegate* unmanaged[Cdecl]<nint, nint, nint, void> call, nint owner);

    [DllImport(Library)]
    public static extern void pa_stream_set_read_callback(nint stream, delegate* unmanaged[Cdecl]<nint, nint, nint, void> call, nint owner);

    [DllImport(Library)]
    public static extern int pa_stream_connect_playback(
        nint stream, byte* device, BufferSizes* sizes, StreamFlags flags, nint volume, nint partner);

    [DllImport(Library)]
    public static extern int pa_stream_connect_record(nint stream, byte* device, BufferSizes* sizes, StreamFlags flags);

    [DllImport(Library)]
    public static extern StreamState pa_stream_get_state(nint stream);

    /// <summary>
    /// Changes when the server moves the stream to another device.
    /// </summary>
    [DllImport(Library)]
    public static extern uint pa_stream_get_device_index(nint stream);

    /// <summary>
    /// The size goes both ways: the wish goes in, and what the buffer really holds comes out.
    /// </summary>
    [DllImport(Library)]
    public static extern int pa_stream_begin_write(nint stream, void** data, nint* bytes);

    [DllImport(Library)]
    public static extern int pa_stream_write(nint stream, void* data, nint bytes, nint release, long offset, int seek);

    /// <summary>
    /// Size 0 means that nothing is there. Null data with a size is a gap in the recording, which
    /// has to be dropped like a block.
    /// </summary>
    [DllImport(Library)]
    public static extern int pa_stream_peek(nint stream, void** data, nint* bytes);

    [DllImport(Library)]
    public static extern int pa_stream_drop(nint stream);

    [DllImport(Library)]
    public static extern void pa_stream_unref(nint stream);

    public struct SampleSpec
    {
        public SampleFormat Format;
        public int Rate;
        public byte Channels;
    }

    /// <summary>In bytes.</summary>
    public struct BufferSizes()
    {
        /// <summary>
        /// All bits set, which the library reads as an unsigned number. The struct's constructor
        /// puts it into each field, whereas default would leave zeros.
        /// </summary>
        const int ServerChooses = -1;

        public int Most = ServerChooses;
        public int Played = ServerChooses;
        public int BeforeStart = ServerChooses;
        public int LeastRequest = ServerChooses;
        public int Recorded = ServerChooses;
    }

    /// <summary>Its beginning.</summary>
    public readonly record struct SourceInfo(
        nint Name, uint Index, nint Description, SampleSpec Format, PerChannel Channels, uint Module, PerChannel Volume,
        int Mute, int MonitoredSink)
    {
        public bool IsMuted => Mute != 0;

        /// <summary>It is no microphone: it hears what a loudspeaker plays.</summary>
        public bool IsMonitor => MonitoredSink != -1;
    }

    /// <summary>Their number, and a value for each of at most 32.</summary>
    [InlineArray(33)]
    public struct PerChannel
    {
        /// <summary>
        /// The count is a byte padded to four, so the whole is 4 + 32 * 4 = 132 bytes. With another
        /// size, the fields of SourceInfo behind it would be read from the wrong place.
        /// </summary>
        int _first;
    }
}
