/*
 * Plays clips and streams through a line that is opened on demand and closed five seconds after
 * the last sound. Play and Add hand their source to the mixer, stamp _lastSound and wake the media
 * thread, whose Tend then opens the line. The line's own thread calls Fill for each block, which
 * renews the stamp while the mixer is playing. Without a line, Watch renders into a buffer that
 * nobody hears, so that the mixer's time still passes.
 */
using System.Collections.Concurrent;
using SDL;

namespace Engine;

/// <summary>The machine's sound. It is open only while something plays: even silence would keep the sound server and this program awake.</summary>
sealed class Loudspeaker : MediaDevice, ISpeaker
{
    const int OpenAfterSoundMilliseconds = 5000;
    const int FloatsAMillisecond = 2 * Mixer.SamplesASecond / 1000;
    /// <summary>
    /// In milliseconds, and the length of the buffer below: after an idle second only 40 are caught
    /// up, and the rest is skipped.
    /// </summary>
    const int LongestCatchUp = 40;

    readonly ConcurrentDictionary<Clip, short[]> _clips = new();
    readonly Mixer _mixer;
    readonly float[] _unheard = new float[LongestCatchUp * FloatsAMillisecond];
    ISoundLine? _line;
    Task? _makingClips;
    int _streams;
    /// <summary>
    /// Five seconds back, so that nothing is wanted at the start even at tick 0: 0 + 5000 is not
    /// below 5000.
    /// </summary>
    long _lastSound = -OpenAfterSoundMilliseconds;
    long _lastWatch;

    public Loudspeaker(MediaThread thread) : base(thread) => _mixer = new(_clips.GetValueOrDefault);

    public float Level => _mixer.Level;

    /// <summary>
    /// Without a line only Watch moves the streams on, and for that it needs a turn every 20 ms,
    /// not every second.
    /// </summary>
    public override bool IsBusy => !IsOpen && Volatile.Read(ref _streams) > 0;

    protected override bool IsWanted => Milliseconds - Volatile.Read(ref _lastSound) < OpenAfterSoundMilliseconds;

    /// <summary>To ask a sound server costs next to nothing, unlike the search for a device without one.</summary>
    protected override int RetrySeconds => PulseLine.HasFoundServer ? 2 : 20;

    public void Play(Clip clip, bool loops = false)
    {
        // Played again meanwhile, a clip may be made twice, but GetOrAdd keeps one result.
        if (IsMadeWhenPlayed(clip))
            Task.Run(() => _clips.GetOrAdd(clip, Recipes.Make));
        _mixer.Play(clip, loops);
        WakeUp();
    }

    public void Stop(Clip clip) => _mixer.Stop(clip);

    public void Add(ISoundStream stream)
    {
        _mixer.Add(stream);
        Interlocked.Increment(ref _streams);
        WakeUp();
    }

    public void Remove(ISoundStream stream)
    {
        _mixer.Remove(stream);
        Interlocked.Decrement(ref _streams);
    }

    public override bool IsUnpluggedBy(SDL_Event news) =>
        news.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED && !news.adevice.recording;

    protected override bool TryOpen()
    {
        _line = Thread.OpenLine(Fill, hear: null);
        return _line is not null;
    }

    protected override void Watch()
    {
        if (_line?.State == CaptureState.Closed)
            Close();
        if (!IsOpen)
            PlayToNobody();
        _lastWatch = Milliseconds;
    }

    protected override void Release()
    {
        _line?.Dispose();
        _line = null;
    }

    static bool IsMadeWhenPlayed(Clip clip) => clip > Clip.Tune;

    void WakeUp()
    {
        // Stamped before the wake, or Tend could find nothing wanted and sleep again.
        Volatile.Write(ref _lastSound, Milliseconds);
        Thread.WakeUp();
    }

    void Fill(Span<float> block)
    {
        try
        {
            // Started once, by the first block: until a line asks for sound, these clips aren't
            // made.
            _makingClips ??= Task.Run(MakeClips);
            _mixer.Render(block);
            NoteSound();
        }
        catch (Exception fault)
        {
            Log.Once($"The sound failed: {fault}");
        }
    }

    /// <summary>So that one still sees who speaks, and hears the music when there is a device.</summary>
    void PlayToNobody()
    {
        if (IsWanted)
            Log.Once("There is no sound device: the game plays silently.");
        int milliseconds = (int)Math.Min(Milliseconds - _lastWatch, LongestCatchUp);
        _mixer.RenderUnheard(_unheard.AsSpan(0, milliseconds * FloatsAMillisecond));
        NoteSound();
    }

    void NoteSound()
    {
        if (_mixer.IsPlaying)
            Volatile.Write(ref _lastSound, Milliseconds);
    }

    void MakeClips()
    {
        foreach (var clip in Enum.GetValues<Clip>().Where(clip => !IsMadeWhenPlayed(clip)))
            _clips[clip] = Recipes.Make(clip);
    }
}
