/*
 * Connects one playing or one recording stream to the sound server and turns the library's
 * callbacks into a CaptureState. Open creates the line and blocks until the first change of state.
 * Meanwhile the library's loop thread goes from ContextChanged to OpenStream and on to
 * StreamChanged, and for a microphone also asks which source the stream is on. After that the same
 * thread moves the samples through Write or Read. Dispose stops that thread before it releases
 * anything.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Engine.PulseLibrary;

namespace Engine;

/// <summary>
/// A line by way of PulseAudio or PipeWire, which Linux desktops have. When a device is unplugged, plugged in or chosen, that
/// sound server itself moves the line.
/// </summary>
sealed unsafe class PulseLine : ISoundLine
{
    /// <summary>
    /// Source indexes are unsigned 32-bit numbers, so a long holds each of them and -1 beside them.
    /// </summary>
    const int NoSource = -1;

    /// <summary>Less is torn on a busy machine, and more is heard as a delay.</summary>
    const int PlayedMilliseconds = 40;
    const int RequestedMilliseconds = 20;
    const int RecordedMilliseconds = 10;
    const int MostRecordedMilliseconds = 500;

    readonly Play? _play;
    readonly Hear? _hear;
    readonly Action _changed;
    /// <summary>
    /// Keeps this object alive and findable while the library holds only a number for it. It stays
    /// allocated until Dispose.
    /// </summary>
    readonly GCHandle _handle;
    /// <summary>
    /// Settled by the first change of state; later ones don't alter it.
    /// </summary>
    readonly TaskCompletionSource<bool> _opened = new(TaskCreationOptions.RunContinuationsAsynchronously);
    readonly nint _loop = pa_threaded_mainloop_new();
    readonly nint _context;
    nint _stream;
    long _microphone = NoSource;
    volatile CaptureState _state = CaptureState.Opening;

    PulseLine(Play? play, Hear? hear, Action changed)
    {
        (_play, _hear, _changed) = (play, hear, changed);
        _handle = GCHandle.Alloc(this);
        fixed (byte* program = "Zozi Nuzo"u8)
            _context = pa_context_new(pa_threaded_mainloop_get_api(_loop), program);
        // Set before connecting, so that no state is missed. The loop starts last: until then no
        // callback runs beside this constructor.
        pa_context_set_state_callback(_context, &ContextChanged, Handle);
        if (pa_context_connect(_context, null, 0, 0) < 0 || pa_threaded_mainloop_start(_loop) < 0)
            Change(CaptureState.Closed);
    }

    /// <summary>Once there has been a sound server, it comes back after it was restarted: the devices are its own.</summary>
    public static bool HasFoundServer { get; private set; }

    public CaptureState State => _state;

    nint Handle => GCHandle.ToIntPtr(_handle);

    /// <summary>Null without a sound server or its device, or where another way was asked for. Exactly one of the two is given.</summary>
    /// <param name="changed">Called on another thread when the state has changed.</param>
    public static PulseLine? Open(Play? play, Hear? hear, Action changed)
    {
        if (Environment.GetEnvironmentVariable("SDL_AUDIO_DRIVER") is not null || !IsInstalled)
            return null;
        var line = new PulseLine(play, hear, changed);
        // False only for Closed. A recording line whose source is muted or no microphone is still
        // returned, with that as its state.
        if (line._opened.Task.Result)
            return line;
        line.Dispose();
        return null;
    }

    public void Dispose()
    {
        // Once the loop has stopped, the rest can be released without its lock. Stopping waits for
        // the loop's thread, so Dispose must not be called from a callback. The handle goes last,
        // because disconnecting may still report a state through it.
        pa_threaded_mainloop_stop(_loop);
        if (_stream != 0)
            pa_stream_unref(_stream);
        pa_context_disconnect(_context);
        pa_context_unref(_context);
        pa_threaded_mainloop_free(_loop);
        _handle.Free();
    }

    static PulseLine Behind(nint handle) => (PulseLine)GCHandle.FromIntPtr(handle).Target!;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void ContextChanged(nint context, nint handle) => Behind(handle).FollowContext();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void StreamChanged(nint stream, nint handle) => Behind(handle).FollowStream();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Moved(nint stream, nint handle) => Behind(handle).AskForMicrophone();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void SourceChanged(nint context, int change, uint source, nint handle) => Behind(handle).AskForMicrophone();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void SourceFound(nint context, SourceInfo* source, int isEnd, nint handle)
    {
        // The source is only valid during the call, hence the copy. A positive isEnd merely closes
        // the list and needs no answer.
        if (isEnd == 0)
            Behind(handle).Follow(*source);
        else if (isEnd < 0)
            Behind(handle).Change(CaptureState.Missing);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Wanted(nint stream, nint bytes, nint handle) => Behind(handle).Write(bytes);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Arrived(nint stream, nint bytes, nint handle) => Behind(handle).Read();

    void FollowContext()
    {
        var state = pa_context_get_state(_context);
        if (state > ContextState.Ready)
            Change(CaptureState.Closed);
        if (state != ContextState.Ready)
            return;
        HasFoundServer = true;
        OpenStream();
    }

    void OpenStream()
    {
        if (_play is not null)
        {
            _stream = NewStream("Game"u8, new() { Format = SampleFormat.Float, Rate = Mixer.SamplesASecond, Channels = 2 });
            // Bytes in a millisecond, for two channels of floats. At 48000 samples a second that
            // would be 48 * 2 * 4 = 384, and 40 ms would take 15360.
            const int millisecond = Mixer.SamplesASecond / 1000 * 2 * sizeof(float);
            var sizes = new BufferSizes { Played = PlayedMilliseconds * millisecond, LeastRequest = RequestedMilliseconds * millisecond };
            pa_stream_set_write_callback(_stream, &Wanted, Handle);
            _ = pa_stream_connect_playback(_stream, null, &sizes, StreamFlags.AdjustLatency, 0, 0);
        }
        else
        {
            _stream = NewStream("Voice"u8, new() { Format = SampleFormat.Short, Rate = Wire.Opus.SamplesASecond, Channels = 1 });
            const int millisecond = Wire.Opus.SamplesASecond / 1000 * sizeof(short);
            var sizes = new BufferSizes { Recorded = RecordedMilliseconds * millisecond, Most = MostRecordedMilliseconds * millisecond };
            pa_stream_set_read_callback(_stream, &Arrived, Handle);
            // The source can change in two ways: the stream moves to another one, or the one it is
            // on changes, as when it is muted. Both lead to the same question.
            pa_stream_set_moved_callback(_stream, &Moved, Handle);
            pa_context_set_subscribe_callback(_context, &SourceChanged, Handle);
            pa_operation_unref(pa_context_subscribe(_context, Subjects.Sources, 0, 0));
            _ = pa_stream_connect_record(_stream, null, &sizes, StreamFlags.AdjustLatency);
        }
    }

    /// <summary>
    /// The name has to be a u8 literal: those have a zero behind their end, which the library looks
    /// for and a span doesn't promise.
    /// </summary>
    nint NewStream(ReadOnlySpan<byte> name, SampleSpec format)
    {
        fixed (byte* text = name)
        {
            nint stream = pa_stream_new(_context, text, &format, 0);
            pa_stream_set_state_callback(stream, &StreamChanged, Handle);
            return stream;
        }
    }

    void FollowStream()
    {
        var state = pa_stream_get_state(_stream);
        if (state > StreamState.Ready)
            Change(CaptureState.Closed);
        else if (state == StreamState.Ready && _play is not null)
            Change(CaptureState.Open);
        else if (state == StreamState.Ready)
            AskForMicrophone();
    }

    void AskForMicrophone()
    {
        // News of sources can arrive before the stream is ready and has a device to ask about.
        if (pa_stream_get_state(_stream) == StreamState.Ready)
            pa_operation_unref(pa_context_get_source_info_by_index(_context, pa_stream_get_device_index(_stream), &SourceFound, Handle));
    }

    void Follow(SourceInfo source)
    {
        _microphone = source.IsMonitor ? NoSource : source.Index;
        Change(source.IsMonitor ? CaptureState.Missing : source.IsMuted ? CaptureState.Muted : CaptureState.Open);
    }

    void Change(CaptureState state)
    {
        // Closed is final, so a late answer about a source can't revive the line.
        if (_state == state || _state == CaptureState.Closed)
            return;
        // Set before anyone is told, so that whoever wakes up reads the new state.
        _state = state;
        _opened.TrySetResult(state != CaptureState.Closed);
        _changed();
    }

    void Write(nint bytes)
    {
        while (bytes > 0)
        {
            void* data;
            nint size = bytes;
            if (pa_stream_begin_write(_stream, &data, &size) != 0)
                return;
            // The library may offer more or less than was asked for. If 15360 bytes are wanted and
            // 8192 offered, a second round asks for the other 7168.
            size = Math.Min(size, bytes);
            _play!(new Span<float>(data, (int)size / sizeof(float)));
            _ = pa_stream_write(_stream, data, size, 0, 0, 0);
            bytes -= size;
        }
    }

    /// <summary>Without a microphone the server leads the line to what the loudspeaker plays. Nobody may hear that.</summary>
    void Read()
    {
        void* data;
        nint size;
        while (pa_stream_peek(_stream, &data, &size) == 0 && size > 0)
        {
            // After a move the index differs from _microphone until Follow has accepted the new
            // source, so nothing is passed on in between. Skipped blocks and gaps are dropped all
            // the same, or the next peek would return them again.
            if (data != null && pa_stream_get_device_index(_stream) == _microphone)
                _hear!(new ReadOnlySpan<short>(data, (int)size / sizeof(short)));
            _ = pa_stream_drop(_stream);
        }
    }
}
