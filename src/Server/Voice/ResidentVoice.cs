using Wire;

namespace Server;

/// <summary>A resident in a room. To the clients it is a member like any other. Its timer runs only while a person can hear it.</summary>
public sealed class ResidentVoice : Participant, IDisposable
{
    /// <summary>After a longer stall the tune goes on where it stood, instead of catching up in one rush.</summary>
    const int MostPacketsAtOnce = 10;

    readonly TimeProvider _time;
    readonly Lock _ticking = new();
    ITimer? _timer;
    long _startedAt;
    long _ticks;
    int _nextPacket;

    internal ResidentVoice(Account resident, RelayRoom room, TimeProvider time)
        : base(resident, room) => _time = time;

    /// <summary>While true the resident hums their own little tune over and over, with pauses for breath.</summary>
    public bool IsHumming
    {
        get;
        set
        {
            field = value;
            StartOrStop();
        }
    }

    /// <summary>Whether sound is going out: the resident hums, may speak, and a person listens.</summary>
    public bool IsHeard => _timer is not null;

    public void SendText(string text)
    {
        var frame = VoiceFrame.WithText(VoiceFrameKind.Text, text);
        if (!frame.IsTooLarge)
            Room.Spread(this, frame);
    }

    public void Dispose() => Room.Remove(this);

    internal override void Refresh(bool maySpeak)
    {
        base.Refresh(maySpeak);
        StartOrStop();
    }

    void StartOrStop()
    {
        bool shallBeHeard = IsHumming && MaySpeak && Room.HasListeners;
        if (shallBeHeard == IsHeard)
            return;
        lock (_ticking)
        {
            _timer?.Dispose();
            _startedAt = _time.GetTimestamp();
            _ticks = 0;
            _nextPacket = 0;
            _timer = shallBeHeard ? _time.CreateTimer(_ => Tick(), null, Opus.PacketTime, Opus.PacketTime) : null;
        }
    }

    /// <summary>Timers are late and skip, so the clock says how many packets are due.</summary>
    void Tick()
    {
        var tune = Humming.TuneOf(Account);
        lock (_ticking)
        {
            long due = (long)(_time.GetElapsedTime(_startedAt) / Opus.PacketTime);
            for (_ticks = Math.Max(_ticks, due - MostPacketsAtOnce); _ticks < due && IsHeard; _ticks++)
            {
                if (tune[_nextPacket++] is { } frame)
                    Room.Spread(this, frame with { Clock = VoiceFrame.ClockOf(_time) });
            }
        }
    }
}
